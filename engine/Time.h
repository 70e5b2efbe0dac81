#pragma once
#include <cstdint>

// Game time. It moves only between frames, by one delta for everybody, so that a recorded session repeats exactly.
namespace Vesko::Time {

float Delta();  // seconds of this frame; 0 while the scale is 0
float UnscaledDelta();
float FixedDelta();  // seconds of one physics step
int FixedSteps();    // how many of them this frame has: none to several
float SinceStart();  // scaled seconds since the process started its first frame
int FrameCount();

float Scale();
void SetScale(float);
void SetTargetFrameRate(int framesPerSecond);

void ForceNextDelta(float seconds);  // the next frame takes this long, whatever the clock says

// The machine's clock, in nanoseconds since 1970. It is read once a frame, so that a recording can tell what it was.
std::int64_t MachineClock();
void SetMachineClock(std::int64_t nanoseconds);  // from now on it only moves by further calls: for replays

// Only the frame loop calls these.
void BeginFrame(float measuredSeconds);
int TargetFrameRate();

}  // namespace Vesko::Time
