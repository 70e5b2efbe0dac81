/*
 * Takes the player from the join popup into a running session. Update refreshes the open popups,
 * replaces one that says to wait once the quota changes, and hands a click to join. This starts
 * and saves the session at once, and leaves the rest to findPlayers, which runs over many frames:
 * it closes the join popup, shows the others gathering, and opens the session's popup after a
 * touch. By then nothing is left to decide, as the others follow from the start time.
 */
#include <fmt/format.h>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Events/EventPopup.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "Game-Meta/WipeOut/WipeOutMenu.h"
#include "Game-Meta/WipeOut/WipeOutPopup.h"
#include "app/ProgressData.h"
#include "core/Coroutines.h"
#include "core/input/FingerInput.h"
#include "core/tween/EntityTween.h"
#include "core/ui/Popups.h"
#include "engine/Random.h"
#include "engine/Templates.h"
#include "services/AnalyticsUtils.h"

namespace Game {

VES_COMPONENTS(JoinPopupCompWipeOut, SearchPlayerPopupCompWipeOut, AlreadyPlayedPopupCompWipeOut)

void JoinPopupCompWipeOut::Bind(JoinPopupCompWipeOut& popup, GameObjectEntity&) {
  const WipeOutSettings& settings = WipeOutSettings::Get();
  const bool isForSale = settings.wipeOutVersion == WipeOutVersion::ExtraCoins;
  popup.joinExtraCoinButton->SetGameObjectActive(isForSale);
  popup.requestStateTextDefault->SetActive(!isForSale);
  popup.requestStateTextExtraCoin->SetActive(isForSale);
  popup.prizes->SetActive(isForSale);
  // The prize of the seventh step before it is shared: 1000 by default, or 2000 with a multiplier
  // of 2.
  const int prize = settings.prizeArray.back();
  popup.bigPrizeTextDefault->text = std::to_string(prize);
  popup.bigPrizeTextExtraCoin->text = std::to_string(prize * settings.coinMultiplier);
  popup.entranceFeeTextExtraCoin->text = std::to_string(settings.entranceCoinCost);
  popup.multiplierTextExtraCoin->text = fmt::format("x{0} reward", settings.coinMultiplier);
}

void WipeOutJoinSystem::Update() {
  const WipeOutData& data = WipeOutData::Get();
  const std::string dayLeft = TimeLeftText(data.periodTimer);
  Q().For([&](Entity entity, const AlreadyPlayedPopupCompWipeOut& popup) {
    // After a win the wait is for the next day, otherwise for the end of the pause.
    popup.timeLeftText->text = popup.quota == WipeOutData::DailyQuotaState::Won
                                   ? dayLeft
                                   : TimeFormatter::FormatTimeLeft(data.sessionFailedTimer.GetTimeLeftOfFirst());
    if (data.dailyQuotaState == popup.quota) return;
    entity.Destroy();
    Instantiate(world(), GetTemplate("JoinPopupWipeOut"));
  });
  Q().For([&](Entity entity, const JoinPopupCompWipeOut& popup) {
    popup.eventResetTimeLeftText->text = dayLeft;
    // A joined session leaves this popup open until findPlayers removes it. Without this check a
    // click could start a second session in that time.
    if (data.inActiveSession) return;
    for (const auto& button : {popup.joinButton, popup.joinExtraCoinButton}) button->SetInputActive(MayBegin(entity));
    // The free way is looked at first and returns, so clicks on both buttons in one frame cost
    // nothing.
    if (popup.joinButton->clicked) return join(popup, WipeOutVersion::Default);
    if (!popup.joinExtraCoinButton->clicked) return;
    const int price = WipeOutSettings::Get().entranceCoinCost;
    // Checked before coins are taken. Whoever has too few gets the shop, and no session starts.
    if (!GoldCoin::Instance().HasEnough(price)) {
      ShopSystem::InstantiateShopPopup(world(), ShopOpenedEventType::AutoLanding);
      return;
    }
    GoldCoin::Instance().Decrease(price);
    join(popup, WipeOutVersion::ExtraCoins);
  });
}

void WipeOutJoinSystem::join(const JoinPopupCompWipeOut& popup, WipeOutVersion version) {
  WipeOutData::Get().StartNewSession(version);
  // StartNewSession does not save by itself. Saved here, the session outlasts a game that is
  // closed during the search.
  WipeOutData::Save();
  SDK::AnalyticsUtils::WipeOutStarted(LastUnlockedLevel(), NameOf(version));

  popup.requestStateGameObject->SetActive(false);
  popup.searchingStateGameObject->SetActive(true);
  for (const auto& button : {popup.joinButton, popup.joinExtraCoinButton}) button->SetGameObjectActive(false);
  // The close buttons go too, since the session has begun and findPlayers takes the popup away.
  Q().Include<JoinPopupCompWipeOut>().For([](const UI::PopupComp& closable) {
    for (const auto& button : closable.closeButtonMonoList) button->SetGameObjectActive(false);
  });
  Get<CoroutineSystem>().StartCoroutine(findPlayers());
}

Routine WipeOutJoinSystem::findPlayers() {
  co_await WaitSeconds(Random::Range(1.0f, 2.0f));
  Q().Include<JoinPopupCompWipeOut>().DestroyAll();
  const Entity entity = Instantiate(world(), GetTemplate("SearchPlayerPopupWipeOut"));
  // A copy of the component, because it is used after several co_awaits, when the stored one may
  // have moved.
  const SearchPlayerPopupCompWipeOut popup = entity.GetComponent<SearchPlayerPopupCompWipeOut>();
  const WipeOutSession& session = *WipeOutData::Get().activeSession;
  popup.tapToContinueTextGo->SetActive(false);
  popup.prizeText->text = std::to_string(session.Prize(WipeOutSession::MaxStepCount));

  const std::vector<Transform*>& places = popup.sampleProfilePositionParent->transform.Children();
  const int count = static_cast<int>(places.size());
  const std::vector<Entity> profiles =
      SpawnWipeOutProfiles(world(), session, popup.profileParent->transform, places, count);
  // With 10 places, profile 9 is the player and appears at once, while profile 0 waits 0.9
  // seconds.
  for (int i = 0; i < count; ++i)  // the player comes first, and is the last of them
    Tween(profiles[static_cast<std::size_t>(count - 1 - i)])
        .SetScale(Vec3(0))
        .Wait(static_cast<float>(i) / static_cast<float>(count))
        .ScaleTo(0.1f, Vec3(1.1f))
        .ScaleTo(0.1f, Vec3(1));

  // The counter runs to all who compete, 30 by default, however few places there are for profiles:
  // halfway it reads 15/30.
  const int players = WipeOutSettings::Get().competingPlayerCount;
  co_await Animate(1, [&](float progress) {
    popup.playerCountText->text = fmt::format("{0:.0f}/{1}", progress * static_cast<float>(players), players);
  });
  co_await Frame();
  // The last profile can still be growing when the counter is done: with 10 places it needs 0.9 +
  // 0.2 seconds against 1.
  co_await Until([&] { return std::ranges::none_of(profiles, HasTween); });
  popup.tapToContinueTextGo->SetActive(true);
  co_await UntilTouched();
  entity.Destroy();
  WipeOutPopupSystem::SpawnWipeOutPopup(world());
}

}  // namespace Game
