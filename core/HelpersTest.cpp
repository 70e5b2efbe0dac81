/*
 * Tests small helpers that don't belong to one feature: random draws, number format, tile choice,
 * camera framing and notifications. Where shared objects are touched, such as the random generator
 * or the notification windows, a test sets or clears them itself.
 */
#include <gtest/gtest.h>

#include <map>

#include "core/CameraFraming.h"
#include "core/Draw.h"
#include "core/Notifications.h"
#include "core/grid/TileGenerator8.h"
#include "engine/FrameLoop.h"
#include "engine/GameObject.h"
#include "engine/ImmediateGui.h"

using namespace Vesko;

namespace {

TEST(Bucket, GivesEachAsOftenAsAddedBeforeItStartsAnew) {
  Bucket<char> bucket;
  // Nothing was added yet, so the result is a default char.
  EXPECT_EQ(bucket.PickRandom(), '\0');
  bucket.Add('a', 2);
  bucket.Add('b', 1);
  // A number of 0 is ignored, so 'c' must never turn up.
  bucket.Add('c', 0);
  for (int pass = 0; pass < 5; ++pass) {
    std::map<char, int> drawn;
    // Three draws use up 2 + 1 exactly; the next pass only works if the bucket refills.
    for (int i = 0; i < 3; ++i) ++drawn[bucket.PickRandom()];
    EXPECT_EQ(drawn, (std::map<char, int>{{'a', 2}, {'b', 1}}));
  }
}

TEST(Shuffle, RepeatsForEqualSeedsAndDrawsNothingForOne) {
  const auto shuffled = [](int seed) {
    SharedRandom().Seed(seed);
    std::vector<int> list{1, 2, 3, 4, 5, 6, 7, 8};
    VesShuffle(list);
    return list;
  };
  EXPECT_EQ(shuffled(3), shuffled(3));
  EXPECT_NE(shuffled(3), shuffled(4));
  const RandomState before = SharedRandom().state;
  std::vector<int> one{1};
  // The last element gets no draw, so a list of one must leave the generator untouched.
  VesShuffle(one);
  EXPECT_EQ(SharedRandom().state, before);
}

TEST(FormatWithSeparator, GroupsFromTheRight) {
  // Points go in from the right while more than three digits are left: "1234567" becomes
  // "1234.567", then "1.234.567".
  for (auto [number, text] : {std::pair("", ""), {"123", "123"}, {"1234", "1.234"}, {"1234567", "1.234.567"}})
    EXPECT_EQ(FormatWithSeparator(number, '.'), text);
}

TEST(TileGenerator8, ChoosesPieceAndTurn) {
  struct Case {
    const char* around;  // three rows from the top
    int kind, turn;
  };
  // A corner alone doesn't count: "..x .x. ..." is the same piece as a tile without neighbours.
  // Between two filled sides it does, as kind 7 shows.
  for (auto [around, kind, turn] : {Case{"... .x. ...", 1, 0},
                                    {"... .xx ...", 2, 0},
                                    {"... xx. ...", 2, 180},
                                    {"... xxx ...", 4, 0},
                                    {".x. .x. ...", 2, 90},
                                    {".x. .x. .x.", 4, 270},
                                    {".xx .xx ...", 7, 90},
                                    {"... xx. xx.", 7, 270},
                                    {"..x .x. ...", 1, 0},
                                    {"xxx xxx xxx", 15, 0},
                                    {"xxx xxx ...", 11, 90},
                                    {".xx xxx xx.", 13, 270},
                                    {"xx. xxx .xx", 13, 0},
                                    {".x. xxx .x.", 6, 0}}) {
    // A row takes four characters, three cells and a space.
    const auto at = [&](int x, int y) { return around[y * 4 + x] == 'x'; };
    // The neighbours go clockwise, beginning at the left.
    const Tile8 tile = GetTile({at(0, 1), at(0, 0), at(1, 0), at(2, 0), at(2, 1), at(2, 2), at(1, 2), at(0, 2)});
    EXPECT_EQ(std::pair(tile.kind, tile.zRotation), std::pair(kind, turn)) << around;
    // The pattern given for a kind must lead back to that kind, whatever the turn.
    EXPECT_EQ(GetTile(PatternOf(kind)).kind, kind);
  }
}

TEST(CameraFraming, MovesBackUntilAllIsSeen) {
  GameObject& object = GameObject::Create("Camera");
  Camera& camera = object.Add<Camera>();
  object.transform.SetPosition({0, 0, -5});
  const auto wide = CameraUtils::GetMinimumMovementToSeeTargets(camera, Vec3(0), {12, 1, 0});
  EXPECT_FALSE(wide.needZoom);
  EXPECT_LT(wide.movement.z, 0);
  object.transform.SetPosition(object.transform.Position() + wide.movement);
  // The box is 12 wide, so its right edge lies at x = 6; after the step back it must sit on the
  // right border of the view, which is 1.
  EXPECT_NEAR(camera.WorldToViewport({6, 0, 0}).x, 1, 1e-3f);
  EXPECT_TRUE(CameraUtils::GetMinimumMovementToSeeTargets(camera, Vec3(0), {1, 1, 0}).needZoom);
  object.Destroy();
}

TEST(Notifications, BreakTheirLinesAndGoAfterTheirTime) {
  NotificationManager::AddNotification(std::string(10, 'a'), 0.5f);
  NotificationManager::AddNotification(std::string(90, 'b'), 2);
  const auto& windows = NotificationManager::Instance().notificationWindows;
  // The newest comes first, so the 90 letters, added last, are at index 0: three lines of 30, each
  // 20 high.
  EXPECT_EQ(windows[0].message, std::string(30, 'b') + "\n" + std::string(30, 'b') + "\n" + std::string(30, 'b'));
  EXPECT_EQ(windows[0].height, 60);
  EXPECT_EQ(windows[1].width, 100);
  // Half a second ends the first message, while the other has 1.5 seconds left.
  FrameLoop::Step(0.5f);
  EXPECT_EQ(windows.size(), 1u);
  // Both objects outlive scenes, so they are removed by hand, and the scale that drawing may have
  // changed is put back.
  NotificationManager::Instance().Owner().Destroy();
  FindBehaviour<IMGUIScaler>()->Owner().Destroy();
  Gui::SetScale(1);
}

}  // namespace
