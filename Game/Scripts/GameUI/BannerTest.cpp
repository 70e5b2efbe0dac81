/*
 * Checks in windows of several shapes that the ad banner covers neither the buttons nor the board,
 * both when it is there from the start and when it appears during a level.
 */
#include <gtest/gtest.h>

#include "app/Ads.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Widgets.h"
#include "services/Settings.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// The lowest point of the game's buttons, in pixels.
float LowestButton() {
  // Starts at the window's height, so any button on the screen lowers it.
  float lowest = static_cast<float>(Screen::Size().y);
  for (Behaviour* one : FindBehaviours(BehaviourTypeOf<Button>()))
    lowest = std::min(lowest, RectOf(one->Owner()).WorldCorners()[0].y);
  return lowest;
}

void ExpectBoardAboveTools(const LevelRun& run) {
  // Half a cell in front of the centre of 0,0, which is the outer edge of the nearest row.
  const float nearEdge = Camera::Main()->WorldToScreen(run.PlaceOf({0, 0}) - Vec3(0, 0, 0.5f)).y;
  EXPECT_GT(nearEdge, RectOf(*FindObject("ToolParent")).WorldCorners()[2].y);
}

TEST(Banner, HidesNothingOfALevel) {
  ServiceProvider::LoadServices();
  GlobalSettings<SDK::AdSettings>::Instance() = {};  // all there is, from the first level on
  for (const Vec2i size : {Vec2i(540, 960), {720, 960}, {540, 1200}}) {
    Screen::Set(size);
    LevelRun run("001");
    const float banner = AdService::Instance()->GetBannerHeight();
    ASSERT_GT(banner, 0);
    EXPECT_GT(LowestButton(), banner);
    ExpectBoardAboveTools(run);

    // These two drags end the level, and the buttons that come up then are measured as well.
    run.Drag("a.head 1,4");
    run.Drag("b.head 3,4");
    run.Frames(150);
    ASSERT_TRUE(FindObject("WithAd"));
    EXPECT_GT(LowestButton(), banner);
  }
  AdService::Instance()->HideBanner();
  EXPECT_EQ(Screen::Covered(), 0);
}

TEST(Banner, PushesTheBoardUpWhenItComesLater) {
  ServiceProvider::LoadServices();
  LevelRun run("020");
  // Set only once the level runs, so that the banner comes up over a camera that is already
  // placed.
  GlobalSettings<SDK::AdSettings>::Instance() = {};
  AdService::Instance()->ShowBanner();
  run.Frames(2);
  ASSERT_GT(Screen::Covered(), 0);
  ExpectBoardAboveTools(run);
}

}  // namespace
}  // namespace Game
