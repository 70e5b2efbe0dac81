/*
 * Shows a stage of the race as climbers on tapes and brings it to its end. Open builds the popup
 * from the race data, each row at the step last seen, and starts show. That routine lets the rows
 * climb to their real steps, waits until the stage is decided and nothing lies over the popup,
 * books the result through settle, then plays the end and opens what follows. Meanwhile Update
 * refreshes clock, buttons and blinking. Rows and rivals are matched by index, so their order must
 * stay the same.
 */
#include "Game-Meta/MineDash/MineDashStagePopup.h"

#include <algorithm>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Events/Rivals.h"
#include "Game-Meta/MineDash/MineDashData.h"
#include "Game-Meta/MineDash/MineDashMenu.h"
#include "Game/Scripts/Look/Yarn.h"
#include "app/ProgressData.h"
#include "app/profile/ProfileAvatar.h"
#include "core/Coroutines.h"
#include "core/Sound.h"
#include "core/ui/Popups.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "engine/ui/Layout.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

VES_COMPONENTS(StagePopupCompMineDash, PlayerStagePopupCompMineDash, StageWinPopupCompMineDash, InfoPopupCompMineDash)
SYSTEM_PHASES(StagePopupSystemMineDash, Update)

namespace {

MineDashData& race() {
  return MineDashData::Get();
}

std::string stepText(int step) {
  return fmt::format("{0}/{1}", step, race().stageData.stageSettings.levelCount);
}

// A divisor of at least 1 keeps a stage without levels from dividing by zero. With 5 levels, step
// 2 gives 0.4.
float partOfWay(int step) {
  return static_cast<float>(step) / static_cast<float>(std::max(race().stageData.stageSettings.levelCount, 1));
}

// The body is of the same yarn as the face.
void dress(GameObject& climber, const std::string& avatar) {
  // Red stays when no colour matches. The type Red, in small letters, matches avatar-red.
  TovriType yarn = TovriType::Red;
  for (const auto& [type, color] : GlobalSettings<YarnSettings>::Instance().colors) {
    std::string name(NameOf(type));
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    if (avatar == "avatar-" + name) yarn = type;
  }
  climber.FindChild("Head")->Get<Image>()->sprite = avatar;
  for (const char* part : {"Body", "Head/Eyelids"}) climber.FindChild(part)->Get<Image>()->color = YarnOf(yarn).body;
}

Entity addPlayer(World& world, const GameObject& look, GameObject& container, const std::string& name,
                 const std::string& avatar, int step) {
  const Entity row = Instantiate(world, look, {.parent = &container.transform});
  const auto& player = row.GetComponent<PlayerStagePopupCompMineDash>();
  dress(player.tovriTransform->Owner(), avatar);
  player.userNameText->text = ShortName(name);
  player.progressText->text = stepText(step);
  player.Place(partOfWay(step));
  return row;
}

// The counter swells to 1.2, changes to the final number at its peak and shrinks again before the
// figure rises. Three steps at once take 0.25 + 0.25 + 3 * 0.7 = 2.6 seconds.
Routine climb(Entity row, int from, int to) {
  constexpr float kSecondsAStep = 0.7f, kPop = 0.25f;
  const PlayerStagePopupCompMineDash player = row.GetComponent<PlayerStagePopupCompMineDash>();
  const float start = partOfWay(from), end = partOfWay(to);
  Transform& words = player.progressText->Owner().transform;
  player.tovriAnimator->Play("Base Layer.TovriClimb");
  PlaySound(row.world(), "snake_step");
  co_await Animate(kPop, [&](float t) { words.SetLocalScale(Vec3(1 + 0.2f * t * (2 - t))); });
  player.progressText->text = stepText(to);
  co_await Animate(kPop, [&](float t) { words.SetLocalScale(Vec3(1.2f - 0.2f * t * (2 - t))); });
  co_await Animate(kSecondsAStep * static_cast<float>(to - from),
                   [&](float t) { player.Place(start + (end - start) * t); });
  player.tovriAnimator->CrossFade(StateHash("Base Layer.TovriIdle"), 0.2f);
}

// Has no end of its own, so nobody may wait for it. The figure turns 0.15 degrees for each unit
// fallen and so reaches its limit of 60 degrees after 400 units.
Routine fall(Entity row) {
  constexpr float kGravity = 2200, kMostTurn = 60, kTurn = 0.15f;  // canvas units, and degrees for each of them
  RectTransform& figure = *row.GetComponent<PlayerStagePopupCompMineDash>().tovriTransform;
  for (float speed = 0, angle = 0;; co_await Frame()) {
    speed += kGravity * Time::Delta();
    angle = std::min(angle + speed * kTurn * Time::Delta(), kMostTurn);
    figure.SetAnchoredPosition(figure.AnchoredPosition() - Vec2(0, speed * Time::Delta()));
    figure.Owner().transform.SetLocalEuler({0, 0, angle});
  }
}

// All who have won levels since the player looked last climb at the same time.
Routine climbNewSteps(Entity entity) {
  const StagePopupCompMineDash popup = entity.GetComponent<StagePopupCompMineDash>();
  StageDataMineDash& stage = race().stageData;
  std::vector<Entity> climbers;
  const auto start = [&](Entity row, int& seen, int real) {
    if (seen >= real) return;
    // The steps are marked as seen before the climb begins: seen 2 and real 5 start a climb from 2
    // to 5 and leave 5 as seen, so the next pass finds nothing new.
    StartCoroutine(row, climb(row, std::exchange(seen, real), real));
    climbers.push_back(row);
  };
  start(popup.thisPlayerEntity, stage.thisPlayerLastSeenStep, stage.thisPlayerRealStep);
  for (std::size_t i = 0; i < popup.otherPlayerEntities.size(); ++i)
    start(popup.otherPlayerEntities[i], stage.otherPlayerDataList[i].lastSeenStep,
          stage.otherPlayerDataList[i].realStep);
  if (climbers.empty()) co_return;
  // Saved before the climb has played, so steps cut off by a closed game are not shown again.
  MineDashData::Save();
  co_await Frame();  // only now they have their routines
  // A row that is gone counts as done, so closing the popup does not leave this waiting.
  co_await Until([=] {
    return std::ranges::none_of(climbers,
                                [](Entity row) { return row.IsAlive() && row.HasComponent<CoroutineComp>(); });
  });
}

// The prize is the player's before anybody sees the end.
void settle() {
  // Pays the gold and moves the race on, so it may run only once for a decided stage. show reads
  // stageState and lostState afterwards, and they must outlast CompleteStage, FailStage and
  // ResetSession.
  MineDashData& data = race();
  const StageDataMineDash& stage = data.stageData;
  const int level = LastUnlockedLevel();
  if (stage.stageState == StageStateMineDash::Won) {
    SDK::AnalyticsUtils::MineDashStageCompleted(level, stage.stage);
    data.CompleteStage();
    if (data.progressState == ProgressStateMineDash::AllStagesCompleted) SDK::AnalyticsUtils::MineDashWin(level);
    EarnGold(level, stage.stageSettings.prize, "ancient_climb_stage_win");
  } else {
    SDK::AnalyticsUtils::MineDashFail(level, stage.stage);
    data.FailStage();
    // Time out ends the whole session, while a stage lost to a rival can be tried again in it.
    if (stage.lostState == LostStateMineDash::TimeOut) data.ResetSession();
  }
  MineDashData::Save();
}

}  // namespace

