#pragma once
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Curve.h"
#include "engine/Math.h"

namespace Vesko {

// What an animator plays: a file under assets/animations.
//
//   { "states": {
//       "SnakeIdle1": { "seconds": 2.4, "loop": true, "keys": {
//         "":          { "scale": [[0, 1], [1.2, [1.03, 1, 1.03], "SmoothStart2Stop2"], [2.4, 1, "SmoothStart2Stop2"]]
//         }, "Eyes/Lids": { "active": [[0, false], [2.2, true], [2.3, false]] } } },
//       "TovriEatFood": { "seconds": 0.5, "then": "SnakeIdle1", "fade": 0.2, "keys": {...} },
//       "Resting": {} } }
//
// The first state is the one it begins with. Keys stand by child ("" is the object itself) and by what they move, each
// [second, value, easing from the key before]. They can move: position, rotation (degrees; a single number turns about
// z), scale, active, and every described field of the behaviours there, such as alpha, color, fillAmount, sprite or
// anchoredPosition; "Slider.value" says whose it is. "color.a" is a part of it, "+position" is added to what it was.
// A state that leaves something alone that the one before moved puts it back.
// Several layers play at once, later ones over earlier ones: "layers": {"Base Layer": {"states"...}, "Face": {...}}.
struct AnimationKey {
  float time = 0;
  Ease ease = Ease::Linear;
  Vec4 value{0};     // a single number stands in all places
  std::string text;  // in a track of texts
};

struct AnimationTrack {
  int channel = 0;  // of its layer
  bool isText = false;
  std::vector<AnimationKey> keys;  // one at least, by rising time

  Vec4 At(float time) const;
  const std::string& TextAt(float time) const;
};

// One thing that the states of a layer move.
struct AnimationChannel {
  std::string path, member;
  bool isText = false;
  bool operator==(const AnimationChannel&) const = default;
};

struct AnimationState {
  std::string name;
  int hash = 0, shortHash = 0;  // of "Layer.Name" and of "Name"
  float seconds = 0;            // 0: nothing to play
  bool loop = false;
  int then = -1;  // which state follows at its end
  float fade = 0;
  std::vector<AnimationTrack> tracks;
  std::vector<int> trackOfChannel;  // -1: none

  const AnimationTrack* TrackOf(std::size_t channelIndex) const;  // nullptr: leaves it alone
};

struct AnimationLayer {
  std::string name;
  std::vector<AnimationState> states;
  std::vector<AnimationChannel> channels;
  mutable std::set<int> toldLacking;  // hashes that were wanted in vain: each is told once

  int Find(int hash) const;  // by either hash; -1 when there is none
};

struct AnimationController {
  std::vector<AnimationLayer> layers;
};

AnimationController ReadAnimationController(std::string_view text, std::string_view origin);  // throws JsonError
const AnimationController* FindAnimationController(std::string_view name);  // read once; logs what is wrong with it
void EnterAnimationController(std::string_view name, AnimationController);  // one that is no file

}  // namespace Vesko
