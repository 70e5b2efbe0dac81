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
VES_FIELDS(BombHolderSnakeComp, bombEntityPrefab)

struct SnakeBombComp {
  Timer bombTimer;  // stands still whenever the level's does
  Ref<GameObject> model;
  Ref<TextMesh> timerText;
  Ref<GameObject> explosionEffectGo;
  Ref<GameObject> bombExplosionSoundEntityPrefab, bombWarningSoundEntityPrefab;
  Entity bombWarningSoundEntity;  // since the last seconds began
  Timer textWarningTimer;         // of one blink
};
VES_FIELDS(SnakeBombComp, model, timerText, explosionEffectGo, bombExplosionSoundEntityPrefab,
           bombWarningSoundEntityPrefab, textWarningTimer)

class SnakeBombSystem : public Ecs::SystemBase {
 public:
  void PreAwake();
  void Awake();
  void OnEnteringHoleEvent();
  void Update();
  void Render();

  static void IncreaseBombTime(World&, float addingTime);
  static bool AnyBombWillExplode(World&);  // and one does, before the player's eyes
  static void ResetBombEffects(World&);

 private:
  void warn(SnakeBombComp&);
};

}  // namespace Game