void PlayerStagePopupCompMineDash::Place(float part) const {
  // On a path 600 units high, 0.5 puts the figure at 300; parts outside 0 to 1 stop at the ends.
  tovriTransform->SetAnchoredPosition({0, tovriWalkPathRect->Size().y * std::clamp(part, 0.0f, 1.0f)});
}

void PlayerStagePopupCompMineDash::Bind(PlayerStagePopupCompMineDash& player, GameObjectEntity&) {
  player.tovriBlinkTimer = Timer(static_cast<float>(Random::Range(1, 5)));  // not all at once
}

void InfoPopupCompMineDash::Bind(InfoPopupCompMineDash& popup, GameObjectEntity&) {
  popup.playerAvatar->sprite = ProfileAvatar::GetUserAvatar().avatar;
  for (int i = 0; const Ref<Image>& icon : popup.otherPlayerAvatars)
    icon->sprite = ProfileAvatar::GetOtherPlayerAvatar(i++).avatar;
}

Entity StagePopupSystemMineDash::Open(World& world) {
  Entity entity;
  world.Q().For([&](const EventButtonCompMineDash& button) { entity = Instantiate(world, *button.stagePopupPrefab); });
  if (!entity.IsAlive()) return entity;
  auto& popup = entity.GetComponent<StagePopupCompMineDash>();
  const StageDataMineDash& stage = race().stageData;
  const int first = stage.stageStartLevelNo;
  popup.stageText->text = fmt::format("STAGE {0}", race().currentStage);
  // Both ends count: a start at level 11 with 5 levels shows 11-15.
  popup.levelText->text = fmt::format("{0}-{1}", first, first + stage.stageSettings.levelCount - 1);
  popup.prizeText->text = std::to_string(stage.stageSettings.prize);
  popup.backgroundImage->sprite = fmt::format("race-{}", std::clamp(stage.stage, 1, MineDashSettings::StageCount));

  GameObject& container = *popup.competingPlayerContainer;
  popup.thisPlayerEntity = addPlayer(world, *popup.thisPlayerPrefab, container, ProfileData::Get().username,
                                     ProfileAvatar::GetUserAvatar().avatar, stage.thisPlayerLastSeenStep);
  for (const OtherPlayerDataMineDash& rival : stage.otherPlayerDataList)
    popup.otherPlayerEntities.push_back(addPlayer(
        world, *popup.otherPlayerPrefab, container, BotUsernameContainer::Instance().GetUsername(rival.usernameIdx),
        ProfileAvatar::GetOtherPlayerAvatar(rival.avatarIdx).avatar, rival.lastSeenStep));
  // Started on the world and not on the popup, because show destroys the popup and still has to
  // open the next one.
  StartCoroutine(world, show(entity));
  return entity;
}

