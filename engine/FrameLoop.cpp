/*
 * Runs a frame: Step takes the time, runs what was posted, then goes through the phases in the
 * order of the enum. Functions added by AtPhase and AtFocusChange stay for good, while posted
 * calls run once. The queue of Post is filled from other threads and therefore has a mutex. Quit
 * merely sets a flag, which the caller of Step has to ask for.
 */
#include "engine/FrameLoop.h"

#include <array>
#include <chrono>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/Log.h"
#include "engine/Time.h"

namespace Vesko {

namespace {

// End is itself a phase that can hold calls, hence the + 1.
constexpr std::size_t kPhaseCount = static_cast<std::size_t>(Phase::End) + 1;
std::array<std::vector<void (*)()>, kPhaseCount> phaseCalls;
std::vector<void (*)(bool)> focusCalls;

std::mutex postMutex;
std::vector<std::function<void()>> posted;

bool quitting = false;
int exitCode = 0;

// What fails must not keep the others from their turn.
void guarded(std::string_view where, const auto& call) {
  try {
    call();
  } catch (const std::exception& exception) {
    Log::Exception(exception, where);
  }
}

void runPosted() {
  // Swapped out so that the calls run without the lock: one of them may post again, and its new
  // call waits for the next frame.
  std::vector<std::function<void()>> due;
  {
    const std::lock_guard lock(postMutex);
    due.swap(posted);
  }
  for (const auto& call : due) guarded("a call from outside", call);
}

void runPhase(const std::vector<void (*)()>& calls) {
  for (std::size_t i = 0; i < calls.size(); ++i) guarded("the frame", calls[i]);  // a call may add others
}

float secondsSinceLastFrame() {
  using Clock = std::chrono::steady_clock;
  // The first call finds this set a moment ago and returns almost zero.
  static Clock::time_point last = Clock::now();
  const Clock::time_point now = Clock::now();
  return std::chrono::duration<float>(now - std::exchange(last, now)).count();
}

}  // namespace

void FrameLoop::Step() {
  Time::BeginFrame(secondsSinceLastFrame());
  runPosted();
  for (std::size_t phase = 0; phase < kPhaseCount; ++phase) {
    const bool isPhysics = phase == static_cast<std::size_t>(Phase::Physics);
    // FixedSteps is asked once, before the first turn; at 0 no physics runs in this frame.
    for (int turn = isPhysics ? Time::FixedSteps() : 1; turn > 0; --turn) runPhase(phaseCalls[phase]);
  }
}

void FrameLoop::Step(float seconds) {
  Time::ForceNextDelta(seconds);
  // The clock is still read in there, so the next ordinary frame does not count the real time
  // before this one.
  Step();
}

void FrameLoop::Quit(int code) {
  quitting = true;
  exitCode = code;
}
bool FrameLoop::IsQuitting() {
  return quitting;
}
int FrameLoop::ExitCode() {
  return exitCode;
}
void FrameLoop::Reset() {
  quitting = false;
  exitCode = 0;
  std::vector<std::function<void()>> dropped;  // those who asked may be gone; ends last, as its calls may own much
  const std::lock_guard lock(postMutex);
  dropped.swap(posted);
}

void Post(std::function<void()> call) {
  const std::lock_guard lock(postMutex);
  posted.push_back(std::move(call));
}

void AtPhase(Phase phase, void (*call)()) {
  phaseCalls[static_cast<std::size_t>(phase)].push_back(call);
}

void AtFocusChange(void (*call)(bool gained)) {
  focusCalls.push_back(call);
}
void TellFocus(bool gained) {
  for (const auto call : focusCalls) guarded("a change of focus", [&] { call(gained); });
}

}  // namespace Vesko
