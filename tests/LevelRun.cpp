#include "tests/LevelRun.h"

#include <stdexcept>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelScenes.h"
#include "Game/Scripts/LevelIntro/LevelIntroSystem.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "engine/FrameLoop.h"
#include "engine/Input.h"
#include "engine/Scenes.h"
#include "engine/graphics/Batch2D.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/platform/Platform.h"
#include "engine/ui/RectTransform.h"

namespace Game {

namespace {

constexpr auto kWrittenLevel = "a level of a test";
std::string writtenLevel;

void KnowWrittenLevel() {
  static bool known = false;
  if (!std::exchange(known, true))
    Scenes::AddSource([] { return std::vector<std::string>{kWrittenLevel}; },
                      [](std::string_view, GameObject& scene) {
                        LevelScenes::Build(ParseLevel(writtenLevel, "test"), scene);
                        return true;
                      });
}

}  // namespace

LevelRun::LevelRun(std::string_view level) {
  const bool isText = level.find('{') != level.npos;
  if (isText) {
    KnowWrittenLevel();
    writtenLevel = level;
  }
  if (!Scenes::Load(isText ? kWrittenLevel : level)) throw std::runtime_error("This level cannot be loaded.");
  Scenes::EnterLoaded();
  driver = FindBehaviour<LevelController>();
  for (const SnakeLine& snake : driver->level.snakes)
    snakes[snake.id] = GameGrid(GetWorld()).GetCell(snake.cells.front());
  Input::ReleaseAll();  // of an earlier run
  Frames(2);
  while (driver->Systems().Get<LevelIntroSystem>().IsIntroRunning()) Frames(1);
}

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
  FrameLoop::Step(0);
  const bool isSaved = Platform::SavePicture(png);
  Platform::Present();
  return isSaved;
}

Vec3 LevelRun::PlaceOf(Vec2i cell) const {
  return GameGrid(GetWorld()).GridPosToWorldPos(cell);
}

void LevelRun::Touch(Vec3 place, TouchPhase phase) {
  finger = Vec2(Camera::Main()->WorldToScreen(place));
  Input::Inject({0, finger, phase});
  Frames(1);
}

void LevelRun::Hold(Vec2i cell, int frames) {
  Touch(PlaceOf(cell), TouchPhase::Moved);
  Frames(frames - 1);
}

void LevelRun::Lift() {
  Input::Inject({0, finger, TouchPhase::Ended});
  Frames(1);
}

void LevelRun::Frames(int count) {
  for (int i = 0; i < count; ++i) FrameLoop::Step(1.0f / 60);
}

void LevelRun::Click(std::string_view button) {
  GameObject* object = FindObject(button);
  if (!object) throw std::runtime_error("There is no such button on the screen.");
  const auto corners = RectOf(*object).WorldCorners();
  const Vec2 middle((corners[0] + corners[2]) * 0.5f);
  for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
    Input::Inject({0, middle, phase});
    Frames(1);
  }
}

bool LevelRun::isMoving() const {
  return !GetWorld().Q().Include<SnakeWalkerComp>().IsEmpty() ||
         !GetWorld().Q().Include<SnakeMoveToHoleComp>().IsEmpty();
}

void LevelRun::Drag(std::string_view line) {
  const std::size_t dot = line.find('.'), space = line.find(' ');
  const Entity snake = Snake(line.substr(0, dot));
  const bool byHead = line.substr(dot + 1, space - dot - 1) == "head";
  const std::vector<Vec2i>& cells = snake.GetComponent<SnakeComp>().pointsGrid;
  Press(byHead ? cells.front() : cells.back());
  Hold(ParseCell(Json(std::string(line.substr(space + 1)))), 60);
  Lift();
  while (isMoving()) Frames(1);
}

std::string LevelRun::Board() const {
  const GridComp& grid = GameGrid(GetWorld());
  std::string text;
  for (int y = grid.description.size.y - 1; y >= 0; --y) {
    for (int x = 0; x < grid.description.size.x; ++x) {
      const Entity entity = grid.GetCell({x, y});
      char sign = entity.IsNull() ? '.' : '#';
      if (entity.HasComponent<HoleComp>()) sign = 'O';
      for (const auto& [id, snake] : snakes)
        if (entity == snake && snake.IsAlive()) sign = id.front();
      text += sign;
    }
    text += '\n';
  }
  return text;
}

}  // namespace Game
