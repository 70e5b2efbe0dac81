/*
 * Runs the monthly season pass: won levels bring keys, keys open gift steps and then fill a bank
 * of coins, and claims are kept as texts. Progress is not stored but worked out from the keys in
 * each GetProgress call. StartNewSeason clears keys and claims and fixes the month whose gifts
 * apply, while FollowTheClock restarts the timer when the clock has gone back, leaving that month,
 * the keys and the claims alone.
 */
#include "Game-Meta/SeasonPass/SeasonPassData.h"

#include <algorithm>

#include "Game-Meta/Quests/QuestCount.h"
#include "Game-Meta/SessionEvent/SessionEventData.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "ecs/System.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

// The number of claimed gifts falls back to zero when a season starts, so whoever follows this
// count must expect it to drop.
CURRENCY(SeasonPassKey, &SeasonPassData::Get().collectedKeyCount)
QUEST_COUNT(SeasonPassGifts, static_cast<int>(SeasonPassData::Get().giftClaimedMap.size()))

namespace {

int monthOf(DateTime time) {
  return time.Calendar().month;
}

int keysFor(LevelDifficulty difficulty) {
  const SeasonPassSettings& settings = SeasonPassSettings::Get();
  return difficulty == LevelDifficulty::VeryHard ? settings.superHardLevelSeasonPassCurrencyReward
         : difficulty == LevelDifficulty::Hard   ? settings.hardLevelSeasonPassCurrencyReward
                                                 : settings.normalLevelSeasonPassCurrencyReward;
}

}  // namespace

// The month comes first: 9 o'clock on 1 March 2026 gives "03/01/2026 09:00:00".
std::string DateText(DateTime time) {
  const auto [year, month, day, hour, minute, second] = time.Calendar();
  return fmt::format("{:02}/{:02}/{:04} {:02}:{:02}:{:02}", month, day, year, hour, minute, second);
}

// A step of a level
void EarnSeasonPassKeys(Ecs::SystemManager& systems) {
  SeasonPassData::Get().HandleSeasonPassLevelWin(systems.world.GetInjection<LevelSettings>()->levelDifficulty);
}

// Who has the pass goes on seeing the season, also when it is switched off.
EventVisibility SeasonPassData::EventState() {
  const SeasonPassSettings& settings = SeasonPassSettings::Get();
  return VisibilityAt(settings.enabled || Get().IsSeasonPassActivated(), settings.showAfterReachedLevel,
                      settings.unlockReachedLevel);
}

CurrencyBase& SeasonPassData::Key() {
  return GetCurrency(CurrencyType::SeasonPassKey);
}

// Uses the month the season began with, not today's, so an overdue season keeps its own gifts
// until it is replaced.
const std::vector<SeasonPassGiftStep>& SeasonPassData::Steps() const {
  return SeasonPassGiftSettings::Get().GetMonthsGiftSteps(lastSeasonMonth);
}

// The first step is open from the start and its cost is ignored. If the next two cost 10 and 20,
// 15 keys give step 2 with 5 of 20. Keys beyond the last step go to the bank: at 50 coins for
// every 10 keys and at most 120, 35 keys make 150, cut to 120, with 5 keys left over.
// `keysPerLevel` must not be zero.
ProgressSeasonPass SeasonPassData::GetProgress() const {
  const auto& steps = Steps();
  int keys = Key().DisplayValue();
  std::size_t open = 1;
  for (; open < steps.size() && keys >= steps[open].necessaryKeyCount; ++open) keys -= steps[open].necessaryKeyCount;
  if (open < steps.size())
    return {.lastUnlockedGiftStepLevel = static_cast<int>(open),
            .currentStepCollectedKeys = keys,
            .currentStepNecessaryKeyCount = steps[open].necessaryKeyCount};

  const auto& [maxCoins, coinsPerLevel, keysPerLevel] = SeasonPassSettings::Get().bonusBankSettings;
  const int coins = std::min(coinsPerLevel * (keys / keysPerLevel), maxCoins);
  return {.allGiftStepsAreCompleted = true,
          .allBonusBankLevelsAreCompleted = coins == maxCoins,
          .bonusBankCollectedCoinCount = coins,
          .lastUnlockedGiftStepLevel = static_cast<int>(open),
          .currentStepCollectedKeys = keys % keysPerLevel,
          .currentStepNecessaryKeyCount = keysPerLevel};
}

bool SeasonPassData::IsClaimed(int step, StepGiftType type) const {
  return std::ranges::find(giftClaimedMap, fmt::format("{0}_{1}", NameOf(type), step)) != giftClaimedMap.end();
}

// Does not look for an earlier claim, so ask IsClaimed first: a second entry would also raise the
// SeasonPassGifts count.
void SeasonPassData::ClaimGift(int step, StepGiftType type) {
  giftClaimedMap.push_back(fmt::format("{0}_{1}", NameOf(type), step));
}

