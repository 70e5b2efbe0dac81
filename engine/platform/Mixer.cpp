/*
 * Adds up the playing voices into the one channel the device asks for and keeps the sum within -1
 * to 1. The game's calls change the list of voices or the volume; Mix runs on the device's thread,
 * moves the voices on and drops those that have ended. One mutex guards this shared state, so
 * whoever touches it must hold the lock.
 */
#include "engine/platform/Mixer.h"

#include <algorithm>
#include <cmath>
#include <mutex>

#include "engine/ProcessState.h"

namespace Vesko::Mixer {

namespace {

// A voice comes and goes within 6 ms: a jump in the curve would click.
constexpr float kFadeStep = 1.0f / 256;
// The limiter regains at most 1 a second: from 0.5 it is back at full after half a second.
constexpr float kLimiterRelease = 1.0f / kRate;

struct Playing {
  int id;
  std::shared_ptr<const Clip> clip;
  Voice voice;
  float gain;
  double position = 0;  // in samples of the clip
  bool stopping = false;
};

std::mutex mutex;
std::vector<Playing> voices;
int lastId = 0;
float masterVolume = 1, limiter = 1;

const AtNewProcess silence([] {  // its thread may be mixing
  const std::lock_guard lock(mutex);
  voices.clear();
  masterVolume = limiter = 1;
});

// The pointer holds only under the lock and while the list stays unchanged.
Playing* find(int id) {
  const auto found = std::find_if(voices.begin(), voices.end(), [&](const Playing& p) { return p.id == id; });
  return found == voices.end() ? nullptr : &*found;
}

// False once the clip has ended.
bool add(Playing& playing, std::span<float> output) {
  const auto& samples = playing.clip->samples;
  const std::size_t length = samples.size();
  // Clip samples for each output sample: a clip with a rate of 22050 gives 0.5 at pitch 1 and 1 at
  // pitch 2.
  const double step = std::max(playing.voice.pitch, 0.0f) * playing.clip->rate / kRate;
  const float target = playing.stopping || playing.voice.paused ? 0 : playing.voice.volume * masterVolume;
  for (float& sample : output) {
    playing.gain += std::clamp(target - playing.gain, -kFadeStep, kFadeStep);
    // Faded out: a paused voice stays in the list at its position, a stopping one leaves it.
    if (playing.gain <= 0 && target <= 0 && (playing.stopping || playing.voice.paused)) return !playing.stopping;
    if (playing.position >= static_cast<double>(length)) {
      if (!playing.voice.loop) return false;
      playing.position = std::fmod(playing.position, static_cast<double>(length));
    }
    const auto index = static_cast<std::size_t>(playing.position);
    // At 2.25 the result is three quarters of sample 2 and one quarter of sample 3. The last
    // sample leans towards silence, or in a loop towards the first.
    const float next = index + 1 < length ? samples[index + 1] : playing.voice.loop ? samples[0] : 0;
    const auto fraction = static_cast<float>(playing.position - static_cast<double>(index));
    sample += playing.gain * (samples[index] + (next - samples[index]) * fraction);
    playing.position += step;
  }
  return true;
}

}  // namespace

int Start(std::shared_ptr<const Clip> clip, const Voice& voice) {
  const std::lock_guard lock(mutex);
  // 0 is no voice's id, as they count from 1.
  if (clip->samples.empty()) return 0;
  voices.push_back({++lastId, std::move(clip), voice, voice.volume * masterVolume});
  return lastId;
}

void Change(int id, const Voice& voice) {
  const std::lock_guard lock(mutex);
  if (Playing* playing = find(id)) playing->voice = voice;
}

void Stop(int id) {
  const std::lock_guard lock(mutex);
  if (Playing* playing = find(id)) playing->stopping = true;
}

void SetVolume(float volume) {
  const std::lock_guard lock(mutex);
  masterVolume = volume;
}

void Mix(std::span<float> output) {
  std::fill(output.begin(), output.end(), 0.0f);
  const std::lock_guard lock(mutex);
  std::erase_if(voices, [&](Playing& playing) { return !add(playing, output); });
  // Many sounds at once turn each other down rather than crackle.
  for (float& sample : output) {
    limiter = std::min(limiter + kLimiterRelease, 1.0f);
    // A sum of 2.5 sets the limiter to 0.4 and comes out as 1.
    if (std::abs(sample) * limiter > 1) limiter = 1 / std::abs(sample);
    sample *= limiter;
  }
}

}  // namespace Vesko::Mixer
