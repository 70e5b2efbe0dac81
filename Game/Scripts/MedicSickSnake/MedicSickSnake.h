#pragma once
#include <vector>

#include "Game/Scripts/SnakeKind/SnakeLook.h"
#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// Brings a box to each sick snake that it comes beside, and enters no hole before all are gone.
struct MedicSnakeComp {
  static constexpr int MaxMedkitAmount = 3;
  Ref<GameObject> medkitBasketEntityPrefab, medkitPrefab, medicSnakeHatPrefab;
  int medkitAmount = 1;
  Entity medkitBasketEntity;
  std::vector<Ref<GameObject>> medkits;  // those still in the basket
};
VES_FIELDS(MedicSnakeComp, medkitBasketEntityPrefab, medkitPrefab, medicSnakeHatPrefab)

struct MedkitBasketComp {
  std::vector<Ref<GameObject>> medkitPlacements;
};
VES_FIELDS(MedkitBasketComp, medkitPlacements)

// Can't be taken until a medic has healed it.
struct SickSnakeComp {
  SnakeLook sickness;  // where it has nothing: its own look below `tint`
  Color tint;
  Ref<GameObject> thermometerPrefab, illnesParticlePrefab, toxicParticlePrefab, healingSoundPrefab;

  SnakeLook ownLook;
  Ref<GameObject> illnesParticleGo, toxicParticleGo, thermometerGo;
  bool isServed = false;  // a box is on its way, or has come
};
VES_FIELDS(SickSnakeComp, sickness, tint, thermometerPrefab, illnesParticlePrefab, toxicParticlePrefab,
           healingSoundPrefab)

// From the moment in which a box is sent to it until it is well.
struct SickSnakeHealingComp {
  Ref<GameObject> medkit;  // gone when it has arrived
  Vec3 medkitStartPosition{0};
  Timer medkitTimer, healingTimer{0.75f};
};

class MedicSickSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void SnakeCantTakeInputFeedbackUpdate();
  void HeadTargetUpdate();
  void Render();

 private:
  void fillBasket(Entity snake, MedicSnakeComp&);
  void makeSick(Entity snake, SickSnakeComp&);
  void serve(Entity medic, MedicSnakeComp&, Entity patient);
  void arrive(Entity patient, const SickSnakeComp&, const SickSnakeHealingComp&);
};

}  // namespace Game
