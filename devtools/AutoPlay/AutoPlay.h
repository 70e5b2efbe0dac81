#pragma once
#include <string>
#include <vector>

#include "core/Timer.h"
#include "ecs/System.h"
#include "engine/Behaviour.h"
#include "engine/Fields.h"

// Plays without a finger: levels by a script, or one level after the other with the picker.
namespace Game {

enum class ReplayActionType {
  SnakeMove,
  MovableBoxMove,
  PickerUsed,
  HammerUsed,
  FreezeTimeUsed,
  ScissorsUsed,
  BonusTimeUsed,
  LevelCompleted,
  LevelFailed,
  PlayOn
};
VES_ENUM(ReplayActionType, SnakeMove, MovableBoxMove, PickerUsed, HammerUsed, FreezeTimeUsed, ScissorsUsed,
         BonusTimeUsed, LevelCompleted, LevelFailed, PlayOn)

struct MoveData {  // of a snake or a box
  Vesko::Vec2i oldPosGrid{0}, newPosGrid{0};
};
VES_FIELDS(MoveData, oldPosGrid, newPosGrid)
struct UseData {
  Vesko::Vec2i posGrid{0};
};
VES_FIELDS(UseData, posGrid)

// What is done in a level, in order. Each action takes the next entry of its own list.
struct AutoPlayReplay {
  std::string scenePath;
  std::vector<ReplayActionType> actions;
  std::vector<MoveData> snakeMoveList, movableBoxMoveList;
  std::vector<UseData> pickerUsedList, hammerUsedList, scissorsUsedList;
  int levelFailCounter = 0;
  bool isLoopLevel = false;
};
VES_FIELDS(AutoPlayReplay, scenePath, actions, snakeMoveList, movableBoxMoveList, pickerUsedList, hammerUsedList,
           scissorsUsedList, levelFailCounter, isLoopLevel)

namespace AutoPlayer {
AutoPlayReplay Read(std::string_view text, std::string_view origin);  // throws what is wrong with it
void Play(AutoPlayReplay);                                            // in the next level that begins
}  // namespace AutoPlayer

class AutoPlayerSystem : public Vesko::Ecs::SystemBase {
 public:
  void PreAwake();
  void AwakeBeforeBoosterAnimation();  // boosters are shown as if bought
  void Update();

 private:
  bool leavesBoard();
  bool act(ReplayActionType);  // false when it has to wait
  bool moveSnake();
  bool moveBox();
  bool usePicker();
  bool useHammer();
  bool playOn();
  void giveUp(std::string_view reason);

  AutoPlayReplay script;
  std::size_t next = 0;  // action
  bool isPlaying = false;
  Vesko::Timer waitTimer{0.1f};   // from action to action
  Vesko::Timer blockedTimer{10};  // since the last one
};

// Goes from level to level, and lets the picker bring all snakes home.
class PickerAutoPlayMono : public Vesko::BehaviourOf<PickerAutoPlayMono> {
 public:
  static void StartAutoPlay();
  static void EndAutoPlay();
  void Start() override;
};
VES_FIELDS(PickerAutoPlayMono)

}  // namespace Game
