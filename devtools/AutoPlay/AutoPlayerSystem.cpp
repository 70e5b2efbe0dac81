/*
 * Checks a recorded script and plays it into the next level that awakes. Read validates the text,
 * Play parks the result in a process-wide slot, and PreAwake moves it from there into the system,
 * so one script serves one level. The leading boosters are spent while the level awakes; Update
 * then performs the other actions one by one through the game's own systems. The entry lists work
 * as queues: an action that needs data takes the front entry of its list, so the order of entries
 * must follow the order of actions. The index next names the action to be done, and it moves on
 * only after a success.
 */
#include <algorithm>
#include <stdexcept>

#include "Game-Meta/Economy/Currency.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/FreezeTimeTool/FreezeTimeTool.h"
#include "Game/Scripts/GameInput/GameInputSystem.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "Game/Scripts/LevelEnd/LevelFailedPlayOnUISystem.h"
#include "Game/Scripts/LevelIntro/LevelIntroSystem.h"
#include "Game/Scripts/LevelTimer/LevelTimerSystem.h"
#include "Game/Scripts/MovableBox/MovableBox.h"
#include "Game/Scripts/PickerTool/PickerTool.h"
#include "Game/Scripts/RestrictedCell/RestrictedCell.h"
#include "Game/Scripts/SkateSnake/SkateSnake.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "Game/Scripts/TailCutter/TailCutter.h"
#include "app/CustomSceneManager.h"
#include "devtools/AutoPlay/AutoPlay.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "engine/Time.h"
#include "services/Settings.h"

