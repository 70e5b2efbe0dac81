#pragma once
#include "core/Timer.h"
#include "engine/Behaviour.h"

namespace Game {

inline constexpr std::string_view kFirstScene = "Preload";  // of a player's game

// Lives in the first scene: makes the game ready, and leads the player to the next level or to the main menu.
class PreloadMono : public Vesko::BehaviourOf<PreloadMono> {
 public:
  void Awake() override;
  void Start() override;
};
VES_FIELDS(PreloadMono)

// A notice that this is no complete build. Ten quick taps send it away.
class FastBuildPopupMono : public Vesko::BehaviourOf<FastBuildPopupMono> {
 public:
  int hitCount = 0;
  Vesko::Timer timer{1};  // between two taps

  void Update() override;
};
VES_FIELDS(FastBuildPopupMono)

// Follows changes of the level lists: whoever has begun a level plays that one to its end.
void RealignProgress();

}  // namespace Game
