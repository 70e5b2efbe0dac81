/*
 * Plays the opening of a pack whose pieces are already in the player's record. Open builds the
 * popup, lays out the pieces, picks the pile's animation and starts show, which holds a key to
 * AutoPiecePackGiveLock until it ends. show deals the pieces, waits for the claim button, turns
 * the doubles over and sends them to the golden counter, then lets the popup close. Others take
 * the presence of PiecePackOpenPopupComp as the sign that a pack is still being opened.
 */
#include <algorithm>
#include <utility>

#include "Game-Meta/Collection/AutoPiecePackGiveLock.h"
#include "Game-Meta/Collection/PiecePackOpenSystem.h"
#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Gifts/GiftKind.h"
#include "app/constants/AnimC.h"
#include "core/Coroutines.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "core/ui/Popups.h"
#include "engine/Haptics.h"
#include "engine/Log.h"
#include "engine/Templates.h"

namespace Game {

VES_COMPONENTS(PiecePackOpenPopupComp, CardPieceInPiecePackComp)

namespace {

using AnimC::StateHash::Base_Layer_GoldenPieceTransition;
using AnimC::StateHash::Base_Layer_NewPieceClaim;

Entity createPiece(World& world, const GameObject& look, const PieceGiftForPiecePack& gift, Transform& place) {
  const Entity view = Instantiate(world, look, {.parent = &place});
  CardPieceInPiecePackComp& piece = view.GetComponent<CardPieceInPiecePackComp>();
  piece.isUniq = gift.isUniq;
  piece.goldenPiece = gift.card->PieceStars(gift.pieceIndex);
  // Off until play() needs it, which switches it on again.
  piece.animator->SetEnabled(false);
  piece.goldenPieceText->text = fmt::format("+{}", piece.goldenPiece);
  for (std::size_t i = 0; i < piece.stars.size(); ++i)
    piece.stars[i]->SetActive(static_cast<int>(i) < piece.goldenPiece);

  // Of the card's picture the piece's frame leaves a ninth: that which lies there on the card.
  piece.icon->sprite = gift.card->Icon();
  // Column and row become a point from 0 to 1. Piece 5 is in column 2 and row 1, which gives (1,
  // 0.5). With anchors and pivot both on that point and no offset, the same point of picture and
  // frame coincide, and the right ninth shows.
  const Vec2 part(0.5f * static_cast<float>(gift.pieceIndex % 3), 1 - 0.5f * static_cast<float>(gift.pieceIndex / 3));
  piece.icon->rect().SetAnchors(part, part);
  piece.icon->rect().SetPivot(part);
  piece.icon->rect().SetAnchoredPosition(Vec2(0));
  return view;
}

// A short pulse for each piece that comes to rest.
Routine deal(Ref<Animator> pile, std::vector<Entity> pieces) {
  constexpr float kRest = 0.001f;
  struct Flight {
    Vec3 before;
    bool hasStarted = false, hasLanded = false;
  };
  std::vector<Flight> flights;
  // Taken before the first wait, so a piece that moves during the early part of the animation is
  // still known to have moved when the checks begin at 0.7.
  for (const Entity piece : pieces) flights.push_back({GetTransform(piece).Position()});
  co_await Frame();
  co_await Frame();
  for (; pile->NormalizedTime() < 0.99f; co_await Frame()) {
    if (pile->NormalizedTime() <= 0.7f) continue;
    for (std::size_t i = 0; i < pieces.size(); ++i) {
      Flight& flight = flights[i];
      const Vec3 now = GetTransform(pieces[i]).Position();
      const bool moves = glm::distance(now, flight.before) > kRest;
      // Landed means it has moved before and now covers no more than kRest in a frame. The flag
      // keeps the pulse and the sound to one per piece.
      if (flight.hasStarted && !moves && !flight.hasLanded) {
        flight.hasLanded = true;
        Haptics::Play(Pulse::Light);
        PlaySound(pieces[i].world(), "piece_land");
      }
      flight.hasStarted |= moves;
      // Until a piece has started, its distance is measured from where it lay at first, so slow
      // movement adds up: 0.0004 a frame passes kRest in the third frame. Afterwards it is
      // measured from frame to frame, which is what shows that it has stopped.
      if (flight.hasStarted) flight.before = now;
    }
  }
}

bool isTurning(Entity piece) {
  const Animator& animator = *piece.GetComponent<CardPieceInPiecePackComp>().animator;
  return animator.IsState(Base_Layer_GoldenPieceTransition) && animator.NormalizedTime() < 0.99f;
}

void play(Entity piece, int state) {
  Animator& animator = *piece.GetComponent<CardPieceInPiecePackComp>().animator;
  animator.SetEnabled(true);
  animator.Play(state, 0, 0);
}

void showGoldenPieces(const PiecePackOpenPopupComp& popup) {
  popup.goldenPieceText->text = std::to_string(GetCurrency(CurrencyType::GoldenPieceCollection).DisplayValue());
}

// To their counter, one after the other.
void sendDoubles(World& world, const PiecePackOpenPopupComp& popup, const std::vector<Entity>& pieces) {
  popup.shopButton->SetActive(true);
  showGoldenPieces(popup);
  GetCurrency(CurrencyType::GoldenPieceCollection).StartAnimateAll();
  const Entity icon = BindToEntity(popup.goldenPieceIcon->Owner(), world);
  const Vec3 target = GetTransform(icon).Position();
  float wait = 0;
  for (const Entity one : pieces) {
    const CardPieceInPiecePackComp& piece = one.GetComponent<CardPieceInPiecePackComp>();
    if (piece.isUniq) continue;
    Transform& place = GetTransform(one);
    const Vec3 from = place.Position();
    Tween(one)
        .Wait(std::exchange(wait, wait + 0.1f))
        .UIMoveCurved3D(0.45f, RectOf(place.Parent()->gameObject), from, target, 0)
        .Callback([=, amount = piece.goldenPiece] {
          // Arrivals are 0.1 s apart and a shake lasts 0.2 s. The running one is completed first,
          // so the next does not begin from a scale in mid-shake.
          ForceCompleteTween(icon);
          Tween(icon).ShakeScale(0.2f, Vec3(1.2f), 1);
          GetCurrency(CurrencyType::GoldenPieceCollection).EndAnimate(amount);
          showGoldenPieces(popup);
          PlaySound(icon.world(), "coin_arrive");
        })
        .SetScale(Vec3(0))
        .Wait(0.4f);
  }
}

// packsWait is never read, but it must stay a parameter: it lives as long as the routine, and
// while it is held PiecePackOpenSystem::Update opens no further pack.
Routine show(Entity host, std::vector<Entity> pieces, [[maybe_unused]] HeldKey packsWait) {
  const PiecePackOpenPopupComp popup = host.GetComponent<PiecePackOpenPopupComp>();
  Haptics::Play(Pulse::Medium);
  co_await deal(popup.cardAnimator, pieces);
  for (const Entity piece : pieces) {
    const CardPieceInPiecePackComp& view = piece.GetComponent<CardPieceInPiecePackComp>();
    view.newGo->SetActive(view.isUniq);
  }
  popup.claimButtonMono->SetGameObjectActive(true);
  while (!popup.claimButtonMono->clicked) co_await Frame();
  popup.claimButtonMono->SetGameObjectActive(false);

  bool hasDouble = false;
  for (const Entity piece : pieces) {
    if (!piece.GetComponent<CardPieceInPiecePackComp>().isUniq) {
      play(piece, Base_Layer_GoldenPieceTransition);
      PlaySound(host.world(), "card_flip");
      hasDouble = true;
    }
    // Waited for new pieces too, so the turning keeps the rhythm of their places.
    co_await WaitSeconds(0.1f);
  }
  do co_await Frame();
  while (std::ranges::any_of(pieces, isTurning));
  co_await WaitSeconds(0.2f);

  for (const Entity piece : pieces)
    if (piece.GetComponent<CardPieceInPiecePackComp>().isUniq) play(piece, Base_Layer_NewPieceClaim);
  if (hasDouble) sendDoubles(host.world(), popup, pieces);
  do co_await Frame();
  // New pieces are done when their animation is, doubles when their flight and the pause after it
  // are over.
  while (std::ranges::any_of(pieces, [](Entity piece) {
    return piece.GetComponent<CardPieceInPiecePackComp>().animator->NormalizedTime() < 0.99f || HasTween(piece);
  }));
  // This also releases the routines that wait until no entity has this component.
  host.RemoveComponent<PiecePackOpenPopupComp>();  // the next pack comes while this one fades
  host.GetComponent<UI::PopupComp>().SetCloseButtonClicked(true);
}

}  // namespace

void PiecePackOpenPopupComp::Open(World& world, GiftType pack, const std::vector<PieceGiftForPiecePack>& gifts) {
  using namespace AnimC::StateHash;
  constexpr int kPiles[] = {Base_Layer_CardPile2, Base_Layer_CardPile3, Base_Layer_CardPile4, Base_Layer_CardPile5,
                            Base_Layer_CardPile6, Base_Layer_CardPile7, Base_Layer_CardPile8, Base_Layer_CardPile9};
  const Entity host = Instantiate(world, GetTemplate("PiecePackOpenPopup"));
  const PiecePackOpenPopupComp popup = host.GetComponent<PiecePackOpenPopupComp>();
  const std::string sprite(GiftKind::Of(pack).icon);
  popup.packageTopImage->sprite = sprite + "-top";
  popup.packageBottomImage->sprite = sprite + "-bottom";

  const auto usual = static_cast<std::size_t>(CollectionRemoteSettings::Get().GetPieceCountForPackType(pack));
  std::vector<Entity> pieces;
  for (std::size_t i = 0; i < std::min(gifts.size(), popup.giftParents.size()); ++i) {  // more have no place
    pieces.push_back(createPiece(world, *popup.pieceUIPrefab, gifts[i], popup.giftParents[i]->transform));
    // Places past the usual number are marked as a bonus: with 4 usual and 6 gifts, those are
    // places 4 and 5.
    pieces.back().GetComponent<CardPieceInPiecePackComp>().bonusPieceGo->SetActive(i >= usual);
  }

  // The piles start at two pieces, so 2 gifts give index 0 and 9 give 7. The number is unsigned:
  // fewer than two wraps to a huge value, which the same check catches along with too many. Both
  // are logged and use the first pile.
  const std::size_t pile = gifts.size() - 2;
  if (pile >= std::size(kPiles)) Log::Error("Unexpected number of gifts in package: {}", gifts.size());
  popup.cardAnimator->Play(kPiles[pile < std::size(kPiles) ? pile : 0]);
  HeldKey packsWait(*world.GetInjection<AutoPiecePackGiveLock>(), "PiecePackOpenAnim");
  StartCoroutine(host, show(host, std::move(pieces), std::move(packsWait)));
}

}  // namespace Game
