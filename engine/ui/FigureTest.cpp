/*
 * Draws one offscreen frame and reads pixels back, to see that a Figure is layered like any flat
 * graphic.
 */
#include "engine/ui/Figure.h"

#include <GLES3/gl3.h>
#include <gtest/gtest.h>

#include "engine/FrameLoop.h"
#include "engine/GameObject.h"
#include "engine/Templates.h"
#include "engine/graphics/Batch2D.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/platform/Platform.h"

using namespace Vesko;

namespace {

// The figure covers 40 to 90 and its red box about 55 to 75, between a blue image of 100 and a
// later green one of 65. So (70, 70) is box beyond the green, (60, 60) is green over the box, and
// (80, 80) is blue through the empty part of the figure.
TEST(Figure, ShowsItsMeshesInTheirPlaceAmongWhatIsFlat) {
  Platform::Open({.display = Platform::Display::Offscreen, .size = {100, 100}});
  Clone(ReadTemplate(R"({ "parts": {"Canvas": {}}, "children": [
    { "rect": {"at": "bottom left", "size": [100, 100]}, "parts": {"Image": {"color": "#0000FF"}} },
    { "rect": {"at": "bottom left", "size": [50, 50], "move": [40, 40]}, "parts": {"Figure": {}}, "children": [
      { "position": [25, 25, 0], "scale": 20, "parts": {"MeshRenderer": {"mesh": "box 1 1 1 0.1", "material": {"color": "#FF0000"}}} } ] },
    { "rect": {"at": "bottom left", "size": [65, 65]}, "parts": {"Image": {"color": "#00FF00"}} } ] })",
                     "Canvas.json"));
  FrameLoop::Step(0.1f);
  const auto look = [](int x, int y) {
    std::uint8_t pixel[4];
    glReadPixels(x, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    // Names the strongest channel, so shading may darken a colour without failing the test.
    return "rgb"[std::max_element(pixel, pixel + 3) - pixel];
  };
  EXPECT_EQ(look(70, 70), 'r');
  EXPECT_EQ(look(60, 60), 'g') << "what comes later lies over it";
  EXPECT_EQ(look(80, 80), 'b') << "round the mesh the picture is clear";
  SceneRenderer::Close();
  CloseBatches();
  Platform::Close();
}

}  // namespace
