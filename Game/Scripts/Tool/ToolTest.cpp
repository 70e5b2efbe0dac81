/*
 * Plays small levels with taps and frames, and checks what the tools do to the board and what they
 * cost. ToolRun gives the player some tools and finds the button; Take presses it and waits for
 * the panel. The checks then compare the board, the level's state, the count in ToolData and the
 * uses in the level's summary. Frames have to run between the steps, because panels, flights and
 * popups take time.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Quests/LevelHistory.h"
#include "Game/Scripts/FreezeTimeTool/FreezeTimeTool.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "Game/Scripts/PickerTool/PickerTool.h"
#include "Game/Scripts/Tool/AimedTool.h"
#include "Game/Scripts/Tool/ToolData.h"
#include "engine/Files.h"
#include "engine/Random.h"
#include "tests/LevelRun.h"
#include "tests/MenuRun.h"

namespace Game {
namespace {

using State = LevelState::GameState;

// Plays with one tool, of which the player has some.
class ToolRun : public LevelRun {
 public:
  // The count is added to what ToolData already holds, so a test with several runs has to read it
  // first or reset it.
  ToolRun(std::string_view level, ToolType type, int count = 3) : LevelRun(level), type(type) {
    ToolData::Get().IncreaseToolCount(type, count);
    GetWorld().Q().For([&](Entity entity, const ToolComp& tool) {
      if (tool.toolType == type) button = entity;
    });
    // Lets the systems see the new count before the test begins.
    Frames(1);
  }

  const ToolComp& Tool() const { return button.GetComponent<ToolComp>(); }
  int Count() const { return ToolData::Get().GetToolCount(type); }
  int Uses() const { return QuestLevelSummary::Get().GetCurrentLevelData().TotalUsedSpecificTool(type); }
  std::size_t Markers() const { return button.GetComponent<AimedToolComp>().markers.size(); }

  // Takes the tool up; with `uses` 2 as an event lets it work twice.
  void Take(int uses = 1) {
    MenuRun::Tap(Tool().useButtonMono->Owner());
    // Needs the tap to have armed the tool already, as it overwrites the component on the button.
    // The panel has read the use type by then, so its golden text does not change.
    if (uses == 2) button.GetComponent<ToolOnUseComp>() = {2, ToolUseType::DoubleUseOneDecrease};
    // At 60 frames a second these are 0.33 s, longer than the slide of 0.25 s.
    Frames(20);  // until its panel is there
  }
  void Tap(Vec2i cell) {
    Press(cell);
    Lift();
  }

  ToolType type;
  Entity button;
};

// Rows are written from the top, but y counts from the bottom: the lone wall is at 0,4, the middle
// of the block at 2,2, the hole at 5,4, and the snake lies on 1,0 and 0,0.
constexpr auto kWalls = R"({ "name": "Walls", "time": 60, "difficulty": "Easy",
  "board": ["#....R", ".###..", ".###..", ".###..", "......"], "legend": { "R": {"hole": "Red"} },
  "snakes": [ {"id": "a", "type": "Red", "body": "1,0 L"} ] })";

TEST(Hammer, BreaksAWallThatItCanGetAt) {
  ToolRun run(kWalls, ToolType::Hammer);
  const std::string before = run.Board();
  run.Take();
  EXPECT_EQ(run.Markers(), 8u) << "neither the one inside nor the one on the board's edge";
  // In turn the wall inside, the one on the edge, a free cell and the snake. None is a target, so
  // the tool stays in hand unpaid.
  for (const Vec2i cell : {Vec2i(2, 2), Vec2i(0, 4), Vec2i(4, 2), Vec2i(1, 0)}) run.Tap(cell);
  EXPECT_EQ(run.Board(), before);
  EXPECT_EQ(run.State().state, State::Tool);
  EXPECT_EQ(run.Count(), 3);

  run.Tap({1, 2});
  EXPECT_TRUE(GameGrid(run.GetWorld()).IsEmpty({1, 2}));
  EXPECT_EQ(run.State().state, State::Game);
  EXPECT_EQ(run.Count(), 2);
  EXPECT_EQ(run.Uses(), 1);
  run.Frames(60);
  EXPECT_FALSE(FindObject("HammerMarker"));
  EXPECT_FALSE(FindObject("HammerDescription"));
  run.Take();
  // The block has 7 outer walls left, and the one at 2,2 now has a free cell beside it: 8 again.
  EXPECT_EQ(run.Markers(), 8u) << "the one inside can be broken now";
}

TEST(Hammer, PutDownUnusedCostsNothing) {
  ToolRun run(kWalls, ToolType::Hammer);
  run.Take();
  // While a tool is in hand, the snakes can't be moved.
  EXPECT_FALSE(run.CanTake("a", SnakePartType::Start));
  run.Click("ToolDescriptionCloseButtonMono");
  EXPECT_EQ(run.State().state, State::Game);
  EXPECT_EQ(run.Count(), 3);
  EXPECT_EQ(run.Uses(), 0);
  // The panel and its markers need time to go before they can be looked for.
  run.Frames(20);
  EXPECT_FALSE(FindObject("HammerMarker"));
  EXPECT_TRUE(run.CanTake("a", SnakePartType::Start));
}

TEST(Hammer, BreaksTwoWallsWhileUsesAreDoubled) {
  ToolRun run(kWalls, ToolType::Hammer);
  run.Take(2);
  // One use is left and there are still markers, so the tool is not put down yet.
  run.Tap({1, 1});
  EXPECT_FALSE(FindObject("ToolDescriptionCloseButtonMono")) << "too late to call it off";
  EXPECT_EQ(run.State().state, State::Tool);
  run.Tap({1, 2});
  EXPECT_EQ(run.State().state, State::Game);
  // From 3 to 2: both blows together cost one tool.
  EXPECT_EQ(run.Count(), 2);
}

TEST(Hammer, AHastySecondTapTakesNoSnake) {
  ToolRun run(kWalls, ToolType::Hammer);
  run.Take();
  run.Tap({1, 1});
  // The wall is gone and the tool put down, so this tap would reach the board, right above the
  // snake's head at 1,0.
  run.Tap({1, 1});
  run.Frames(60);
  EXPECT_EQ(run.Snake("a").GetComponent<SnakeComp>().pointsGrid.front(), Vec2i(1, 0));
}

TEST(Hammer, StaysInHandWhenTimeIsBought) {
  ToolRun run(kWalls, ToolType::Hammer);
  GoldCoin::Instance().RealValue() = 1000;
  run.Take();
  LevelEndDetectionSystem::ForceFail(run.GetWorld());
  run.Frames(90);
  // The markers go when the level fails, but the use itself stays on the button and is not paid,
  // since nothing was struck.
  EXPECT_EQ(run.Markers(), 0u);
  run.Click("playOnButton");
  run.Frames(30);
  // The first frames back in play make them anew from the board.
  EXPECT_EQ(run.Markers(), 8u);
  run.Tap({1, 2});
  EXPECT_EQ(run.Count(), 2);
  EXPECT_EQ(run.State().state, State::Game);
}

TEST(Hammer, IsPaidWhenTheLevelEndsBeforeTheSecondBlow) {
  for (const bool isWon : {true, false}) {
    ToolRun run(kWalls, ToolType::Hammer);
    GoldCoin::Instance().RealValue() = 1000;
    // Read here and not assumed to be 3, because the second round may start with what the first
    // one left.
    const int count = run.Count();
    run.Take(2);
    run.Tap({1, 1});
    if (isWon)
      run.Driver().Systems().Get<LevelEndDetectionSystem>().triggerLevelComplete = true;
    else
      LevelEndDetectionSystem::ForceFail(run.GetWorld());
    // One frame is enough for the end of the level to be noticed and the begun use to be paid.
    run.Frames(1);
    EXPECT_EQ(run.Count(), count - 1);
    EXPECT_EQ(run.Uses(), 1);
    // Play can be bought only after a failure, so the rest is for that round.
    if (isWon) continue;
    run.Frames(90);
    run.Click("playOnButton");
    run.Frames(30);
    run.Tap({1, 2});
    EXPECT_TRUE(GameGrid(run.GetWorld()).IsEmpty({1, 2})) << "the second blow is still his";
    EXPECT_EQ(run.State().state, State::Game);
    // Still one less: the use was marked as paid when the level ended, so the second blow takes
    // nothing.
    EXPECT_EQ(run.Count(), count - 1);
  }
}

TEST(Hammer, BreaksAWallThatWasUnderACrate) {
  ToolRun run(R"({ "name": "Lid", "time": 60, "difficulty": "Easy", "board": ["R...B", "..#..", "....."],
    "over": [[".....", "..C..", "....."]],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "C": {"crate": 1} },
    "snakes": [ {"id": "a", "type": "Red", "body": "0,0 R"}, {"id": "b", "type": "Blue", "body": "4,0 L"} ] })",
              ToolType::Hammer);
  run.Take();
  // The only wall, at 2,1, lies under the crate and is no target, so the other text is shown and
  // the tool can only be closed.
  EXPECT_EQ(run.Markers(), 0u);
  EXPECT_TRUE(FindObject("NothingToTap"));
  run.Click("ToolDescriptionCloseButtonMono");
  run.Frames(20);
  // With the red snake moved, the crate no longer covers the wall, and the hammer finds its one
  // target.
  run.Drag("a.head 0,1");
  run.Take();
  EXPECT_EQ(run.Markers(), 1u);
  EXPECT_FALSE(FindObject("NothingToTap"));
  run.Tap({2, 1});
  EXPECT_EQ(run.Count(), 2);
}

TEST(Hammer, IsOfNoUseWithoutWalls) {
  constexpr auto level = R"({ "name": "Edge", "time": 60, "difficulty": "Easy", "board": ["#....R", "......"],
    "legend": { "R": {"hole": "Red"} }, "snakes": [ {"id": "a", "type": "Red", "body": "1,0 L"} ] })";
  // The single wall stands on the edge, where the hammer can't break it, so there is no target
  // from the start.
  ToolRun run(level, ToolType::Hammer);
  EXPECT_TRUE(run.Tool().tintGameObject->ActiveSelf());
  // Pressing a tinted button does not take the tool up while the player has some.
  run.Take();
  EXPECT_EQ(run.State().state, State::Game);
  ToolData::Get().DecreaseToolCount(ToolType::Hammer, 3);
  run.Frames(1);
  run.Take();
  EXPECT_TRUE(FindObject("HammerShopPopup")) << "who has none can still buy some";
  EXPECT_TRUE(FindObject("NoUseHere")) << "but is told";
}

// In the frame in which time runs out, and while the last snake slides home.
TEST(Tools, CostNothingOnceTheLevelIsDecided) {
  // Twelve rounds: three tools, with none or three in stock, in a level that is won or lost.
  for (const ToolType type : {ToolType::Hammer, ToolType::FreezeTime, ToolType::Picker})
    for (const int count : {0, 3})
      for (const bool isWon : {true, false}) {
        ToolRun run(kWalls, type, count);
        run.Press({1, 0});
        // For a win the snake is led to 5,3, the cell below its hole, until it counts as home; the
        // limit of 100 keeps a stuck snake from hanging the test. For a loss the loop is skipped.
        for (int i = 0; isWon && run.State().instantCompletedSnakeCount == 0 && i < 100; ++i) run.Hold({5, 3});
        if (!isWon) LevelEndDetectionSystem::ForceFail(run.GetWorld());
        MenuRun::Click(run.Tool().useButtonMono);
        EXPECT_EQ(run.State().state, isWon ? State::Game : State::LevelFailed);
        run.Frames(2);
        EXPECT_EQ(run.Count(), count) << NameOf(type);
        EXPECT_FALSE(run.State().paused) << "nothing is sold either";
        // ToolRun adds to the stock, so without this the next round would not start from `count`.
        ToolData::Get() = {};
      }
}

// The red ones can't get past the blue one, whose own hole is walled in.
std::string RedsOf(std::string_view redHole) {
  // In the format string doubled braces stand for single ones, and the lone pair takes the hole.
  // The blue snake fills the whole row y = 4, between the reds at y = 3 and their hole at y = 5.
  return fmt::format(R"({{ "name": "Reds", "time": 60, "difficulty": "Easy",
    "board": ["R.....", "......", "......", "..###.", "..#B#.", "..###."],
    "legend": {{ "R": {}, "B": {{"hole": "Blue"}} }},
    "snakes": [ {{"id": "a", "type": "Red", "body": "1,3 L"}}, {{"id": "c", "type": "Red", "body": "5,3 L"}},
                {{"id": "b", "type": "Blue", "body": "0,4 RRRRR"}} ] }})",
                     redHole);
}

TEST(Picker, CarriesASnakeOverOthersButNotOverWalls) {
  ToolRun run(RedsOf(R"({"hole": "Red"})"), ToolType::Picker);
  run.Take();
  // Only the two reds have a way to their hole through the air; the tap on the blue one at 3,4 is
  // no use.
  EXPECT_EQ(run.Markers(), 2u);
  run.Tap({3, 4});
  EXPECT_TRUE(run.Snake("b").IsAlive());
  run.Tap({4, 3});
  EXPECT_EQ(run.State().state, State::Game);
  EXPECT_EQ(run.Count(), 2);
  EXPECT_EQ(run.Uses(), 1);
  // A row has 6 characters and a line break, so 14 is the start of the third row from the top, y =
  // 3. Snake c lay on its last two cells.
  EXPECT_EQ(run.Board().substr(14, 6), "aa....") << "its cells are free at once";
  run.Frames(180);
  EXPECT_FALSE(run.Snake("c").IsAlive());
  EXPECT_EQ(run.State().completedSnakeCount, 1);
}

// The second snake waits until the hole is open again, or for nothing when there is none any more.
TEST(Picker, IsPutDownWhenNothingIsLeftToCarry) {
  struct Case {
    std::string hole;
    bool carriesBoth;
  };
  // The first hole takes both snakes in turn, the second closes after one.
  for (const auto& [hole, carriesBoth] :
       {Case{R"({"hole": "Red"})", true}, Case{R"({"hole": "Red", "once": true})", false}}) {
    ToolRun run(RedsOf(hole), ToolType::Picker, 1);
    run.Take(2);
    // Snake a is on its way, so the tool stays in hand though the hole may not take another yet.
    run.Tap({1, 3});
    EXPECT_EQ(run.State().state, State::Tool) << hole;
    run.Frames(180);
    if (carriesBoth) run.Tap({5, 3});
    // Both ways it is put down: after the second use, or with one left over once nobody is moving
    // and nobody can be carried.
    EXPECT_EQ(run.State().state, State::Game) << hole;
    // One tool is paid in either case, even if its second use was never made.
    EXPECT_EQ(run.Count(), 0) << hole;
    run.Frames(180);
    EXPECT_EQ(run.Snake("c").IsAlive(), !carriesBoth);
  }
}

// Whatever kinds lie there, until it can take nobody any more.
TEST(Picker, LeavesEachBoardInOrder) {
  const std::vector<std::string> levels = Files::AssetNames("levels");
  // Every fourth level, to keep the run short enough while still meeting many kinds of board.
  for (std::size_t i = 0; i < levels.size(); i += 4) {
    LevelRun run(levels[i]);
    PickerToolSystem& picker = run.Driver().Systems().Get<PickerToolSystem>();
    const GridComp grid = GameGrid(run.GetWorld());
    // `rest` counts the waits in a row without anybody to pick, 200 frames each. A single pick
    // sets it back to 0, since a carried snake can open the way for others; two waits end the
    // loop.
    for (int rest = 0; rest < 2 && run.State().state == State::Game;) {
      const auto pickables = picker.FindPickables();
      // Called directly, without button or tap, so no stock is needed.
      if (!pickables.empty()) picker.UsePickerOnSnake(pickables.front());
      run.Frames(pickables.empty() ? 200 : 30);
      rest = pickables.empty() ? rest + 1 : 0;
      for (const Entity& holder : grid.gridContainer->cells)
        ASSERT_TRUE(holder.IsNull() || holder.IsAlive()) << levels[i] << ": somebody gone still holds a cell\n"
                                                         << run.Board();
    }
  }
}

TEST(Freeze, StopsTheClockForAWhile) {
  ToolRun run(kWalls, ToolType::FreezeTime);
  const LevelState& level = run.State();
  const float seconds = static_cast<float>(ToolSettings::Get().freezeTimeDurationInSeconds);
  run.Take();
  EXPECT_EQ(level.state, State::Game) << "it needs no target";
  EXPECT_TRUE(level.levelStarted);
  EXPECT_EQ(run.Count(), 2);
  EXPECT_TRUE(run.CanTake("a", SnakePartType::Start));
  const float before = level.levelTimer.TimePassed();
  // Five seconds of play, in which the level's clock must not move at all.
  run.Frames(300);
  EXPECT_EQ(level.levelTimer.TimePassed(), before);

  const float left = level.freezeTimer.TimeRemaining();
  run.Take();
  // Take itself runs 20 frames, a third of a second, which the tolerance of 0.5 allows for.
  EXPECT_NEAR(level.freezeTimer.TimeRemaining(), left + seconds, 0.5f) << "another one is added";
  // The remaining seconds as frames, and 10 more so that the freeze is surely over and the clock
  // runs again.
  run.Frames(static_cast<int>(60 * level.freezeTimer.TimeRemaining()) + 10);
  EXPECT_GT(level.levelTimer.TimePassed(), before);
  EXPECT_TRUE(run.GetWorld().Q().Include<TimeFrozenComp>().IsEmpty());
}

TEST(Freeze, AHastySecondTapOnTheLastOneOpensNoShop) {
  ToolRun run(kWalls, ToolType::FreezeTime, 1);
  run.Take();
  // Comes 20 frames after the first, when the stock is already 0. A press then is taken as haste,
  // while one after another 30 frames opens the shop.
  run.Take();
  EXPECT_FALSE(FindObject("FreezeTimeShopPopup"));
  run.Frames(10);
  run.Take();
  EXPECT_TRUE(FindObject("FreezeTimeShopPopup"));
}

// Whatever is tapped in whatever order: each tool that is gone was used, and the player can always go on.
TEST(Tools, StandWildTouches) {
  LevelRun run(R"({ "name": "Everything", "time": 3000, "difficulty": "Easy",
    "board": ["R..##..B", "...##...", ".###....", ".#G#..C.", ".###....", "........"], "over": [["........", "......KK", "........", "........", "........", "........"]],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue", "frozen": 1}, "G": {"hole": "Green"}, "C": {"hole": "Red", "once": true}, "K": {"crate": 2} },
    "snakes": [ {"id": "a", "type": "Red", "body": "0,0 RR"}, {"id": "b", "type": "Green", "body": "0,4 D", "masked": true},
                {"id": "c", "type": "Red", "body": "6,1 R"}, {"id": "d", "type": "Blue", "body": "4,0 U", "frozen": 2},
                {"id": "e", "type": "Green", "body": "6,4 R"}, {"id": "f", "type": "Red", "body": "5,5 R", "bomb": 2000} ] })");
  ToolData& tools = ToolData::Get();
  constexpr ToolType kTypes[] = {ToolType::Hammer, ToolType::FreezeTime, ToolType::Picker};
  // A round number to subtract from at the end, and plenty for the touches below.
  for (const ToolType type : kTypes) tools.IncreaseToolCount(type, 100);
  const GridComp grid = GameGrid(run.GetWorld());
  // A fixed seed, so that a failure can be repeated.
  RandomGenerator random(5);
  for (int touch = 0; touch < 200 && run.State().state != State::LevelComplete; ++touch) {
    const char* const buttons[] = {"Hammer", "FreezeTime", "Picker", "ToolDescriptionCloseButtonMono"};
    // Even if the chosen button exists, it is pressed in only about half the touches.
    if (const GameObject* button = FindObject(buttons[random.Range(0, 4)]); button && random.Range(0, 2) == 0)
      MenuRun::Tap(*button);
    run.Press({random.Range(0, 8), random.Range(0, 6)});
    // The start value is 0 to 2, so the finger makes one to three moves before it is lifted.
    for (int i = random.Range(0, 3); i >= 0; --i)
      run.Hold({random.Range(0, 8), random.Range(0, 6)}, random.Range(1, 20));
    run.Lift();
    for (const Entity& holder : grid.gridContainer->cells)
      ASSERT_TRUE(holder.IsNull() || holder.IsAlive()) << "somebody gone still holds a cell\n" << run.Board();
  }
  // What is missing from the 100 must have been recorded as used, so no tool is lost and none is
  // used for free.
  for (const ToolType type : kTypes)
    EXPECT_EQ(100 - tools.GetToolCount(type),
              QuestLevelSummary::Get().GetCurrentLevelData().TotalUsedSpecificTool(type))
        << NameOf(type);
  // Without these the sums above would also be right if no tool had ever worked.
  EXPECT_LT(tools.GetToolCount(ToolType::Picker), 100);
  EXPECT_LT(tools.GetToolCount(ToolType::Hammer), 100);
}

TEST(ToolTutorial, GivesTheFirstToolsOnceItWasSeenWhole) {
  std::string level = kWalls;
  // Position 1 is just behind the opening brace, so the key becomes the first of the level.
  level.insert(1, R"("tool": "Hammer", )");
  ToolRun run(level, ToolType::Hammer, 0);
  const int first = ToolSettings::Get().GetToolSettingsData(ToolType::Hammer).freeAmount;
  run.Frames(60);
  // After one second the lesson can't be left yet and the snakes are held; after five it can.
  EXPECT_FALSE(FindObject("Continue"));
  EXPECT_FALSE(run.CanTake("a", SnakePartType::Start));
  run.Frames(240);
  run.Click("Continue");
  // The stock was 0, so all of it comes from the lesson.
  EXPECT_EQ(run.Count(), first);
  EXPECT_TRUE(ToolData::Get().IsTutorialShown(ToolType::Hammer));
  run.Frames(30);
  EXPECT_FALSE(FindObject("HammerTutorial"));
  EXPECT_TRUE(run.CanTake("a", SnakePartType::Start));
}

TEST(ToolShop, SellsToWhoCanPay) {
  ToolRun run(kWalls, ToolType::Picker, 0);
  const ToolSettings& settings = ToolSettings::Get();
  const int price = settings.GetToolSettingsData(ToolType::Picker).price, bought = settings.toolCountPerPurchase;
  int& coins = GoldCoin::Instance().RealValue();
  run.Take();
  // Looking into the shop does not start the level.
  EXPECT_FALSE(run.State().levelStarted);
  run.Frames(60);

  // One coin short: neither gold nor stock changes, and the gold shop opens above the tool's
  // popup, which is still there afterwards.
  coins = price - 1;
  run.Click("PurchaseButtonMono");
  EXPECT_EQ(run.Count(), 0);
  EXPECT_EQ(coins, price - 1);
  run.Frames(60);
  MenuRun::Tap(*FindObject("ShopPopup")->FindChild("Panel/Header/CloseButton"));
  run.Frames(60);

  // Exactly the price is enough, and leaves nothing.
  coins = price;
  run.Click("PurchaseButtonMono");
  EXPECT_EQ(coins, 0);
  EXPECT_EQ(run.Count(), bought);
  EXPECT_EQ(run.Tool().toolCountText->text, "0") << "they are still on their way";
  // The last of n pictures lands 0.15 * (n - 1) + 0.95 s after the sale, for three of them 1.25 s;
  // two seconds pass here.
  run.Frames(120);
  EXPECT_EQ(run.Tool().toolCountText->text, std::to_string(bought));
  EXPECT_FALSE(FindObject("PickerShopPopup"));
}

}  // namespace
}  // namespace Game
