/*
 * Makes sound entities from templates and starts them later, in the system's LateUpdate, where
 * repeats among the new ones can be found. Prefab pointers decide what is equal. Pauses are kept
 * per key, and a sound runs only while no key holds it.
 */
#include "core/Sound.h"

#include "engine/Templates.h"

namespace Vesko {

VES_COMPONENTS(AudioSourceComp)

void AudioSourceComp::SetPause(std::string_view key, bool pause) {
  pauseLock.Set(key, pause);
  if (!audioSource) return;
  if (IsPaused())
    audioSource->Pause();
  else
    audioSource->Resume();
}

void SoundSystem::LateUpdate() {
  playedSoundsThisFrame.clear();
  Q().For([this](AudioSourceComp& sound) {
    // Marked even when skipped below, so a silenced repeat does not start in a later frame.
    if (std::exchange(sound.initialized, true)) return;
    const auto& played = playedSoundsThisFrame;
    const bool isRepeated = sound.prefab && std::find(played.begin(), played.end(), sound.prefab) != played.end();
    playedSoundsThisFrame.push_back(sound.prefab);
    if (isRepeated || !sound.audioSource) return;
    sound.audioSource->Play();
    // A pause may have been set before the start.
    if (sound.IsPaused()) sound.audioSource->Pause();
  });
}

Entity InstantiateSound(World& world, const GameObject& soundEntityPrefab, std::optional<float> pitch,
                        std::optional<float> volume) {
  const Entity sound = Instantiate(world, soundEntityPrefab);
  auto& comp = sound.GetComponent<AudioSourceComp>();
  comp.prefab = &soundEntityPrefab;
  if (comp.audioSource && pitch) comp.audioSource->pitch = *pitch;
  if (comp.audioSource && volume) comp.audioSource->volume = *volume;
  return sound;
}

void PlaySound(World& world, std::string_view clip) {
  InstantiateSound(world, GetTemplate("Sound", {{"clip", std::string(clip)}}));
}

}  // namespace Vesko