namespace Game {

SYSTEM_PHASES(AutoPlayerSystem, PreAwake, AwakeBeforeBoosterAnimation, Update)

namespace {

// Holds the script between Play and the start of a level, when there may be no system yet to own
// it. A second Play before that replaces the first script.
ProcessState<std::optional<AutoPlayReplay>> waiting;

bool isBooster(ReplayActionType action) {
  return action == ReplayActionType::ScissorsUsed || action == ReplayActionType::BonusTimeUsed;
}

// Returns a copy of the front entry and removes it. The list must not be empty, which the counts
// checked in Read ensure. A reference to the front entry must not be used afterwards, because the
// erase shifts the rest down.
template <class Entry>
Entry take(std::vector<Entry>& list) {
  const Entry first = list.front();
  list.erase(list.begin());
  return first;
}

}  // namespace

AutoPlayReplay AutoPlayer::Read(std::string_view text, std::string_view origin) {
  AutoPlayReplay script;
  ReadJson(text, script, Dialect::Authored, Fill::Fresh, origin);
  const auto fail = [&](std::string_view what) { throw std::runtime_error(fmt::format("{}: {}", origin, what)); };
  if (script.scenePath.empty()) fail("it names no level");

  // From the first action that is no booster onwards, there may be no booster. For LevelFailed,
  // BonusTimeUsed the search stops at LevelFailed, finds the booster behind it and refuses the
  // script.
  const auto firstMove = std::ranges::find_if_not(script.actions, isBooster);
  if (std::any_of(firstMove, script.actions.end(), isBooster)) fail("boosters act before the first move only");
  using enum ReplayActionType;
  // The counts must be equal: two SnakeMove actions need exactly two entries. A shortage would
  // leave take with an empty list, and a surplus means that actions and entries do not belong
  // together. Actions without data, such as BonusTimeUsed, have no row.
  for (const auto& [action, entries] : {std::pair(SnakeMove, script.snakeMoveList.size()),
                                        {MovableBoxMove, script.movableBoxMoveList.size()},
                                        {PickerUsed, script.pickerUsedList.size()},
                                        {HammerUsed, script.hammerUsedList.size()},
                                        {ScissorsUsed, script.scissorsUsedList.size()}})
    if (static_cast<std::size_t>(std::ranges::count(script.actions, action)) != entries)
      fail(fmt::format("each {} needs an entry in its list, and each entry one of these", NameOf(action)));
  return script;
}

void AutoPlayer::Play(AutoPlayReplay script) {
  *waiting = std::move(script);
}

void AutoPlayerSystem::PreAwake() {
  if (!*waiting) return;
  // The exchange empties the slot, so the following level does not play the same script again.
  script = *std::exchange(*waiting, std::nullopt);
  isPlaying = true;
  Log::Info("[AutoPlay] Start");
  CustomSceneManager::CurrentLevelSample().isLoopLevel = script.isLoopLevel;
}

// The bounds check comes first, because the cells of the script are used to index the grid from
// here on. A faulty entry implies at least one action, so giveUp can name the action at next. When
// the loop is through, next stands at the first action for Update.
void AutoPlayerSystem::AwakeBeforeBoosterAnimation() {
  if (isPlaying && leavesBoard()) return giveUp("there is a cell that is not on the board");
  for (; isPlaying && next < script.actions.size() && isBooster(script.actions[next]); ++next) {
    ActivatedBoosters& boosters = ActivatedBoosters::Instance();
    if (script.actions[next] == ReplayActionType::BonusTimeUsed) {
      ++boosters.timeBoosterCount;
      continue;
    }
    ++boosters.tailCutterBoosterCount;
    const Vec2i cell = take(script.scissorsUsedList).posGrid;
    const Entity snake = GameGrid(world()).GetCell(cell);
    if (!snake.IsAlive() || !snake.HasComponent<SnakeComp>()) return giveUp("there is no snake to cut");
    const auto& cells = snake.GetComponent<SnakeComp>().pointsGrid;
    const auto index = std::ranges::find(cells, cell) - cells.begin();
    // The cut is given as a distance from the last cell: in a body of 5 cells, the cell at index 1
    // gives 5 - 1 - 1 = 3, and the last cell gives 0.
    Get<TailCutterBoosterSystem>().recordedCuts.push_back(
        {snake, static_cast<int>(cells.size()) - 1 - static_cast<int>(index)});
  }
}

bool AutoPlayerSystem::leavesBoard() {
  const GridComp& grid = GameGrid(world());
  const auto isOutside = [&](Vec2i cell) { return !grid.gridContainer->TryGetCell(cell); };
  const auto isFaulty = [&](const auto& entry) {
    // Entries have two shapes, told apart at compile time: one with a single posGrid, and moves,
    // which are at fault if either their old or their new cell lies outside.
    if constexpr (requires { entry.posGrid; })
      return isOutside(entry.posGrid);
    else
      return isOutside(entry.oldPosGrid) || isOutside(entry.newPosGrid);
  };
  const auto any = [&](const auto&... lists) { return (std::ranges::any_of(lists, isFaulty) || ...); };
  return any(script.snakeMoveList, script.movableBoxMoveList, script.pickerUsedList, script.hammerUsedList,
             script.scissorsUsedList);
}

// Tries at most one action each time the wait timer elapses. The blocked timer runs from the last
// success and also counts the frames spent on walking snakes and the intro, so it must be longer
// than the slowest of these.
void AutoPlayerSystem::Update() {
  if (!isPlaying) return;
  if (next == script.actions.size()) {
    Log::Info("[AutoPlay] Finished");
    isPlaying = false;
    return;
  }
  if (blockedTimer.Update(Time::Delta())) return giveUp("it can't go on");
  if (!waitTimer.Update(Time::Delta())) return;
  waitTimer.Restart();

  const GridComp& grid = GameGrid(world());
  bool isDragging = false;
  // A walker whose front cell has reached the target is told that its input is over. isDragging
  // still becomes true in that frame, so the next action waits until no snake follows a walker any
  // more.
  Q().For([&](const SnakeWalkerFollowerComp& follower) {
    isDragging = true;
    DragBody& body = follower.snakeWalkerEntity.GetComponent<SnakeWalkerComp>().body;
    if (grid.WorldPosToGridPos(body.target) == body.cells.front()) body.inputDone = true;
  });
  if (isDragging || !Q().Include<SnakeMoveToHoleComp>().IsEmpty() || Get<LevelIntroSystem>().IsIntroRunning()) return;
  // This is called before each attempt and not just once, so it has to bear being repeated on a
  // level that already runs.
  LevelTimerSystem::StartLevel(world());
  // A refused action leaves next as it is and is tried again after the next wait, until the
  // blocked timer gives up.
  if (!act(script.actions[next])) return;
  ++next;
  blockedTimer.Restart();
}

// True lets Update go on to the next action, false asks for another try. Actions on the board need
// the Game state; completing, failing and playing on do not, since they concern the end of a
// level. The helpers remove their entry only on success, so a retry finds it still at the front.
bool AutoPlayerSystem::act(ReplayActionType action) {
  const bool isInGame = GetInjection<LevelState>()->state == LevelState::GameState::Game;
  switch (action) {
    case ReplayActionType::SnakeMove:
      return isInGame && moveSnake();
    case ReplayActionType::MovableBoxMove:
      return isInGame && moveBox();
    case ReplayActionType::PickerUsed:
      return isInGame && usePicker();
    case ReplayActionType::HammerUsed:
      return isInGame && useHammer();
    case ReplayActionType::FreezeTimeUsed:
      if (isInGame) Q().Include<FreezeTimeToolComp>().For([](Entity tool) { tool.AddComponent<ToolUsedComp>(); });
      return isInGame;
    case ReplayActionType::LevelCompleted:
      Get<LevelEndDetectionSystem>().triggerLevelComplete = true;
      return true;
    case ReplayActionType::LevelFailed:
      LevelEndDetectionSystem::ForceFail(world());
      return true;
    case ReplayActionType::PlayOn:
      return playOn();
    case ReplayActionType::ScissorsUsed:
    case ReplayActionType::BonusTimeUsed:
      break;  // a script that was read has none here
  }
  return true;
}

// Takes hold of the snake through the input system and gives its walker a target; the walk itself
// happens in later frames, under the eye of Update. The first cell of the body is held as the
// start, any other cell as the end.
bool AutoPlayerSystem::moveSnake() {
  const MoveData& move = script.snakeMoveList.front();
  const GridComp& grid = GameGrid(world());
  const Entity snake = grid.GetCell(move.oldPosGrid);
  if (!snake.IsAlive() || !snake.HasComponent<SnakeComp>()) return false;
  const bool isHead = snake.GetComponent<SnakeComp>().pointsGrid.front() == move.oldPosGrid;
  Get<GameInputSystem>().SetupSnakeToMovement(snake, isHead ? SnakePartType::Start : SnakePartType::End);
  if (!snake.HasComponent<SnakeWalkerFollowerComp>()) return false;  // it was refused
  const Entity walker = snake.GetComponent<SnakeWalkerFollowerComp>().snakeWalkerEntity;
  // The entry is taken only now that nothing can fail any more. The reference move points at the
  // front of this list, so it must not be read after this line.
  walker.GetComponent<SnakeWalkerComp>().body.target = grid.GridPosToWorldPos(take(script.snakeMoveList).newPosGrid);
  return true;
}

// Places the box at its goal in one step, without a drag: first the transform, then the grid
// cells, then the snap.
bool AutoPlayerSystem::moveBox() {
  const MoveData& move = script.movableBoxMoveList.front();
  const GridComp& grid = GameGrid(world());
  const Entity entity = grid.GetCell(move.oldPosGrid);
  if (!entity.IsAlive() || !entity.HasComponent<MovableBoxComp>()) return false;
  const MovableBoxComp& box = entity.GetComponent<MovableBoxComp>();
  const Vec2i by = move.newPosGrid - move.oldPosGrid;
  // The pivot must be read before the box is shifted, because both loops below count from its old
  // cell.
  const Vec2i pivot = grid.WorldPosToGridPos(box.pivotTransform->transform.Position());
  Transform& place = GetTransform(entity);
  place.SetPosition(place.Position() + grid.GridPosToWorldPos(move.newPosGrid) -
                    grid.GridPosToWorldPos(move.oldPosGrid));
  // The old cells are all cleared before a new one is set. A box on x 1 and 2 that moves by 1 ends
  // on 2 and 3; in a single loop, clearing 2 for the second offset would wipe what the first had
  // just set.
  for (const Vec2i offset : box.pointOffsets) grid.SetCell(Entity::Null, pivot + offset);
  for (const Vec2i offset : box.pointOffsets) grid.SetCell(entity, pivot + offset + by);
  GameInputSystem::SnapMovableBoxToGrid(entity);
  take(script.movableBoxMoveList);
  return true;
}

bool AutoPlayerSystem::usePicker() {
  const Vec2i cell = script.pickerUsedList.front().posGrid;
  Entity target = GameGrid(world()).GetCell(cell);
  // The grid may name a skate where a snake rides on it. The rider whose body covers the cell then
  // becomes the target; without one the target stays the skate.
  if (target.IsAlive() && target.HasComponent<SkateComp>())
    for (const SkateComp::Rider& rider : target.GetComponent<SkateComp>().riders)
      if (std::ranges::count(rider.snake.GetComponent<SnakeComp>().pointsGrid, cell) > 0) target = rider.snake;
  PickerToolSystem& picker = Get<PickerToolSystem>();
  const auto pickables = picker.FindPickables();
  const auto found = std::ranges::find(pickables, target, &PickerToolSystem::Pickable::snake);
  // A snake that cannot be picked at present leaves the entry in place for another try.
  if (found == pickables.end()) return false;
  picker.UsePickerOnSnake(*found);
  take(script.pickerUsedList);
  return true;
}

bool AutoPlayerSystem::useHammer() {
  const Vec2i cell = script.hammerUsedList.front().posGrid;
  const Entity wall = GameGrid(world()).GetCell(cell);
  if (!wall.IsAlive() || !wall.HasComponent<RestrictedCellComp>()) return false;
  Get<RestrictedCellSystem>().BreakRestrictedCell(cell);
  take(script.hammerUsedList);
  return true;
}

// Credits the price of the revival before pressing the button, so that the script does not depend
// on the player's gold. The credit is given once, even if there are several popups. Returns false
// while none is open, which makes Update ask again.
bool AutoPlayerSystem::playOn() {
  bool isOpen = false;
  Q().For([&](const LevelFailedPlayOnPopupComp& popup) {
    const int failCounter = GetInjection<LevelState>()->failCounter;
    if (!isOpen)
      GoldCoin::Instance().Increase(GlobalSettings<EconomySettings>::Instance().GetRevivePrice(failCounter), true);
    isOpen = true;
    popup.playOnButton->buttons.front()->clicked();
  });
  return isOpen;
}

// Stops the script and releases whatever the input system may still hold. The log counts actions
// from 1, so next = 0 is reported as action 1. next must still be a valid index, so this must not
// be called after the last action.
void AutoPlayerSystem::giveUp(std::string_view reason) {
  Log::Error("[AutoPlay] {} at action {}, {}: the script ends", reason, next + 1, NameOf(script.actions[next]));
  isPlaying = false;
  Get<GameInputSystem>().OnFingerUp();
}

}  // namespace Game
