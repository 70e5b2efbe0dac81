/*
 * Runs the album's part of the main menu and counts won levels towards free packs. Awake puts up
 * the season's box and hides what the player may not see yet, and Update keeps the button, the bar
 * and the box current. AskForSeason compares the saved season with the calendar and hands at most
 * one routine per call to the scheduler: end a season, start one, or give the free pack. The
 * routines change CollectionData, then wait for popups to go. The bar's shown value lives in
 * CollectionData, where updateFreePack moves it and giveFreePack waits for it.
 */
#include "Game-Meta/Collection/MainMenuSystemCollection.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Game-Meta/Collection/AlbumPopup.h"
#include "Game-Meta/Collection/PiecePackOpenSystem.h"
#include "Game-Meta/Collection/SeasonBox.h"
#include "Game-Meta/Economy/CurrencySystem.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game/Scripts/LevelEnd/InputBlocker.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "app/SceneDriver.h"
#include "app/constants/AnimC.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/Coroutines.h"
#include "core/tutorial/Lesson.h"
#include "core/tween/EntityTween.h"
#include "core/ui/Popups.h"
#include "engine/Log.h"
#include "engine/Templates.h"
#include "engine/Time.h"
#include "services/AnalyticsUtils.h"

namespace Game {

VES_COMPONENTS(CollectionPopupButtonComp, CommonPackSliderCompCollection)
SYSTEM_PHASES(MainMenuSystemCollection, Awake, Update, AskForSeason)

namespace {

// At least 1, whatever the settings say: the result is a divisor in updateFreePack, and with 0 a
// free pack would be due without a win.
int neededWins() {
  return std::max(1, CollectionRemoteSettings::Get().targetWinCountToCommonPack);
}

int shownWins() {
  return GetCurrency(CurrencyType::WinCountCollectionKey).DisplayValue();
}

}  // namespace

// Covers a share of the remaining distance, 5 times the frame's seconds. At 0.02 s that is a
// tenth, so from 0 towards 1 the bar goes to 0.1, then 0.19. It nears the target without quite
// reaching it, unless a frame lasts 0.2 s or longer, where the share is capped at the whole
// distance.
float FollowBar(float shown, float target) {
  constexpr float kShareASecond = 5;
  return MoveTowards(shown, target, std::abs(target - shown) * std::min(1.0f, Time::Delta() * kShareASecond));
}

// Who wins a very hard level on the first try gets a pack.
bool IsRarePackAtStake() {
  return CollectionData::IsRunning() &&
         SceneDriver::Running()->GetWorld().GetInjection<LevelSettings>()->levelDifficulty ==
             LevelDifficulty::VeryHard &&
         ProgressData::Get().lastEnteredLevelTryCount == 1;
}

Routine LoseRarePack(Ecs::World&) {
  co_return;  // the next try is no longer the first
}

// Steps of a won level
void CountWinForPack(Ecs::SystemManager& systems) {
  CollectionData& data = CollectionData::Get();
  if (!CollectionData::IsRunning()) return;
  GetCurrency(CurrencyType::WinCountCollectionKey).Increase(1, true);
  if (systems.world.GetInjection<LevelSettings>()->levelDifficulty != LevelDifficulty::VeryHard) return;
  const bool isFirstTry = IsRarePackAtStake();
  if (isFirstTry) data.AddUnclaimedPiecePack(GiftType::RarePiecePackCollection, 1, "hard_level_first_try_win");
  SDK::AnalyticsUtils::RarePackInHardLevel(LastUnlockedLevel(), isFirstTry);
}

void MainMenuSystemCollection::Awake() {
  CollectionData& data = CollectionData::Get();
  data.CreateSeasonDataMap();
  const CollectionRemoteSettings& settings = CollectionRemoteSettings::Get();
  // A season the player is in goes before the one the calendar names, so its box stays until that
  // season has been ended properly.
  const auto season = Season::Find(data.IsInActiveSeason() ? data.activeSeasonId : settings.GetCurrentPeriodSeasonId());
  if (season && settings.enabled) SeasonBox::Put(world(), *season);

  const EventVisibility visibility = CollectionData::EventState();
  Q().For([&](Entity entity, const CollectionPopupButtonComp& tab) {
    GetGameObject(entity).SetActive(visibility != EventVisibility::Hide);
    tab.bottomBarEmptySlot->SetActive(visibility == EventVisibility::Hide);
  });
  // Without the bar, updateFreePack has nothing to update, and giveFreePack must do without it.
  if (visibility != EventVisibility::ShowUnlocked) Q().Include<CommonPackSliderCompCollection>().DestroyAll();
}

void MainMenuSystemCollection::Update() {
  if (CustomSceneManager::IsSceneLoading()) return;
  updateAlbumButton();
  updateFreePack();
  SeasonBox::Update(world());
}

void MainMenuSystemCollection::updateAlbumButton() {
  const auto season = Season::Active();
  // Dereferences season unchecked, so it may be called only behind the test for a season, as the
  // && below does.
  const auto hasNews = [&](const CardInfoCollection& card) {
    return season->DataOf(card).IsGiftWaiting() || season->DataOf(card).HasNewPiece();
  };
  const int pieces = GetCurrency(CurrencyType::CardPieceKey).DisplayValue();
  // The field starts at -1, so the first count seen after the menu opens does not make the button
  // hop. Afterwards 12 turning into 13 does.
  const int before = std::exchange(lastCollectedPieceKeyCount, pieces);
  const bool hasLanded = before != -1 && before != pieces;
  Q().For([&](const CollectionPopupButtonComp& tab) {
    tab.notificationGo->SetActive(season && std::ranges::any_of(season->info.cardInfoList, hasNews));
    if (tab.buttonMono->clicked) CollectionPopupSystem::InstantiatePopup(world());
    if (hasLanded) tab.buttonAnimator->Play(AnimC::StateHash::Base_Layer_Hop2, 0, 0);
  });
}

void MainMenuSystemCollection::updateFreePack() {
  float& shown = CollectionData::Get().commonPackSliderValue;
  const int wins = shownWins(), needed = neededWins();
  const float fill = static_cast<float>(wins) / static_cast<float>(needed);
  // Enough wins keep the bar in sight even when no season is running, because the pack they earned
  // is still to be given.
  const bool isPromised = CollectionData::IsRunning() || wins >= needed;
  Q().For([&](Entity entity, const CommonPackSliderCompCollection& pack) {
    GetGameObject(entity).SetActive(isPromised);
    if (!isPromised) return;
    using namespace AnimC::StateHash;
    // A gap of more than a tenth of the bar picks the other animation: with 3 of 5 wins the fill
    // is 0.6, so a bar still at 0.4 plays FadeIn.
    pack.sliderAnimator->PlayOnce(std::abs(fill - shown) > 0.1f ? Base_Layer_FadeIn : Base_Layer_FadeIn_0);
    shown = FollowBar(shown, fill);
    // Wins may exceed the goal. For 7 of 5 the shown value heads for 1.4, while the slider stops
    // at 1 and the text says 7/5.
    pack.commonPackSlider->value = std::min(shown, 1.0f);
    pack.commonPackSliderText->text = fmt::format("{0}/{1}", wins, needed);
    if (pack.infoButton->clicked) CollectionPopupSystem::InstantiatePopup(world());
  });
}

// The order of the cases matters. A saved season that cannot be found is dropped first, so that
// the calendar's season can take its place in the same call. Ending or starting a season returns
// early, so the free pack waits for a later call.
void MainMenuSystemCollection::AskForSeason() {
  if (CollectionData::EventState() != EventVisibility::ShowUnlocked) return;
  CollectionData& data = CollectionData::Get();
  auto& tasks = Get<MainMenuScheduleSystem>();
  if (data.IsInActiveSeason() && !Season::Active()) {
    // It is in no list any more. Nothing is paid, and its record stays: perhaps it returns.
    if (!CollectionRemoteSettings::Get().GetSeasonSettingsById(data.activeSeasonId))
      Log::Warning("Season Settings not found for seasonId: {}", data.activeSeasonId);
    data.activeSeasonId.clear();
    CollectionData::Save();
  }
  if (const auto active = Season::Active()) {
    if (active->IsOver()) return tasks.Request("EndSeasonTaskCollection", endSeason());
  } else if (const auto next = Season::Find(CollectionRemoteSettings::Get().GetCurrentPeriodSeasonId())) {
    if (!next->data.HasBegun()) return tasks.Request("StartNewSessionTaskCollection", startSeason());
    // A season that was begun and is over is not taken up again, or it would be ended a second
    // time.
    if (next->IsOver()) return;
    data.activeSeasonId = next->data.id;  // it went on where the player left it
    CollectionData::Save();
  }
  if (!CustomSceneManager::IsSceneLoading() && shownWins() >= neededWins())
    tasks.Request("GiveFreeCommonPackByWinCountTask", giveFreePack());
}

// What was earned and not claimed is the player's.
Routine MainMenuSystemCollection::endSeason() {
  const Season season = *Season::Active();
  const bool isWhole = season.IsWhole() && !season.data.finalFormGiftClaimed;
  std::vector<GiftGroup> unclaimed;
  // The cards come before Evolve, which can empty the album and with it the gifts still waiting
  // there. Marking a gift as claimed keeps it from being paid again.
  for (const CardInfoCollection& card : season.info.cardInfoList) {
    if (!season.DataOf(card).IsGiftWaiting()) continue;
    unclaimed.push_back(season.GiftOf(card));
    season.DataOf(card).giftClaimed = true;
  }
  if (isWhole) {
    unclaimed.push_back(season.GrandPrize());
    season.Evolve();
  }
  unclaimed = GiftGroup::MergeGifts(unclaimed);
  // Reports know this source with its bracket.
  for (const GiftGroup& group : unclaimed) group.Claim(world(), "collection_unclaimed_gifts)");
  CollectionData::Get().activeSeasonId.clear();
  CollectionData::Save();

  co_await UntilGone(Instantiate(world(), GetTemplate("SeasonEndPopup", season.info.look.With())));
  if (!unclaimed.empty()) co_await UntilGone(GiftSystem::SpawnUnclaimedGiftAnimation(unclaimed, world()));
}

Routine MainMenuSystemCollection::startSeason() {
  // The id is kept as a copy, to be compared with the calendar again after the popups.
  const std::string id = CollectionRemoteSettings::Get().GetCurrentPeriodSeasonId();
  if (const auto season = Season::Find(id)) {
    SeasonBox::Put(world(), *season);
    const SeasonInfoCollection& info = season->info;
    const TemplateArguments news{{"title", info.seasonName}, {"icon", info.mascotCardList.at(0).Icon()}};
    co_await UntilGone(Instantiate(world(), GetTemplate("NewSeasonPopup", info.look.With(news))));
    co_await UntilGone(Instantiate(world(), GetTemplate("FreePiecePackPopup", info.look.With())));
  }

  co_await UntilTimeIsKnown();
  if (CollectionRemoteSettings::Get().GetCurrentPeriodSeasonId() != id) co_return;  // both were open for long

  CollectionData& data = CollectionData::Get();
  // Must be set before the pack is given: without an active season GivePiecePack would only put
  // the pack on the waiting list.
  data.activeSeasonId = id;
  // Golden pieces of an earlier season do not carry over.
  data.goldenPieceCount = 0;
  PiecePackOpenSystem::GivePiecePack(world(), GiftType::CommonPiecePackCollection, {"new_season"});
  while (!Q().Include<PiecePackOpenPopupComp>().IsEmpty()) co_await Frame();
  co_await showAlbum();
  // Packs that waited for this season would cover what the player reads.
  co_await Until([this] { return UI::PopupStack::Count(world()) == 0; });
}

// The player learns where the pieces have gone, and how the album works.
Routine MainMenuSystemCollection::showAlbum() {
  const int level = LastUnlockedLevel();
  Lesson lesson(world());
  lesson.Darken(0);
  Get<CurrencySystem>().ForceSpawn(CurrencyType::CardPieceKey);
  co_await WaitSeconds(1.2f);  // until they are there
  lesson.Darken(Lesson::kDark);
  const Entity tab = Q().Include<CollectionPopupButtonComp>().Singleton();
  // Looked up anew at each call, because the popup does not exist until the player taps the
  // button.
  const auto album = [this] { return Q().Include<CollectionPopupComp>().Singleton(); };
  co_await lesson.Point(GetGameObject(tab), [=] { return album().IsAlive(); });
  SDK::AnalyticsUtils::CollectionUnlocked(level);
  Log::Info("[Collection] Tutorial shown");
  CollectionData::Save();

  co_await Frame();
  const Entity open = album();
  // The player may have closed the album within that frame; then there is nothing left to point
  // at.
  if (!open.IsAlive()) co_return;
  co_await lesson.Point(open.GetComponent<CollectionPopupComp>().infoButton->Owner(),
                        [=] { return !UI::PopupStack::IsTopmost(open); });
  SDK::AnalyticsUtils::CollectionInfoOpened(level, "auto");
}

Routine MainMenuSystemCollection::giveFreePack() {
  CollectionData& data = CollectionData::Get();
  // Only updateFreePack moves the value waited for below, and it does so inside its loop over
  // bars. Without a bar the wait would never end.
  if (const Entity bar = Q().Include<CommonPackSliderCompCollection>().Singleton(); bar.IsAlive()) {
    const Entity noTouches = InputBlockerUIUtils::CreateInputBlocker(world());
    while (data.commonPackSliderValue < 0.99f) co_await Frame();
    Transform& icon = bar.GetComponent<CommonPackSliderCompCollection>().commonPackIconGo->transform;
    Tween(icon, Space::Local).ShakeScale(0.25f, Vec3(1.1f), 1).Run();
    co_await WaitSeconds(0.25f);
    noTouches.Destroy();
  }
  // Subtracts the goal instead of clearing the count, so surplus wins stay: 7 wins with 5 needed
  // leave 2. The bar starts again from empty.
  data.winCountToCommonPack -= neededWins();
  data.commonPackSliderValue = 0;
  PiecePackOpenSystem::GivePiecePack(world(), GiftType::CommonPiecePackCollection, {"win_count_reward"});
  do co_await Frame();
  while (!Q().Include<PiecePackOpenPopupComp>().IsEmpty());
}

}  // namespace Game
