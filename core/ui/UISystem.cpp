/*
 * Runs one frame of the user interface. Update turns timers and clicks into new objects, bar
 * levels and states, and then shows the states; LateUpdate takes the frame's marks away. The steps
 * talk to each other through components: ClickedComp starts something, and UIStateChangedComp
 * tells the later steps whose looks to set. So steps that change a state have to come before those
 * that show it, and LateUpdate has to come after all who read the marks.
 */
#include "core/ui/UISystem.h"

#include <algorithm>

#include "core/ui/Popups.h"
#include "core/ui/Visuals.h"
#include "engine/Time.h"

namespace Vesko::UI {

VES_COMPONENTS(UIStateComp, UIStateChangedComp, ClickedComp, ToggleChangedComp, ImageComp, SliderComp, TextComp,
               GameObjectActiveToggleComp, ImageSpriteSwapperComp, ShowLaterComp, BarComp, BarPointsComp,
               SelectionGroupComp)

namespace {

void setState(Entity entity, int state) {
  int& current = entity.GetComponent<UIStateComp>().state;
  // std::exchange returns the old state, so an unchanged one leaves no mark. Activate and
  // Deactivate mark in either case.
  if (std::exchange(current, state) != state) UIState::TriggerStateUpdate(entity);
}

}  // namespace

namespace UIState {

void Activate(Entity entity) {
  entity.GetComponent<UIStateComp>().state = UIStateComp::ACTIVE_STATE;
  TriggerStateUpdate(entity);
}
void Deactivate(Entity entity) {
  entity.GetComponent<UIStateComp>().state = UIStateComp::INACTIVE_STATE;
  TriggerStateUpdate(entity);
}
void TriggerStateUpdate(Entity entity) {
  entity.AddComponent(UIStateChangedComp());
}

}  // namespace UIState

void ShowLaterComp::Bind(ShowLaterComp& comp, GameObjectEntity&) {
  for (const Ref<GameObject>& one : comp.gameObjects)
    if (one) one->SetActive(false);
}

void BarPointsComp::Init(std::vector<float> fillAmounts) {
  pointsFillAmounts = std::move(fillAmounts);
  // Has to agree with the marks switched off below. moveBars touches them just when the count
  // changes, so a leftover 1 would keep the first mark dark on a bar that is already past it.
  nActivePoints = 0;
  const float width = pointParent ? RectOf(*pointParent).Size().x : 0;
  // Marks without an amount, or amounts without a mark, are passed over. On a bar 200 wide, 0.5
  // puts its mark at x 100.
  for (std::size_t i = 0; i < std::min(pointsFillAmounts.size(), points.size()); ++i) {
    RectTransform& rect = RectOf(GetGameObject(points[i]));
    rect.SetAnchors({0, rect.AnchorMin().y}, {0, rect.AnchorMax().y});
    GetTransform(points[i]).SetLocalPosition({pointsFillAmounts[i] * width, 0, 0});
    UIState::Deactivate(points[i]);
  }
}

void SelectionGroupComp::Init() {
  for (const Entity button : buttons) UIState::Deactivate(button);
}

void UISystem::Update() {
  showLater();
  spawnClicked();
  Get<PopupUISystem>().Update();
  moveBars();
  selectClicked();
  // Comes after the steps that change states, so that popups react in the same frame; a mark left
  // for later would be gone after LateUpdate.
  Get<PopupUISystem>().HandleUIStateChanges();
  showStates();
}

void UISystem::LateUpdate() {
  Q().Include<UIStateChangedComp>().RemoveComponentAll<UIStateChangedComp>();
  // Without this a single click would spawn and select again in the next frame.
  Q().Include<ClickedComp>().RemoveComponentAll<ClickedComp>();
  Q().Include<ToggleChangedComp>().RemoveComponentAll<ToggleChangedComp>();
  Get<PopupUISystem>().UpdateSortingOrders();
}

void UISystem::showLater() {
  Q().For([](Entity entity, ShowLaterComp& later) {
    if (!later.timer.Update(Time::Delta())) return;
    for (const Ref<GameObject>& one : later.gameObjects)
      if (one) one->SetActive(true);
    // Without its component the entity is not visited again, so the objects are shown once.
    entity.RemoveComponent<ShowLaterComp>();
  });
}

void UISystem::spawnClicked() {
  Q().Include<ClickedComp>().For([this](const SpawnerButtonComp& button) {
    if (button.entityPrefab) Instantiate(world(), *button.entityPrefab);
  });
}

void UISystem::moveBars() {
  Q().For([](BarComp& bar) {
    // At speed 2 and 0.1 seconds the step is 0.2 at most: 0.4 becomes 0.6, but 0.8 stops at a
    // target of 0.9.
    bar.currentFillAmount = MoveTowards(bar.currentFillAmount, bar.targetFillAmount, bar.fillSpeed * Time::Delta());
  });
  Q().For([](const BarComp& bar, BarPointsComp& marks) {
    // The index of the first amount above the level is the number of marks reached, which needs
    // ascending amounts. With 0.5 and 0.95, a level of 0.6 gives 1; a level equal to an amount has
    // reached it.
    const auto above = std::find_if(marks.pointsFillAmounts.begin(), marks.pointsFillAmounts.end(),
                                    [&](float amount) { return amount > bar.currentFillAmount; });
    const int reached = static_cast<int>(above - marks.pointsFillAmounts.begin());
    if (std::exchange(marks.nActivePoints, reached) == reached) return;
    for (int i = 0; i < static_cast<int>(marks.points.size()); ++i)
      setState(marks.points[static_cast<std::size_t>(i)],
               i < reached ? UIStateComp::ACTIVE_STATE : UIStateComp::INACTIVE_STATE);
  });
  Q().For([](const BarComp& bar, const ImageComp& shown) {
    if (shown.image) shown.image->fillAmount = bar.currentFillAmount;
  });
  Q().For([](const BarComp& bar, const SliderComp& shown) {
    if (shown.slider) shown.slider->value = bar.currentFillAmount;
  });
}

void UISystem::selectClicked() {
  Q().For([](const SelectionGroupComp& group) {
    // When several were clicked in one frame, the first in the list wins.
    const auto clicked = std::find_if(group.buttons.begin(), group.buttons.end(),
                                      [](Entity button) { return button.HasComponent<ClickedComp>(); });
    if (clicked == group.buttons.end()) return;
    // Read before the loop below, which overwrites the clicked button's state.
    const bool wasActive = clicked->GetComponent<UIStateComp>().state == UIStateComp::ACTIVE_STATE;
    const bool isDeselected = wasActive && !group.disableDeselection;
    for (const Entity button : group.buttons)
      setState(button, button == *clicked && !isDeselected ? UIStateComp::ACTIVE_STATE : UIStateComp::INACTIVE_STATE);
  });
}

void UISystem::showStates() {
  Q().Include<UIStateChangedComp>().For(
      [](const UIStateComp& state, const ImageSpriteSwapperComp& looks, const ImageComp& shown) {
        // A negative state becomes a huge index, so the size checks below skip it as they do a
        // state without an entry.
        const auto index = static_cast<std::size_t>(state.state);
        if (shown.image && index < looks.sprites.size()) shown.image->sprite = looks.sprites[index];
        if (shown.image && index < looks.colors.size()) shown.image->color = looks.colors[index];
      });
  Q().Include<UIStateChangedComp>().For([](const UIStateComp& state, const GameObjectActiveToggleComp& objects) {
    // In a state above 1 both objects are hidden.
    if (objects.active) objects.active->SetActive(state.state == UIStateComp::ACTIVE_STATE);
    if (objects.inactive) objects.inactive->SetActive(state.state == UIStateComp::INACTIVE_STATE);
  });
}

}  // namespace Vesko::UI
