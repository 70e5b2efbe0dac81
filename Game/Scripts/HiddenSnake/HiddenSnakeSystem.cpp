/*
 * Puts a snake in disguise and bars both its ends from holes until enough others are home. Awake
 * notes its own look, dresses it, locks it and hangs a badge with the count on it. Update counts
 * down as snakes are completed; at zero it swaps HiddenSnakeComp for HiddenSnakeEffectComp, which
 * brings the own look back, and the locks open when that has finished. Render moves the badge for
 * as long as HiddenSnakeComp is there.
 */
#include "Game/Scripts/HiddenSnake/HiddenSnake.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "core/Sound.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(HiddenSnakeComp, HiddenSnakeEffectComp)
SYSTEM_PHASES(HiddenSnakeSystem, Awake, Update, Render)

// The others would take its disguise for its own look, and bring that back when its colour has shown.
LEVEL_WORDS({.place = kSnake,
             .word = "hidden",
             .value = Value::SnakesHome,
             .mechanic = MechanicType::HiddenTovri,
             .notWith = {"masked", "dirty", "sick"},
             .add = [](GameObject& head, const Json& count, LevelBuilder&) {
               AddKind<HiddenSnakeComp>(head).requiredSnakes.left = count.AsInt();
             }})

void HiddenSnakeSystem::Awake() {
  CarryToSnakes<HiddenSnakeComp>(world());
  Q().For([this](Entity snake, HiddenSnakeComp& hidden, SnakeInteractionComp& interaction) {
    // Must be read before the disguise goes on; afterwards it would record the disguise, and the
    // reveal would have no own colour to bring back.
    hidden.ownLook = SnakeLook::Of(snake);
    hidden.disguise.PutOn(snake);
    GameObject& badge = Clone(*hidden.hiddenSnakeIndicatorPrefab, {.parent = &GetTransform(snake)});
    hidden.hiddenSnakeIndicator = BindToEntity(badge, world());
    hidden.requirementSnakeText = *badge.GetInChildren<TextMesh>();
    hidden.requirementSnakeText->text = std::to_string(hidden.requiredSnakes.left);
    interaction.SetBothEnterHoleLockers(LockConstants::HiddenSnakeKey, true);
  });
}

void HiddenSnakeSystem::Update() {
  const int completed = GetInjection<LevelState>()->completedSnakeCount;
  Q().For([&](Entity entity, HiddenSnakeComp& hidden, const SnakeComp& snake) {
    // Zero means that nothing new was counted, so the text stays and no splash is made.
    if (hidden.requiredSnakes.Step(completed) == 0) return;
    hidden.requirementSnakeText->text = std::to_string(hidden.requiredSnakes.left);
    splash(snake.interpolatedPointsWorld, *hidden.hiddenSplashEffectPrefab);
    // Comes last in the loop, because reveal removes the component that `hidden` refers to.
    if (hidden.requiredSnakes.left == 0) reveal(entity, hidden);
  });
  Q().For([](Entity snake, HiddenSnakeEffectComp& effect, SnakeInteractionComp& interaction) {
    // Until the look has fully changed the snake stays locked out, even from a hole of its colour.
    // Both ends are released under the key that Awake used, so locks set by others remain.
    if (!effect.reveal.Update(snake, Time::Delta())) return;
    interaction.SetBothEnterHoleLockers(LockConstants::HiddenSnakeKey, false);
    snake.RemoveComponent<HiddenSnakeEffectComp>();
  });
}

void HiddenSnakeSystem::splash(Path body, const GameObject& effect) {
  // A body 2.5 long gets effects at 1 and 2 along its length, with none at the very start.
  PathWalker walker = PathMath::GetStartWalker(body);
  while (!PathMath::Walk(body, walker, 1))
    Instantiate(world(), effect, {.position = walker.currentPosition, .rotation = AngleAxis(-90, kRight)});
}

void HiddenSnakeSystem::reveal(Entity snake, const HiddenSnakeComp& hidden) {
  ShrinkAway(hidden.hiddenSnakeIndicator, 0.2f, Easing::SmoothStart2);
  InstantiateSound(world(), *hidden.hiddenSnakeRevealSoundEntityPrefab);
  // The looks go from the first to the second, from disguise to own, and are handed over while
  // `hidden` still exists.
  snake.AddComponent(HiddenSnakeEffectComp{{hidden.disguise, hidden.ownLook}});
  // From here on neither the countdown nor Render finds the snake, so the badge shrinks where it
  // was last put.
  snake.RemoveComponent<HiddenSnakeComp>();
}

// The badge rides before the tail.
void HiddenSnakeSystem::Render() {
  constexpr float kFromTail = 0.6f;
  Q().For([](const HiddenSnakeComp& hidden, const SnakeModelComp& model) {
    // The distance is measured along the drawn line, so in a bend the badge follows the curve.
    PathWalker walker = PathMath::GetEndWalker(model.renderPointsWorld);
    PathMath::WalkBack(model.renderPointsWorld, walker, kFromTail);
    const float radius = model.snakeBodyLineRenderer3D->tovriPipeMeshSettings.GetRadius(kFromTail / model.bodyLength -
                                                                                        model.bodyLength + 1);
    GetTransform(hidden.hiddenSnakeIndicator).SetPosition(walker.currentPosition + kUp * radius);
    ShowWorn(GetGameObject(hidden.hiddenSnakeIndicator), model, CellsTo(walker.currentIdx));
  });
}

}  // namespace Game
