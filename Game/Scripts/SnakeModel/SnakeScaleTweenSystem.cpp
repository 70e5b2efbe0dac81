/*
 * Makes a snake swell or shrink by a factor and come back, a given number of times. Adding a tween
 * stores the sizes that head, body and legs have at that moment, with their scaled ends, in a
 * component on the snake. The update blends between the two until the bounces are used up. The
 * forced end puts the stored sizes back and takes the component off.
 */
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "engine/Time.h"

namespace Game {

SYSTEM_PHASES(SnakeScaleTweenSystem, Update)

namespace {

void setSize(const SnakeModelComp& model, const SnakeScalePingPongTweenComp& tween, float part) {
  model.snakeHeadModel->transform.SetLocalScale(Lerp(tween.headStartScale, tween.headEndScale, part));
  model.snakeBodyLineRenderer3D->tovriPipeMeshSettings.radius = Lerp(tween.bodyStartRadius, tween.bodyEndRadius, part);
  for (std::size_t leg = 0; leg < model.snakeLegModels.size(); ++leg)
    model.snakeLegModels[leg]->transform.SetLocalScale(Lerp(tween.legStartScale[leg], tween.legEndScale[leg], part));
}

}  // namespace

void SnakeScaleTweenSystem::Update() {
  Q().For([](Entity snake, SnakeScalePingPongTweenComp& tween, SnakeModelComp& model) {
    const bool done = tween.timer.Update(Time::Delta());
    setSize(model, tween, tween.timer.NormalizedTimePingPong());
    if (!done) return;
    tween.timer.Restart();
    // Each finished timer run costs one bounce: with 2 the count drops to 1 and the tween goes on,
    // then to 0 and it ends. A count of 0 still plays one run.
    if (--tween.bounceCount < 1) ForceCompleteSnakeScalePingPongTween(snake);
  });
}

void SnakeScaleTweenSystem::AddSnakeScalePingPongTween(Entity snake, float factor, float seconds, int bounces) {
  const SnakeModelComp& model = snake.GetComponent<SnakeModelComp>();
  SnakeScalePingPongTweenComp tween;
  tween.headStartScale = model.snakeHeadModel->transform.LocalScale();
  tween.headEndScale = tween.headStartScale * factor;
  tween.bodyStartRadius = model.snakeBodyLineRenderer3D->tovriPipeMeshSettings.radius;
  tween.bodyEndRadius = tween.bodyStartRadius * factor;
  for (std::size_t leg = 0; leg < model.snakeLegModels.size(); ++leg) {
    tween.legStartScale[leg] = model.snakeLegModels[leg]->transform.LocalScale();
    tween.legEndScale[leg] = tween.legStartScale[leg] * factor;
  }
  tween.timer = Timer(seconds);
  tween.bounceCount = bounces;
  snake.AddComponent(tween);
}

void SnakeScaleTweenSystem::ForceCompleteSnakeScalePingPongTween(Entity snake) {
  if (!snake.HasComponent<SnakeScalePingPongTweenComp>()) return;
  // Part 0 is the start size. It has to be set before the component goes, which holds these sizes.
  setSize(snake.GetComponent<SnakeModelComp>(), snake.GetComponent<SnakeScalePingPongTweenComp>(), 0);
  snake.RemoveComponent<SnakeScalePingPongTweenComp>();
}

}  // namespace Game
