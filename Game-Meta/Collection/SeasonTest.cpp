/*
 * Plays whole seasons through the simulated menu, and some levels, and checks popups, prizes,
 * packs and the box against the player's data. A test sets up season, data and clock, starts a
 * MenuRun and then taps its way through popups in the order in which they must appear. Moving the
 * test clock or emptying the list of seasons makes a season end or vanish while the menu runs. The
 * helpers wait for a state instead of a fixed time where they can. Their ASSERTs leave just the
 * helper, so a test goes on after a failed one.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>

#include "Game-Meta/Collection/AlbumPopup.h"
#include "Game-Meta/Collection/MainMenuSystemCollection.h"
#include "Game-Meta/Collection/PiecePackOpenSystem.h"
#include "Game-Meta/Collection/SeasonBox.h"
#include "Game-Meta/Collection/TestSeason.h"
#include "Game-Meta/Economy/Currency.h"
#include "Game/Scripts/Level/LevelSteps.h"
#include "app/ProfileData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "app/menu/MainMenuUISystem.h"
#include "core/ui/Popups.h"
#include "services/sdk/PublisherAnalytics.h"
#include "tests/LevelRun.h"
#include "tests/MenuRun.h"

// From one season to the next, as the player meets it in the main menu.
namespace Game {
namespace {

// A reference to the player's own data, so tests can change fields through it or assign a whole
// new state.
CollectionData& data() {
  return CollectionData::Get();
}

int coins() {
  return GoldCoin::Instance().RealValue();
}

// Gives up after 1200 frames and tells whether the condition holds then, so the caller can assert
// it.
bool waitFor(const std::function<bool()>& condition) {
  for (int i = 0; i < 1200 && !condition(); ++i) MenuRun::Frames(1);
  return condition();
}

// Presses what closes the topmost popup, which must have this name.
void passPopup(const std::string& name) {
  // Asked anew at each use, as the topmost popup changes while frames pass.
  const auto top = [] { return UI::PopupStack::Topmost(MenuRun::GetWorld()); };
  ASSERT_TRUE(waitFor([&] { return top().IsAlive() && GetGameObject(top()).name == name; })) << name;
  MenuRun::Frames(90);
  // The first button in the popup's list of closing buttons is tapped. The popup isn't awaited to
  // be gone; the next step has to wait for what it needs.
  MenuRun::Tap(top().GetComponent<UI::PopupComp>().closeButtonMonoList.at(0)->Owner());
}

void claimPack() {
  ASSERT_TRUE(waitFor([] { return MenuRun::Has<PiecePackOpenPopupComp>(); }));
  const Ref<UI::ButtonMono> claim = MenuRun::The<PiecePackOpenPopupComp>().claimButtonMono;
  ASSERT_TRUE(waitFor([&] { return claim->Owner().ActiveInHierarchy(); }));
  MenuRun::Frames(60);
  MenuRun::Tap(claim->Owner());
  // The Ref turns false when the button is destroyed with its popup, so a second call can't claim
  // the same pack.
  ASSERT_TRUE(waitFor([&] { return !claim; }));
}

// The lesson opens above the album, so it is passed first and the album after it. Any other order
// would fail on the name of the topmost popup.
void learnAboutAlbum() {
  MenuRun::Frames(120);
  MenuRun::Tap(MenuRun::The<CollectionPopupButtonComp>().buttonMono->Owner());
  MenuRun::Frames(60);
  MenuRun::Tap(MenuRun::The<CollectionPopupComp>().infoButton->Owner());
  passPopup("AlbumInfoPopup");
  passPopup("AlbumPopup");
}

TEST(CollectionSeason, BeginsWithAPackAndALesson) {
  BeginTestSeason();
  // Without an active id the season counts as new, so its opening popups come and the 12 golden
  // pieces are dropped. The 2 collected pieces at the end are those of the free pack.
  data().activeSeasonId.clear();
  data().goldenPieceCount = 12;
  MenuRun menu;
  passPopup("NewSeasonPopup");
  passPopup("FreePiecePackPopup");
  claimPack();
  EXPECT_EQ(data().activeSeasonId, "test");
  EXPECT_EQ(data().goldenPieceCount, 0) << "those of the last season are gone";
  EXPECT_EQ(Season::Active()->CollectedPieceCount(), 2);

  learnAboutAlbum();
  menu.Frames(120);
  EXPECT_EQ(UI::PopupStack::Count(menu.GetWorld()), 0);
  EXPECT_FALSE(menu.The<CollectionPopupButtonComp>().notificationGo->ActiveSelf()) << "all pieces were seen";
}

TEST(CollectionSeason, PaysAtItsEndWhatNobodyClaimedAndOnlyOnce) {
  const Season season = BeginTestSeason();
  CollectAll(season);
  // Bobble is paid already and must add nothing. A card's 100 and the album's 1000 become 150 and
  // 1500 with the raise at mascot index 1.
  season.data.cardDataDict.at("bobble").giftClaimed = true;
  season.data.currentMascotIdx = 1;  // all prizes are half as much again
  MenuRun menu;
  const int before = coins();
  const TimeSpan tenDays = TimeSpan::FromDays(11);
  TestTimeProvider::SetDateTime(TimeProvider::Now() + tenDays);
  passPopup("SeasonEndPopup");
  EXPECT_EQ(coins(), before + 150 + 1500);
  EXPECT_TRUE(ProfileData::Get().unlockedAvatarIds.back() == season.info.mascotAvatarList[1].id);
  passPopup("UnclaimedGiftPopup");
  EXPECT_FALSE(data().IsInActiveSeason());

  // The clock goes back into the season and then past its end again. The end popup returns, but
  // the coins stay at the same sum, so the prizes are remembered as paid.
  TestTimeProvider::SetDateTime(TimeProvider::Now() - tenDays);
  menu.Frames(60);
  EXPECT_EQ(data().activeSeasonId, "test") << "goes on where it was";
  TestTimeProvider::SetDateTime(TimeProvider::Now() + tenDays);
  passPopup("SeasonEndPopup");
  EXPECT_EQ(coins(), before + 150 + 1500);
}

TEST(CollectionSeason, PromisesNoFaceThatThePlayerHas) {
  const Season season = BeginTestSeason();
  // The prize is worked out at each call from what the player owns at that moment, so unlocking
  // the avatar between two calls makes it one gift shorter.
  const std::size_t gifts = season.GrandPrize().gifts.size();
  ProfileData::Get().Unlock(season.info.mascotAvatarList[0].id);
  EXPECT_EQ(season.GrandPrize().gifts.size(), gifts - 1);
}

// The albums as they come with the game, for somebody who never leaves the menu.
TEST(CollectionSeason, TheNextOneBeginsInTheSameVisit) {
  CollectionRemoteSettings& remote = GlobalSettings<CollectionRemoteSettings>::Instance();
  ProgressData::Get().lastUnlockedLevel = 5;  // nothing else shows itself in the menu yet
  remote.showAfterReachedLevel = remote.unlockReachedLevel = 1;
  std::vector<SeasonSettings> year = remote.seasonSettingsList;
  std::ranges::sort(year, {}, &SeasonSettings::startTimeDateTick);
  // The player starts in the earliest season, one day after its beginning, which is why the list
  // is sorted first.
  data() = {.activeSeasonId = year.front().seasonId, .collectionDataResetFlag = true};
  MenuRun menu(year.front().StartDate().AddDays(1));
  for (const SeasonSettings& settings : year) {
    SCOPED_TRACE(settings.seasonId);
    ASSERT_EQ(data().activeSeasonId, settings.seasonId);
    const Season season = *Season::Active();
    const CardInfoCollection& card = season.info.cardInfoList.front();
    // Indexing creates the entry, so the first card becomes whole without being claimed. That
    // gives the season's end something to pay, and giftClaimed must be set by it.
    for (int piece = 0; piece < kCardPieceCount; ++piece) season.DataOf(card).pieceDataMap[piece];
    TestTimeProvider::SetDateTime(settings.EndDate().AddDays(1));
    // Added when the clock is already past the end, so no album can take it. It stays through the
    // change of seasons, and that makes two packs to claim in the next one, before and after the
    // lesson.
    data().AddUnclaimedPiecePack(GiftType::RarePiecePackCollection, 1, "");
    passPopup("SeasonEndPopup");
    passPopup("UnclaimedGiftPopup");
    EXPECT_TRUE(season.DataOf(card).giftClaimed);
    // After the last season no other begins, so there is no new album to wait for and the pack
    // stays unopened. The checks after the loop look at this state: no slider, and the album tells
    // that more is coming.
    if (&settings == &year.back()) break;
    EXPECT_EQ(data().unclaimedRarePacks.size(), 1) << "it waits for the next album";
    passPopup("NewSeasonPopup");
    // The clock isn't moved again before this, so the day after one season's end must already lie
    // within the next one.
    passPopup("FreePiecePackPopup");
    claimPack();
    learnAboutAlbum();
    claimPack();
    EXPECT_FALSE(data().HasUnclaimedPacks());
  }
  menu.Frames(120);
  EXPECT_EQ(UI::PopupStack::Count(menu.GetWorld()), 0);
  EXPECT_FALSE(GetGameObject(menu.GetWorld().Q().Include<CommonPackSliderCompCollection>().Singleton()).ActiveSelf());
  menu.Click(menu.The<CollectionPopupButtonComp>().buttonMono);
  EXPECT_TRUE(menu.The<CollectionPopupComp>().comingSoonGo->ActiveInHierarchy());
}

TEST(CollectionSeason, ClosesItsAlbumAndReportsIt) {
  BeginTestSeason();
  MenuRun menu;
  SDK::LocalAnalytics publisher;
  SDK::PublisherAnalytics::Replace(publisher);
  CollectionPopupSystem::InstantiatePopup(menu.GetWorld());
  MenuRun::Frames(60);
  TestTimeProvider::SetDateTime(TimeProvider::Now().AddDays(11));
  MenuRun::Frames(60);
  // Exactly one report counts: the 60 frames after the end must neither leave the closing out nor
  // repeat it.
  EXPECT_EQ(std::ranges::count_if(publisher.reports.lines,
                                  [](const auto& line) { return line.starts_with("event collection_album_closed"); }),
            1);
}

// The list may lose the season for a while.
TEST(CollectionSeason, WaitsForItsReturn) {
  BeginTestSeason();
  data().goldenPieceCount = 12;
  data().seasonDataDict.at("test").cardDataDict.at("bobble").pieceDataMap[3];
  auto& list = GlobalSettings<CollectionRemoteSettings>::Instance().seasonSettingsList;
  // The list is emptied while the menu starts and is put back later from this copy.
  const auto all = std::exchange(list, {});
  MenuRun menu;
  menu.Frames(60);
  EXPECT_FALSE(data().IsInActiveSeason());
  list = all;
  menu.Frames(60);
  EXPECT_EQ(data().activeSeasonId, "test");
  // Golden pieces are lost when a new season begins, so the 12 show that this one was continued.
  // No popup may announce it either.
  EXPECT_EQ(data().goldenPieceCount, 12);
  EXPECT_EQ(UI::PopupStack::Count(menu.GetWorld()), 0);
}

TEST(CollectionSeason, WinsBringPacks) {
  BeginTestSeason();
  // With the one win added below there are 23. A pack takes ten, which leaves 13 and then 3, too
  // few for a third.
  data().winCountToCommonPack = 22;
  CurrencyBase& wins = GetCurrency(CurrencyType::WinCountCollectionKey);
  wins.Increase(1, true);
  MenuRun menu;
  for (const int left : {13, 3}) {
    claimPack();
    EXPECT_EQ(data().winCountToCommonPack, left);
  }
  menu.Frames(120);
  EXPECT_FALSE(menu.Has<PiecePackOpenPopupComp>());
  EXPECT_TRUE(wins.AllAnimated()) << "the last win has flown to the next pack";
}

TEST(CollectionSeason, TheHardestLevelsBringARarePackAtTheFirstTry) {
  // The second and third rows each change one thing against the first, the try or the difficulty,
  // and each change alone must cost the rare pack.
  for (const auto& [difficulty, tries, packs] : {std::tuple{"VeryHard", 1, 1}, {"VeryHard", 2, 0}, {"Hard", 1, 0}}) {
    BeginTestSeason();
    // The doubled braces are for fmt and become single ones in the level's text; the lone pair
    // takes the difficulty.
    LevelRun run(fmt::format(R"({{ "name": "Hard", "time": 60, "difficulty": "{}", "board": ["..R", "..."],
        "legend": {{ "R": {{"hole": "Red"}} }}, "snakes": [ {{"id": "a", "type": "Red", "body": "1,0 L"}} ] }})",
                             difficulty));
    // Holds the number of tries before this one, so the first try is 0.
    ProgressData::Get().lastEnteredLevelTryCount = tries - 1;  // before the first touch
    run.Press({1, 0});
    run.Lift();
    const auto page = std::ranges::find(LevelSteps::kLossPages, "rarePiecePackContentGO", &LossPage::content);
    EXPECT_EQ(page->isAtStake(), packs == 1) << "giving up now tells of it";
    run.Drag("a.head 2,0");
    run.Frames(60);
    // The win counts towards a common pack in all three cases, with or without a rare one.
    EXPECT_EQ(data().winCountToCommonPack, 1);
    EXPECT_EQ(std::ssize(data().unclaimedRarePacks), packs) << difficulty << ", try " << tries;
  }
}

// The same hardest level at its first try brings a rare pack during a season. Here neither the
// menu nor the page for giving up may mention one, and winning brings none.
TEST(CollectionSeason, BetweenTwoOfThemNothingIsPromised) {
  BeginTestSeason();
  GlobalSettings<CollectionRemoteSettings>::Instance().seasonSettingsList.clear();
  data().activeSeasonId.clear();
  {
    // Lives in a scope of its own, so the menu is gone before the level starts.
    MenuRun menu;
    menu.Frames(5);
    EXPECT_FALSE(GetGameObject(menu.GetWorld().Q().Include<CommonPackSliderCompCollection>().Singleton()).ActiveSelf());
    EXPECT_FALSE(menu.The<PlayButtonComp>().playButtonVeryHardWithRarePack->ActiveSelf());
  }
  LevelRun run(R"({ "name": "Hard", "time": 60, "difficulty": "VeryHard", "board": ["..R", "..."],
      "legend": { "R": {"hole": "Red"} }, "snakes": [ {"id": "a", "type": "Red", "body": "1,0 L"} ] })");
  ProgressData::Get().lastEnteredLevelTryCount = 0;
  run.Press({1, 0});
  run.Lift();
  EXPECT_FALSE(std::ranges::find(LevelSteps::kLossPages, "rarePiecePackContentGO", &LossPage::content)->isAtStake());
  run.Drag("a.head 2,0");
  run.Frames(60);
  EXPECT_TRUE(data().unclaimedRarePacks.empty());
}

TEST(CollectionSeason, AWholeCardPaysAndItsSnakeComes) {
  const Season season = BeginTestSeason();
  CollectAll(season);
  MenuRun menu;
  menu.Frames(60);
  const int before = coins();
  CollectionPopupSystem::InstantiatePopup(menu.GetWorld());
  menu.Frames(60);
  // It takes two clicks on the first card. The coins are there two frames later, before its snake
  // appears.
  for (int i = 0; i < 2; ++i) menu.Click(menu.The<CardUICompCollection>().buttonMono);
  menu.Frames(2);
  EXPECT_EQ(coins(), before + 100);
  // SeasonBox::ShowCard sets this after the box has shaken, so it can take a while. By then the
  // album must have closed, or the player wouldn't see the snake come.
  ASSERT_TRUE(waitFor([&] { return season.data.cardDataDict.at("bobble").modelSpawnedInMainMenu; }));
  EXPECT_FALSE(menu.Has<CollectionPopupComp>());
}

TEST(CollectionSeason, ASnakeWhoseComingNobodySawIsThereNextTime) {
  const Season season = BeginTestSeason();
  // Only the claim is recorded, as if the game had ended before the box could show the snake. The
  // menu has to make up for it within two frames, without the animation.
  season.data.cardDataDict.at("muffy").giftClaimed = true;
  MenuRun menu;
  menu.Frames(2);
  EXPECT_TRUE(menu.The<CollectionModelBoxComp>().GetCardModelInfoByCardId("muffy")->model->ActiveSelf());
}

TEST(CollectionSeason, AWholeAlbumPaysAndTheMascotGrows) {
  const Season season = BeginTestSeason();
  CollectAll(season);
  // With all cards paid, the 1000 coins below can come from the album's prize alone.
  for (auto& [id, card] : season.data.cardDataDict) card.giftClaimed = true;
  MenuRun menu;
  menu.Frames(60);
  const int before = coins();
  CollectionPopupSystem::InstantiatePopup(menu.GetWorld());
  menu.Frames(60);
  menu.Click(menu.The<CollectionPopupComp>().evolveButton);
  menu.Frames(60);
  EXPECT_EQ(coins(), before) << "this prize comes once it was shown";
  for (int i = 0; i < 2; ++i) {
    menu.Tap(menu.The<UI::PopupComp>().canvas->Owner());
    menu.Frames(200);
  }
  passPopup("MascotLevelUpPopup");
  EXPECT_EQ(coins(), before + 1000);
  EXPECT_EQ(season.data.currentMascotIdx, 1);
  // Index 1 is the form after the egg. The level is raised before the box shows it, so the model
  // is awaited while the old form leaves.
  const auto hatchling = menu.The<CollectionModelBoxComp>().mascotModelInfos[1].model;
  EXPECT_TRUE(waitFor([&] { return hatchling->ActiveInHierarchy(); }));
  // The coming of the new form runs as a task of the schedule, which must still be busy at the
  // moment the model appears.
  EXPECT_TRUE(menu.Systems().Get<MainMenuScheduleSystem>().HasRunningTask()) << "or a finished quest opens above it";
}

}  // namespace
}  // namespace Game
