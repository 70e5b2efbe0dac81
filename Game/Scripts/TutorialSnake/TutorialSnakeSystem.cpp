/*
 * Builds the tutorials described in a level, shows their texts and, where a path is given, holds
 * the player to the drag that a hand demonstrates. The level words attach components, Awake turns
 * each tutorial into a routine, and Update steps these routines every frame. A forced tutorial
 * puts a fake finger in place of the real one and passes on just the touches that begin on the
 * right end of the tagged snake. It relies on checkTutorial, which lets a path through only if
 * exactly one snake is tagged.
 */
#include "Game/Scripts/TutorialSnake/TutorialSnakeSystem.h"

#include "Game/Scripts/GameInput/GameInputSystem.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Snake/Snake.h"
#include "Game/Scripts/Tool/ToolTutorial.h"
#include "core/Coroutines.h"
#include "core/PathMath.h"
#include "core/input/FingerInput.h"
#include "core/tutorial/TutorialHand.h"
#include "engine/Log.h"
#include "engine/graphics/Camera.h"

namespace Game {

VES_COMPONENTS(TutorialSnakeTagComp, ForceInputTutorialComp, TextTutorialComp)
SYSTEM_PHASES(TutorialSnakeSystem, Awake, Update)

namespace TutorialHand = Tutorial::TutorialHand;

namespace {

constexpr float kReach = 2;

void checkTutorial(const Json& tutorial, const WordOwner& owner) {
  // The result is dropped: the call is made for the check alone, as this word is required.
  tutorial.At("text").AsText();
  for (const auto& [word, value] : tutorial.Members()) {
    if (word == "text" || word == "text2")
      value.AsText();
    else if (word != "path")
      value.Fail(fmt::format("a tutorial has no word \"{}\"", word));
  }
  const Json* path = tutorial.Find("path");
  // The rest concerns the hand. A tutorial of mere text needs no tagged snake.
  if (!path) return;
  for (const Json& cell : path->Items())
    if (!owner.level.Contains(ParseCell(cell))) cell.Fail("this cell is not on the board");
  if (path->Items().size() < 2) path->Fail("the hand's way needs two cells");
  // The forced tutorial fetches its snake as a singleton, so none or two would break it when the
  // level starts.
  if (std::ranges::count_if(owner.level.snakes, [](const SnakeLine& one) { return one.words.Find("tutorial"); }) != 1)
    path->Fail("the hand's way needs one snake with the word \"tutorial\"");
}

// With a "path" of cells, which the hand shows, the player can do nothing else than that.
void addTutorial(GameObject&, const Json& tutorial, LevelBuilder& builder) {
  const Json *path = tutorial.Find("path"), *text2 = tutorial.Find("text2");
  GameObject& screen = Clone(
      LevelBuilder::Template("LevelTutorial", {{"text", tutorial.At("text")}, {"text2", text2 ? *text2 : Json("")}}));
  GameObject &text1GO = *screen.FindChild("Safe/Text"), &text2GO = *screen.FindChild("Safe/Text2");
  // Without a path there is nothing to enforce, so the screen gets the plain text component and
  // the player keeps full control.
  if (!path) return static_cast<void>(screen.Get<GameObjectEntity>()->Add(TextTutorialComp{text1GO}));
  // The marks become children in the order of the path, and forceInput reads the way back from
  // them in that order.
  GameObject& marks = GameObject::Create("The hand's way");
  for (const Json& cell : path->Items())
    GameObject::Create("Mark", &marks.transform).transform.SetPosition(builder.WorldPosition(ParseCell(cell)));
  // An empty reference stands for a missing second text. Both hideTexts and forceInput test for it
  // before they touch the object.
  screen.Get<GameObjectEntity>()->Add(
      ForceInputTutorialComp{marks, text1GO, text2 ? Ref<GameObject>(text2GO) : Ref<GameObject>()});
}

void addTutorialTag(GameObject& head, const Json& end, LevelBuilder&) {
  head.Get<GameObjectEntity>()->Add(TutorialSnakeTagComp{end.AsText() == "tail"});
}

LEVEL_WORDS({.place = kSnake,  // the end to pull
             .word = "tutorial",
             .value = Value::OneOf("head", "tail"),
             .add = addTutorialTag},
            {.place = kLevel,  // {"text", "text2", "path": ["1,0", "1,4"]}
             .word = "tutorial",
             .value = Value::Own,
             .check = checkTutorial,
             .add = addTutorial})

Vec3 endToPull(Entity snake) {
  // The points run from head to tail, so the tail is the last one.
  const std::vector<Vec3>& body = snake.GetComponent<SnakeComp>().pointsWorld;
  return snake.GetComponent<TutorialSnakeTagComp>().isTail ? body.back() : body.front();
}

// The touch must hit the tagged snake and be nearer to the end that is to be pulled. With the tail
// 0.5 away and the head 1.5, it passes only if the tag says tail. At equal distances it counts as
// the head.
bool isOnEndToPull(World& world, Entity target, Vec3 point) {
  float distance = 0;
  if (GameInputSystem::GetHitSnakeEntity(world, point, kReach, distance) != target) return false;
  const std::vector<Vec3>& body = target.GetComponent<SnakeComp>().pointsWorld;
  const bool isNearerToTail = glm::distance(point, body.back()) < glm::distance(point, body.front());
  return isNearerToTail == target.GetComponent<TutorialSnakeTagComp>().isTail;
}

void refuse(World& world, Vec3 point) {
  float distance = 0;
  GameInputSystem::GetHitSnakeEntity(world, point, kReach, distance).AddComponent<SnakeCantTakeInputEventComp>();
}

std::vector<Vec2> onScreen(const std::vector<Vec3>& points) {
  std::vector<Vec2> onScreen;
  for (const Vec3 point : points) onScreen.emplace_back(Camera::Main()->WorldToScreen(point));
  return onScreen;
}

}  // namespace

void TutorialSnakeSystem::Awake() {
  // The level word puts the tag on the head part, but the queries and helpers here look for it on
  // the snake entity that has the SnakeComp, so it is moved there. This must happen before a
  // forced tutorial asks for its target.
  Q().Include<TutorialSnakeTagComp>().For([](Entity part, const SnakePartComp& comp) {
    Entity(comp.ownerSnakeEntity).AddComponent(TutorialSnakeTagComp(part.GetComponent<TutorialSnakeTagComp>()));
    part.RemoveComponent<TutorialSnakeTagComp>();
  });
  // Comes before the routines are created, so that it can't hide a text which one of them has
  // already shown.
  hideTexts();
  Q().For([&](const ForceInputTutorialComp& tutorial) { tutorials.push_back(forceInput(tutorial)); });
  Q().For([&](const TextTutorialComp& tutorial) { tutorials.push_back(showText(tutorial)); });
  Q().Include<GifTutorialCanvasComp>().For([&](Entity canvas) { tutorials.push_back(GifTutorial(canvas)); });
}

void TutorialSnakeSystem::Update() {
  for (Routine& tutorial : tutorials) tutorial.Step();
  // Stands after the steps, so a routine that shows a text in this same frame doesn't leave it
  // over the finished level.
  if (GetInjection<LevelState>()->state == LevelState::GameState::LevelComplete) hideTexts();
}

void TutorialSnakeSystem::hideTexts() {
  Q().For([](const ForceInputTutorialComp& tutorial) {
    tutorial.text1GO->SetActive(false);
    if (tutorial.text2GO) tutorial.text2GO->SetActive(false);
  });
  Q().For([](const TextTutorialComp& tutorial) { tutorial.text1GO->SetActive(false); });
}

// The component is taken by value, here and in forceInput, because a routine outlives the query
// that started it and must not hold a reference into it.
Routine TutorialSnakeSystem::showText(TextTutorialComp tutorial) {
  tutorial.text1GO->SetActive(true);
  TutorialHand::Hide(world());
  co_return;
}

Routine TutorialSnakeSystem::forceInput(ForceInputTutorialComp tutorial) {
  tutorial.text1GO->SetActive(true);
  const Entity target = Q().Include<TutorialSnakeTagComp>().Singleton();
  std::vector<Vec3> way;
  for (const Transform* mark : tutorial.tutorialHandAnimPathParent->transform.Children())
    way.push_back(mark->Position());

  TutorialHand::Show(world());
  // The demonstration runs beside the wait for the player and repeats as long as the snake lives.
  // It is therefore stopped by hand below, once the right drag has been done.
  const Entity hand = Get<CoroutineSystem>().StartCoroutine(showDrag(target, way));
  co_await passOnRightTouches(target);
  TutorialHand::Hide(world());
  hand.Destroy();

  if (tutorial.text2GO) {
    tutorial.text1GO->SetActive(false);
    tutorial.text2GO->SetActive(true);
  }
  Log::Info("Tutorial Finished");
}

// The game sees a finger of ours in place of the player's, which follows it once that has begun on the right end.
Routine TutorialSnakeSystem::passOnRightTouches(Entity target) {
  FakeFinger shown;
  shown.Start();
  // Ends when a snake has been completed, or when the target is gone for another reason. Merely
  // letting go isn't enough: the hand comes back and the player may try again.
  while (target.IsAlive() && GetInjection<LevelState>()->instantCompletedSnakeCount == 0) {
    // The real finger is asked for by name, since the default one is what the fake replaces.
    const Finger real = FingerInput::Default(FingerInput::Source::Real);
    if (real.DownThisFrameNoUI()) {
      // When the fake isn't in charge, a touch is passed on wherever it begins.
      const bool isFree = !shown.IsInCharge();  // who has bought time may drag what he likes
      if (isFree || isOnEndToPull(world(), target, real.HitY(0))) {
        shown.DownScreen(real.pos);
        TutorialHand::Hide(world());  // it would only be in the way of the player's own
      } else {
        refuse(world(), real.HitY(0));
      }
    } else if (shown.finger.down && real.down) {
      // Reached only if the touch was accepted when it began. A refused one leaves the fake finger
      // up, so moving on to the right end afterwards does nothing.
      shown.MoveScreen(real.pos);
    } else if (shown.finger.down) {
      // If the real finger is gone without a release in this frame, its position means nothing,
      // and the fake one is lifted where it was last.
      shown.UpScreen(real.upThisFrame ? real.pos : shown.finger.pos);
      TutorialHand::Show(world());
    }
    co_await Frame();
  }
}

// The way is worked out anew in each round. After a drag that stopped halfway, the hand starts at
// the snake's present end and goes on from the nearest point of the way.
Routine TutorialSnakeSystem::showDrag(Entity target, std::vector<Vec3> way) {
  while (target.IsAlive()) {
    std::vector<Vec3> points{endToPull(target)};
    PathWalker walker = PathMath::GetClosestPointOnPath(way, points.front());
    points.push_back(walker.currentPosition);
    while (!PathMath::Walk(way, walker, 1)) points.push_back(walker.currentPosition);
    // The loop stops on reaching the end without adding it, so it is added here. A way 3.5 units
    // long with the snake at its start gives the points 0, 0, 1, 2, 3 and 3.5: five moves of 0.2
    // s.
    points.push_back(way.back());

    const std::vector<Vec2> steps = onScreen(points);
    TutorialHand::MoveToScreenPos(world(), steps.front());
    TutorialHand::PlayFingerDownAnimation(world());
    co_await WaitSeconds(0.2f);
    // Starts at 1 because each move leads from the previous point to this one, and the hand
    // already stands on the first.
    for (std::size_t i = 1; i < steps.size(); ++i)
      co_await Animate(0.2f,
                       [&](float t) { TutorialHand::MoveToScreenPos(world(), glm::mix(steps[i - 1], steps[i], t)); });
    co_await WaitSeconds(0.2f);
    TutorialHand::PlayFingerUpAnimation(world());
    co_await WaitSeconds(0.5f);
  }
}

}  // namespace Game
