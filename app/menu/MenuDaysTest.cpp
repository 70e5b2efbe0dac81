#include <gtest/gtest.h>

#include "Game-Meta/Gifts/Gift.h"
#include "Game-Meta/GrandDeal/GrandDealData.h"
#include "Game-Meta/Quests/LevelHistory.h"
#include "Game-Meta/SessionEvent/SessionEventData.h"
#include "app/ProgressData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/tutorial/TutorialHand.h"
#include "core/ui/Popups.h"
#include "tests/MenuRun.h"

using namespace Game;
using namespace Vesko;

namespace {

// Does what a hand points at, and closes all else.
class Visitor {
 public:
  explicit Visitor(DateTime now) : menu(now) {}

  // False when something never ends.
  bool LookAtAll() {
    constexpr int kLongest = 1500, kQuiet = 10;
    for (int step = 0, quiet = 0; step < kLongest; ++step) {
      FrameLoop::Step(0.1f);
      World& world = menu.GetWorld();
      const Entity popup = UI::PopupStack::Topmost(world);
      const bool isBusy =
          popup.IsAlive() || SceneDriver::Running()->Systems().Get<MainMenuScheduleSystem>().HasRunningTask();
      quiet = isBusy ? 0 : quiet + 1;
      if (quiet == kQuiet) return true;
      if (step % 5 != 0 || !isBusy) continue;
      if (!tapWhereHandPoints() && popup.IsAlive()) {
        tap({10, 10});
        if (popup.IsAlive() && popup.HasComponent<UI::PopupComp>())
          popup.GetComponent<UI::PopupComp>().closePopup = true;
      }
    }
    return false;
  }
  MenuRun menu;

 private:
  static void tap(Vec2 place) {
    for (const auto phase : {TouchPhase::Began, TouchPhase::Ended}) {
      Input::Inject({0, place, phase});
      FrameLoop::Step(0.02f);
    }
  }
  bool tapWhereHandPoints() {
    std::optional<Vec2> place;
    menu.GetWorld().Q().For([&](const Tutorial::TutorialHandComp& hand) {
      if (hand.fingerGO->ActiveInHierarchy())
        place = hand.rectTransform->Owner().GetInParents<Canvas>()->RootCanvas().WorldToScreen(
            hand.rectTransform->Owner().transform.Position());
    });
    if (place) tap(*place);
    return place.has_value();
  }
};

// Comes once a day, with all features open, and plays a little.
TEST(SixtyDays, NothingInTheMenuStandsStillOrStarvesTheRest) {
  DateTime now = DateTime::FromDate(2026, 3, 1, 18);
  GlobalSettings<SessionEventRemoteSettings>::Instance().prizingProbabilityAfterConditionMet = 100;
  ProgressData::Get().lastUnlockedLevel = 100;
  int dealsBegun = 0, luckyDays = 0;
  bool hadDeal = false, hadPrize = false;
  for (int day = 0; day < 60; ++day, now = now.AddDays(1)) {
    for (int level = 0; level < 6; ++level)
      QuestLevelSummary::Get().levelDataList.push_back({.levelWon = level != 3, .tryCount = 1, .levelStarted = true});
    Visitor visitor(now);
    if (day % 20 == 5) GiftGroup::SingleGift(GiftType::GrandDeal, 1).Claim(visitor.menu.GetWorld(), "shop");
    ASSERT_TRUE(visitor.LookAtAll()) << "day " << day;
    const bool hasDeal = GrandDealData::Get().inActiveSession, hasPrize = SessionEventData::Get().HasPrize();
    dealsBegun += hasDeal && !hadDeal;
    luckyDays += hasPrize && !hadPrize;
    hadDeal = hasDeal;
    hadPrize = hasPrize;
  }
  EXPECT_EQ(dealsBegun, 4);
  EXPECT_GE(luckyDays, 20);
}

}  // namespace
