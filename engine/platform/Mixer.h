#pragma once
#include <memory>
#include <span>
#include <vector>

#include "engine/Files.h"

// Lays the playing clips over each other. Pitch is speed: at 2 a clip sounds an octave higher and takes half as long.
namespace Vesko::Mixer {

inline constexpr int kRate = 44100;  // samples a second

struct Clip {
  std::vector<float> samples;  // one channel
  int rate = kRate;
};

struct Voice {
  float volume = 1, pitch = 1;
  bool loop = false, paused = false;
};

int Start(std::shared_ptr<const Clip>, const Voice&);
void Change(int id, const Voice&);  // nothing when it has ended
void Stop(int id);
void SetVolume(float);  // of everything

void Mix(std::span<float> samples);  // what the device asks for, on its own thread

bool OpenDevice();  // false: there is none, and the game stays silent
void CloseDevice();
bool HasDevice();
void PauseDevice(bool);

// Throw std::runtime_error, with the file, when it is no sound.
std::shared_ptr<const Clip> ReadClip(const Files::Path& ogg);
float ReadLength(const Files::Path& ogg);  // seconds, without reading the samples

}  // namespace Vesko::Mixer
