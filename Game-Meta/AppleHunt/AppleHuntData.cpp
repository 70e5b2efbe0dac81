/*
 * Runs a contest for apples against simulated rivals and keeps its saved state in line with the
 * settings. A new session picks rivals by the player's earlier ranks and gives a first apple.
 * After that, apples come by the streak, and their total yields both the rank and the progress
 * through the gift steps. The check at the menu's start wipes the state if the hunt isn't open;
 * otherwise it clamps stored indices and then begins a new session if the gift steps' apple counts
 * have changed.
 */
#include "Game-Meta/AppleHunt/AppleHuntData.h"

#include <algorithm>

#include "Game-Meta/Events/Rivals.h"
#include "Game-Meta/Quests/QuestCount.h"
#include "Game-Meta/SessionEvent/SessionEventData.h"
#include "app/ProgressData.h"
#include "app/VersionComparer.h"
#include "app/profile/ProfileAvatar.h"
#include "engine/Log.h"
#include "engine/System.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

// The currency works on the session's own field, so replacing sessionData also sets the player's
// apples back to 0.
CURRENCY(AppleHuntCurrency, &AppleHuntData::Get().sessionData.collectedApple)
QUEST_COUNT(Apples, AppleHuntData::Get().sessionData.collectedApple)

namespace {

std::vector<int> requiredApples() {
  std::vector<int> counts;
  for (const GiftStepAppleHunt& step : AppleHuntSettings::Get().giftSteps) counts.push_back(step.necessaryAppleCount);
  return counts;
}

// One in each place of the list; an unknown kind leaves its place empty.
std::vector<OtherPlayerAppleHunt> drawRivals(const std::vector<std::string>& botIds, DateTime now) {
  std::vector<OtherPlayerAppleHunt> rivals;
  std::vector<int> takenNames;
  for (const std::string& id : botIds) {
    const BotSettingsAppleHunt* settings = AppleHuntSettings::Get().GetBotSettingsById(id);
    if (!settings) {
      Log::Error("Bot settings with id {} not found, returning null", id);
      // No rival is added for such an id: three ids with one unknown give two rivals, and those
      // after the gap move up.
      continue;
    }
    // The reference holds only until the next emplace_back, which may move the vector's elements,
    // so it isn't kept beyond this round.
    OtherPlayerAppleHunt& rival = rivals.emplace_back();
    rival.nameIdx = BotUsernameContainer::Instance().GetRandomUsernameIndex(takenNames);
    takenNames.push_back(rival.nameIdx);
    rival.collectedApple = settings->startingAppleCountRange.Random();
    rival.iconIdx = ProfileAvatar::GetRandomOtherPlayerAvatarIndex();
    rival.lastUpdateTimeTick = now.ticks;
    rival.botId = id;
    rival.firstSessionTimerTick = TimeSpan::FromMinutes(settings->firstSessionAfterPlayerStartMin.Random()).ticks;
    rival.totalSessionCount = settings->sessionCountRange.Random();
  }
  return rivals;
}

// What the settings still had when it was stored may be gone.
void keepInRange(AppleHuntSessionData& session) {
  const AppleHuntSettings& settings = AppleHuntSettings::Get();
  session.streakIdx = std::clamp(session.streakIdx, 0, settings.LastStreakIdx());
  for (OtherPlayerAppleHunt& rival : session.otherPlayers)
    rival.streakIdx = std::clamp(rival.streakIdx, 0, settings.LastStreakIdx());
  // Ranks count from 0 here and the player is one of the contestants, so with five rivals 0 to 5
  // are valid.
  session.lastSeenRank = std::clamp(session.lastSeenRank, 0, static_cast<int>(session.otherPlayers.size()));
  int& step = session.playerShownProgress.stepIndex;
  // The number of steps is itself a valid index and means that all are done, so the upper bound
  // isn't one less.
  step = std::clamp(step, 0, static_cast<int>(settings.giftSteps.size()));
}

}  // namespace

const GiftStepAppleHunt& AppleHuntGiftStepProgress::Step() const {
  const auto& steps = AppleHuntSettings::Get().giftSteps;
  // Once all steps are done the index is one past the end, and the last step is used: with three
  // steps, index 3 reads element 2. There must be at least one step.
  return steps[std::min(static_cast<std::size_t>(stepIndex), steps.size() - 1)];
}

bool AppleHuntGiftStepProgress::IsAllStepsCompleted() const {
  // Holds for the last step when it is full, and also for the index past it, since
  // GetGiftStepProgressFromCollectedApples then gives the last step's full count.
  return stepIndex + 1 >= std::ssize(AppleHuntSettings::Get().giftSteps) &&
         collectedAppleCount == Step().necessaryAppleCount;
}

void AppleHuntGiftStepProgress::NextStep() {
  // The last step isn't left: its full count stays, and IsAllStepsCompleted depends on that.
  if (stepIndex + 1 < std::ssize(AppleHuntSettings::Get().giftSteps)) *this = {stepIndex + 1, 0};
}

void AppleHuntSessionData::GiveAppleByStreak() {
  // Uses the streak as it stands, so a win counts only those before it if this runs before
  // IncreaseStreak. A multiplier of 3 and a prize amount of 2 give 6 apples.
  GetCurrency(CurrencyType::AppleHuntCurrency)
      .Increase(AppleHuntSettings::Get().Multiplier(streakIdx) *
                    SessionEventData::PrizeAmount(PrizeType::TovriPassKeyAndAppleMultiplier, 1),
                true);
}

