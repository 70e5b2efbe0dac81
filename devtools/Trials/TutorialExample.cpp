/*
 * Plays a drag lesson between two cubes as one routine: a click animation at the first cube, then
 * three drags to the second. The hand, the tint and the highlights live in the component's own
 * world, which Awake prepares and gives a canvas before Start launches the routine. Waits between
 * the calls set the pace, and at the end the lights, the tint and the hand are taken away again.
 */
#include "core/Timer.h"
#include "core/tutorial/Highlight.h"
#include "core/tutorial/TutorialHand.h"
#include "engine/Time.h"
#include "engine/graphics/Camera.h"

namespace Game {

using namespace Vesko;

// How a lesson shows a drag in the scene: the hand, the dark and the lit places, with a world and no systems.
class TutorialExampleMono : public BehaviourOf<TutorialExampleMono> {
 public:
  Ref<GameObject> cube1, cube2;

  void Awake() override {
    BindNewGameObjectsToEntities(world);
    Tutorial::SpawnTutorialCanvas(world);
  }
  void Start() override { StartRoutine(teach(*this)); }

 private:
  static Vec2 onScreen(const GameObject& cube) {
    return Vec2(Camera::Main()->WorldToScreen(cube.transform.Position()));
  }
  static Tutorial::Highlight light(World& world, Vec2 place) {
    const Tutorial::Highlight highlight = Tutorial::TutorialHighlight::New(world);
    highlight.SetPosSize({place, Vec2(200)});
    return highlight;
  }

  static Routine teach(TutorialExampleMono& self) {
    namespace Hand = Tutorial::TutorialHand;
    namespace Highlights = Tutorial::TutorialHighlight;
    constexpr int kDrags = 3;
    constexpr float kDragSeconds = 1.5f;
    World& world = self.world;
    // Measured once, so a camera or cube that moves during the lesson leaves hand and lights
    // behind.
    const Vec2 from = onScreen(*self.cube1), to = onScreen(*self.cube2);

    Hand::MoveToScreenPos(world, from);
    Hand::Show(world);
    Hand::PlayClickAnimationLooped(world);
    Highlights::ShowTint(world, true);
    const Tutorial::Highlight first = light(world, from);
    co_await WaitSeconds(1.5f);
    // Released before the pair is made, since the pair lights the same place again.
    Highlights::Release(world, first);

    const Tutorial::Highlight both[] = {light(world, from), light(world, to)};
    for (int drag = 0; drag < kDrags; ++drag) {
      Hand::PlayFingerDownAnimation(world);
      co_await WaitSeconds(0.25f);
      // One step a frame: at a NormalizedTime of 0.5 the hand is halfway between the cubes.
      for (Timer way(kDragSeconds); !way.Update(Time::Delta()); co_await Frame())
        Hand::MoveToScreenPos(world, glm::mix(from, to, way.NormalizedTime()));
      Hand::PlayFingerUpAnimation(world);
      co_await WaitSeconds(0.5f);
    }
    for (const Tutorial::Highlight& highlight : both) Highlights::Release(world, highlight);
    Highlights::ShowTint(world, false);
    Hand::Hide(world);
  }

  World world;
};
VES_FIELDS(TutorialExampleMono, cube1, cube2)
VES_BEHAVIOURS(TutorialExampleMono)

}  // namespace Game