void StagePopupSystemMineDash::ShowRules(World& world) {
  world.Q().For([&](const StagePopupCompMineDash& popup) { Instantiate(world, *popup.infoPopupPrefab); });
}

void StagePopupSystemMineDash::Update() {
  const StageDataMineDash& stage = race().stageData;
  Q().For([&](const StagePopupCompMineDash& popup, const UI::PopupComp& closable) {
    popup.timeText->text =
        stage.lostState == LostStateMineDash::TimeOut ? "Time Out" : TimeLeftText(race().sessionTimer);
    if (popup.infoButton->clicked) Instantiate(world(), *popup.infoPopupPrefab);
    if (stage.stageState == StageStateMineDash::InProgress) return;
    popup.infoButton->SetGameObjectActive(false);  // the end is seen to its end
    for (const auto& button : closable.closeButtonMonoList) button->SetGameObjectActive(false);
  });
  Q().For([](PlayerStagePopupCompMineDash& player) {
    // The timer moves only while the figure idles, so a blink does not cut a climb short.
    if (!player.tovriAnimator->IsState(StateHash("Base Layer.TovriIdle"))) return;
    if (!player.tovriBlinkTimer.Update(Time::Delta())) return;
    player.tovriBlinkTimer.Restart();
    player.tovriAnimator->Play("Base Layer.TovriBlink");
  });
}

Routine StagePopupSystemMineDash::show(Entity entity) {
  constexpr float kFallSeconds = 1.5f;
  World& world = entity.world();
  // Climbing comes before the check, so the last steps are seen before the result. New steps are
  // also played under another popup; only the end waits.
  for (;; co_await Frame()) {
    if (!entity.IsAlive()) co_return;
    co_await climbNewSteps(entity);
    if (race().IsStageDecided() && UI::PopupStack::IsTopmost(entity)) break;  // what lies over it comes first
  }
  if (!entity.IsAlive()) co_return;
  settle();
  const StagePopupCompMineDash popup = entity.GetComponent<StagePopupCompMineDash>();
  // A copy, taken after settle, so the result shown stays that of this stage even if the race data
  // change during the waits below.
  const StageDataMineDash stage = race().stageData;
  const bool hasWon = stage.stageState == StageStateMineDash::Won;
  if (hasWon)
    popup.confetti->SetActive(true);
  else
    StartCoroutine(popup.thisPlayerEntity, fall(popup.thisPlayerEntity));
  // Who reached the top stays: when a rival has won, he alone keeps his place.
  for (std::size_t i = 0; i < popup.otherPlayerEntities.size(); ++i)
    if (stage.otherPlayerDataList[i].realStep < stage.stageSettings.levelCount)
      StartCoroutine(popup.otherPlayerEntities[i], fall(popup.otherPlayerEntities[i]));
  // fall goes on by itself; in 1.5 seconds a figure drops about 2475 units.
  co_await WaitSeconds(kFallSeconds);

  const Entity result =
      Instantiate(world, hasWon                                          ? *popup.stageWinPopupPrefab
                         : stage.lostState == LostStateMineDash::TimeOut ? *popup.stageTimeOutPopupPrefab
                                                                         : *popup.stageFailPopupPrefab);
  if (hasWon)
    result.GetComponent<StageWinPopupCompMineDash>().priceText->text =
        fmt::format("<coin> {0}", stage.stageSettings.prize);
  PlaySound(world, hasWon ? "prize_big" : "level_failed");
  co_await UntilGone(result);
  entity.Destroy();
  // Asked only now, as settle has moved the race on. The win animation is wanted only when a won
  // stage has another after it.
  if (race().progressState == ProgressStateMineDash::AllStagesCompleted)
    EventCompletedPopupSystemMineDash::Open(world);
  else
    JoinPopupSystemMineDash::Open(world, race().progressState == ProgressStateMineDash::WaitingStartNewStage && hasWon);
}

}  // namespace Game
