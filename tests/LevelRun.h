#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Game/Scripts/Level/LevelController.h"
#include "Game/Scripts/Snake/Snake.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "tests/Touch.h"

namespace Game {

// Plays a level as a player does: through the screen, in frames of 1/60 s.
//
//   LevelRun run("001");                     // or the text of a level
//   run.Press({1, 2});
//   run.Hold({1, 4}, 30);
//   run.Lift();
class LevelRun {
 public:
  explicit LevelRun(std::string_view level);
  explicit LevelRun(LevelFile level);
  ~LevelRun();
  LevelRun(const LevelRun&) = delete;

  void Press(Vec2i cell) { Touch(PlaceOf(cell), TouchPhase::Began); }
  void Hold(Vec2i cell, int frames = 1);
  void Lift();
  void Touch(Vec3 place, TouchPhase);  // any point of the board, for a frame
  void Frames(int count = 1);
  void Click(std::string_view button) { TapOn(button); }  // by its object's name
  bool Shot(const Files::Path& png);                      // a picture of the screen as it is now

  // "a.head 1,4": takes that end there, lets go, and waits until all is at rest. "1,0 1,4" takes what lies on the first
  // cell, be it a snake or something else that can be dragged.
  void Drag(std::string_view line);
  bool CanTake(std::string_view snake, SnakePartType end);  // tries it with a short press

  LevelController& Driver() const { return *driver; }
  World& GetWorld() const { return driver->GetWorld(); }
  const LevelState& State() const { return driver->State(); }
  Vec3 PlaceOf(Vec2i cell) const;
  Entity Snake(std::string_view id) const;  // once that is gone: who has come out from under it or from inside it
  std::string Board() const;                // who lies where, a row a line, as in a level file

 private:
  template <class WhoGoesOn>
  void waitUntilDone(const WhoGoesOn&);  // ten seconds of the game at most, then it throws, and the test fails
  std::string whoIsBusy(bool whileHeld) const;
  Vec2i endOf(std::string_view snake, SnakePartType) const;

  void start(std::string_view scene);
  void followNames();

  Ref<LevelController> driver;
  std::map<std::string, Entity, std::less<>> snakes;
  std::map<std::string, Entity, std::less<>> heirs;  // who gets a name when its snake is gone
  Vec2 finger{0};
  bool hasOpenedGraphics = false;
};

// What still moves has one of these components. A feature's test names them, one line:
//
//   DRAG_WAITS_FOR(FlyingKeyComp, RocketComp)    // after the finger has let go, until the next drag begins
//   DRAG_HOLDS_FOR(WashedSnakeComp)              // the finger stays down as long
#define DRAG_WAITS_FOR(...) VES_FOR_EACH(VES_DRAG_WAITS_FOR, __VA_ARGS__)
#define DRAG_HOLDS_FOR(...) VES_FOR_EACH(VES_DRAG_HOLDS_FOR, __VA_ARGS__)
#define VES_DRAG_WAITS_FOR(T) [[maybe_unused]] static const bool k##T##IsAwaited = ::Game::EnterBusy<T>(#T, false);
#define VES_DRAG_HOLDS_FOR(T) [[maybe_unused]] static const bool k##T##IsHeldFor = ::Game::EnterBusy<T>(#T, true);

struct BusyComponent {
  std::string_view name;
  bool whileHeld;
  std::vector<Entity> (*find)(World&);
};
bool EnterBusy(const BusyComponent&);

template <class Component>
bool EnterBusy(std::string_view name, bool whileHeld) {
  return EnterBusy({name, whileHeld, [](World& world) {
                      std::vector<Entity> found;
                      world.Q().Include<Component>().For([&](Entity one) { found.push_back(one); });
                      return found;
                    }});
}

}  // namespace Game
