#pragma once
#include <optional>
#include <vector>

#include "core/KeyLocks.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Audio.h"

namespace Vesko {

struct AudioSourceComp {
  Ref<AudioSource> audioSource;
  bool initialized = false;
  const GameObject* prefab = nullptr;  // what it was made from
  KeyLocks pauseLock;

  void SetPause(std::string_view key, bool pause);  // silent while anybody pauses it
  bool IsPaused() const { return !pauseLock.IsOpen(); }
};
VES_FIELDS(AudioSourceComp, audioSource)

// Starts every sound entity once, in the frame after which it was made. Of equal sounds made in one frame one is heard.
class SoundSystem : public Ecs::SystemBase {
 public:
  void LateUpdate();

 private:
  std::vector<const GameObject*> playedSoundsThisFrame;
};

// The template carries DestroyLaterComp beside its sound: nothing else removes it. It also gives pitch and volume,
// unless others are asked for.
Entity InstantiateSound(World&, const GameObject& soundEntityPrefab, std::optional<float> pitch = {},
                        std::optional<float> volume = {});

void PlaySound(World&, std::string_view clip);  // one of assets/sounds, once

}  // namespace Vesko
