#pragma once
#include <string>

#include "engine/Behaviour.h"

namespace Vesko {

// Plays a sound of assets/sounds. It keeps game time whether there is a loudspeaker or not: what waits for its end
// waits just as long in tests, pictures and replays.
class AudioSource : public BehaviourOf<AudioSource> {
 public:
  std::string clip;
  float volume = 1,
        pitch = 1;  // pitch 2 sounds an octave higher and takes half as long; both may change while it plays
  bool loop = false, playOnAwake = true;

  void Play();  // from its start
  void Pause();
  void Resume();  // nothing when it was never started
  void Stop();
  bool IsPlaying() const { return state == State::Playing; }

  void OnEnable() override;
  void Update() override;
  void OnDisable() override { Stop(); }

 private:
  enum class State { Stopped, Playing, Paused };
  void updateVoice();

  State state = State::Stopped;
  float seconds = 0, position = 0;  // of the clip
  int voice = 0;                    // in the mixer; 0: silent
};
VES_FIELDS(AudioSource, clip, volume, pitch, loop, playOnAwake)

namespace Audio {

void PlayOnce(const std::string& clip);  // to its end, whatever becomes of what it belongs to
void SetVolume(float);                   // of everything

}  // namespace Audio
}  // namespace Vesko
