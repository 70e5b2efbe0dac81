/*
 * Shows the season's cards and its mascot, and pays what they bring. InstantiatePopup fills in
 * what stays the same while the album is open; Update then redraws the rest from the season's data
 * and handles the clicks. A click on a waiting gift goes to claim, which pays at once and then
 * plays its show, while evolve shows the prize first and pays afterwards. Both routines outlast
 * the frame that started them, so they hold copies and test again what may have changed. Both end
 * by closing the album and handing the next show to the main menu's schedule.
 */
#include "Game-Meta/Collection/AlbumPopup.h"

#include <cmath>

#include "Game-Meta/Collection/CollectionShop.h"
#include "Game-Meta/Collection/MainMenuSystemCollection.h"
#include "Game-Meta/Collection/SeasonBox.h"
#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game/Scripts/LevelEnd/InputBlocker.h"
#include "app/ProgressData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/Coroutines.h"
#include "core/Sound.h"
#include "core/ui/Popups.h"
#include "engine/Templates.h"
#include "services/AnalyticsUtils.h"

namespace Game {

VES_COMPONENTS(CollectionPopupComp, CardUICompCollection)
SYSTEM_PHASES(CollectionPopupSystem, Update)

namespace {

std::string_view albumState(const Season& season) {
  return season.data.finalFormGiftClaimed ? "completed" : "in_progress";
}

// The id stored here is how updateCard finds the card's data again.
void createCard(World& world, const CardInfoCollection& card, Transform& list) {
  const Entity view = Instantiate(world, GetTemplate("AlbumCard"), {.parent = &list});
  CardUICompCollection& ui = view.GetComponent<CardUICompCollection>();
  ui.cardId = card.id;
  ui.cardNameText->text = card.name;
  // Rarities count from 1 and frames from 0: rarity 2 shows frame 1.
  for (int i = 0; i < std::ssize(ui.frames); ++i)
    ui.frames[static_cast<std::size_t>(i)]->SetActive(i + 1 == static_cast<int>(card.cardRarity));
  // A piece may be switched off, so its image is looked for among inactive objects too.
  for (const Ref<GameObject>& piece : ui.pieceGoList)
    piece->GetInChildren<Image>(Inactive::Include)->sprite = card.Icon();
}

// Hides the content and lets the season state choose the notice. The lock is decided apart from
// it, by the event's own visibility.
void showWithoutSeason(const CollectionPopupComp& album) {
  using State = CollectionRemoteSettings::SeasonState;
  const State state = CollectionRemoteSettings::Get().GetCurrentPeriodSeasonState();
  album.contentGo->SetActive(false);
  album.seasonNameText->text = "Album";
  album.sessionTimerText->Owner().SetActive(false);
  album.shopButton->SetGameObjectActive(false);
  album.lockStateGo->SetActive(CollectionData::EventState() == EventVisibility::ShowLocked);
  album.unlockLevelText->text =
      fmt::format("Unlocked at level {0}", CollectionRemoteSettings::Get().unlockReachedLevel);
  album.comingSoonGo->SetActive(state == State::Invalid);
  album.updateForNewSeasonGo->SetActive(state == State::NoInfoInBuild);
  album.howItWorksGo->SetActive(state == State::Valid);
}

}  // namespace

void CollectionPopupSystem::InstantiatePopup(World& world) {
  // A copy of the component. Its Refs reach the same objects, and creating cards and gifts below
  // cannot disturb it.
  const CollectionPopupComp album =
      Instantiate(world, GetTemplate("AlbumPopup", Season::ActiveLook())).GetComponent<CollectionPopupComp>();
  const auto season = Season::Active();
  if (!season) return showWithoutSeason(album);

  // Set directly, so the bar opens at its true value; later changes are followed gradually in
  // updateAlbum.
  album.collectedCardsSlider->value = season->CollectedPart();
  album.seasonNameText->text = season->info.seasonName;
  album.collectionEndGo->SetActive(season->data.finalFormGiftClaimed);
  album.giftBoxGrandPrizeEntity->SetActive(!season->data.finalFormGiftClaimed);
  if (!season->data.finalFormGiftClaimed)
    for (const Gift& gift : season->GrandPrize().gifts)
      CreateGift(world, gift, album.giftBoxGrandPrizeEntity->transform, GetTemplate("Gift"));
  for (const CardInfoCollection& card : season->info.cardInfoList)
    createCard(world, card, album.collectionCardContent->transform);
  SDK::AnalyticsUtils::CollectionAlbumOpened(LastUnlockedLevel(), season->data.currentMascotIdx, albumState(*season));
}

void CollectionPopupSystem::Update() {
  const auto season = Season::Active();
  // A season that has run out takes its popups with it.
  if (season && season->IsOver()) closeAll();
  Q().For([&](CollectionPopupComp& album) {
    if (season) updateAlbum(*season, album);
    // Leaves this album's turn, not Update.
    if (!album.infoButton->clicked) return;
    SDK::AnalyticsUtils::CollectionInfoOpened(LastUnlockedLevel(), "normal");
    TemplateArguments pictures;
    // Without a season the info popup opens with no pictures of its own.
    if (season)
      pictures = {{"icon2", season->info.cardInfoList.front().Icon()},
                  {"icon3", season->info.mascotCardList.back().Icon()}};
    Instantiate(world(), GetTemplate("AlbumInfoPopup", pictures));
  });
  if (!season) return;
  Q().For([&](const CardUICompCollection& card) { updateCard(*season, card); });
  // A season that is over counts as closed even while the popup is still there. The exchange notes
  // the new state on each pass, so the closing is reported once, on the change from open to
  // closed.
  const bool isOpen = !season->IsOver() && !Q().Include<CollectionPopupComp>().IsEmpty();
  if (std::exchange(wasOpen, isOpen) && !isOpen)
    SDK::AnalyticsUtils::CollectionAlbumClosed(LastUnlockedLevel(), season->data.currentMascotIdx, albumState(*season));
}

// Raises a flag on the album, the shop and the single card; it destroys nothing itself.
void CollectionPopupSystem::closeAll() {
  const auto close = [](UI::PopupComp& popup) { popup.closePopup = true; };
  Q().Include<CollectionPopupComp>().For(close);
  Q().Include<ShopPopupCompCollection>().For(close);
  Q().Include<CardPopupCompCollection>().For(close);
}

void CollectionPopupSystem::updateAlbum(const Season& season, CollectionPopupComp& album) {
  if (album.mascotInfoButton->clicked) {
    TemplateArguments forms;
    // Starts at 1, so the names run from form1 and the first form is left out.
    for (std::size_t i = 1; i < season.info.mascotCardList.size(); ++i)
      forms[fmt::format("form{}", i)] = season.info.mascotCardList[i].Icon();
    Instantiate(world(), GetTemplate("MascotInfoPopup", season.info.look.With(forms)));
  }
  if (album.shopButton->clicked)
    ShopPopupCollectionSystem::InstantiateShopPopup(world(), GetTemplate("CollectionShopPopup"));
  album.goldenPieceText->text = std::to_string(GetCurrency(CurrencyType::GoldenPieceCollection).DisplayValue());
  album.sessionTimerText->text = "<clock> " + TimeFormatter::FormatTimeLeft(season.TimeLeft());

  SeasonData& data = season.data;
  // The form to come, or the present one once the final gift is claimed. At index 1 that is form 2
  // and two stars before the claim, form 1 and one star after it.
  const int nextLevel = data.currentMascotIdx + (data.finalFormGiftClaimed ? 0 : 1);
  if (const MascotForm* form = season.FormAt(nextLevel)) {
    album.mascotImage->sprite = form->Icon();
    album.mascotNameText->text = form->name;
  }
  for (int i = 0; i < std::ssize(album.mascotStars); ++i)
    album.mascotStars[static_cast<std::size_t>(i)]->SetActive(i < nextLevel);

  float& shown = album.collectedCardsSlider->value;
  shown = FollowBar(shown, season.CollectedPart());
  album.collectedCardsText->text = fmt::format("{0}/{1}", season.CollectedPieceCount(), season.PieceCount());
  // The last condition holds the button back until the bar has nearly caught up: with everything
  // collected, a bar at 0.85 is not ready, one at 0.95 is.
  const bool isReady = !data.finalFormGiftClaimed && season.IsWhole() && season.IsAllCardsGiftClaimed() &&
                       std::abs(season.CollectedPart() - shown) < 0.1f;
  // The exchange stands last, so the flag is set only when the mascot is ready, and the event goes
  // out once for that flag.
  if (isReady && !std::exchange(data.mascotCompletedEventSent, true))
    SDK::AnalyticsUtils::CollectionCompleted(LastUnlockedLevel(), data.currentMascotIdx + 1);
  album.evolveGo->SetActive(isReady);
  album.giftBoxGrandPrizeEntity->SetActive(!isReady && !data.finalFormGiftClaimed);
  // The flag is raised by a real click on a ready mascot, and a second click finds it set, so two
  // evolve routines cannot run from one album.
  if (!isReady || !album.evolveButton->clicked || std::exchange(album.isEvolving, true)) return;
  StartCoroutine(world(), evolve(data.id));
}

void CollectionPopupSystem::updateCard(const Season& season, const CardUICompCollection& ui) {
  const CardInfoCollection* const card = season.info.GetCardInfoById(ui.cardId);
  // The card may belong to a season other than the active one; then there is nothing to draw.
  if (!card) return;
  CardData& data = season.DataOf(*card);
  const bool isWhole = data.IsAllPiecesCollected();
  if (isWhole && !std::exchange(data.completedEventSent, true))
    SDK::AnalyticsUtils::CardCompleted(LastUnlockedLevel(), card->id);
  ui.claimButtonGo->SetActive(data.IsGiftWaiting());
  if (data.IsGiftWaiting()) {
    data.MarkPiecesSeen();
    // This runs again and again while the gift waits; the test for children keeps the gifts from
    // piling up.
    if (ui.giftLayout->transform.Children().empty())
      for (const Gift& gift : season.GiftOf(*card).gifts)
        CreateGift(world(), gift, ui.giftLayout->transform, GetTemplate("SmallGift"));
  }
  if (ui.buttonMono->clicked) {
    // A waiting gift takes the click, and the card opens from near only when there is none.
    if (data.IsGiftWaiting()) return claim(season, *card, ui);
    CardPopupSystemCollection::InstantiatePopup(world(), season, *card, ui);
    // Cleared after the card's popup was created, since that is handed these marks to show them
    // once more.
    for (const Ref<GameObject>& mark : ui.newPieceIndicatorGoList) mark->SetActive(false);
  }

  // A whole card is one picture: nine patches would be nine to draw.
  ui.greyScaleImage->sprite = isWhole ? card->Icon() : card->GreyscaleIcon();
  ui.pieceBorderGo->SetActive(!isWhole);
  // Piece i is looked up by its number; one that is missing from the map has not been collected.
  for (std::size_t i = 0; i < ui.pieceGoList.size(); ++i) {
    const auto piece = data.pieceDataMap.find(static_cast<int>(i));
    const bool isThere = piece != data.pieceDataMap.end();
    ui.pieceGoList[i]->SetActive(isThere && !isWhole);
    // isThere is tested first because `piece` must not be followed at the map's end. The exchange
    // makes a piece new just once, and saving at that point keeps it so after a restart.
    if (isThere && !std::exchange(piece->second.shownInCollection, true)) {
      ui.newPieceIndicatorGoList[i]->SetActive(true);
      CollectionData::Save();
    }
  }
}

// Pays, marks the gift as claimed and saves before the show begins, so leaving the game during the
// animation cannot undo the claim.
void CollectionPopupSystem::claim(const Season& season, const CardInfoCollection& card,
                                  const CardUICompCollection& ui) {
  const GiftGroup gifts = season.GiftOf(card);
  gifts.Claim(world(), "collection_card");
  season.DataOf(card).giftClaimed = true;
  CollectionData::Save();
  for (const Gift& gift : gifts.gifts)
    SDK::AnalyticsUtils::CardRewardClaimed(LastUnlockedLevel(), card.id, NameOf(gift.giftType), gift.amount);
  // The routine takes the card's component by value, as the reference may not live as long as the
  // animation.
  StartCoroutine(world(), showClaim(ui));
}

// The gifts leave their card, and its snake comes into the season's box.
Routine CollectionPopupSystem::showClaim(CardUICompCollection card) {
  constexpr float kRise = 60;
  PlaySound(world(), "prize_big");
  // Must be destroyed on the way out, or the screen would stay without touches.
  const Entity noTouches = InputBlockerUIUtils::CreateInputBlocker(world());
  const Vec2 start = RectOf(*card.giftLayout).AnchoredPosition();
  // The album can vanish during the animation, so the layout is tested on each frame.
  co_await Animate(0.25f, [=](float part) {
    if (!card.giftLayout) return;
    // updateCard keeps running and would hide the button now that the gift is claimed, taking the
    // rising gifts with it. Hence it is switched on again on each frame.
    card.claimButtonGo->SetActive(true);
    RectOf(*card.giftLayout).SetAnchoredPosition(start + Vec2(0, kRise * part));
    card.giftCanvasGroup->alpha = 1 - part;
  });
  if (card.claimButtonGo) card.claimButtonGo->SetActive(false);
  noTouches.Destroy();
  closeAll();
  Get<MainMenuScheduleSystem>().Request("CardIntoBox", SeasonBox::ShowCard(world(), card.cardId));
}

// The one prize that is granted after it was shown. Meanwhile the season may have ended, and paid it.
Routine CollectionPopupSystem::evolve(std::string seasonId) {
  // The pack is opened before anything is paid, and the routine sleeps until it is gone.
  if (const auto season = Season::Active())
    co_await UntilGone(GiftSystem::SpawnOpenPackAnimation(season->GrandPrize(), world()));
  // Looked up anew after the wait. Another season, a claimed final gift or missing pieces end it
  // here, so the prize is not paid twice.
  const auto season = Season::Active();
  if (!season || season->data.id != seasonId || season->data.finalFormGiftClaimed || !season->IsWhole()) co_return;

  // Prize and index are read before Evolve moves the mascot on; the events and the two pictures
  // below need the old values.
  const GiftGroup prize = season->GrandPrize();
  const int before = season->data.currentMascotIdx;
  prize.Claim(world(), "collection_reveal");
  season->Evolve();
  CollectionData::Save();
  for (const Gift& gift : prize.gifts)
    SDK::AnalyticsUtils::CollectionRewardClaimed(LastUnlockedLevel(), before, NameOf(gift.giftType), gift.amount);
  closeAll();
  // FormAt can give null. The popup needs both forms and is skipped when this was the final step.
  const MascotForm *const old = season->FormAt(before), *const grown = season->FormAt(before + 1);
  if (!season->data.finalFormGiftClaimed && old && grown)
    Instantiate(world(), GetTemplate("MascotLevelUpPopup",
                                     season->info.look.With({{"old", old->Icon()}, {"mascot", grown->Icon()}})));
  // After that popup, and before all that the prize sets off: a finished quest would open above it.
  Get<MainMenuScheduleSystem>().Request("MascotGrows", SeasonBox::ShowNextMascot(world()));
}

}  // namespace Game
