/*
 * Lets four kinds of players come and go for months, with random levels, random presses, long
 * absences, a clock that is turned back and tables that change. Player plays the levels and
 * presses buttons until the menu is quiet. Account listens to the reports meanwhile: it notes
 * which prizes are due before the menu opens, counts what is paid, and follows the balance of each
 * counter. In the end whatever was due must have been paid, and nothing more than once.
 */
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "Game-Meta/AppleHunt/AppleHuntData.h"
#include "Game-Meta/Collection/CollectionData.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/MineDash/MineDashData.h"
#include "Game-Meta/WipeOut/WipeOutData.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/ui/Popups.h"
#include "engine/Random.h"
#include "engine/ui/Events.h"
#include "services/sdk/OutsidePage.h"
#include "services/sdk/PublisherAnalytics.h"
#include "tests/LevelRun.h"
#include "tests/MenuRun.h"

using namespace Vesko;

namespace Game {
namespace {

constexpr auto kOneSnake = R"({ "name": "One snake", "time": 20, "difficulty": "Easy",
  "board": ["..R", "...", "..."], "legend": { "R": {"hole": "Red"} },
  "snakes": [ {"id": "a", "type": "Red", "body": "1,0 L"} ] })";

// What the reports tell: each gift of an event's session is paid once, and the counters agree with what came and went.
class Account : public SDK::PublisherAnalytics {
 public:
  // From here on the reports come to this object, so it has to exist before the first level is
  // played.
  Account() { Replace(*this); }

  void LevelStarted(int, std::string_view, const SDK::ReportParameters&) override {}
  void LevelCompleted(int, std::string_view, const SDK::ReportParameters&) override {}
  void LevelFailed(int, std::string_view, const SDK::ReportParameters&) override {}
  void Event(std::string_view name, int, const SDK::ReportParameters& parameters) override {
    // The end of its period serves as the name of a hunt: reports of the same hunt share it, and
    // the next hunt has another.
    const std::string hunt = fmt::format("hunt {}", AppleHuntData::Get().eventTimer.endTimeTicks);
    if (name == "apple_hunt_finished") due.insert(hunt);
    // Settles the hunt as a whole, and insert leaves an entry that is there already as it is.
    // Whether a gift comes twice is checked below, by a longer key.
    if (name == "apple_hunt_rank_reward_claimed") paid.insert({hunt, 1});
    if (name == "apple_hunt_personal_reward_claimed" || name == "apple_hunt_rank_reward_claimed") {
      std::string gift = fmt::format("{} {}", name, hunt);
      // With all parameters in the key, gifts for two different steps are two entries, while the
      // same step paid again gives the same text and fails in pay.
      for (const auto& [key, value] : parameters)
        std::visit([&](const auto& one) { gift += fmt::format(" {}={}", key, one); }, value);
      pay(gift);
    }
  }
  void Transaction(std::string_view type, int, std::int64_t amount, std::int64_t finalAmount,
                   std::string_view source) override {
    if (source == "adventurers_gift") return;  // its boosters never were in the player's stock
    std::string counter(type);
    if (type == "golden_piece") counter += CollectionData::Get().activeSeasonId;  // each season begins with none
    // The first report of a counter has nothing before it, so its opening balance is worked out
    // backwards: 30 that lead to 130 began at 100. If 50 are spent next, the report has to say 80.
    const auto [last, isFirst] = counters.try_emplace(std::move(counter), finalAmount - amount);
    EXPECT_EQ(last->second + amount, finalAmount) << type << " from " << source;
    // Takes over the reported balance even after a mismatch, so that one gap is reported once and
    // not with each later transaction.
    last->second = finalAmount;
    // The keys are made from the records as they are at this moment. They match those of
    // NoteWhatIsDue only if the prize is paid before the race or the pond moves on.
    if (source == "ancient_climb_stage_win") pay(raceStage());
    if (source == "island_quest") pay(pondStep());
  }
  double LifetimeRevenue() override { return 0; }
  void VerifyPurchase(const SDK::PurchaseToVerify&, std::function<void(bool)> onAnswer) override { onAnswer(true); }

