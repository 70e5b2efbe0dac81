/*
 * Carries one use of a tool that needs a target from the press of its button to its payment. A
 * ToolUsedComp on the button is the request; it is turned into a ToolOnUseComp, which lasts until
 * the tool is put down. In between, the markers are matched to the board each frame, and a tap
 * that hits a marked target spends one use. Derived classes supply the targets, the hit test and
 * the effect.
 */
#include "Game/Scripts/Tool/AimedTool.h"

#include <algorithm>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "core/Sound.h"
#include "core/input/FingerInput.h"
#include "core/tween/EntityTween.h"
#include "engine/ui/Events.h"

namespace Game {

VES_COMPONENTS(ToolDescriptionComp, AimedToolComp, ToolOnUseComp)

using State = LevelState::GameState;

namespace {

// Over the tools' buttons, or out of the screen.
TweenRunner slideTo(const Ref<GameObject>& place, Entity description) {
  ForceCompleteTween(description);
  const Vec3 local = GetTransform(description).Parent()->InverseTransformPoint(place->transform.Position());
  return Tween(description, Space::Local).MoveTo(0.25f, local, Easing::SmoothStart2Stop2);
}

void pay(const ToolComp& tool, ToolOnUseComp& use) {
  // The old flag decides: the first call pays and sets it, later ones do nothing.
  if (!std::exchange(use.isPaid, true)) PayToolUse(tool.toolType, use.useType);
}

}  // namespace

// A use without a hit stays free. With two blows and one struck, the tool is paid here, and the
// second blow costs nothing more because isPaid stays set on the button.
void PayBegunToolUses(Ecs::SystemManager& systems) {
  systems.world.Q().For([](const ToolComp& tool, ToolOnUseComp& use) {
    if (use.isUsed) pay(tool, use);
  });
}

void AimedToolComp::ClearMarkers() {
  for (const Marker& marker : markers) marker.entity.Destroy();
  markers.clear();
}

void AimedToolSystem::UpdateTool(Entity button) {
  if (!button.IsAlive() || GetInjection<LevelState>()->state != State::Tool) return;
  if (button.HasComponent<ToolUsedComp>()) arm(button);
  if (button.HasComponent<ToolOnUseComp>()) aim(button);
}

void AimedToolSystem::arm(Entity button) {
  // A copy, since the component is removed before its values are read.
  const ToolUsedComp request = button.GetComponent<ToolUsedComp>();
  button.RemoveComponent<ToolUsedComp>();
  button.AddComponent(ToolOnUseComp{request.useCount, request.useType});

  const ToolCanvasComp& canvas = Q().Singleton<ToolCanvasComp>().Get<ToolCanvasComp>();
  const Transform& close = canvas.descriptionClosePointTransform->transform;
  auto& tool = button.GetComponent<AimedToolComp>();
  tool.descriptionEntity =
      Instantiate(world(), *tool.descriptionEntityPrefab, {.parent = close.Parent(), .position = close.Position()});
  const auto& description = tool.descriptionEntity.GetComponent<ToolDescriptionComp>();
  description.goldenToolDescriptionGo->SetActive(request.useType == ToolUseType::DoubleUseOneDecrease);
  const Ref<UI::ButtonMono> closeButton = description.toolDescriptionCloseButtonMono;
  closeButton->SetInputActive(false);
  PlaySound(world(), "popup_open");
  slideTo(canvas.descriptionOpenPointTransform, tool.descriptionEntity).Callback([=] {
    closeButton->SetInputActive(true);
  });
}

void AimedToolSystem::aim(Entity button) {
  auto& tool = button.GetComponent<AimedToolComp>();
  const auto& description = tool.descriptionEntity.GetComponent<ToolDescriptionComp>();
  const auto& closeButton = description.toolDescriptionCloseButtonMono;
  if (closeButton->clicked) return putDown(button);

  // Before the tap is looked at, because useAt accepts only targets that have a marker.
  mark(tool);
  description.whatToTap->SetActive(!tool.markers.empty());
  description.nothingToTap->SetActive(tool.markers.empty());
  auto& use = button.GetComponent<ToolOnUseComp>();
  const Finger finger = FingerInput::Default();
  // useAt acts on the board, so it stands last and runs only if the finger has just come down off
  // the UI and the level is still open.
  const bool isHit =
      finger.DownThisFrameNoUI() && !LevelEndDetectionSystem::IsDecided(world()) && useAt(finger.HitY(0), tool);
  if (isHit) {
    closeButton->SetGameObjectActive(false);
    use.isUsed = true;
    --use.useCount;
  }
  // What is left may also be taken by others, or wait for a hole that never opens again.
  const bool canGoOn = !tool.markers.empty() || (!isHit && !Q().Include<SnakeMoveToHoleComp>().IsEmpty());
  // An unused tool waits on until it is closed. With uses left it goes on while markers remain or,
  // in a frame without a hit, while a snake is on its way to a hole.
  if (!use.isUsed || (use.useCount > 0 && canGoOn)) return;
  pay(button.GetComponent<ToolComp>(), use);
  UiEvents::IgnoreHastyTaps(finger.pos);  // a second one here would take the snake beside the target
  putDown(button);
}

// Markers whose target is still there are kept; only the difference from the last frame is
// destroyed or made.
void AimedToolSystem::mark(AimedToolComp& tool) {
  const std::vector<Entity> targets = FindTargets();
  std::erase_if(tool.markers, [&](const AimedToolComp::Marker& marker) {
    const bool isGone = std::ranges::find(targets, marker.target) == targets.end();
    if (isGone) marker.entity.Destroy();
    return isGone;
  });
  for (const Entity target : targets)
    if (std::ranges::find(tool.markers, target, &AimedToolComp::Marker::target) == tool.markers.end())
      tool.markers.push_back({target, Instantiate(world(), *tool.markerEntityPrefab)});
  for (const auto& [target, marker] : tool.markers) PlaceMarker(GetTransform(marker), target);
}

bool AimedToolSystem::useAt(Vec3 point, AimedToolComp& tool) {
  const auto hit = std::ranges::find(tool.markers, FindTapped(tool, point), &AimedToolComp::Marker::target);
  if (hit == tool.markers.end()) return false;
  // Copied before erase makes `hit` invalid. The marker leaves the list first, so ClearMarkers
  // can't destroy what UseOn now decides about.
  const auto [target, marker] = *hit;
  tool.markers.erase(hit);
  UseOn(target, marker);
  return true;
}

void AimedToolSystem::putDown(Entity button) {
  auto& tool = button.GetComponent<AimedToolComp>();
  tool.ClearMarkers();
  // Copied for the callback, which runs after the slide; by then the tool may be in hand again
  // with a new panel.
  const Entity description = tool.descriptionEntity;
  description.GetComponent<ToolDescriptionComp>().toolDescriptionCloseButtonMono->SetGameObjectActive(false);
  slideTo(Q().Singleton<ToolCanvasComp>().Get<ToolCanvasComp>().descriptionClosePointTransform, description)
      .Callback([=] { description.Destroy(); });
  button.RemoveComponent<ToolOnUseComp>();
  GetInjection<LevelState>()->state = State::Game;
}

}  // namespace Game
