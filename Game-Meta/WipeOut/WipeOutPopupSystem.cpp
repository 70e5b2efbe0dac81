/*
 * Builds the popup of a running session and keeps it current. SpawnWipeOutPopup takes from the
 * session the outcome that is still to be told, clears and saves it, then fills a new popup with
 * prizes, counters and avatars and starts the coroutine that fits the outcome. Update writes the
 * time left and, when the session concludes under an open popup, replaces that popup with a new
 * one that tells the end. Both work on the one global WipeOutData, and a session must exist before
 * a popup is spawned. PreAwake only fills the rules popup, which needs no session.
 */
#include <fmt/format.h>

#include <algorithm>

#include "Game-Meta/WipeOut/WipeOutData.h"
#include "Game-Meta/WipeOut/WipeOutPopup.h"
#include "app/profile/ProfileAvatar.h"
#include "core/Coroutines.h"
#include "core/Words.h"
#include "core/ui/Popups.h"
#include "engine/Log.h"
#include "engine/Templates.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(StepModelCompWipeOut, CoinMultiplierCompWipeOut, ProfileCompWipeOut, WipeOutPopupComp,
               CheckpointReachedPopupCompWipeOut, InfoPopupCompWipePopup)
SYSTEM_PHASES(WipeOutPopupSystem, PreAwake)

namespace {

using State = WipeOutSession::PopupAnimationState;

void showPrizes(const WipeOutPopupComp& popup, const WipeOutSession& session) {
  const bool isMultiplied = session.wipeOutVersion == WipeOutVersion::ExtraCoins;
  // Prizes begin at step 1. Island 0, where the player stands before the first win, gets none.
  for (int step = 1; step <= WipeOutSession::MaxStepCount; ++step) {
    const StepModelCompWipeOut& island = popup.Island(step);
    const int prize = session.Prize(step);
    island.withPrizeModel->SetActive(prize > 0);
    island.withoutPrizeModel->SetActive(prize == 0);
    island.stepPrizeText->text = std::to_string(prize);
    island.extraCoinModel->SetActive(isMultiplied);
  }
}

// The player stands on that step with the others who are still there.
void standOn(WipeOutPopupComp& popup, const WipeOutSession& session, int step, World& world) {
  // The session counts only the others, so the player is added here.
  const int players = session.GetRemainingOtherPlayerCount(step) + 1;
  popup.ShowCounters(players, step);
  // Time 1 starts the animation at its end: what was passed earlier is already sunk and doesn't
  // sink again. On step 3 these are islands 1 and 2.
  for (int passed = 1; passed < step; ++passed)
    popup.Island(passed).animator->Play("Base Layer.WipeOutStepSinking", 0, 1);
  if (step > 0) popup.Island(step).signModel->SetActive(false);
  popup.profileEntities =
      SpawnWipeOutProfiles(world, session, popup.profileParent->transform, popup.Island(step).Places(), players);
}

}  // namespace

void CoinMultiplierCompWipeOut::Bind(CoinMultiplierCompWipeOut& badge, GameObjectEntity&) {
  badge.text->text = fmt::format("x{0}", WipeOutSettings::Get().coinMultiplier);
}

// The step is the index as it stands, so the list needs an entry for 0 as well as one for each
// step up to MaxStepCount.
const StepModelCompWipeOut& WipeOutPopupComp::Island(int step) const {
  return EntityOf(*wipeOutStepModelEntities.at(static_cast<std::size_t>(step))).GetComponent<StepModelCompWipeOut>();
}

void WipeOutPopupComp::ShowCounters(int players, int step) const {
  for (const Ref<Text>& text : competingPlayersTexts)
    text->text = fmt::format("{0}/{1}", players, WipeOutSettings::Get().competingPlayerCount);
  for (const Ref<Text>& text : currentStepTexts)
    text->text = fmt::format("{0}/{1}", step, WipeOutSession::MaxStepCount);
}

// `count` includes the player, who gets the last place and is last in the result, so `places` must
// not be empty. With 5 places and 30 players there are min(5, 30) - 1 = 4 others and the player.
// With 5 places and 3 players, the 2 others take places 0 and 1 and the player still takes place
// 4.
std::vector<Entity> SpawnWipeOutProfiles(World& world, const WipeOutSession& session, Transform& parent,
                                         const std::vector<Transform*>& places, int count) {
  std::vector<Entity> profiles;
  const auto add = [&](std::string_view prefab, const Transform& place, const ProfileAvatarSo& avatar) {
    const Entity profile = Instantiate(world, GetTemplate(prefab), {.parent = &parent, .position = place.Position()});
    // With profiles switched off the prefab keeps the picture it came with.
    if (GlobalSettings<ProfileSettings>::Instance().enabled)
      profile.GetComponent<ProfileCompWipeOut>().profileImage->sprite = avatar.avatar;
    profiles.push_back(profile);
  };
  const int others = std::min(static_cast<int>(places.size()), count) - 1;
  for (int i = 0; i < others; ++i)
    add("ProfileWipeOut", *places[static_cast<std::size_t>(i)],
        ProfileAvatar::GetOtherPlayerAvatar(session.GetOtherPlayerProfileIdx(i)));
  add("PlayerProfileWipeOut", *places.back(), ProfileAvatar::GetUserAvatar());
  return profiles;
}