  // On the way into the menu, where prizes are paid.
  void NoteWhatIsDue() {
    const MineDashData& race = MineDashData::Get();
    // A stage is due when the player has reached its last level in time: with a levelCount of 5,
    // at step 5. Once the session has timed out, nothing is owed for it.
    if (race.progressState == ProgressStateMineDash::InStage && !race.IsSessionTimeOut() &&
        race.stageData.thisPlayerRealStep >= race.stageData.stageSettings.levelCount)
      due.insert(raceStage());
    const WipeOutData& pond = WipeOutData::Get();
    // A pond step is due while its win is still to be shown, and only if that step has a prize.
    if (pond.inActiveSession &&
        pond.activeSession->popupAnimationState == WipeOutSession::PopupAnimationState::StepWin &&
        pond.activeSession->Prize(pond.activeSession->currentStep) > 0)
      due.insert(pondStep());
  }

  std::map<std::string, int> paid;
  std::set<std::string> due;

 private:
  static std::string raceStage() {
    const MineDashData& race = MineDashData::Get();
    return fmt::format("race {} {}", race.sessionTimer.endTimeTicks, race.stageData.stage);
  }
  static std::string pondStep() {
    const WipeOutSession& pond = *WipeOutData::Get().activeSession;
    return fmt::format("pond {} {}", pond.sessionTimer.startTimeTicks, pond.currentStep);
  }
  // A new key starts from 0, so the first payment gives 1 and a second one fails.
  void pay(const std::string& gift) { EXPECT_EQ(++paid[gift], 1) << gift; }

  std::map<std::string, std::int64_t> counters;
};

// Comes now and then for a year, wins and loses, and presses whatever can be pressed until the menu is quiet.
class Player {
 public:
  explicit Player(float skill) : skill(skill) {}

  void PlayLevel() {
    // Lives are filled up each time, so that a clumsy player is not kept from his next level.
    HeartData::Get().currentAmount = 5;
    LevelRun run(kOneSnake);
    const float luck = random.Value();
    // One draw decides the whole level. With a skill of 0.8 he wins below 0.8, closes the game in
    // the middle of it from there to 0.9, and fails and gives up above that, so lost levels are
    // split evenly between the two.
    if (luck < skill) return run.Drag("a.head 2,2");
    run.Drag("a.head 1,1");
    if (luck < (1 + skill) / 2) return;  // he closes the game
    LevelEndDetectionSystem::ForceFail(run.GetWorld());
    run.Frames(90);
    for (int page = 0; page < 6 && FindObject("giveUpButton"); ++page) {
      run.Click("giveUpButton");
      run.Frames(20);
    }
  }

  void VisitMenu(DateTime now) {
    constexpr int kPatience = 6000, kQuiet = 60;  // frames
    MenuRun menu(now);
    int quiet = 0, frame = 0;
    for (; frame < kPatience && quiet < kQuiet; ++frame) {
      // A press has led out of the menu. The visit ends here, without the check that it became
      // quiet.
      if (CustomSceneManager::IsSceneLoading()) return;
      const bool isBusy = UI::PopupStack::Count(menu.GetWorld()) > 0 || SDK::OutsidePage::IsAnyOpen() ||
                          menu.Systems().Get<MainMenuScheduleSystem>().HasRunningTask();
      quiet = isBusy ? 0 : quiet + 1;
      // Twenty frames between presses leave popups time to open and close. The two frames that a
      // press itself runs are not counted in frame.
      if (isBusy && frame % 20 == 0) press();
      menu.Frames(1);
    }
    const Entity top = UI::PopupStack::Topmost(menu.GetWorld());
    EXPECT_LT(frame, kPatience) << "never quiet at level " << ProgressData::Get().lastUnlockedLevel << ": "
                                << (top.IsAlive() ? GetGameObject(top).name : "no popup") << ", last pressed "
                                << lastPressed;
  }

  // The test draws from this too, for the number of levels and the hours between visits. One draw
  // more or less anywhere changes the rest of the year.
  RandomGenerator random{3};

 private:
  static Vec2 middleOf(const Button& button) {
    const auto corners = RectOf(button.Owner()).WorldCorners();
    // Corners 0 and 2 lie opposite each other, so half their sum is the middle.
    return button.Owner().GetInParents<Canvas>()->RootCanvas().WorldToScreen((corners[0] + corners[2]) * 0.5f);
  }

