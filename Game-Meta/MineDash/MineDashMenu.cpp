/*
 * Leads the player through the race in the main menu. The event button opens the popup that fits
 * the state: join, stage or completed. Joining starts and saves the stage first and then plays the
 * search, so the data is ahead of what is seen. Lessons and news are not opened directly but
 * requested from the menu's schedule. The state lives in MineDashData, and popups close themselves
 * when it moves on beneath them.
 */
#include "Game-Meta/MineDash/MineDashMenu.h"

#include <algorithm>

#include "Game-Meta/Economy/HeartSystem.h"
#include "Game-Meta/Events/EventButton.h"
#include "Game-Meta/Events/EventPopup.h"
#include "Game-Meta/MineDash/MineDashData.h"
#include "Game-Meta/MineDash/MineDashStagePopup.h"
#include "Game-Meta/Quests/QuestCard.h"
#include "Game/Scripts/LevelEnd/InputBlocker.h"
#include "app/ProgressData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/Coroutines.h"
#include "core/Sound.h"
#include "core/tutorial/Lesson.h"
#include "core/ui/Popups.h"
#include "engine/Templates.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

VES_COMPONENTS(EventButtonCompMineDash, JoinPopupCompMineDash, StageInfoCompMineDash, EventCompletedPopupCompMineDash)
SYSTEM_PHASES(MineDashMainMenuSystem, Awake, Update, AskForLesson, AskForNews)
SYSTEM_PHASES(JoinPopupSystemMineDash, Update)
SYSTEM_PHASES(EventCompletedPopupSystemMineDash, Update)

namespace {

using enum ProgressStateMineDash;

MineDashData& race() {
  return MineDashData::Get();
}

bool isOpen() {
  return MineDashData::EventState() == EventVisibility::ShowUnlocked;
}

std::string buttonText() {
  if (race().progressState == EventNotStarted) return "START";
  // Asked before the time, because a decided stage is still InStage and would otherwise show a
  // countdown.
  if (race().IsStageDecided()) return race().stageData.stageState == StageStateMineDash::Won ? "WON" : "LOST";
  return TimeLeftText(race().sessionTimer);
}

// The cards open when the popup has come in.
Routine playCards(Entity popup) {
  // Open has stopped the animators in their first pose; from here they run on.
  co_await Until([=] { return QuestCardComp::MayMove(popup); });
  PlaySound(popup.world(), "unlock");
  for (const Ref<GameObject>& card : popup.GetComponent<JoinPopupCompMineDash>().stageGameObjectEntityArray)
    card->Get<Animator>()->SetEnabled(true);
}

}  // namespace

// When the event is not open to the player, an old session is dropped and saved, so that he later
// begins with stage 1. Otherwise the race is brought up to now before the menu first shows it.
void MineDashMainMenuSystem::Awake() {
  if (isOpen()) return race().Update();
  race().ResetSession();
  MineDashData::Save();
}

void MineDashMainMenuSystem::Update() {
  // The number is 0 in a new record and 4 after the last stage, and GetStageSettings throws for
  // both. Completion is not lost by this, since the progress state holds it.
  race().currentStage = std::clamp(race().currentStage, 1, MineDashSettings::StageCount);
  race().Update();
  Q().Include<EventButtonCompMineDash>().For(
      [this](Entity entity, const EventButtonComp& button) { updateButton(entity, button); });
}

void MineDashMainMenuSystem::updateButton(Entity entity, const EventButtonComp& button) {
  button.Show(entity, MineDashData::EventState(), MineDashSettings::Get().unlockReachedLevel);
  // A button that is shown but locked gets no text from here and does not react to a click.
  if (!isOpen()) return;
  button.timerText->text = buttonText();
  button.Mark(0);
  if (!entity.HasComponent<UI::ClickedComp>()) return;
  if (race().progressState == InStage)
    StagePopupSystemMineDash::Open(world());
  else if (race().progressState == AllStagesCompleted)
    EventCompletedPopupSystemMineDash::Open(world());
  else
    JoinPopupSystemMineDash::Open(world(), false);
}

void MineDashMainMenuSystem::AskForLesson() {
  if (isOpen() && !race().tutorialShown && race().CanJoin())
    Get<MainMenuScheduleSystem>().Request("TutorialMineDashTaskId", showLesson());
}

// News is a decided stage or a step of the player's that he has not seen yet. Rivals' steps alone
// do not open the popup.
void MineDashMainMenuSystem::AskForNews() {
  const StageDataMineDash& stage = race().stageData;
  if (race().progressState == InStage &&
      (race().IsStageDecided() || stage.thisPlayerLastSeenStep != stage.thisPlayerRealStep))
    Get<MainMenuScheduleSystem>().Request("ShowStagePopupMineDashTaskId", showStage());
}

// The player joins his first race, and then reads how it works.
Routine MineDashMainMenuSystem::showLesson() {
  const auto hasJoined = [] { return race().progressState == InStage; };
  Lesson lesson(world());
  co_await lesson.Point(GetGameObject(Q().Include<EventButtonCompMineDash>().Singleton()),
                        [this] { return !Q().Include<JoinPopupCompMineDash>().IsEmpty(); });
  lesson.Darken(0);
  const Entity popup = Q().Include<JoinPopupCompMineDash>().Singleton();
  co_await lesson.Point(popup.GetComponent<JoinPopupCompMineDash>().startButton->Owner(), hasJoined);
  // The wait can end without a race begun. The lesson then stays unmarked and is asked for again
  // while the player can join.
  if (!hasJoined()) co_return;
  race().tutorialShown = true;
  MineDashData::Save();
  // The stage popup comes at the end of findPlayers, some seconds after joining, and the rules
  // have to wait for it.
  co_await Until([this] { return !Q().Include<StagePopupCompMineDash>().IsEmpty(); });
  StagePopupSystemMineDash::ShowRules(world());
  co_await Frame();
}

