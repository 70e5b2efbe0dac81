#pragma once
#include "Game-Meta/AdventurersGift/AdventurersGift.h"
#include "ecs/System.h"
#include "engine/Routine.h"

namespace Game {

// A suitcase flies in, opens, and lets out the boosters of the player's streak.
class LevelIntroSystemAdventureGift : public Vesko::Ecs::SystemBase {
 public:
  void AddIntro();

  static AdventurersGiftStep& DevelopmentBoosters();  // more of them, for trials

 private:
  Vesko::Routine AdventurersGiftAnimationR(int step, AdventurersGiftStep boosters);
};

}  // namespace Game
