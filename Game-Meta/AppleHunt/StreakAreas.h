#pragma once
#include <vector>

#include "engine/ParticleSystem.h"
#include "engine/Routine.h"
#include "engine/ui/Text.h"

namespace Game {

// What a win counts at each step of a streak, and a marker on the player's.
class StreakAreas : public Vesko::BehaviourOf<StreakAreas> {
 public:
  Vesko::Ref<Vesko::GameObject> streakLayout;  // gets a field for each step
  Vesko::Ref<Vesko::RectTransform> indicatorStreakArea;
  Vesko::Ref<Vesko::ParticleSystem> stars;  // where the marker sets out
  bool showsLoss = false;                   // the marker runs back from the player's step, over and over

  void MoveMarker(int fromStep);  // from there to the player's step
  void Awake() override;
  void OnEnable() override;

 private:
  Vesko::Vec3 placeOf(float step) const;
  void put(float step, int labelStep);
  void paint(int fromStep, int endStep, Vesko::Color);
  static Vesko::Routine runBack(StreakAreas&);
  std::vector<Vesko::Ref<Vesko::GameObject>> fields;
};
VES_FIELDS(StreakAreas, streakLayout, indicatorStreakArea, stars, showsLoss)

}  // namespace Game
