#pragma once
#include <optional>
#include <string>
#include <vector>

#include "Game-Meta/Collection/CollectionData.h"
#include "core/Timer.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"
#include "engine/Physics.h"
#include "engine/graphics/TextMesh.h"

// The season's box in the main menu, where the mascot and the snakes of whole cards live.
namespace Game {

using namespace Vesko;

struct MainMenuModelInfoCard {
  std::string cardId;
  Ref<GameObject> model;
  std::string idleAnimationName;
  bool animationStarted = false;

  void Begin();  // from now on it moves by itself
};
VES_FIELDS(MainMenuModelInfoCard, cardId, model, idleAnimationName)

struct MainMenuModelInfoMascot {
  std::string cardId;
  Ref<GameObject> model;
  std::string idleAnimationName, destroyAnimationName, spawnAnimationName;  // the last two may be missing

  Animator& GetAnimator() const { return *model->Get<Animator>(); }
};
VES_FIELDS(MainMenuModelInfoMascot, cardId, model, idleAnimationName, destroyAnimationName, spawnAnimationName)

struct CollectionModelBoxComp {
  std::vector<MainMenuModelInfoCard> modelInfos;
  std::vector<MainMenuModelInfoMascot> mascotModelInfos;
  std::vector<Ref<GameObject>> stars;  // one for each time that the album was whole
  Ref<GameObject> modelSpawnParticlePrefab;
  Ref<TextMesh> usernameText;
  Ref<Collider> eggInfoCollider;
  Ref<GameObject> infoButtonGo;  // a bubble over the egg
  Timer infoVisibilityTimer;
  std::string seasonId;

  MainMenuModelInfoCard* GetCardModelInfoByCardId(std::string_view id);
  MainMenuModelInfoMascot* GetMascotModelInfoByCardId(std::string_view id);
};
VES_FIELDS(CollectionModelBoxComp, modelInfos, mascotModelInfos, stars, modelSpawnParticlePrefab, usernameText,
           eggInfoCollider, infoButtonGo, infoVisibilityTimer)

namespace SeasonBox {

// In place of the terrarium, or of the box of another season.
void Put(World&, const Season&);
void Update(World&);

// After a prize from the album: the box shakes, and out comes who is new.
Routine ShowCard(World&, std::string cardId);
Routine ShowNextMascot(World&);

}  // namespace SeasonBox

}  // namespace Game