void AppleHuntSessionData::IncreaseStreak() {
  streakIdx = std::min(streakIdx + 1, AppleHuntSettings::Get().LastStreakIdx());
}

void AppleHuntSessionData::LoseStreak() {
  streakIdx = 0;
  resetStreakOnNewSession = false;
}

int AppleHuntSessionData::GetPlayerOrder() const {
  // A tie goes to the rival: with 10 apples against 12, 10 and 7, two are ahead and the player is
  // third. Without rivals he is first.
  return 1 + static_cast<int>(std::ranges::count_if(otherPlayers, [this](const OtherPlayerAppleHunt& rival) {
           return rival.collectedApple >= collectedApple;
         }));
}

AppleHuntGiftStepProgress AppleHuntSessionData::GetGiftStepProgressFromCollectedApples() const {
  const auto& steps = AppleHuntSettings::Get().giftSteps;
  AppleHuntGiftStepProgress progress{0, collectedApple};
  // Pays for one step after another from the total. If the steps need 5 and 10, 8 apples give one
  // step done and 3 towards the next, while 15 or more give index 2 with a full 10, and the
  // surplus isn't shown.
  for (const GiftStepAppleHunt& step : steps) {
    if (progress.collectedAppleCount < step.necessaryAppleCount) return progress;
    progress.collectedAppleCount -= step.necessaryAppleCount;
    ++progress.stepIndex;
  }
  return {static_cast<int>(steps.size()), steps.back().necessaryAppleCount};
}

EventVisibility AppleHuntData::EventState() {
  return VisibilityBy<AppleHuntSettings>();
}

bool AppleHuntData::IsCounting() {
  return Get().tutorialShown && EventState() == EventVisibility::ShowUnlocked;
}

void AppleHuntData::StartNewSession() {
  const DateTime now = TimeProvider::Now();
  const auto time = now.Calendar();
  // The timer gets the present time of day and not a fixed hour. It must be started before the
  // rivals are drawn, because their clocks begin at its time.
  eventTimer.StartDaily(now, time.hour, time.minute, time.second);

  const auto& difficulty = AppleHuntSettings::Get().GetSessionByPrevRanks(completedSessionRanks);
  sessionData = {};
  sessionData.otherPlayers = drawRivals(difficulty.botIds, eventTimer.Now());
  // The player is taken to have been last, so with five rivals this is 5.
  sessionData.lastSeenRank = static_cast<int>(sessionData.otherPlayers.size());
  // Has to follow the reset of sessionData, which would wipe the first apple. Old flights are
  // forgotten before that apple is added, so that its own flight isn't dropped with them.
  CurrencyBase& apples = GetCurrency(CurrencyType::AppleHuntCurrency);
  apples.ForgetFlights();  // those of the old session
  apples.Increase(1, true);

  // Compared before the name is overwritten in the next statement. Two sessions of one difficulty
  // and then one of another give 1, 2, 1.
  difficultyStreak = lastSessionDifficultyName == difficulty.difficultyName ? difficultyStreak + 1 : 1;
  lastSessionDifficultyName = difficulty.difficultyName;
  SDK::AnalyticsUtils::AppleHuntStarted(LastUnlockedLevel(), now.ticks, lastSessionDifficultyName, difficultyStreak);
}

void AppleHuntData::CheckSession() {
  if (EventState() != EventVisibility::ShowUnlocked) return ResetData();
  keepInRange(sessionData);
  FollowSettings();
}

void AppleHuntData::FollowSettings() {
  if (TimeProvider::IsFrozen()) return;  // a session would begin on the day on which the player left
  const auto& steps = AppleHuntSettings::Get().giftSteps;
  const bool hasBegun = oldRequiredAppleCounts.has_value();
  // Only the apple counts are compared: {5, 10} against {5, 12} begins a new session, while a
  // change to some other part of a step doesn't.
  if (hasBegun && std::ranges::equal(*oldRequiredAppleCounts, steps, {}, {}, &GiftStepAppleHunt::necessaryAppleCount))
    return;
  // If no counts were stored yet, there is nothing to compare with, so they are only recorded and
  // no session begins.
  if (hasBegun) StartNewSession();
  oldRequiredAppleCounts = requiredApples();
}

// Earlier ranks, the last difficulty and its streak are kept, so a hunt that opens again still
// picks its rivals by them.
void AppleHuntData::ResetData() {
  tutorialShown = false;
  eventTimer = {};
  sessionData = {};
  lastShownStreakIdxOnPopup = lastShownStreakIdxOnMainMenu = 0;
  oldRequiredAppleCounts.reset();
}

void AppleHuntData::OnAfterPlayerLoaded() {
  keepInRange(sessionData);
  // These two aren't stored, so they start from the loaded streak and not from 0, which would look
  // like a streak the player hasn't seen yet.
  lastShownStreakIdxOnPopup = lastShownStreakIdxOnMainMenu = sessionData.streakIdx;
  if (VersionComparer::IsOlderVersion("13.0.0", System::ApplicationInfo().version)) return;
  // Rivals of older versions had no kind.
  const std::vector<std::string>& ids = AppleHuntSettings::Get().GetSessionByPrevRanks({}).botIds;
  // Fills in missing ids by position and leaves existing ones alone. With three ids and five
  // rivals, the fourth and fifth get the first id. If the list is empty, nothing is changed.
  for (std::size_t i = 0; i < sessionData.otherPlayers.size() && !ids.empty(); ++i)
    if (std::string& id = sessionData.otherPlayers[i].botId; id.empty()) id = ids[i < ids.size() ? i : 0];
}

}  // namespace Game
