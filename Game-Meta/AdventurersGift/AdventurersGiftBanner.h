#pragma once
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Game {

// A suitcase with what it holds at a step, on the template BoxAdventurersGift.
class BoxMonoAdventurersGift : public Vesko::BehaviourOf<BoxMonoAdventurersGift> {
 public:
  Vesko::Ref<Vesko::Image> boxImage;
  Vesko::Ref<Vesko::Text> stepText;
  // Room for one kind of booster in its middle, or for both.
  Vesko::Ref<Vesko::GameObject> oneBoosterRect, twoBoosterRect;
  int step = -1;  // the player's

  void Setup(int shownStep);
  void Start() override;
};
VES_FIELDS(BoxMonoAdventurersGift, boxImage, stepText, oneBoosterRect, twoBoosterRect, step)

// Over the popup that starts a level.
struct AdventurersGiftBannerComp {
  Vesko::Ref<Vesko::GameObject> lockedGo;  // lies over it until the lock has sprung off
  Vesko::Ref<Vesko::UI::ButtonMono> infoButton;
  Vesko::Ref<Vesko::Animator> lock;
  Vesko::Ref<Vesko::GameObject> steps;  // a stitch for each
  Vesko::Ref<Vesko::Text> stepText, unlockText;
};
VES_FIELDS(AdventurersGiftBannerComp, lockedGo, infoButton, lock, steps, stepText, unlockText)

struct InfoPopupCompAdventurersGift {
  Vesko::Ref<Vesko::GameObject> version1, version2;  // for up to five steps, and for more
};
VES_FIELDS(InfoPopupCompAdventurersGift, version1, version2)

class AdventurersGiftBannerSystem : public Vesko::Ecs::SystemBase {
 public:
  void PreAwake();  // fills each new banner
  void Awake();
  void Update();

  static bool IsLessonDue();
  static Vesko::Routine ShowLesson(Vesko::Ecs::World&);  // the lock springs off, and the player learns how it works
};

}  // namespace Game
