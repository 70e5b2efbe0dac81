/*
 * Checks the gift from its settings to the level it is used in: what a suitcase displays, what
 * becomes of a saved step when steps are removed or the event is switched off, and what a level
 * starts with. Settings and save records are shared, so each test writes the values it depends on
 * first. The menu and level tests let a whole MenuRun or LevelRun work on them.
 */
#include "Game-Meta/AdventurersGift/AdventurersGift.h"

#include <gtest/gtest.h>

#include "Game-Meta/AdventurersGift/AdventurersGiftBanner.h"
#include "Game-Meta/SessionEvent/SessionEventData.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "app/ProgressData.h"
#include "engine/Templates.h"
#include "tests/LevelRun.h"
#include "tests/MenuRun.h"

using namespace Vesko;

namespace Game {
namespace {

TEST(AdventurersGift, ASuitcaseShowsWhatItHolds) {
  auto& steps = GlobalSettings<AdventurersGiftSettings>::Instance().adventurersGiftStepArray;
  // Clocks come first, then scissors: one kind alone, the other alone, both with one each, and
  // both with unequal counts.
  steps = {{2, 0}, {0, 1}, {1, 1}, {1, 2}};
  struct Case {
    int step;
    const char *picture, *shown;
    int moreOfEach = 0;
  };
  for (const auto& [step, picture, shown, more] : {Case{0, "suitcase-0", ""},
                                                   {1, "suitcase-1", "1 clock x2"},
                                                   {2, "suitcase-2", "2 scissors"},
                                                   {3, "suitcase-3", "3 clock scissors"},
                                                   {4, "suitcase-4", "4 clock scissors x2"},
                                                   {4, "suitcase-4", "4 clock x2 scissors x3", 1},
                                                   {0, "suitcase-0", "", 1}}) {
    SessionEventData& lucky = SessionEventData::Get();
    // Set anew for each case, since the record is shared and the extra of one case would otherwise
    // reach the next. With one more of each, step 4 goes from 1 and 2 to 2 and 3, while step 0
    // stays empty.
    lucky.state = more > 0 ? SessionEventState::Prize : SessionEventState{};
    lucky.activePrizeSettings = PrizeSettings{PrizeType::MoreBoosterWhileAdventurersGiftActive, more, 10, 100};
    GameObject& object = Clone(GetTemplate("BoxAdventurersGift"));
    auto& box = *object.Get<BoxMonoAdventurersGift>();
    box.Setup(step);
    EXPECT_EQ(box.boxImage->sprite, picture);
    std::string seen;
    // Takes itself as an argument because a lambda has no name by which to call itself. It stops
    // at an inactive object and so skips all below it, and it leaves out the suitcase's own
    // picture, which is checked separately.
    const auto look = [&](auto& self, const Transform& at) -> void {
      if (!at.gameObject.ActiveSelf()) return;
      const Image* image = at.gameObject.Get<Image>();
      const Text* text = at.gameObject.Get<Text>();
      if (image && image != box.boxImage.Get()) seen += " " + image->sprite;
      if (text) seen += " " + text->text;
      for (const Transform* child : at.Children()) self(self, *child);
    };
    look(look, object.transform);
    // Each thing seen adds a space before itself, so the expected text gets one in front too,
    // unless nothing should be seen.
    EXPECT_EQ(seen, *shown ? std::string(" ") + shown : "") << step;
    object.Destroy();
  }
}

TEST(AdventurersGift, StaysWithinItsStepsAndIsForgottenWhileItIsClosed) {
  AdventurersGiftData& gift = AdventurersGiftData::Get();
  auto& settings = GlobalSettings<AdventurersGiftSettings>::Instance();
  // Puts the player at the level that unlocks the event. If it weren't open, the menu would reset
  // the streak instead of clamping it.
  ProgressData::Get().lastUnlockedLevel = settings.unlockLevel;
  const int steps = settings.TotalStepCount();
  gift.currentAdventurersGiftStepIndex = steps;
  gift.IncreaseStepIndex();
  EXPECT_EQ(gift.currentAdventurersGiftStepIndex, steps);
  // The saved step is now one more than there are steps, and starting the menu has to bring it
  // down.
  settings.adventurersGiftStepArray.pop_back();
  {
    MenuRun menu;
  }
  EXPECT_EQ(gift.currentAdventurersGiftStepIndex, steps - 1);
  EXPECT_EQ(gift.GetStepIndexForAnalyticsEvent(), steps - 1);
  settings.enable = false;
  // Analytics gets 0 at once, though the saved step stays until the next menu start resets it.
  EXPECT_EQ(gift.GetStepIndexForAnalyticsEvent(), 0);
  {
    MenuRun menu;
  }
  EXPECT_FALSE(gift.HasStreak());
}

TEST(AdventurersGift, ALevelBeginsWithWhatIsInTheSuitcase) {
  auto& steps = GlobalSettings<AdventurersGiftSettings>::Instance().adventurersGiftStepArray;
  steps = {{0, 1}, {2, 1}};
  // The second step holds two clocks and one pair of scissors, so both kinds are tested in one
  // level.
  AdventurersGiftData::Get().currentAdventurersGiftStepIndex = 2;
  const int own = BoosterData::Get().timeBoosterCount;
  constexpr auto kLevel = R"({ "name": "Long", "time": 30, "difficulty": "Easy", "board": ["R....", ".....", "....."],
    "legend": { "R": {"hole": "Red"} }, "snakes": [ {"id": "a", "type": "Red", "body": "4,0 LLL"} ] })";
  LevelRun run(kLevel);
  EXPECT_EQ(run.State().levelTimer.Duration(), 30 + 2 * BoosterSettings::Get().timeBoosterDurationInSeconds);
  // The body is a first cell and three moves, which makes four points before the cut.
  EXPECT_LT(run.Snake("a").GetComponent<SnakeComp>().pointsGrid.size(), 4U) << "the scissors made it shorter";
  EXPECT_EQ(BoosterData::Get().timeBoosterCount, own) << "these cost nothing";
  // The luggage destroys itself once it has flown out.
  EXPECT_FALSE(FindObject("LuggageAdventurersGift"));
}

}  // namespace
}  // namespace Game
