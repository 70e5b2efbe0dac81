#pragma once
#include <vector>

#include "devtools/Replay/Recording.h"

namespace Vesko::Replay {

enum class TargetFrameRateMode { CalculateFromMeanDeltaTime, AsFastAsPossible, Fixed10FPS, Fixed30FPS };

struct IReplayListener {
  virtual ~IReplayListener() = default;
  virtual void OnReplayStart(const Recording&) {}
  virtual void OnReplayEnd() {}
  virtual void Update(int /*frame*/) {}      // before the game's own part of it
  virtual void LateUpdate(int /*frame*/) {}  // after it
};

// Plays a recording in this process, which must be a new one. The player's own data stay untouched: the replay has a
// data folder of its own, which begins as the recorded one did. It goes the same way to the frame; where it doesn't,
// one error names the first frame that differs, and what was recorded is put in its place.
//
//   ReplayPlayer::Prepare(recording);        // before the game starts
//   App::Enter(recording.scenePath);
//   while (ReplayPlayer::IsPlaying()) FrameLoop::Step();
namespace ReplayPlayer {

struct Settings {
  TargetFrameRateMode targetFrameRateMode = TargetFrameRateMode::CalculateFromMeanDeltaTime;
  std::vector<IReplayListener*> replayListeners;
  bool visualizeInput = false;  // shows the fingers and the number of the frame
};

void Start();  // hangs itself into the frame, once
void Prepare(Recording, Settings = {});
void OnLoad();                      // before the first scene of the process wakes
void SkipToScene(int sceneChange);  // goes on at the beginning of a recorded scene

bool IsPlaying();
int CurrentFrameIdx();
int FirstDifference();  // the first frame that went another way; -1: none until now

int FrameRateFor(TargetFrameRateMode, const Recording&);

}  // namespace ReplayPlayer

}  // namespace Vesko::Replay
