#pragma once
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

// A place in the box with the snake of one card.
struct MainMenuModelInfoCard {
  Ref<GameObject> place;
  std::string idleAnimationName;  // neighbours have different ones
  std::string cardId;             // this and the next one come from the season; empty: the place is free
  Ref<GameObject> model;
  bool animationStarted = false;

  void Begin();  // from now on it moves by itself
};
VES_FIELDS(MainMenuModelInfoCard, place, idleAnimationName)

struct MainMenuModelInfoMascot {
  std::string idleAnimationName, destroyAnimationName, spawnAnimationName;  // the last two may be missing
  Ref<GameObject> model;                                                    // from the season

  Animator& GetAnimator() const { return *model->Get<Animator>(); }
};
VES_FIELDS(MainMenuModelInfoMascot, idleAnimationName, destroyAnimationName, spawnAnimationName)

struct CollectionModelBoxComp {
  std::vector<MainMenuModelInfoCard> modelInfos;          // in the order of the season's cards
  std::vector<MainMenuModelInfoMascot> mascotModelInfos;  // by its level
  Ref<GameObject> mascotPlace;
  std::vector<Ref<GameObject>> stars;  // one for each time that the album was whole
  Ref<GameObject> modelSpawnParticlePrefab;
  Ref<TextMesh> usernameText;
  Ref<Collider> eggInfoCollider;
  Ref<GameObject> infoButtonGo;  // a bubble over the mascot's first form
  Timer infoVisibilityTimer;
  std::string seasonId;

  MainMenuModelInfoCard* GetCardModelInfoByCardId(std::string_view id);
  MainMenuModelInfoMascot* MascotAt(int level);  // nullptr: there is none
};
VES_FIELDS(CollectionModelBoxComp, modelInfos, mascotModelInfos, mascotPlace, stars, modelSpawnParticlePrefab,
           usernameText, eggInfoCollider, infoButtonGo, infoVisibilityTimer)

namespace SeasonBox {

// In place of the terrarium, or of the box of another season.
void Put(World&, const Season&);
void Update(World&);

// After a prize from the album: the box shakes, and out comes who is new.
Routine ShowCard(World&, std::string cardId);
Routine ShowNextMascot(World&);

}  // namespace SeasonBox

}  // namespace Game
