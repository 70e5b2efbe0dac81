/*
 * Lets a simulated player visit the menu over many weeks and checks that the hammers paid out
 * equal those earned. Visit plays levels, moves the clock, adds to `due` the gifts of sessions
 * that are over, then runs frames and taps popups until the menu is quiet. The two note methods
 * repeat the reward rules independently of the menu, and each must run at its own moment, before
 * the session it looks at is settled and replaced. Gifts claimed by hand and gifts paid at a
 * session's end land in the same sum.
 */
#include <gtest/gtest.h>

#include "Game-Meta/DailyQuests/QuestPopup.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game-Meta/MissionExpedition/ExpeditionPopup.h"
#include "Game-Meta/Quests/QuestCard.h"
#include "Game-Meta/SeasonPass/SeasonPassPopup.h"
#include "Game/Scripts/Tool/ToolData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/ui/Popups.h"
#include "engine/Random.h"
#include "services/Settings.h"
#include "tests/MenuRun.h"

using namespace Game;
using namespace Vesko;

namespace {

constexpr QuestCategory kCategories[] = {QuestCategory::Daily, QuestCategory::Weekly};

// Comes at random hours, plays some levels, looks into the menu, and sometimes takes what is his. Every gift is an
// amount of hammers of its own, so that the sum tells whether each was paid once.
class Weeks {
 public:
  explicit Weeks(DateTime now) {
    // The clock comes first, as the sessions started below take their times from it.
    TestTimeProvider::SetDateTime(now);
    OpenAlone<QuestSettings>();
    OpenAlone<MissionExpeditionSettings>();
    HeartData::Get().currentAmount = 5;
    auto& quests = GlobalSettings<QuestSettings>::Instance();
    for (auto* bundles : {&quests.dailyQuestConfigBundleList, &quests.weeklyQuestConfigBundleList})
      for (QuestConfigBundle& bundle : *bundles) {
        for (GiftStepQuest& step : bundle.giftStepList) turnIntoHammers(step.giftGroup);
        // Each kind of quest pays its own spools only: how both count together has a test of its own.
        for (auto* list : {&bundle.easyQuests, &bundle.mediumQuest, &bundle.hardQuests})
          for (DailyAndWeeklyQuestConfig& quest : *list)
            (bundles == &quests.dailyQuestConfigBundleList ? quest.weeklyTokenReward : quest.dailyTokenReward) = 0;
      }
    for (auto& way : GlobalSettings<MissionExpeditionSettings>::Instance().questConfigBundleList)
      for (StageQuestsAndGift& stage : way.stageQuestsAndGiftsArray) turnIntoHammers(stage.stageGiftGroup);
    OpenAlone<SeasonPassSettings>();
    // Only the free gifts become hammers, and noteIfSeasonIsOver adds up only those.
    for (SeasonPassMonthSettings& month : GlobalSettings<SeasonPassGiftSettings>::Instance().months)
      for (SeasonPassGiftStep& step : month.steps) turnIntoHammers(step.freeGift);
    // After the lessons
    for (const QuestCategory category : kCategories) QuestData::Get().ResetToNewSession(category);
    MissionExpeditionData::Get().ResetToNewSession();
    SeasonPassData::Get().StartNewSeason();
    QuestData::Get().tutorialShown = MissionExpeditionData::Get().tutorialShown = SeasonPassData::Get().tutorialShown =
        true;
  }

