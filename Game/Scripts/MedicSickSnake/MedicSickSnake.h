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
  Ref<GameObject> medkitBasketEntityPrefab, medkitEntityPrefab, medicSnakeHatPrefab, healingSoundPrefab;
  int medkitAmount = 1;
  Entity medkitBasketEntity;
  std::vector<Entity> medkitEntityList;  // those still in the basket
};
VES_FIELDS(MedicSnakeComp, medkitBasketEntityPrefab, medkitEntityPrefab, medicSnakeHatPrefab, healingSoundPrefab,
           medkitAmount)

struct MedkitBasketComp {
  std::vector<Ref<GameObject>> medkitPlacements;
};
VES_FIELDS(MedkitBasketComp, medkitPlacements)

struct MedkitComp {};
VES_FIELDS(MedkitComp)

// Can't be taken until a medic has healed it.
struct SickSnakeComp {
  SnakeLook sickness;
  Ref<GameObject> thermometerPrefab, illnesParticlePrefab, toxicParticlePrefab;

  SnakeLook ownLook;
  Ref<GameObject> thermometerGo, illnesParticleGo, toxicParticleGo;
};
VES_FIELDS(SickSnakeComp, sickness, thermometerPrefab, illnesParticlePrefab, toxicParticlePrefab)

// From the moment in which a box is sent to it until it is well.
struct SickSnakeHealingComp {
  enum class State { MedkitMovement, Healing };
  State state = State::MedkitMovement;
  Entity medkitEntity;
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
  void LateUpdate();
};

}  // namespace Game
