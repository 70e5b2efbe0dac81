#pragma once
#include <map>
#include <string>
#include <string_view>

#include "Game/Scripts/Level/LevelController.h"
#include "Game/Scripts/Snake/Snake.h"
#include "engine/Files.h"
#include "engine/Input.h"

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
  ~LevelRun();
  LevelRun(const LevelRun&) = delete;

  void Press(Vec2i cell) { Touch(PlaceOf(cell), TouchPhase::Began); }
  void Hold(Vec2i cell, int frames = 1);
  void Lift();
  void Touch(Vec3 place, TouchPhase);  // any point of the board, for a frame
  void Frames(int count = 1);
  void Click(std::string_view button);  // by its object's name
  bool Shot(const Files::Path& png);    // a picture of the screen as it is now

  // "a.head 1,4": takes that end there, lets go, and waits until all is at rest.
  void Drag(std::string_view line);

  LevelController& Driver() const { return *driver; }
  World& GetWorld() const { return driver->GetWorld(); }
  const LevelState& State() const { return driver->State(); }
  Vec3 PlaceOf(Vec2i cell) const;
  Entity Snake(std::string_view id) const { return snakes.find(id)->second; }
  std::string Board() const;  // who lies where, a row a line, as in a level file

 private:
  bool isMoving() const;

  Ref<LevelController> driver;
  std::map<std::string, Entity, std::less<>> snakes;
  Vec2 finger{0};
  bool hasOpenedGraphics = false;
};

}  // namespace Game