// Steps count from 1. With three open, the pass bought and only the first free gift taken, 5 are
// left.
int SeasonPassData::CountClaimable() const {
  int count = 0;
  for (int step = GetProgress().lastUnlockedGiftStepLevel; step > 0; --step)
    count +=
        !IsClaimed(step, StepGiftType::Free) + (IsSeasonPassActivated() && !IsClaimed(step, StepGiftType::Premium));
  return count;
}

// A pass that was bought before the first season is for this one.
void SeasonPassData::StartNewSeason() {
  const DateTime now = TimeProvider::Now();
  periodTimer.StartMonthly(now, 1, 0, 0, 0);
  if (tutorialShown) {
    // Asked before the activation is cleared in the next line. The exchange there uses up the
    // flag, so a pass is carried over once.
    lastSeasonSeasonPassBought = HasPassOfThisSeason();
    if (!std::exchange(passMayBeForNextSeason, false)) seasonPassActivationType = SeasonPassActivationType::None;
  }
  collectedKeyCount = lastAnimatedGiftStepLevel = 0;
  giftClaimedMap.clear();
  // Must be set before Steps() is asked below, which picks the gifts by this month.
  lastSeasonMonth = monthOf(now);
  SDK::AnalyticsUtils::BattlePassActivated(LastUnlockedLevel(), DateText(periodTimer.GetStartTime()),
                                           DateText(periodTimer.GetEndTime()), 1, 1, static_cast<int>(Steps().size()));
  Save();
}

// When the clock is behind the season's start, the season goes on to the end of the month that is shown, whether the
// clock is wrong now or was so when the season began. If it is wrong now, the season's own month comes back later: who
// has paid for that keeps the season until then, whatever other months end meanwhile.
void SeasonPassData::FollowTheClock() {
  if (TimeProvider::IsFrozen() || !periodTimer.IsInitialized()) return;
  const DateTime now = TimeProvider::Now(), start = periodTimer.GetStartTime();
  PeriodTimer month;
  month.StartMonthly(now, 1, 0, 0, 0);
  const bool isBehind = BeganWhileClockWasAhead(start);
  // StartMonthly begins on the first at midnight, so any other start comes from the restart below.
  const bool wasBehind = start.Calendar().day != 1 || start != start.Date();  // then it went on from within a month
  constexpr int kYear = 12;
  // Counted round the year: a January season seen in December is 1 month ahead, a March season
  // seen in April is 11. More than half a year ahead is taken as past.
  const int monthsToCome = (lastSeasonMonth - monthOf(now) + kYear) % kYear;
  const bool isStillToEnd = monthsToCome == 0 || (monthsToCome <= kYear / 2 && HasPassOfThisSeason());
  if (isBehind || (wasBehind && IsEventPeriodOver(periodTimer) && isStillToEnd)) {
    // Only the period changes; `lastSeasonMonth` stays, and with it the gifts.
    periodTimer.Start(now, month.GetEndTime() - now);
    Save();
  }
  // Once a season is running, a pass belongs to it and must not survive the next start. The
  // exchange makes this save happen once.
  if (!IsEventPeriodOver(periodTimer) && std::exchange(passMayBeForNextSeason, false)) Save();
}

void SeasonPassData::HandleSeasonPassLevelWin(LevelDifficulty difficulty) {
  // `enabled` is asked separately because EventState stays visible to owners of the pass after the
  // season is switched off, and then no keys may be earned.
  if (!SeasonPassSettings::Get().enabled || EventState() != EventVisibility::ShowUnlocked || !tutorialShown) return;
  // Taken before the keys are added, since the reports compare against the old progress: with 15
  // of 20 keys, 5 more complete the step.
  const ProgressSeasonPass before = GetProgress();
  if (before.allBonusBankLevelsAreCompleted) return;
  const int keys = keysFor(difficulty);  // reports leave out what a prize makes of them
  const int nextTier = before.lastUnlockedGiftStepLevel + 1;
  const bool completesStep = keys >= before.currentStepNecessaryKeyCount - before.currentStepCollectedKeys;
  if (completesStep)
    SDK::AnalyticsUtils::BattlePassTierUnlocked(CustomSceneManager::CurrentLevelNo(), nextTier, 1,
                                                IsSeasonPassActivated());
  Key().Increase(keys * SessionEventData::PrizeAmount(PrizeType::TovriPassKeyAndAppleMultiplier, 1), true);
  const BonusBankSettingsSeasonPass& bank = SeasonPassSettings::Get().bonusBankSettings;
  if (before.bonusBankCollectedCoinCount + (completesStep ? bank.coinPerLevel : 0) >= bank.maxCoinAmount)
    SDK::AnalyticsUtils::BattlePassBankCompleted(LastUnlockedLevel(), nextTier, 1, IsSeasonPassActivated());
  Save();
}

void SeasonPassData::OnAfterPlayerLoad() {
  // The month selects the gift steps, so a stored value outside 1 to 12 is replaced before
  // anything looks them up.
  if (lastSeasonMonth < 1 || lastSeasonMonth > 12) lastSeasonMonth = monthOf(TimeProvider::Now());
  lastAnimatedGiftStepLevel = std::max(0, lastAnimatedGiftStepLevel);
}

}  // namespace Game
