#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Behaviour.h"
#include "engine/Fields.h"

namespace Vesko {

// Names an animation state: "Base Layer.Open", or "Open" alone. 0 means the state that plays now.
constexpr int StateHash(std::string_view name) {
  std::uint32_t hash = 2166136261u;
  for (const char letter : name) hash = (hash ^ static_cast<unsigned char>(letter)) * 16777619u;
  return static_cast<int>(hash);
}

struct AnimatorStateInfo {
  int hash = 0;              // of "Base Layer.Open"; 0 when there is no state
  int shortHash = 0;         // of "Open"
  float normalizedTime = 1;  // whole part: loops done; grows past 1. A state with nothing to play is at its end
  bool loops = false;
};

// Plays the states of a controller, a file under assets/animations, on its object and the children. Time runs the same
// without a picture: flows wait for the end of a state.
//
// Play takes effect at once for whoever reads the state; the pose follows in this frame's animation step, or at once by
// Advance. A state that the controller lacks leaves the pose alone, is told once, and counts as played to its end. Once
// a state has ended its pose is left alone, so others may move the object. On an object that is switched off nothing
// plays: no state, at its end; switched on again, it begins with the first state, or with what was played meanwhile.
class Animator : public BehaviourOf<Animator> {
 public:
  std::string controller;
  float speed = 1;

  void Play(int state, int layer = 0) { play(state, {}, layer, {}); }  // leaves a state that plays already alone
  void Play(int state, int layer, float normalizedTime) { play(state, {}, layer, normalizedTime); }
  void Play(std::string_view state, int layer = 0) { play(StateHash(state), state, layer, {}); }
  void Play(std::string_view state, int layer, float normalizedTime) {
    play(StateHash(state), state, layer, normalizedTime);
  }

  // Over `seconds` into a state that starts at `fromSeconds`; `progress` is how much of the change is done already.
  void CrossFade(int state, float seconds, int layer = 0, float fromSeconds = 0, float progress = 0);

  void Advance(float seconds);  // times the speed, also backwards; shows the pose at once

  AnimatorStateInfo CurrentState(int layer = 0) const;
  AnimatorStateInfo NextState(int layer = 0) const;  // what a running cross-fade leads to; hash 0 without one
  float NormalizedTime(int layer = 0) const { return CurrentState(layer).normalizedTime; }
  void SetNormalizedTime(float time, int layer = 0) { Play(0, layer, time); }
  bool IsState(int state, int layer = 0) const { return CurrentState(layer).hash == state; }
  bool IsNextState(int state, int layer = 0) const { return NextState(layer).hash == state; }

  // For whoever asks for a state every frame: false, and nothing changes, when it is there already (or on its way).
  bool PlayOnce(int state, float normalizedTime = 0, int layer = 0);
  bool CrossFadeOnce(int state, float seconds, float fromSeconds = 0, float progress = 0, int layer = 0);

  static void StepAll();  // a frame's part, for the frame loop

  Animator();
  ~Animator() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  class Layer;
  void step();
  void play(int state, std::string_view name, int layer, std::optional<float> normalizedTime);
  Layer* layerAt(int index) const;  // nullptr when there is none

  mutable std::vector<std::unique_ptr<Layer>> layers;  // made at the first use: the controller may be set after waking
  mutable bool isLoaded = false;
};
VES_FIELDS(Animator, controller, speed)

}  // namespace Vesko
