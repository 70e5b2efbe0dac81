#pragma once
#include <functional>

#include "ecs_bridge/Component.h"
#include "engine/Animator.h"

namespace Vesko {

struct AnimatorComp {
  Ref<Animator> animator;
};
VES_FIELDS(AnimatorComp, animator)

// Nothing in this game needs it yet: watches an animator for the moment in which a state reaches a normalised time. A
// state that is left before that counts as having reached it, so nobody waits for ever.
struct AnimatorEventListener {
  struct Seen {
    int stateHash = 0, loopCount = 0;
    float normalizedTime = 0;  // within the loop
    bool loops = false;
  };

  Ref<Animator> animator;
  int stateHash = 0;
  float normalizedTime = 1;
  int layer = 0;
  Seen last;
  bool sent = false;

  bool Update(bool repeat = false);  // true in the update in which it happens; once, or else in every loop

 private:
  Seen look() const;
  bool hasHappened(const Seen& before) const;
  bool mayHappenAgain(const Seen& before) const;
};

// The same, done each frame beside the animator; calls `action` once, or in every loop.
class AnimatorEventListenerMono : public BehaviourOf<AnimatorEventListenerMono> {
 public:
  AnimatorEventListener eventListener;
  std::function<void()> action;
  bool looped = false, removeOnDisable = true;

  void LateUpdate() override;
  void OnDisable() override;
};
VES_FIELDS(AnimatorEventListenerMono, looped, removeOnDisable)

AnimatorEventListenerMono& AddListener(Animator&, int state, float normalizedTime, std::function<void()> action,
                                       bool looped = false, int layer = 0);

}  // namespace Vesko