void WipeOutPopupSystem::PreAwake() {
  C().For([](const InfoPopupCompWipePopup& rules) {
    rules.playerIcon->sprite = ProfileAvatar::GetUserAvatar().avatar;
    for (int i = 0; const Ref<Image>& icon : rules.otherIconArray)
      icon->sprite = ProfileAvatar::GetOtherPlayerAvatar(i++).avatar;
    rules.descriptionText->text = WithNumber(rules.descriptionText->text, WipeOutSettings::Get().competingPlayerCount);
  });
}

void WipeOutPopupSystem::Update() {
  Q().For([this](Entity entity, const WipeOutPopupComp& popup) {
    // Asked before the session is looked at, so the rules can be opened without one.
    if (popup.infoButton->clicked) Instantiate(world(), *popup.infoPopupPrefab);
    const WipeOutData& data = WipeOutData::Get();
    if (!data.activeSession) return;
    popup.timeLeftText->text = TimeFormatter::FormatTimeLeft(data.activeSession->sessionTimer.GetTimeLeftOfFirst());
    // It ended while its popup was open. What that still tells has its time first, and so has what lies over it.
    if (!data.inActiveSession || !data.activeSession->IsSessionConcluded() || entity.HasComponent<CoroutineComp>() ||
        !UI::PopupStack::IsTopmost(entity))
      return;
    // This happens once for a session: SpawnWipeOutPopup clears inActiveSession when the session
    // is concluded, so the new popup stops at the check above and stays open.
    Log::Info("session concluded");
    entity.Destroy();
    SpawnWipeOutPopup(world());
  });
}

Entity WipeOutPopupSystem::SpawnWipeOutPopup(World& world) {
  WipeOutData& data = WipeOutData::Get();
  WipeOutSession& session = *data.activeSession;
  // Copied before it is cleared below. An outcome is told by one popup; those opened later find
  // State::None and just show where the player stands.
  const State told = session.popupAnimationState;
  const int step = session.currentStep, share = data.PayStep();
  session.popupAnimationState = State::None;
  if (session.IsSessionConcluded()) data.inActiveSession = false;
  // Saved before anything is shown, so that leaving in the middle of the animation doesn't make
  // the next popup tell it again.
  WipeOutData::Save();

  const Entity entity = Instantiate(world, GetTemplate("WipeOutPopup"));
  WipeOutPopupComp& popup = entity.GetComponent<WipeOutPopupComp>();
  const bool isMultiplied = session.wipeOutVersion == WipeOutVersion::ExtraCoins;
  popup.extraCoinPanel->SetActive(isMultiplied);
  popup.defaultPanel->SetActive(!isMultiplied);
  popup.timeLeft->SetActive(!session.IsSessionConcluded());
  showPrizes(popup, session);

  const auto players = [&](int at) { return session.GetRemainingOtherPlayerCount(at) + 1; };
  if (told == State::StepWin) {
    // A win is first shown from the step before, and the coroutine gets the numbers of both steps
    // to lead from one to the other. A win of step 3 stands on 2 and passes {2, 3, players(2),
    // players(3)}. It returns early, or the profiles would be spawned a second time on the new
    // step.
    standOn(popup, session, step - 1, world);
    StartCoroutine(entity, WipeOutAnimations::Win(entity, {step - 1, step, players(step - 1), players(step)}, share));
    return entity;
  }
  standOn(popup, session, step, world);
  if (told == State::Initial) StartCoroutine(entity, WipeOutAnimations::NewSession(entity));
  if (told == State::Fail) {
    // One panel for the end takes the place of the one chosen by version above.
    popup.defaultPanel->SetActive(false);
    popup.extraCoinPanel->SetActive(false);
    (session.sessionTimer.IsDone() ? popup.timesUpPanel : popup.losePanel)->SetActive(true);
    // The player has failed and is not among those who go on, so one is taken off again. With 12
    // others on this step and 7 on the next, `all` is 13, `remaining` is 8 - 1 = 7, and 13 - 1 - 7
    // = 5 others failed.
    const int remaining = players(step + 1) - 1, all = players(step);
    Log::Info("[WipeOut]Remaining other count {0} , failed other players count {1}, total players count {2}", remaining,
              all - 1 - remaining, all);
    StartCoroutine(entity, WipeOutAnimations::Fail(entity, {step, step + 1, all, remaining}));
  }
  return entity;
}

}  // namespace Game
