/*
 * Plays sounds from sources on scene objects, or once without a source. Both look the name up in
 * one shared table that keeps a sound's length apart from its samples, so a source can keep time
 * when nothing is audible. Play resets the clock and starts a voice; Update moves the clock on,
 * hands changed settings to the voice and ends the source when the clock passes the clip's length.
 */
#include "engine/Audio.h"

#include <map>
#include <stdexcept>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/platform/Mixer.h"

namespace Vesko {

VES_BEHAVIOURS(AudioSource)

namespace {

struct Sound {
  float seconds = 0;
  std::shared_ptr<const Mixer::Clip> clip;  // read when a loudspeaker first needs it
};

// nullptr, with one warning, for a name without a sound.
const Sound* findSound(const std::string& name) {
  // A map keeps its entries in place, so pointers given out survive later insertions. A name that
  // failed stays here with 0 seconds and gives nullptr from then on.
  static std::map<std::string, Sound> sounds;
  const auto [at, isNew] = sounds.try_emplace(name);
  Sound& sound = at->second;
  try {
    const auto file = Files::FindAsset("sounds", name);
    if (isNew && !file) throw std::runtime_error("there is no sound '" + name + "'");
    if (isNew) sound.seconds = Mixer::ReadLength(*file);
    if (sound.seconds > 0 && !sound.clip && Mixer::HasDevice()) sound.clip = Mixer::ReadClip(*file);
  } catch (const std::runtime_error& fault) {
    Log::Warning("{}", fault.what());
    sound = {};
  }
  return sound.seconds > 0 ? &sound : nullptr;
}

}  // namespace

void Audio::PlayOnce(const std::string& clip) {
  if (const Sound* sound = findSound(clip); sound && sound->clip) Mixer::Start(sound->clip, {1, 1, false, false});
}

void AudioSource::Play() {
  // Comes first, so the old sound falls silent even when the new name has none.
  Stop();
  const Sound* sound = findSound(clip);
  if (!sound) return;
  seconds = sound->seconds;
  position = 0;
  state = State::Playing;
  if (sound->clip) voice = Mixer::Start(sound->clip, {volume, pitch, loop, false});
}

void AudioSource::Pause() {
  if (state == State::Playing) state = State::Paused;
  updateVoice();
}

void AudioSource::Resume() {
  if (state == State::Paused) state = State::Playing;
  updateVoice();
}

void AudioSource::Stop() {
  state = State::Stopped;
  Mixer::Stop(voice);
  voice = 0;
}

void AudioSource::updateVoice() {
  Mixer::Change(voice, {volume, pitch, loop, state == State::Paused});
}

void AudioSource::OnEnable() {
  if (playOnAwake) Play();
}

void AudioSource::Update() {
  if (state == State::Playing) position += Time::UnscaledDelta() * pitch;
  // Before the end is tested, so a loop wraps instead of ending: a clip of 1 second at 30.25 goes
  // back to 0.25.
  if (loop) position = std::fmod(position, std::max(seconds, 1e-3f));
  if (position >= seconds)
    state = State::Stopped;  // the voice has ended by itself
  else
    updateVoice();
}

void Audio::SetVolume(float volume) {
  Mixer::SetVolume(volume);
}

}  // namespace Vesko
