#pragma once
#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/graphics/TextMesh.h"

namespace Game {

using namespace Vesko;

// Must get home before its bomb explodes: that loses the level.
struct BombHolderSnakeComp {
  Ref<GameObject> bombEntityPrefab;
  int timeToExplode = 0;  // seconds
  Entity bombEntity;
};
VES_FIELDS(BombHolderSnakeComp, bombEntityPrefab, timeToExplode)

struct SnakeBombComp {
  Timer bombTimer;
  Ref<TextMesh> timerText;
  Ref<GameObject> explosionEffectGo;
  Ref<GameObject> bombExplosionSoundEntityPrefab, bombWarningSoundEntityPrefab;
  Entity bombWarningSoundEntity;  // while the last seconds run
  Timer textWarningTimer;         // its number blinks
};
VES_FIELDS(SnakeBombComp, timerText, explosionEffectGo, bombExplosionSoundEntityPrefab, bombWarningSoundEntityPrefab,
           textWarningTimer)

class SnakeBombSystem : public Ecs::SystemBase {
 public:
  void PreAwake();
  void Awake();
  void OnEnteringHoleEvent();
  void Update();
  void Render();

  static bool AnyBombWillExplode(World&);  // and one does, before the player's eyes
  static void ResetBombEffects(World&);
};

}  // namespace Game
