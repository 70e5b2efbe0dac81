#pragma once
#include <memory>
#include <vector>

#include "Game/Scripts/Level/LevelBuilder.h"
#include "Game/Scripts/Snake/Snake.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "core/grid/Grid.h"

// What the kinds of snakes have in common. A kind is data on an ordinary snake, and a system that the level's tables
// call. Take the bomb (BombHolderSnake) and the ice (FrozenSnake) as examples:
//
// 1. The component says what the kind wears and how many, how long... Its template, assets/templates/kinds/<Kind>.json,
//    names the models, effects and sounds; the level's word adds what is authored at each snake:
//      LEVEL_WORDS({.place = kSnake, .word = "bomb", .value = Value::Seconds, .mechanic = MechanicType::BomberTovri,
//                   .add = [](GameObject& head, const Json& seconds, LevelBuilder&) {
//                     AddKind<BombHolderSnakeComp>(head).timeToExplode = seconds.AsInt();
//                   }})
//    A word without a value takes `.add = AddKind<RoyalSnakeComp>`.
// 2. `Awake` begins with CarryToSnakes<Kind>(world()), then sets up the snakes that have it.
// 3. What a snake may not do is a key of the kind's own in one of its KeyLocks, and so is each hidden part of its model
//    (SnakeModelActiveness). A refused press leaves SnakeCantTakeInputEventComp on the snake for that frame, a hole
//    that its end may not enter SnakeCouldNotEnterHoleEventComp: answer them.
// 4. `OnEnteringHoleEvent` asks for snakes with SnakeEnteringHoleEventComp. Their cells are free by then.
// 5. `Render` places what it wears: Ride(...), or ShowWorn(...) for what lies there in another way. Both hide it where
//    a crate lies on it.
// 6. The test plays a small level by touch (tests/LevelRun.h). What goes on after the finger has let go is entered
//    there with DRAG_WAITS_FOR.
//
// What is added, removed or destroyed inside a query takes effect when the outermost one ends. Any stored entity may be
// gone in the next frame. While a snake goes home its body stands upright in the hole.
namespace Game {

// The kind's component as its template has it, on the part with the snake's head. The template is called like the
// component, without "Comp".
template <Ecs::Component Kind>
Kind& AddKind(GameObject& head) {
  std::string_view name = AuthoredTypeOf<Kind>().name;
  name.remove_suffix(std::string_view("Comp").size());
  return head.Get<GameObjectEntity>()->Add(
      *LevelBuilder::Template(name).Get<GameObjectEntity>()->template Find<Kind>());
}
template <Ecs::Component Kind>
void AddKind(GameObject& head, const Json&, LevelBuilder&) {
  AddKind<Kind>(head);
}

// From the parts of the level file to the snakes that were made of them.
template <Ecs::Component Kind>
void CarryToSnakes(World& world) {
  world.Q().For([](const Kind& kind, const SnakePartComp& part) { part.ownerSnakeEntity.AddComponent(kind); });
}

// ["Red", "Blue"]: what snakes of these colours are made from, for those that lie under or inside another.
std::vector<Ref<GameObject>> SnakePrefabs(const Json& colours);

struct BodyPlace {
  Vec3 position{0};   // on the axis of the drawn body
  Vec3 direction{0};  // towards the tail; zero where the body ends
  float radius = 0;   // of the body, there
  float cells = 0;    // from the head: along its body, also round corners
};
BodyPlace BodyAt(const SnakeModelComp&, float fromHead);
float CellsTo(int point);  // of its line, from the head
// How far from the head that cell is drawn: round corners the body is shorter, and while it carries or swallows.
float FromHeadToCell(const SnakeComp&, const SnakeModelComp&, int cell);

// What a snake wears is seen as long as nothing covers the place that carries it, so many cells from the head.
void ShowWorn(GameObject& thing, const SnakeModelComp&, float cells);
// What lies along its back, so high above its line, is pressed down there. `point` is one of that line.
float HeightOnBack(const SnakeModelComp&, int point, float height);

struct Riding {
  float fromHead = 0.5f;         // along the body
  float lift = 1;                // above its axis, in radii: 1 is the top of the back
  float facesTail = 0;           // 1: it looks towards the tail, -1: towards the head, 0: it keeps its rotation
  GameObject* hidden = nullptr;  // the part of it that a crate hides; none named: all of it
};
// Puts a thing that it wears onto the snake, also while that slides down a hole.
void Ride(Transform& thing, const SnakeModelComp&, const Riding&);

// The first of the four neighbours, from the left clockwise, for whose holder `fits(entity, cell)` says yes.
template <class Fits>
Entity FirstNeighbor(const GridComp& grid, Vec2i cell, const Fits& fits) {
  for (const Vec2i neighbor : IterateNeighborPositions(cell)) {
    if (grid.description.IsOutOfBounds(neighbor)) continue;
    if (const Entity holder = grid.GetCell(neighbor); holder.IsAlive() && fits(holder, neighbor)) return holder;
  }
  return Entity::Null;
}

// The end of a snake that goes into its hole last.
Vec3 TrailingEnd(Entity goingHome);
// Whether a snake on its way home has slid off the body that lies in its place. One that is gone has.
bool HasSlidOff(Entity goingHome, Path body);

// A flight in a bow, as high above the middle as said.
Vec3 OnArc(Vec3 from, Vec3 to, float height, float part);
float ArcLength(Vec3 from, Vec3 to, float height);

// Answers and exits
void ShrinkAway(Entity, float seconds, EasingFunction = Easing::Linear);  // and is destroyed
void Bounce(Entity);                                                      // a locked thing shows that it was meant
void PopOut(GameObject&);                                                 // comes out from nothing, to the size it had

// Red for a moment: this is what is in the way.
struct RedFlash {
  Timer timer;
  std::vector<std::pair<Ref<MeshRenderer>, std::shared_ptr<Material>>> own;

  void Start(const std::vector<GameObject*>& things, float seconds);  // or goes on for as long
  bool Update(float seconds);                                         // true when all is as before
};

}  // namespace Game
