/*
 * Shows gifts as tiles, as boxes with a preview bubble, and in popups that open a box or a chest.
 * The Spawn methods build a popup, start its animation as a coroutine and then start a second one
 * that waits until the popup is gone and the unclaimed packs were given. Nothing here claims the
 * gifts; that is up to whoever pays out. Tiles made by CreateGift go through Gift::Valid, so they
 * show the replacement while a kind can't be had. For previews, UpdateUI first turns clicks into
 * flags and then brings the bubbles in line with them.
 */
#include "Game-Meta/Gifts/GiftSystem.h"

#include <algorithm>
#include <cmath>

#include "Game-Meta/Collection/AutoPiecePackGiveLock.h"
#include "Game-Meta/Collection/PiecePackOpenSystem.h"
#include "Game-Meta/Gifts/GiftKind.h"
#include "core/Coroutines.h"
#include "core/ExecuteInPause.h"
#include "core/Sound.h"
#include "core/input/FingerInput.h"
#include "core/ui/GridLayouts.h"
#include "core/ui/Popups.h"
#include "engine/Templates.h"
#include "engine/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

namespace Game {

VES_COMPONENTS(GiftUIComp, GiftPreviewBoxComp, GiftBoxOpenPopupComp, ChestGiftPopupComp, UnclaimedGiftPopupComp)
SYSTEM_PHASES(GiftSystem, UpdateUI, LateUpdate)

namespace {

// The key is never read. As a parameter taken by value it lives in the coroutine's frame, and so
// as long as the coroutine does.
Routine untilAllIsShown(World& world, Entity popup, [[maybe_unused]] HeldKey held) {
  co_await UntilGone(popup);
  co_await Frame();  // what was claimed in this one is granted at its end
  co_await PiecePackOpenSystem::GiveAllUnclaimedPiecePacksAndWait(world);
}

// Holds coins back until the popup is gone and all packs were opened.
Entity startSequence(World& world, Entity popup, std::string key) {
  // Taken before the coroutine starts and then moved into it, so there is no gap in which the key
  // isn't held.
  HeldKey held(*world.GetInjection<AutoPiecePackGiveLock>(), std::move(key));
  const Entity sequence = StartCoroutine(world, untilAllIsShown(world, popup, std::move(held)));
  sequence.AddComponent<ExecuteInPauseComp>();
  return sequence;
}

void putInto(const std::vector<Ref<GameObject>>& places, const std::vector<Gift>& gifts, World& world) {
  constexpr float kScale = 1.4f;  // of a gift, so that it fills its place
  for (std::size_t i = 0; i < places.size(); ++i) {
    // Places without a gift are hidden: with five places and three gifts, the last two go dark.
    // The loop runs over the places, so their number limits what is shown.
    places[i]->SetActive(i < gifts.size());
    if (i >= gifts.size()) continue;
    const Entity gift = CreateGift(world, gifts[i], places[i]->transform, GetTemplate("Gift"));
    GetTransform(gift).SetLocalScale(Vec3(kScale));
  }
}

// The popup grows by the rows that have no place in it.
void makeRoom(GameObject& container, std::size_t gifts) {
  const auto& grid = *container.Get<UI::CenteredGridLayoutGroup>();
  // Rounds up: 7 gifts in 3 columns give (7 + 2) / 3 = 3 rows.
  const std::size_t columns = static_cast<std::size_t>(grid.columnCount), rows = (gifts + columns - 1) / columns;
  // There is one gap fewer than there are rows: 3 rows with cells of 100 and gaps of 10 take 3 *
  // 110 - 10 = 320.
  const float height = static_cast<float>(rows) * (grid.cellSize.y + grid.spacing.y) - grid.spacing.y;
  // Never negative, so a popup with few gifts keeps its size. With 320 needed and 210 there, 110
  // is missing, and the container and its parent both grow by it.
  const float missing = std::max(height - RectOf(container).Size().y, 0.0f);
  for (RectTransform* rect : {&RectOf(container), &RectOf(container.transform.Parent()->gameObject)})
    rect->SetSizeDelta(rect->SizeDelta() + Vec2(0, missing));
}

// It hops as its animation ClosedChestIdle does.
Routine untilChestIsTapped(World& world) {
  constexpr float kFirstHop = 1.5f, kRound = 2.4f;
  float untilHop = kFirstHop;
  do {
    co_await Frame();
    untilHop -= Time::Delta();
    // In a do-while loop, continue jumps to the condition, so a tap is noticed in frames without a
    // hop too.
    if (untilHop > 0) continue;
    // Adding instead of setting keeps the rhythm: a hop that comes 0.1 s late is followed by a
    // wait of 2.3 s.
    untilHop += kRound;
    PlaySound(world, "chest_hop");
  } while (!FingerInput::Default().downThisFrame);
}

}  // namespace

std::string BoxSprite(GiftGroupType type) {
  switch (type) {
    case GiftGroupType::PackageCommon:
    case GiftGroupType::GreenGiftBox:
      return "box-green";
    case GiftGroupType::PackageGold:
    case GiftGroupType::BlueGiftBox:
      return "box-blue";
    case GiftGroupType::PackageLegendary:
    case GiftGroupType::RedGiftBox:
      return "box-red";
    case GiftGroupType::ChestBronze:
      return "chest-2";
    case GiftGroupType::ChestSilver:
      return "chest-3";
    case GiftGroupType::ChestGold:
      return "chest-5";
    case GiftGroupType::ChestStage1:
    case GiftGroupType::ChestStage2:
    case GiftGroupType::ChestStage3:
    case GiftGroupType::ChestStage4:
    case GiftGroupType::ChestStage5:
      // The stages follow each other in the enum, so ChestStage3 gives 1 + 2, "chest-3", the same
      // picture as ChestSilver.
      return fmt::format("chest-{}", 1 + static_cast<int>(type) - static_cast<int>(GiftGroupType::ChestStage1));
    case GiftGroupType::None:
    case GiftGroupType::Single:
      break;
  }
  // Reached by None, Single and numbers outside the enum. SpawnOpenPackAnimation relies on this
  // throw.
  throw std::invalid_argument(fmt::format("'{}' is no box of gifts", static_cast<int>(type)));
}

void GiftUIComp::Bind(GiftUIComp& ui, GameObjectEntity& link) {
  if (ui.gift.giftType == GiftType::None) return;  // its template says what it shows
  if (ui.gift.IsPiecePack() && ui.explainsPacks)
    Clone(GetTemplate("PackInfo", {{"pack", std::string(NameOf(ui.gift.giftType))}}), {.parent = &link.transform()});
  const GiftKind& kind = GiftKind::Of(ui.gift.giftType);
  ui.icon->sprite = GiftIcon(ui.gift);
  ui.label->text = kind.text(ui.gift.amount);
  // The sign is optional, as not every look has one.
  if (ui.endless) ui.endless->SetActive(kind.isEndless);
  // Kinds with noText, such as RemoveAds, go on from here; the others keep the place that the
  // template gives the icon.
  if (!ui.label->text.empty()) return;
  RectTransform& icon = ui.icon->rect();  // has the whole tile for itself
  icon.SetAnchors(Vec2(0.5f), Vec2(0.5f));
  icon.SetPivot(Vec2(0.5f));
  icon.SetAnchoredPosition(Vec2(0));
}

Entity CreateGift(World& world, Gift gift, Transform& parent, const GameObject& look) {
  // Resolved here, at the time of showing, by the same rule that Claim uses.
  gift = gift.Valid();
  return Instantiate(world, look, {.parent = &parent},
                     [gift](GameObject& copy) { copy.Get<GameObjectEntity>()->Find<GiftUIComp>()->gift = gift; });
}

Entity CreateGift(World& world, const GiftGroup& group, Transform& parent, const GameObject& look) {
  // A Single group must hold a gift, since at() throws on an empty list. Other groups become a
  // closed box that keeps a copy of its gifts for the preview.
  if (group.giftGroupType == GiftGroupType::Single) return CreateGift(world, group.gifts.at(0), parent, look);
  const GameObject& box = GetTemplate("GiftPackage", {{"icon", BoxSprite(group.giftGroupType)}});
  return Instantiate(world, box, {.parent = &parent}, [&group](GameObject& copy) {
    copy.Get<GameObjectEntity>()->Find<GiftPreviewBoxComp>()->gifts = group.gifts;
  });
}

void GiftSystem::UpdateUI() {
  Q().For([this](Entity box, GiftPreviewBoxComp& preview) {
    if (preview.showPreviewButtonMono->clicked) toggle(box, preview);
  });
  // A second pass, because a click on one box may have cleared the flags of others. The bubble's
  // active state tells what was applied last, so the work below is done only on a change.
  Q().For([this](GiftPreviewBoxComp& preview, const TransformComp& box) {
    if (preview.showingPreview && IsScrolledAway(*box.transform)) preview.showingPreview = false;
    if (preview.giftPreviewGameObject->ActiveSelf() == preview.showingPreview) return;
    preview.giftPreviewGameObject->SetActive(preview.showingPreview);
    if (preview.showingPreview) show(preview, *box.transform);
  });
}

void GiftSystem::toggle(Entity box, GiftPreviewBoxComp& preview) {
  preview.showingPreview = !preview.showingPreview;
  if (!preview.showingPreview) return;
  PlaySound(world(), "popup_open");
  if (!preview.closeOthersIfClicked) return;
  // For the clicked box the comparison is true and its flag stays; for the others it is false and
  // clears theirs.
  Q().For([&](Entity other, GiftPreviewBoxComp& its) { its.showingPreview &= other == box; });
}

void GiftSystem::show(GiftPreviewBoxComp& preview, const Transform& box) {
  GameObject& bubble = *preview.giftPreviewGameObject;
  // The small gifts are created at the first opening only; later ones use them again.
  if (!std::exchange(preview.init, true))
    for (const Gift& gift : preview.gifts) CreateGift(world(), gift, bubble.transform, GetTemplate("SmallGift"));
  // The clamping below measures the corners of the bubble, so its layout has to be settled now and
  // not later in the frame.
  RebuildLayoutNow(RectOf(bubble));
  const auto corners = box.rect->WorldCorners();
  ClampGiftContainerInsideScreen(RectOf(bubble), preview.arrowRectTransform->transform(),
                                 (corners[0].x + corners[2].x) / 2);
}

bool IsScrolledAway(const Transform& place) {
  const Clip* const list = place.gameObject.GetInParents<Clip>();
  // Outside a clipped list nothing can be scrolled out of view.
  if (!list) return false;
  const auto corners = place.rect->WorldCorners();
  const Vec2 low(list->transform().InverseTransformPoint(corners[0])),
      high(list->transform().InverseTransformPoint(corners[2]));
  const Rect window = list->rect().LocalRect();
  // Being outside on one axis is enough, but it must be wholly outside: in a window from 0 to 500,
  // a box from 480 to 560 still counts as visible, one from 510 to 590 doesn't.
  return glm::any(glm::lessThan(high, window.min)) || glm::any(glm::greaterThan(low, window.max));
}

void ClampGiftContainerInsideScreen(RectTransform& container, Transform& arrow, float giftPackagePosX) {
  constexpr float kTolerated = 0.5f;  // pixels
  const Canvas& canvas = container.Owner().GetInParents<Canvas>()->RootCanvas();
  const auto corners = container.WorldCorners();
  float left = canvas.WorldToScreen(corners[0]).x, right = left;
  for (const Vec3 corner : corners) {
    left = std::min(left, canvas.WorldToScreen(corner).x);
    right = std::max(right, canvas.WorldToScreen(corner).x);
  }
  const float screen = canvas.Display().Size().x;
  // Written as negations so that NaN leaves here as well, besides a screen or container without
  // width.
  if (!(screen > 0) || !(right > left)) return;

  // On a screen of 1000, a left edge at -30 gives 30 and a right edge at 1040 gives -40. What is
  // wider than the screen is centred: from -100 to 1300 the shift is -100, which leaves 200 over
  // on both sides.
  const float shift = right - left > screen + kTolerated ? (screen - left - right) / 2
                      : -left > kTolerated               ? -left
                      : right - screen > kTolerated      ? screen - right
                                                         : 0;
  if (std::abs(shift) <= kTolerated) return;
  const RectTransform& parent = RectOf(container.transform().Parent()->gameObject);
  const float y = canvas.WorldToScreen((corners[0] + corners[2]) * 0.5f).y;
  // The shift is in screen pixels, but the anchored position is in the parent's units. Converting
  // both points and taking their difference gives the distance in those units.
  const auto from = parent.ScreenToLocal({left, y}, canvas.EventCamera());
  const auto to = parent.ScreenToLocal({left + shift, y}, canvas.EventCamera());
  if (!from || !to) return;
  container.SetAnchoredPosition(container.AnchoredPosition() + Vec2(to->x - from->x, 0));
  const Vec3 at = arrow.Position();
  // Set after the container has moved, so that the arrow points at the middle of the box again.
  arrow.SetPosition({giftPackagePosX, at.y, at.z});
}

void GiftBoxOpenPopupComp::Setup(const GiftGroup& package, World& world) const {
  // A RedGiftBox yields "box-red-box" and "box-red-cover".
  boxImage->sprite = BoxSprite(package.giftGroupType) + "-box";
  coverImage->sprite = BoxSprite(package.giftGroupType) + "-cover";
  putInto(giftParents, package.gifts, world);
  animator->Play("Base Layer.GiftBoxIdle");
}

Routine GiftBoxOpenPopupComp::OpenAnim(Entity popup) {
  const Ref<Animator> box = popup.GetComponent<GiftBoxOpenPopupComp>().animator;
  co_await UntilTouched();
  PlaySound(popup.world(), "gift_open");
  box->Play("Base Layer.GiftBoxOpening");
  // Steps the new state on before the wait below reads its time. The wait also ends if the
  // animator is gone.
  box->Advance(0.01f);
  co_await Until([=] { return !box || box->NormalizedTime() >= 0.99f; });
  // The component is asked for again after the wait; no reference to it is kept across one.
  popup.GetComponent<GiftBoxOpenPopupComp>().tapToClaimGo->SetActive(true);
  co_await UntilTouched();
  popup.GetComponent<UI::PopupComp>().closePopup = true;
}

// The gifts are taken by value, because the caller's list may be gone by the time the player taps
// the chest.
Routine ChestGiftPopupComp::OpenAnim(Entity popup, std::vector<Gift> gifts) {
  // A copy, so the coroutine holds no reference into the component while it waits.
  const ChestGiftPopupComp parts = popup.GetComponent<ChestGiftPopupComp>();
  const auto play = [](const Ref<Animator>& animator, std::string_view state) {
    animator->Play(state);
    animator->Advance(0.01f);
  };
  const auto isOver = [](const Ref<Animator>& animator) { return animator->NormalizedTime() >= 0.99f; };
  parts.chest->Play("Base Layer.ClosedChestIdle");
  co_await untilChestIsTapped(popup.world());
  // Filled only after the tap, just before the opening animation brings the gifts out.
  putInto(parts.giftContainers, gifts, popup.world());
  parts.tapToOpenGo->SetActive(false);
  PlaySound(popup.world(), "chest_open");
  play(parts.chest, "Base Layer.ChestOpen");
  play(parts.giftAnimator, "Base Layer.ChestOpeningGift");
  // Both animations have to be over, whichever is longer. The captured locals live in the
  // coroutine's frame and outlast the wait.
  co_await Until([&] { return isOver(parts.chest) && isOver(parts.giftAnimator); });
  parts.tapToClaimGo->SetActive(true);
  co_await UntilTouched();
  parts.tapToClaimGo->SetActive(false);
  play(parts.chest, "Base Layer.ChestClose");
  co_await Until([&] { return isOver(parts.chest); });
  popup.GetComponent<UI::PopupComp>().closePopup = true;
}

Entity GiftSystem::SpawnOpenPackAnimation(const GiftGroup& package, World& world, const GameObject* customPrefab) {
  // Refused before anything is shown or held back.
  if (package.giftGroupType >= GiftGroupType::ChestBronze)
    throw std::invalid_argument("Chest Open Animation is not implemented yet.");
  Entity popup;
  if (package.giftGroupType != GiftGroupType::Single) {
    // Called only for its throw: a group of type None fails here, before a popup exists.
    BoxSprite(package.giftGroupType);
    popup = Instantiate(world, customPrefab ? *customPrefab : GetTemplate("GiftBoxOpenPopup"));
    popup.GetComponent<GiftBoxOpenPopupComp>().Setup(package, world);
    StartCoroutine(popup, GiftBoxOpenPopupComp::OpenAnim(popup));
  }
  // A Single group has no popup, so the entity is empty, but the sequence runs all the same and
  // gives the unclaimed packs.
  return startSequence(world, popup, "OpenPackAnimation");
}

Entity GiftSystem::SpawnChestAnimation(const GiftGroup& chest, World& world, const GameObject* customPrefab) {
  // Looked up even when a custom prefab is used, so None and Single are refused by BoxSprite in
  // both cases.
  const GameObject& look = GetTemplate("ChestGiftPopup", {{"chest", BoxSprite(chest.giftGroupType)}});
  const Entity popup = Instantiate(world, customPrefab ? *customPrefab : look);
  StartCoroutine(popup, ChestGiftPopupComp::OpenAnim(popup, chest.gifts));
  return startSequence(world, popup, "ChestGiftPopup");
}

Entity GiftSystem::SpawnUnclaimedGiftAnimation(const std::vector<GiftGroup>& groups, World& world,
                                               const GameObject* customPrefab) {
  const Entity popup = Instantiate(world, customPrefab ? *customPrefab : GetTemplate("UnclaimedGiftPopup"));
  GameObject& container = *popup.GetComponent<UnclaimedGiftPopupComp>().giftContainer;
  // Counts groups and not gifts, since each group takes one tile, be it a single gift or a box.
  makeRoom(container, groups.size());
  for (const GiftGroup& group : groups)
    CreateGift(world, group, container.transform, GetTemplate("Gift", {{"ground", "card"}}));
  return startSequence(world, popup, "UnclaimedGiftPopup");
}

}  // namespace Game
