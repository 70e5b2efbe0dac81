/*
 * Ends the game at random moments while the menu pays out prizes, and checks that the player has
 * the same in the end as without any interruption. EarnInAllEvents fills the events and saves,
 * VisitMenu presses its way through what the menu shows, and Holdings writes what the player owns
 * in one line. One undisturbed visit gives the line to compare with. Then each career begins from
 * an empty storage and is cut off again and again, until a visit comes to rest by itself.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Collection/AlbumPopup.h"
#include "Game-Meta/Collection/MainMenuSystemCollection.h"
#include "Game-Meta/Collection/PiecePackOpenSystem.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "app/PlayerData.h"
#include "app/PlayerStorage.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/tutorial/Highlight.h"
#include "core/ui/Popups.h"
#include "engine/Random.h"
#include "tests/MenuRun.h"

using namespace Vesko;

namespace Game {
namespace {

// Nineteen days and an hour apart, so that events can run out while the player is away: the grand
// deal below ends five days after the last visit.
const DateTime kLastVisit = DateTime::FromDate(2027, 5, 20, 12), kReturn = DateTime::FromDate(2027, 6, 8, 13);

// In each event there is something to claim.
void EarnInAllEvents() {
  // Has to come first, as the sessions below begin at the time of this clock.
  TestTimeProvider::SetDateTime(kLastVisit);
  PlayerData& player = PlayerData::Get();
  player.progressData.lastUnlockedLevel = player.progressData.realLastUnlockedLevel = 81;
  player.offerData.lastRateUsShowDay = 100000;
  player.miscData.socialMediaFollowUsReminderShown = true;
  // With the lessons marked as seen they do not come between the prizes. The album's is not among
  // them; PressNext goes through that one.
  for (bool* lesson :
       {&player.wipeOutData.tutorialShown, &player.mineDashData.tutorialShown, &player.questData.tutorialShown,
        &player.appleHuntData.tutorialShown, &player.winFrenzyData.tutorialShown, &player.seasonPassData.tutorialShown,
        &player.missionExpeditionData.tutorialShown, &player.grandDealData.tutorialShown})
    *lesson = true;
  const auto finish = [](std::vector<ActiveQuest>& quests) {
    for (ActiveQuest& quest : quests) quest.runState = QuestRunState::Completed;
  };

  player.seasonPassData.StartNewSeason();
  player.seasonPassData.seasonPassActivationType = SeasonPassActivationType::TovriPass;
  player.seasonPassData.collectedKeyCount = 40;
  player.appleHuntData.StartNewSession();
  player.appleHuntData.CheckSession();
  player.appleHuntData.sessionData.collectedApple = 100000;
  player.wipeOutData.StartNewSession(WipeOutVersion::Default);
  // Leaves the last step to StepWin, so that the game's own code, and not the test, records the
  // win that is to be paid.
  player.wipeOutData.activeSession->currentStep = WipeOutSession::MaxStepCount - 1;
  player.wipeOutData.StepWin();
  for (const QuestCategory category : {QuestCategory::Daily, QuestCategory::Weekly}) {
    player.questData.ResetToNewSession(category);
    finish(player.questData.GetQuestSet(category).activeQuests);
  }
  player.missionExpeditionData.ResetToNewSession();
  for (auto& stage : player.missionExpeditionData.currentExpeditionSetData.stageActiveQuestsInfoList)
    finish(stage.activeQuestList);
  player.grandDealData.StartNewSession({kLastVisit.AddDays(-2), kLastVisit.AddDays(5)});
  player.grandDealData.currentSessionData.grandDealPassActivated = true;
  finish(player.grandDealData.currentSessionData.activeQuests);
  player.collectionData.activeSeasonId = CollectionRemoteSettings::Get().GetCurrentPeriodSeasonId();
  // The bare index at the end is there for its side effect: it makes a default entry for each
  // piece of each card.
  if (const auto season = Season::Active())
    for (const CardInfoCollection& card : season->info.cardInfoList)
      for (int piece = 0; piece < kCardPieceCount; ++piece) season->DataOf(card).pieceDataMap[piece];
  player.collectionData.winCountToCommonPack = CollectionRemoteSettings::Get().targetWinCountToCommonPack;
  player.collectionData.AddUnclaimedPiecePack(GiftType::EpicPiecePackCollection, 2, "test");
  // The visits begin with App::Reset, so they can build only on what has been saved here.
  ASSERT_TRUE(PlayerData::SaveImmediately());
}

std::string Holdings() {
  const PlayerData& player = PlayerData::Get();
  const auto minutes = [](TimeSpan time) { return static_cast<int>(time.TotalMinutes()); };
  // As one text, a failure prints both sides with all amounts, which shows at once what was lost
  // or paid twice.
  return fmt::format(
      "{} coins; {} hammers, {} freezes, {} pickers; {} clocks, {} scissors; {} pieces; {} faces; {} min",
      player.currencyData.goldCoin, player.toolData.hammerToolCount, player.toolData.freezeTimeToolCount,
      player.toolData.pickerToolCount, player.boosterData.timeBoosterCount, player.boosterData.tailCutterBoosterCount,
      player.collectionData.totalCollectedPieceCount, player.profileData.unlockedAvatarIds.size(),
      minutes(player.heartData.UnlimitedTimeLeft()));
}

// The order of the cases matters. A pack being opened comes first, and while its claim button is
// hidden nothing is pressed at all. A highlight comes next, since the button it points to has to
// be pressed before things go on. Boxes and chests are tapped, and any other popup is simply told
// to close.
void PressNext(MenuRun& menu) {
  const Entity top = UI::PopupStack::Topmost(menu.GetWorld());
  if (menu.Has<PiecePackOpenPopupComp>()) {
    const Ref<UI::ButtonMono> claim = menu.The<PiecePackOpenPopupComp>().claimButtonMono;
    if (claim->Owner().ActiveInHierarchy()) menu.Click(claim);
  } else if (menu.Has<Tutorial::HighlightUIComp>()) {  // the album's
    menu.Click(top.IsAlive() && top.HasComponent<CollectionPopupComp>()
                   ? top.GetComponent<CollectionPopupComp>().infoButton
                   : menu.The<CollectionPopupButtonComp>().buttonMono);
  } else if (top.IsAlive() && (top.HasComponent<GiftBoxOpenPopupComp>() || top.HasComponent<ChestGiftPopupComp>())) {
    menu.Tap(GetGameObject(top));
  } else if (top.IsAlive()) {
    top.GetComponent<UI::PopupComp>().closePopup = true;
  }
}

// Returns the frames until all is quiet, or until the battery is empty.
int VisitMenu(int untilEnd) {
  // Quiet is 150 frames in a row without a popup or a running task; either of them starts the
  // count again. If the menu was last busy in frame 90, the visit returns 240. A limit of 150 or
  // less can't be undercut, so such a visit counts as cut off.
  constexpr int kQuiet = 150, kBetweenPresses = 12;
  MenuRun menu(kReturn);
  int frame = 0;
  for (int quiet = 0; frame < untilEnd && quiet < kQuiet; ++frame, ++quiet) {
    if (UI::PopupStack::Count(menu.GetWorld()) > 0 || menu.Systems().Get<MainMenuScheduleSystem>().HasRunningTask())
      quiet = 0;
    // Presses only while the menu is busy, in every twelfth frame. In frame 0 the count is 0
    // anyway, so PressNext has to cope with a menu that shows nothing.
    if (quiet == 0 && frame % kBetweenPresses == 0) PressNext(menu);
    menu.Frames(1);
  }
  return frame;
}

TEST(SuddenEnd, OfTheGameWhileItPaysCostsNothingAndBringsNothing) {
  constexpr int kLongest = 10000, kCareers = 4;
  EarnInAllEvents();
  // The limit is far beyond what a visit should need, so reaching it means that some popup or task
  // does not end.
  ASSERT_LT(VisitMenu(kLongest), kLongest) << "the menu never comes to rest";
  const std::string all = Holdings();
  // A fixed seed: a failure comes back with the same frames, which are listed in its message.
  RandomGenerator random(5);
  for (int career = 0; career < kCareers; ++career) {
    // The storage goes before the reset, so that the new career does not start with what the last
    // one had saved.
    PlayerStorage::DeleteAll();
    App::Reset();
    EarnInAllEvents();
    std::string ends;
    // Equal numbers mean that the visit was cut off, and another one follows. Both start at 0 to
    // let the first one in. A visit with a limit of 380 that returns 240 came to rest, and the
    // career is over.
    for (int frames = 0, untilEnd = 0; frames == untilEnd;) {
      // Throws away what is only in memory, as the end of the game does. A prize that was shown
      // but not saved has to come again, and one that was saved must not.
      App::Reset();
      untilEnd = random.Range(20, 400);
      frames = VisitMenu(untilEnd);
      ends += fmt::format("{} ", frames);
    }
    EXPECT_EQ(Holdings(), all) << "when it ended after so many frames: " << ends;
  }
}

}  // namespace
}  // namespace Game