  // The levels are played at the time of the previous visit, before the clock moves, so they still
  // belong to sessions that may be over when the menu opens.
  void Visit(DateTime now, int levels, bool claims) {
    for (int i = 0; i < levels; ++i) play();
    TestTimeProvider::SetDateTime(now);
    // Has to precede MenuRun: afterwards the season may be a new one, with its keys back at zero.
    noteIfSeasonIsOver();
    MenuRun menu(now);
    noteWhatIsOver();
    if (claims && UI::PopupStack::Count(MenuRun::GetWorld()) == 0) SeasonPassPopupSystem::Open(MenuRun::GetWorld());
    int quietFrames = 0;
    // At most 900 frames of 0.1 seconds, a minute and a half of play. Five quiet frames in a row
    // are required because one popup or task may follow another after a short gap.
    for (int i = 0; i < 900 && quietFrames < 5; ++i) {
      if (i % 4 == 0) answer(claims);
      FrameLoop::Step(0.1f);
      quietFrames = isBusy() ? 0 : quietFrames + 1;
    }
    EXPECT_FALSE(isBusy()) << "a task never ends";
    // Whatever was over must have been replaced by a running session by now, also after the clock
    // was set back.
    for (const QuestCategory category : kCategories) EXPECT_FALSE(QuestData::Get().IsSessionOver(category));
    EXPECT_FALSE(MissionExpeditionData::Get().IsSessionOver());
    EXPECT_FALSE(IsEventPeriodOver(SeasonPassData::Get().periodTimer));
  }

  int due = 0;  // hammers, for all that is over
  RandomGenerator random{7};

 private:
  // The whole list is replaced, so gifts[0] is the only gift and its amount is the full value. The
  // first group gets 101, the next 102.
  void turnIntoHammers(GiftGroup& group) { group.gifts = {{GiftType::Hammer, ++lastAmount}}; }

  void play() {
    const bool isWon = random.Value() < 0.8f;
    QuestLevelData level{.levelDifficulty = static_cast<LevelDifficulty>(random.Range(0, 4)),
                         .remainingLevelTime = random.Range(0.f, 60.f),
                         .levelWon = isWon,
                         .passedLevelTimeInSec = random.Range(30.f, 200.f),
                         .tryCount = random.Range(1, 3),
                         .levelStarted = true};
    for (int i = random.Range(2, 8); i > 0; --i)
      level.AddCollectedSnake(static_cast<TovriType>(random.Range(0, 8)), random.Range(5.f, 90.f),
                              random.Value() < 0.5f);
    // Keys are counted at once, as in a level, while the quests find the level in the summary when
    // the menu opens.
    if (isWon) SeasonPassData::Get().HandleSeasonPassLevelWin(level.levelDifficulty);
    QuestLevelSummary::Get().levelDataList.push_back(std::move(level));
  }

  // Has counted its keys when the level was won, and is settled in the first frame.
  void noteIfSeasonIsOver() {
    const SeasonPassData& season = SeasonPassData::Get();
    if (!IsEventPeriodOver(season.periodTimer)) return;
    int keys = season.collectedKeyCount;  // also those that have not flown to the counter yet
    for (const SeasonPassGiftStep& step : season.Steps()) {
      // The first step costs nothing, as in SeasonPassData::GetProgress. With later steps at 10
      // and 20, 15 keys leave 5 after the second and -15 after the third, so two gifts are due.
      if (&step != &season.Steps().front()) keys -= step.necessaryKeyCount;
      if (keys >= 0) due += step.freeGift.gifts[0].amount;
    }
  }

  // After the first frame the last levels have been counted, and nothing has been settled yet.
  void noteWhatIsOver() {
    QuestData& quests = QuestData::Get();
    for (const QuestCategory category : kCategories) {
      if (!quests.tutorialShown || !quests.IsSessionOver(category)) continue;
      int tokens = 0;
      // Completed quests count whether or not their cards were claimed, since unclaimed tokens
      // must not be lost at the end of a session.
      for (const ActiveQuest& quest : quests.GetQuestSet(category).activeQuests)
        if (const auto* config = QuestSettings::Get().GetQuestConfigByOrderID(quest.questOrderID);
            config && quest.runState == QuestRunState::Completed)
          tokens += config->TokenReward(category);
      tokens = std::max(tokens, quests.GetQuestSet(category).totalCollectedToken);  // also of a quest that vanished
      for (const GiftStepQuest& step : quests.GiftSteps(category))
        if (step.requiredToken <= tokens) due += step.giftGroup.gifts[0].amount;
    }
    MissionExpeditionSetData& way = MissionExpeditionData::Get().currentExpeditionSetData;
    if (!MissionExpeditionData::Get().tutorialShown || !MissionExpeditionData::Get().IsSessionOver()) return;
    for (int i = 0; i < std::ssize(way.stageActiveQuestsInfoList); ++i) {
      // Stages are earned in order: the first unfinished one ends the count, whatever lies behind
      // it.
      if (!way.stageActiveQuestsInfoList[static_cast<std::size_t>(i)].AllCompleted()) break;
      due += way.GetChest(i)->gifts[0].amount;
    }
  }

