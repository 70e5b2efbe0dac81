#pragma once
#include <string>

#include "engine/ParticleSystem.h"
#include "engine/ui/Graphic.h"

namespace Vesko {

// Draws the particles of an effect as part of the user interface: flat, in its own space and its own place in the
// order. The effect itself is no longer drawn then. For effects that simulate in canvas units; others below a canvas
// are drawn without this.
class UIParticleGraphic : public BehaviourOf<UIParticleGraphic, Graphic> {
 public:
  UIParticleGraphic() { touchTarget = false; }

  Ref<ParticleSystem> particleSystemSource;  // without one, that of the same object
  std::string particleTexture;               // a sprite, instead of the effect's own
  int initialParticleCapacity = 1024;        // more than these, and never fewer than 64, are not drawn

  void Awake() override;
  void OnEnable() override;
  void Draw(Batch2D&, Color ink) override;
};
VES_FIELDS_FROM(UIParticleGraphic, Graphic, particleSystemSource, particleTexture, initialParticleCapacity)

}  // namespace Vesko