Routine MineDashMainMenuSystem::showStage() {
  co_await UntilGone(StagePopupSystemMineDash::Open(world()));
}

// The prefab hangs on the event button, so without one in the world nothing opens and the entity
// returned is not alive; a caller has to check. For the win animation the stage must be completed
// before this call, as the popup closes when the state or the stage changes after it.
Entity JoinPopupSystemMineDash::Open(World& world, bool playWinAnimation) {
  Entity entity;
  world.Q().For([&](const EventButtonCompMineDash& button) { entity = Instantiate(world, *button.joinPopupPrefab); });
  if (!entity.IsAlive()) return entity;
  const auto& popup = entity.GetComponent<JoinPopupCompMineDash>();
  popup.unlimitedHeartModel->SetActive(race().progressState == EventNotStarted);
  popup.unlimitedHeartText->text = TimeFormatter::FormatTimeLeftUnlimitedHeart(
      TimeSpan::FromMinutes(MineDashSettings::Get().dailyUnlimitedHeartMin), "h", "m");
  popup.timeLeft->SetActive(race().progressState != EventNotStarted);
  int stage = 0;
  for (const Ref<GameObject>& card : popup.stageGameObjectEntityArray) {
    // The stage follows from the card's place in the array, so the order there matters, and a
    // fourth card would throw.
    const StageSettingsMineDash& settings = MineDashSettings::Get().GetStageSettings(++stage);
    const auto& info = *card->Get<GameObjectEntity>()->Find<StageInfoCompMineDash>();
    info.levelText->text = fmt::format("{0} Level", settings.levelCount);
    info.priceText->text = std::to_string(settings.prize);
    info.stageText->text = fmt::format("Stage {0}", stage);
    const int current = race().currentStage;
    // After stage 1 is won the current one is 2: cards 1 and 2 start their animations at 0, while
    // card 3 is set to 1 and stays locked. Without the win animation this goes for none of them.
    const bool isNews = playWinAnimation && (stage == current || stage == current - 1);
    info.animator->Play(stage < current    ? "Base Layer.MineDashStageComplete-Unlocked"
                        : stage > current  ? "Base Layer.MineDashLocked"
                        : playWinAnimation ? "Base Layer.MineDashUnlocked"
                                           : "Base Layer.MineDashStageCurrent",
                        0, isNews ? 0 : 1);
    // The animator has to move once to take on its pose before it is stopped. The cards then stand
    // still until playCards lets them go.
    info.animator->Advance(0.1f);
    info.animator->SetEnabled(false);
  }
  if (playWinAnimation) StartCoroutine(entity, playCards(entity));
  // At the day's end the race begins anew, with its first stage.
  CloseWhen(entity, [state = race().progressState, current = race().currentStage] {
    return race().progressState != state || race().currentStage != current;
  });
  return entity;
}

void JoinPopupSystemMineDash::Update() {
  Q().For([this](Entity entity, const JoinPopupCompMineDash& popup) {
    popup.timeText->text = TimeLeftText(race().sessionTimer);
    if (popup.infoButton->clicked) Instantiate(world(), *popup.infoPopupPrefab);
    popup.startButton->SetInputActive(MayBegin(entity));
    if (!popup.startButton->clicked) return;
    StartStage(world());
    // The routine belongs to the world and not to the popup, because it destroys the popup in its
    // first steps.
    StartCoroutine(world(), findPlayers(entity));
  });
}

// Shared by the popup and the banner, so both begin a stage alike. Saved at once, so that a race
// joined is kept even if the game is closed during the search.
void JoinPopupSystemMineDash::StartStage(World& world) {
  const int stage = race().currentStage;
  race().StartNewStage(world, MineDashSettings::Get().GetStageSettings(stage));
  MineDashData::Save();
  SDK::AnalyticsUtils::MineDashStarted(LastUnlockedLevel(), stage);
}

Routine JoinPopupSystemMineDash::findPlayers(Entity popup) {
  constexpr float kSeconds = 2;
  // Taken out before Destroy, since the component goes with the popup.
  const Ref<GameObject> searchPopupPrefab = popup.GetComponent<JoinPopupCompMineDash>().searchPopupPrefab;
  popup.Destroy();
  // Nothing covers the menu between the two popups, so input is held off until the hearts have
  // flown. On later stages no hearts are spawned and the wait is short.
  const Entity blocker = InputBlockerUIUtils::CreateInputBlocker(world());
  co_await Frame();
  co_await Until([this] { return Q().Include<UnlimitedHeartParticleMovementComp>().IsEmpty(); });
  blocker.Destroy();
  const Entity search = Instantiate(world(), *searchPopupPrefab);
  co_await WaitSeconds(kSeconds);
  search.GetComponent<UI::PopupComp>().SetCloseButtonClicked(true);  // fades while the race comes
  StagePopupSystemMineDash::Open(world());
}

void EventCompletedPopupSystemMineDash::Open(World& world) {
  Entity popup;
  world.Q().For(
      [&](const EventButtonCompMineDash& button) { popup = Instantiate(world, *button.eventCompletedPopupPrefab); });
  // The state changes when the session's time is over and Update resets it; a popup left open
  // would then count down a race that is gone.
  if (popup.IsAlive()) CloseWhen(popup, [] { return race().progressState != AllStagesCompleted; });
}

void EventCompletedPopupSystemMineDash::Update() {
  Q().For(
      [](const EventCompletedPopupCompMineDash& popup) { popup.timeText->text = TimeLeftText(race().sessionTimer); });
}

}  // namespace Game
