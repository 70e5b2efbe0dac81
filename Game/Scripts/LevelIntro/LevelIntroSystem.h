#pragma once
#include <vector>

#include "Game/Scripts/Level/LevelContext.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/Routine.h"
#include "engine/ui/Text.h"

namespace Game {

// What features show before the player begins: one after the other, behind a touch blocker.
class LevelIntroSystem : public Ecs::SystemBase {
 public:
  void AddIntro(Routine intro) { introCoroutineList.push_back(std::move(intro)); }  // only while the level is set up
  void StartIntro();
  bool IsIntroRunning() const { return !introCoroutineList.empty(); }

 private:
  Routine playIntros();
  std::vector<Routine> introCoroutineList;
};

// The banner of a hard level.
struct HardLevelIntroComp {
  Ref<Text> difficultyText;
  Ref<Animator> animator;  // the banner goes at the end of its first state
};
VES_FIELDS(HardLevelIntroComp, difficultyText, animator)

class HardLevelIntroSystem : public Ecs::SystemBase {
 public:
  void AddIntro();

 private:
  Routine showBanner();
};

}  // namespace Game
