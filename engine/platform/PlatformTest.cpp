/*
 * Opens a surface off screen, clears it to red, saves it as a picture and closes it again, all
 * without a desktop.
 */
#include "engine/platform/Platform.h"

#include <GLES3/gl3.h>
#include <gtest/gtest.h>

#include "engine/Input.h"

using namespace Vesko;

namespace {

TEST(Platform, DrawsOffScreenAndSavesAPicture) {
  Platform::Open({.display = Platform::Display::Offscreen, .size = {40, 60}});
  ASSERT_TRUE(Platform::HasGraphics());
  EXPECT_EQ(Screen::Size(), Vec2i(40, 60));
  glClearColor(1, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  const auto png = Files::PersistentFolder() / "red.png";
  EXPECT_TRUE(Platform::SavePicture(png));
  // A PNG file begins with one byte that is no letter, then these three.
  EXPECT_EQ(Files::Read(png).value_or("").substr(1, 3), "PNG");
  Platform::PumpEvents();
  Platform::Present();
  Platform::Close();
  EXPECT_FALSE(Platform::HasGraphics());
}

}  // namespace
