#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "devtools/Replay/Recording.h"
#include "engine/Files.h"
#include "engine/ui/ScrollView.h"

// Keeps every frame of the session, so that what went wrong can be played again. Always on in the development run, and
// for developers on a device. Who plays is known only at the end of the first scene: until then everybody is recorded.
namespace Vesko::Replay {

namespace FrameRecorder {

void Start();                              // hangs itself into the frame, once
void OnLoad(std::string_view firstScene);  // before the first scene of the process wakes
void EnableRuntimeRecording(bool isDeveloper);
bool RecordingEnabled();
const Recording* Current();  // nullptr while there is none

// All frames since the recorder started, as a new file; the oldest of more than 64 goes. It also does so whenever the
// game loses the player's attention. The development run adds a file for each visit of a level.
void SaveCurrentReplay();

}  // namespace FrameRecorder

Files::Path ReplayFolder();
std::vector<Files::Path> GetReplayFiles();  // newest first

// A name one can pronounce. With a chance of its own: that of the game is being recorded.
std::string GenerateName(int minLength, int maxLength);

// Of all active scroll views: the shallower first, then by their place among their siblings, from themselves upwards.
std::vector<ScrollView*> ScrollViewsInOrder();

}  // namespace Vesko::Replay