  // Of all that a finger would meet; mostly what closes the popup. Without any button, the middle of the screen.
  void press() {
    constexpr std::string_view kNever[] = {"PlayButton", "Silence"};  // leaves the menu; an ad that never answers
    constexpr std::string_view kOften[] = {"CloseButton", "Confirm"};
    const auto isOneOf = [](const auto& names, const Button& button) {
      return std::ranges::find(names, button.Owner().name) != std::end(names);
    };
    std::vector<Button*> all;
    for (Behaviour* one : FindBehaviours(BehaviourTypeOf<Button>())) {
      auto& button = static_cast<Button&>(*one);
      // The topmost thing under the finger may be a label or picture inside the button, so its
      // nearest Button parent is compared. A button covered by a popup drops out here.
      const GameObject* hit = button.IsInteractable() ? UiEvents::TopHit(middleOf(button)) : nullptr;
      if (!hit || hit->GetInParents<Button>() != &button || isOneOf(kNever, button)) continue;
      // Entered five times, a button is five times as likely: one CloseButton among three others
      // has 5 chances in 8.
      all.insert(all.end(), isOneOf(kOften, button) ? 5 : 1, &button);
    }
    Vec2 place = Vec2(Screen::Size()) * 0.5f;
    lastPressed = "the middle";
    if (!all.empty()) {
      Button& chosen = *all[static_cast<std::size_t>(random.Range(0, static_cast<int>(all.size())))];
      place = middleOf(chosen);
      lastPressed = chosen.Owner().name;
    }
    // Touch and release come in separate frames, as from a real finger.
    for (const auto phase : {TouchPhase::Began, TouchPhase::Ended}) {
      Input::Inject({0, place, phase});
      MenuRun::Frames(1);
    }
  }

  float skill;  // the part of the levels that he wins
  std::string lastPressed;
};

struct Habit {
  const char* name;
  float skill;
  int levels, hours;  // at most: in a visit, and until the next one
};
struct Year : testing::TestWithParam<Habit> {};
INSTANTIATE_TEST_SUITE_P(Players, Year,
                         testing::Values(Habit{"Keen", 0.97f, 5, 14}, Habit{"Casual", 0.8f, 3, 50},
                                         Habit{"Clumsy", 0.5f, 4, 40}, Habit{"AtWeekends", 0.9f, 6, 190}),
                         [](const auto& info) { return info.param.name; });

// As an update does.
void changeTables() {
  // Changes the tables under sessions that may be running, whose records still hold steps and
  // counts from before. It runs twice in a year of 40 visits, so giftSteps needs at least three
  // entries for the first one to be there the second time.
  auto& hunt = GlobalSettings<AppleHuntSettings>::Instance();
  hunt.giftSteps.pop_back();
  ++hunt.giftSteps.front().necessaryAppleCount;
  ++GlobalSettings<MineDashSettings>::Instance().stage1.levelCount;
  GlobalSettings<WipeOutSettings>::Instance().prizeArray[1] += 30;
}

TEST_P(Year, EventsPayOnceAndTheMenuComesToRest) {
  constexpr int kVisits = 40;
  const Habit& habit = GetParam();
  Account account;
  Player player(habit.skill);
  DateTime now = DateTime::FromDate(2026, 12, 1, 9);
  ProgressData::Get().lastUnlockedLevel = ProgressData::Get().realLastUnlockedLevel = 20;
  for (int visit = 0; visit < kVisits; ++visit) {
    TestTimeProvider::SetDateTime(now);
    // Counts down to 0 and includes it: with 2 drawn he plays, visits, plays, visits, and then
    // visits once more without a level. So even a draw of 0 opens the menu.
    for (int level = player.random.Range(0, habit.levels + 1); level >= 0; --level) {
      if (level > 0) player.PlayLevel();
      // Has to come before the visit, as the menu pays the prizes and changes the records from
      // which the keys are made.
      account.NoteWhatIsDue();
      player.VisitMenu(now);
    }
    ProgressData::Get().lastUnlockedLevel += 2;  // the test's own level is in no list
    now = now + TimeSpan{player.random.Range(1, habit.hours) * TimeSpan::kHour};
    // The absences follow visits 12 and 27, the tables change after 14 and 29, and the clock goes
    // back after 19. Six days back is far more than the 26 hours that BeganWhileClockWasAhead
    // still puts down to a flight.
    if (visit % 15 == 12) now = now.AddDays(40);  // away
    if (visit % 20 == 19) now = now.AddDays(-6);  // the clock was ahead
    if (visit % 15 == 14) changeTables();
  }
  for (const std::string& gift : account.due) EXPECT_TRUE(account.paid.contains(gift)) << gift;
  // Without this the loop above would also pass in a year in which nothing ever became due.
  EXPECT_GT(account.due.size(), 5u);
}

}  // namespace
}  // namespace Game
