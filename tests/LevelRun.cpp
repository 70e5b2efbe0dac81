/*
 * Drives a level through injected touches and fixed frames, and keeps track of its snakes by the
 * names in the level file. A run loads the scene, ties names to entities, and waits for the intro
 * before the test gets control. Touches then advance the game through Frames, which also passes
 * names on when one snake comes out of another. Drag and CanTake end by waiting until no
 * registered component is left at work, so the next action meets a board at rest.
 */
#include "tests/LevelRun.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelScenes.h"
#include "Game/Scripts/LevelIntro/LevelIntroSystem.h"
#include "Game/Scripts/MatryoshkaSnake/MatryoshkaSnake.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "Game/Scripts/StackedSnake/StackedSnake.h"
#include "engine/FrameLoop.h"
#include "engine/Input.h"
#include "engine/Scenes.h"
#include "engine/graphics/Batch2D.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/platform/Platform.h"

namespace Game {

namespace {

DRAG_WAITS_FOR(SnakeWalkerFollowerComp, SnakeMoveToHoleComp)

constexpr int kLongestWait = 600;  // frames

// A static inside a function, since the DRAG_ macros register during static initialization, where
// the order between source files is not fixed. A plain global might not be constructed yet.
std::vector<BusyComponent>& BusyComponents() {
  static std::vector<BusyComponent> all;
  return all;
}

constexpr std::string_view kWrittenLevel = "a level of a test";  // no file

// The scene source is added once and reads the static level whenever it builds, so a later call
// only has to replace that level. It must be replaced before Scenes::Load.
std::string_view Write(LevelFile level) {
  static LevelFile written;
  static bool isKnown = false;
  written = std::move(level);
  if (!std::exchange(isKnown, true))
    Scenes::AddSource([] { return std::vector<std::string>{std::string(kWrittenLevel)}; },
                      [](std::string_view, GameObject& scene) {
                        LevelScenes::Build(written, scene);
                        return true;
                      });
  return kWrittenLevel;
}

}  // namespace

// The result carries no news; it lets the macros call this to initialize a static bool.
bool EnterBusy(const BusyComponent& component) {
  BusyComponents().push_back(component);
  return true;
}

LevelRun::LevelRun(std::string_view level) {
  // A brace marks the text of a level; without one it is the name of a scene.
  const bool isText = level.find('{') != level.npos;
  start(isText ? Write(ParseLevel(level, "test")) : level);
}

LevelRun::LevelRun(LevelFile level) {
  start(Write(std::move(level)));
}

void LevelRun::start(std::string_view scene) {
  if (!Scenes::Load(scene)) throw std::runtime_error("This level cannot be loaded.");
  Scenes::EnterLoaded();
  driver = FindBehaviour<LevelController>();
  // Done before the first frame, as a snake that has moved would no longer match the cells in the
  // file.
  for (const SnakeLine& line : driver->level.snakes)  // their cells may be held by a crate
    GetWorld().Q().For([&](Entity snake, const SnakeComp& body) {
      if (body.pointsGrid == line.cells) snakes[line.id] = snake;
    });
  Input::ReleaseAll();  // of an earlier run
  Frames(2);
  if (scene != kWrittenLevel &&
      driver->level.words.Find("tool")) {  // what it does is shown before the game's own level begins
    Frames(300);
    Click("Continue");
    Frames(30);
  }
  waitUntilDone([&] { return driver->Systems().Get<LevelIntroSystem>().IsIntroRunning() ? "the intro" : ""; });
}

// Graphics opened by someone else stay open; only what Shot opened here is closed.
LevelRun::~LevelRun() {
  if (!hasOpenedGraphics) return;
  SceneRenderer::Close();
  CloseBatches();
  Platform::Close();
}

bool LevelRun::Shot(const Files::Path& png) {
  if (!Platform::HasGraphics()) {
    Platform::Open({.display = Platform::Display::Offscreen, .size = Screen::Size()});
    hasOpenedGraphics = true;
  }
  // A step of no time brings the screen up to date without moving the game on.
  FrameLoop::Step(0);
  const bool isSaved = Platform::SavePicture(png);
  Platform::Present();
  return isSaved;
}

Vec3 LevelRun::PlaceOf(Vec2i cell) const {
  return GameGrid(GetWorld()).GridPosToWorldPos(cell);
}

// The place is kept in finger, because Lift has to end the touch where it last was.
void LevelRun::Touch(Vec3 place, TouchPhase phase) {
  finger = Vec2(Camera::Main()->WorldToScreen(place));
  Input::Inject({0, finger, phase});
  Frames(1);
}

void LevelRun::Hold(Vec2i cell, int frames) {
  Touch(PlaceOf(cell), TouchPhase::Moved);
  // Touch has already run one frame: 30 frames are 1 + 29, and 1 leaves none to add.
  Frames(frames - 1);
}

void LevelRun::Lift() {
  Input::Inject({0, finger, TouchPhase::Ended});
  Frames(1);
}

void LevelRun::Frames(int count) {
  for (int i = 0; i < count; ++i) {
    FrameLoop::Step(1.0f / 60);
    followNames();
  }
}

// Keeps a name valid when its snake gives way to another. The heir is noted while both exist,
// since the component that links them may be gone later, and takes the name once the old snake is
// dead. Say "a" is entity 1 and 2 emerges from it: the heir of "a" is 2. If 3 then emerges from 2
// while 1 still lives, the heir becomes 3, and "a" means 3 after 1 has died.
void LevelRun::followNames() {
  if (!driver) return;  // another scene has come
  const auto inherit = [&](Entity heir, Entity from) {
    for (const auto& [id, snake] : snakes)
      if (snake == from || (heirs.contains(id) && heirs[id] == from)) heirs[id] = heir;
  };
  GetWorld().Q().For([&](Entity heir, const StackedInsideSnakeSpawnEffectComp& emerging) {
    inherit(heir, emerging.parentSnakeEntity);
  });
  GetWorld().Q().For(
      [&](Entity heir, const MatroshkaSnakeFallDownComp& fall) { inherit(heir, fall.waitingSnakeEntity); });
  std::erase_if(heirs, [&](const auto& heir) {
    if (snakes[heir.first].IsAlive()) return false;
    snakes[heir.first] = heir.second;
    return true;
  });
}

Entity LevelRun::Snake(std::string_view id) const {
  const auto found = snakes.find(id);
  if (found == snakes.end()) throw std::runtime_error(fmt::format("There is no snake '{}' in this level.", id));
  return found->second;
}

// The callback names what still goes on, and an empty text ends the wait. It is asked before the
// first frame, so a board at rest costs no time; 600 frames of 1/60 s make the ten seconds.
template <class WhoGoesOn>
void LevelRun::waitUntilDone(const WhoGoesOn& whoGoesOn) {
  for (int frame = 0;; ++frame) {
    const std::string who = whoGoesOn();
    if (who.empty()) return;
    if (frame == kLongestWait) throw std::runtime_error(fmt::format("After ten seconds this still goes on: {}", who));
    Frames(1);
  }
}

// Gives a text such as "FlyingKeyComp of snake a, RocketComp of something", which becomes the
// message when a wait runs out.
std::string LevelRun::whoIsBusy(bool whileHeld) const {
  std::string text;
  for (const BusyComponent& component : BusyComponents()) {
    if (component.whileHeld != whileHeld) continue;
    for (const Entity entity : component.find(GetWorld())) {
      const auto named = std::ranges::find(snakes, entity, [](const auto& snake) { return snake.second; });
      text += fmt::format("{}{} of {}", text.empty() ? "" : ", ", component.name,
                          named == snakes.end() ? "something" : "snake " + named->first);
    }
  }
  return text;
}

Vec2i LevelRun::endOf(std::string_view snake, SnakePartType end) const {
  const Entity entity = Snake(snake);
  // Checked first, as a dead entity has no cells to read.
  if (!entity.IsAlive()) throw std::runtime_error(fmt::format("Snake {} is already home.", snake));
  const std::vector<Vec2i>& cells = entity.GetComponent<SnakeComp>().pointsGrid;
  return end == SnakePartType::Start ? cells.front() : cells.back();
}

void LevelRun::Drag(std::string_view line) {
  const std::size_t space = line.find(' ');
  if (space == line.npos) throw std::runtime_error(fmt::format("A drag is written \"a.head 1,4\", not \"{}\"", line));
  const std::string_view from = line.substr(0, space);
  const std::size_t dot = from.find('.');
  // In "a.head 1,4" the part before the space splits at the dot into snake "a" and its start; a
  // word other than "head" means the other end. "1,0" has no dot and is read as a cell.
  Press(dot == from.npos
            ? ParseCell(Json(std::string(from)))
            : endOf(from.substr(0, dot), from.substr(dot + 1) == "head" ? SnakePartType::Start : SnakePartType::End));
  Hold(ParseCell(Json(std::string(line.substr(space + 1)))), 60);
  // Components that need the finger down are waited for before lifting, the others after it.
  waitUntilDone([&] { return whoIsBusy(true); });
  Lift();
  waitUntilDone([&] { return whoIsBusy(false); });
}

bool LevelRun::CanTake(std::string_view snake, SnakePartType end) {
  Press(endOf(snake, end));
  const Entity entity = Snake(snake);
  // Looked at while the finger is still down. The follower component alone is not enough:
  // followReverse has to agree with the end that was asked for.
  const bool isTaken = entity.HasComponent<SnakeWalkerFollowerComp>() &&
                       entity.GetComponent<SnakeWalkerFollowerComp>().followReverse == (end == SnakePartType::End);
  Lift();
  waitUntilDone([&] { return whoIsBusy(false); });
  return isTaken;
}

std::string LevelRun::Board() const {
  const GridComp& grid = GameGrid(GetWorld());
  std::string text;
  // The highest y comes first, so the text reads from top to bottom like the board.
  for (int y = grid.description.size.y - 1; y >= 0; --y) {
    for (int x = 0; x < grid.description.size.x; ++x) {
      const Entity entity = grid.GetCell({x, y});
      char sign = entity.IsNull() ? '.' : '#';
      if (entity.HasComponent<HoleComp>()) sign = 'O';
      // Snakes come last and override '#' and 'O'. Only the first letter of an id is shown, so
      // "a1" and "a2" look the same.
      for (const auto& [id, snake] : snakes)
        if (entity == snake && snake.IsAlive()) sign = id.front();
      text += sign;
    }
    text += '\n';
  }
  return text;
}

}  // namespace Game
