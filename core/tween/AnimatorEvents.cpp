/*
 * Watches an animator by comparing two looks at it, the last and the present one. Update sends
 * once, then waits until mayHappenAgain allows another; the behaviour calls it in LateUpdate and
 * runs the action.
 */
#include "core/tween/AnimatorEvents.h"

#include <cmath>
#include <utility>

#include "engine/GameObject.h"

namespace Vesko {

VES_COMPONENTS(AnimatorComp)
VES_BEHAVIOURS(AnimatorEventListenerMono)

AnimatorEventListener::Seen AnimatorEventListener::look() const {
  const AnimatorStateInfo state = animator->CurrentState(layer);
  // A time of 2.3 becomes loop 2 and 0.3 within it.
  const float loops = std::trunc(state.normalizedTime);
  return {state.hash, static_cast<int>(loops), state.normalizedTime - loops, state.loops};
}

bool AnimatorEventListener::hasHappened(const Seen& before) const {
  if (last.stateHash != stateHash) return before.stateHash == stateHash;
  // A higher loop count means the moment was jumped over: from 0.8 to 1.1 passes 0.9, though 0.1
  // is below it.
  return last.normalizedTime >= normalizedTime || last.loopCount > before.loopCount;
}

bool AnimatorEventListener::mayHappenAgain(const Seen& before) const {
  if (last.stateHash != before.stateHash) return true;
  if (last.loops) return last.loopCount != before.loopCount;
  return last.loopCount == 0 && last.normalizedTime < before.normalizedTime;  // started again
}

bool AnimatorEventListener::Update(bool repeat) {
  if (sent && !repeat) return false;
  const Seen before = std::exchange(last, look());
  // An update after the sending can only make ready for the next one; it does not send itself.
  if (sent) {
    sent = !mayHappenAgain(before);
    return false;
  }
  return sent = hasHappened(before);
}

void AnimatorEventListenerMono::LateUpdate() {
  if (!eventListener.Update(looped)) return;
  // The copy outlives this component, which may be removed before the call or by the action
  // itself.
  const std::function<void()> call = action;
  if (!looped) Owner().Remove(*this);
  if (call) call();
}

void AnimatorEventListenerMono::OnDisable() {
  if (removeOnDisable) Owner().Remove(*this);
}

AnimatorEventListenerMono& AddListener(Animator& animator, int state, float normalizedTime,
                                       std::function<void()> action, bool looped, int layer) {
  auto& added = animator.Owner().Add<AnimatorEventListenerMono>();
  added.eventListener = {animator, state, normalizedTime, layer};
  added.action = std::move(action);
  added.looped = looped;
  return added;
}

}  // namespace Vesko