  bool isBusy() {
    World& world = MenuRun::GetWorld();
    return UI::PopupStack::Count(world) > 0 ||
           SceneDriver::Running()->Systems().Get<MainMenuScheduleSystem>().HasRunningTask();
  }

  // To whatever lies on top.
  void answer(bool claims) {
    World& world = MenuRun::GetWorld();
    const Entity popup = UI::PopupStack::Topmost(world);
    if (!popup.IsAlive()) return;
    // These popups are answered by a tap, whether or not the player claims.
    if (popup.HasComponent<GiftBoxOpenPopupComp>() || popup.HasComponent<ChestGiftPopupComp>())
      return MenuRun::Tap(GetGameObject(popup));
    bool hasClaimed = false;
    if (claims)
      world.Q().For([&](const QuestCardComp& card) {
        if (!card.claimStateGO->ActiveSelf() || card.IsLocked()) return;
        card.claimButtonMono->clicked = hasClaimed = true;
      });
    if (claims)
      world.Q().For([&](const StageTabComp& tab) {
        if (tab.claimStageGO->ActiveSelf()) tab.stageTabButton->clicked = hasClaimed = true;
      });
    if (claims)
      world.Q().For([&](const GiftPlaceCompSeasonPass& place) {
        if (place.claimButton->Owner().ActiveSelf()) place.claimButton->clicked = hasClaimed = true;
      });
    // Closes only when there was nothing to claim, and then at every eighth look. With a look
    // every fourth frame, that leaves buttons time to appear. The counter runs on across popups
    // and visits.
    if (!hasClaimed && ++looked % 8 == 0) popup.GetComponent<UI::PopupComp>().closePopup = true;
  }

  int lastAmount = 100, looked = 0;
};

// Time moves by hours, so a visit may fall into the same day as the one before or skip a day. The
// jumps of the clock cover setbacks and a long absence.
TEST(Weeks, NothingEarnedIsLostOrPaidTwice) {
  DateTime now = DateTime::FromDate(2026, 3, 1, 9);
  Weeks player(now);
  for (int visit = 0; visit < 70; ++visit) {
    player.Visit(now, player.random.Range(0, 12), player.random.Value() < 0.6f);
    now = now + TimeSpan{player.random.Range(1, 40) * TimeSpan::kHour};
    if (visit == 20 || visit == 45) now = now.AddDays(-5);  // the clock was ahead
    if (visit == 30) now = now.AddDays(12);                 // on holiday
    // Quests already handed out under the old ID no longer find their configuration, which is the
    // case that the std::max in noteWhatIsOver provides for.
    if (visit == 50)
      GlobalSettings<QuestSettings>::Instance().dailyQuestConfigBundleList[2].easyQuests[0].questConfig->orderID =
          "new";
  }
  // A last visit without levels or claims, long enough after the others for open days and weeks to
  // end and be settled.
  player.Visit(now.AddDays(20), 0, false);
  EXPECT_EQ(ToolData::Get().hammerToolCount, player.due);
  // Without this, a run in which nothing was earned or paid would pass as 0 == 0.
  EXPECT_GT(player.due, 10'000);
}

}  // namespace
