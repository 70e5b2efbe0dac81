#include "Game/Scripts/Apple/Apple.h"

#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "core/Destroy.h"
#include "core/Sound.h"

namespace Game {

VES_COMPONENTS(AppleComp)
SYSTEM_PHASES(AppleSystem, Awake, Update, BeforeSnakeRender, LateUpdate)

void AppleSystem::Awake() {}
void AppleSystem::Update() {}
void AppleSystem::BeforeSnakeRender() {}
void AppleSystem::LateUpdate() {}

void AppleSystem::PickApple(Entity entity, Entity snake, Vec2i oldTail) {
  const AppleComp& apple = entity.GetComponent<AppleComp>();
  const SnakeModelComp& model = snake.GetComponent<SnakeModelComp>();
  const Vec3 way = GetTransform(entity).Position() - model.snakeHeadModel->transform.Position();
  GameObject& effect = *apple.eatingEffectGo;
  effect.SetActive(true);
  effect.transform.SetRotation(LookRotation(way * Vec3(1, 0, 1)));
  effect.transform.SetParent(nullptr);
  BindToEntity(effect, world()).AddComponent(DestroyLaterComp{10});
  InstantiateSound(world(), *apple.appleEatSoundEntityPrefab);
  entity.Destroy();

  const SnakeComp& body = snake.GetComponent<SnakeComp>();
  AppleEatingEffect bite{.initialPointCount = body.snakeWorldPointsCount};
  SnakeWalkerMovementSystem::GrowAtTail(snake, oldTail);
  bite.walker = PathMath::GetStartWalker(body.interpolatedPointsWorld);
  bite.targetPointCount = body.snakeWorldPointsCount;
  AppleEatingComp eating = snake.HasComponent<AppleEatingComp>() ? snake.GetComponent<AppleEatingComp>() : AppleEatingComp();
  eating.eatingEffects.push_back(bite);
  snake.AddComponent(std::move(eating));
  SnakeScaleTweenSystem::ForceCompleteSnakeScalePingPongTween(snake);
  SnakeScaleTweenSystem::AddSnakeScalePingPongTween(snake, 1.3f, 0.25f, 1);
  model.headAnimator->Play("Base Layer.TovriEatFood", 0, 0);
}

}  // namespace Game
