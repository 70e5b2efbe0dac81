#pragma once
#include <functional>
#include <vector>

#include "ecs/World.h"
#include "engine/GameObject.h"
#include "engine/Routine.h"

namespace Vesko {

// Shows what to press: all is dark and takes no touches but what the lesson lifts, and a hand points there.
//
//   Routine QuestLesson(World& world) {
//     Lesson lesson(world);
//     co_await lesson.Point(GetGameObject(questButton), [&] { return HasPopup(world); });
//   }
//
// Its end puts everything back, also when the routine is stopped in the middle.
class Lesson {
 public:
  static constexpr float kDark = 0.75f;

  explicit Lesson(Ecs::World&);
  ~Lesson();
  Lesson(const Lesson&) = delete;
  Lesson& operator=(const Lesson&) = delete;

  // Lifts the element and points at it, until `isDone` or the element is no more.
  // It waits while another popup lies over that of the element.
  Routine Point(GameObject& element, std::function<bool()> isDone);

  void Lift(GameObject& element);  // to be seen and pressed until it is lowered, or the lesson ends
  void Lower(GameObject& element);
  void Darken(float alpha);  // with 0 all is seen, but touches are still taken

 private:
  Ecs::World& world;
  Ecs::Entity canvas;
  std::vector<Ref<GameObject>> lifted;
};

}  // namespace Vesko
