/*
 * Keeps and plays the chains of timed steps behind a runner. Building calls append steps to the
 * newest track of a shared movement and note in its setup state where the next step starts. An
 * update hands the same seconds to the tracks that aren't done, one after the other: it reads the
 * transform, lets the steps change what they move, and writes the result back. Forcing to the end
 * and running as a routine both go through that update.
 */
#include "core/tween/Tween.h"

#include <algorithm>
#include <deque>

#include "engine/Time.h"

namespace Vesko {

// Callbacks may add steps and tracks while they run: a deque leaves the running ones where they are.
struct TweenRunner::Movement {
  struct Step {
    float seconds;
    TweenStep show;
    std::function<void()> atEnd;
  };
  struct Track {
    Space space;
    std::deque<Step> steps;
    std::size_t current = 0;
    float timer = 0, totalSeconds = 0;
    bool done = false;

    // True once no step is left. Time left over goes to the next step: with two steps of 1 second,
    // an advance by 1.5 shows the first at 1 and the second at 0.5.
    bool Advance(TweenState& state, float seconds) {
      if (current == steps.size()) return true;
      timer += seconds;
      while (current < steps.size()) {
        Step& step = steps[current];
        // A step of 0 seconds never gets in here, so nothing is divided by zero; it ends at once,
        // even when no time passes.
        if (timer < step.seconds) {
          if (step.show) step.show(state, timer / step.seconds);
          return false;
        }
        timer -= step.seconds;
        ++current;  // first, or a callback that throws would be called again in every frame
        if (step.show) step.show(state, 1);
        if (step.atEnd) step.atEnd();
      }
      timer = 0;
      return true;
    }
  };

  Ref<GameObject> target;
  std::deque<Track> tracks;
  // The first is fixed when the runner is made and serves the relative scales; the second moves on
  // with the steps added.
  TweenState start;
  TweenState setup;
};

TweenState TweenState::Of(const Transform& transform, Space space) {
  if (space == Space::Local) return {transform.LocalPosition(), transform.LocalRotation(), transform.LocalScale()};
  return {transform.Position(), transform.Rotation(), transform.LocalScale()};
}

void TweenState::ApplyTo(Transform& transform, Space space) const {
  if (space == Space::Local) {
    transform.SetLocalPosition(pos);
    transform.SetLocalRotation(rot);
  } else {
    transform.SetPose(pos, rot);
  }
  transform.SetLocalScale(scale);
}

TweenRunner::TweenRunner(Transform& transform, Space space) : movement(std::make_shared<Movement>()) {
  movement->target = transform.gameObject;
  // Needs the target set, and fills the setup state that the next line copies.
  And(space);
  movement->start = movement->setup;
}

TweenRunner& TweenRunner::And(Space space) {
  if (movement->target) movement->setup = TweenState::Of(movement->target->transform, space);
  movement->tracks.push_back({space});
  return *this;
}

const TweenState& TweenRunner::SetupState() const {
  return movement->setup;
}

const TweenState& TweenRunner::StartState() const {
  return movement->start;
}

TweenRunner& TweenRunner::Add(float seconds, TweenStep show) {
  // Calls the step while the chain is still being built, so a step should do nothing but write to
  // the state it is given.
  show(movement->setup, 1);
  return addStep(seconds, std::move(show), nullptr);
}

TweenRunner& TweenRunner::Wait(float seconds) {
  return addStep(seconds, nullptr, nullptr);
}

TweenRunner& TweenRunner::Callback(std::function<void()> call) {
  return addStep(0, nullptr, std::move(call));
}

TweenRunner& TweenRunner::Generic(float seconds, EasingFunction ease, std::function<void(float)> show) {
  // Not through Add, which would call show with the end value at once.
  return addStep(seconds, [ease, show = std::move(show)](TweenState&, float t) { show(ease(t)); }, nullptr);
}

TweenRunner& TweenRunner::addStep(float seconds, TweenStep show, std::function<void()> atEnd) {
  Movement::Track& track = movement->tracks.back();
  track.steps.push_back({seconds, std::move(show), std::move(atEnd)});
  track.totalSeconds += seconds;
  return *this;
}

bool TweenRunner::UpdateForward(float seconds) {
  const std::shared_ptr<Movement> running = movement;  // a callback may drop the last handle
  if (!running) return true;
  bool allDone = true;
  // The size is read anew each time, so a track that a callback opens still runs within this call.
  for (std::size_t i = 0; i < running->tracks.size(); ++i) {
    Movement::Track& track = running->tracks[i];
    // A done track no longer writes, which leaves the transform free for others.
    if (track.done) continue;
    if (!running->target) return true;
    Transform& transform = running->target->transform;
    // Read per track, so that this one keeps what the tracks before it have just written.
    TweenState state = TweenState::Of(transform, track.space);
    track.done = track.Advance(state, seconds);
    state.ApplyTo(transform, track.space);
    allDone = allDone && track.done;
  }
  return allDone;
}

void TweenRunner::ForceToEnd() {
  if (!movement) return;
  float longest = 0;
  for (const Movement::Track& track : movement->tracks) longest = std::max(longest, track.totalSeconds);
  // A tenth more than the sum, so that rounding can't leave the last step unfinished.
  UpdateForward(1.1f * longest);
}

namespace {

// Hosts the movements of an object that nobody else hosts.
class TweenRunnerMono : public BehaviourOf<TweenRunnerMono> {};
VES_FIELDS(TweenRunnerMono)
VES_BEHAVIOURS(TweenRunnerMono)

Routine RunToItsEnd(TweenRunner runner) {
  while (!runner.UpdateForward(Time::Delta())) co_await Frame();
}

}  // namespace

RoutineId TweenRunner::Run(Behaviour* host) {
  if (!movement || !movement->target) return {};
  if (!host) host = movement->target->Get<TweenRunnerMono>();
  if (!host) host = &movement->target->Add<TweenRunnerMono>();
  // The routine holds a copy of the handle, so the movement lives on when the caller drops its
  // own.
  return host->StartRoutine(RunToItsEnd(*this));
}

}  // namespace Vesko
