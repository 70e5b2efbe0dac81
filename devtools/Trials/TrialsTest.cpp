/*
 * Enters each trial scene, lets it run and touches the screen; three of the scenes also get a
 * button press, whose effect on coins or popups is checked. The remaining scenes only have to
 * start and get through their frames. A separate test builds a small grid from a template and
 * compares the path found across it cell by cell.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "core/ui/Popups.h"
#include "devtools/Trials/PathExample.h"
#include "engine/ImmediateGui.h"
#include "engine/Templates.h"
#include "tests/MenuRun.h"

using namespace Game;
using namespace Vesko;

namespace {

struct Trials : testing::TestWithParam<const char*> {};

TEST_P(Trials, WorkWithTheirFewSystems) {
  ASSERT_TRUE(App::Enter(GetParam()));
  MenuRun::Frames(10);
  // Read before the press, because the gain is checked against it: 50 for gifts, 100 for currency.
  const int coins = CurrencyData::Get().goldCoin;
  const std::string scene = GetParam();
  if (scene == "trialGifts" || scene == "trialCurrency" || scene == "trialShop") Gui::Press("1");
  Input::Inject({0, {270, 480}, TouchPhase::Began});
  MenuRun::Frames(60);
  if (scene == "trialGifts") EXPECT_EQ(CurrencyData::Get().goldCoin, coins + 50);
  if (scene == "trialCurrency") EXPECT_EQ(CurrencyData::Get().goldCoin, coins + 100);
  if (scene == "trialShop") EXPECT_GT(UI::PopupStack::Count(MenuRun::GetWorld()), 0);
}
INSTANTIATE_TEST_SUITE_P(All, Trials,
                         testing::Values("trialGifts", "trialShop", "trialCurrency", "trialProfile", "trialSnakes",
                                         "trialHand", "trialTubes", "trialTutorial", "trialCube"));

TEST(PathExample, FindsTheWayRoundAStone) {
  GameObject& paths = ReadTemplate(R"({"name": "Paths", "children": [
      {"name": "Grid", "comps": {"GridComp": {"description": {"size": [3, 3]}}}},
      {"name": "Stone", "comps": {"GridElementComp": {}}},
      {"name": "From", "position": [0, -1, 0]}, {"name": "To", "position": [0, 1, 0]},
      {"name": "Driver", "parts": {"AStarLevelController": {"aStarTestData": {"start": "@From", "target": "@To"}}}}]})",
                                   "paths.json");
  auto& driver = *Clone(paths).GetInChildren<AStarLevelController>();
  driver.Update();
  // Cells count from the corner, so positions -1, 0 and 1 become 0, 1 and 2: the way leads from
  // {1, 0} to {1, 2}, and the stone, at the origin, blocks {1, 1}.
  EXPECT_EQ(driver.System().foundedPathGrid, (std::vector<Vec2i>{{1, 0}, {0, 0}, {0, 1}, {0, 2}, {1, 2}}));
  paths.Destroy();
}

}  // namespace
