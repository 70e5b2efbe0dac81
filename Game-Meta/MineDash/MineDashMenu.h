#pragma once
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/Routine.h"
#include "engine/ui/Text.h"

// The tape race in the main menu: its button, and the popups around the race itself (MineDashStagePopup.h).
namespace Game {

// On the button in the main menu, beside an EventButtonComp.
struct EventButtonCompMineDash {
  Vesko::Ref<Vesko::GameObject> joinPopupPrefab, stagePopupPrefab, eventCompletedPopupPrefab;
};
VES_FIELDS(EventButtonCompMineDash, joinPopupPrefab, stagePopupPrefab, eventCompletedPopupPrefab)

struct JoinPopupCompMineDash {
  std::vector<Vesko::Ref<Vesko::GameObject>> stageGameObjectEntityArray;  // a card for each stage
  Vesko::Ref<Vesko::GameObject> searchPopupPrefab, infoPopupPrefab;
  Vesko::Ref<Vesko::GameObject> unlimitedHeartModel;  // who begins a race gets lives without end
  Vesko::Ref<Vesko::GameObject> timeLeft;             // of a race that has begun
  Vesko::Ref<Vesko::Text> timeText, unlimitedHeartText;
  Vesko::Ref<Vesko::UI::ButtonMono> startButton, infoButton;
};
VES_FIELDS(JoinPopupCompMineDash, stageGameObjectEntityArray, searchPopupPrefab, infoPopupPrefab, unlimitedHeartModel,
           timeLeft, timeText, unlimitedHeartText, startButton, infoButton)

struct StageInfoCompMineDash {
  Vesko::Ref<Vesko::Text> levelText, priceText, stageText;
  Vesko::Ref<Vesko::Animator> animator;
};
VES_FIELDS(StageInfoCompMineDash, levelText, priceText, stageText, animator)

struct EventCompletedPopupCompMineDash {
  Vesko::Ref<Vesko::Text> timeText;
};
VES_FIELDS(EventCompletedPopupCompMineDash, timeText)

class MineDashMainMenuSystem : public Vesko::Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void AskForLesson();
  void AskForNews();

 private:
  Vesko::Routine showLesson();
  Vesko::Routine showStage();
  void updateButton(Vesko::Entity, const struct EventButtonComp&);
};

class JoinPopupSystemMineDash : public Vesko::Ecs::SystemBase {
 public:
  void Update();

  // After a won stage the player sees how the next one opens.
  static Vesko::Entity Open(Vesko::World&, bool playWinAnimation);
  static void StartStage(Vesko::World&);  // the player joins

 private:
  Vesko::Routine findPlayers(Vesko::Entity popup);
};

class EventCompletedPopupSystemMineDash : public Vesko::Ecs::SystemBase {
 public:
  void Update();

  static void Open(Vesko::World&);  // all stages are won, and the next race comes tomorrow
};

}  // namespace Game
