#pragma once
#include <string>
#include <vector>

#include "Game-Meta/Gifts/Gift.h"
#include "core/Draw.h"

namespace Game {

// How a simulated player lives through the hunt. Minutes, but for the levels.
struct BotSettingsAppleHunt {
  std::string id;
  Vesko::IntRange sessionCountRange, startingAppleCountRange;
  Vesko::FloatRange firstSessionAfterPlayerStartMin, timeRangeBetweenSessionsMin, playTimeRangeEachSessionMin;
  Vesko::FloatRange levelDurationRangeSeconds;
  // Percent, by what the win would count.
  float winProbability1 = 0, winProbability5 = 0, winProbability10 = 0, winProbability20 = 0, winProbability100 = 0;

  float WinProbability(int streakIdx) const;
};
VES_FIELDS(BotSettingsAppleHunt, id, sessionCountRange, startingAppleCountRange, firstSessionAfterPlayerStartMin,
           timeRangeBetweenSessionsMin, playTimeRangeEachSessionMin, levelDurationRangeSeconds, winProbability1,
           winProbability5, winProbability10, winProbability20, winProbability100)

// Who one hunts against: a rival for each id.
struct StandardSessionSettingsAppleHunt {
  std::string difficultyName;
  std::vector<std::string> botIds;
};
VES_FIELDS(StandardSessionSettingsAppleHunt, difficultyName, botIds)

struct CustomSessionSettingsAppleHunt : StandardSessionSettingsAppleHunt {
  std::vector<int> requirementRanksFromPreviousSessions;  // for who has had only these of late
};
VES_FIELDS(CustomSessionSettingsAppleHunt, difficultyName, requirementRanksFromPreviousSessions, botIds)

struct GiftStepAppleHunt {
  int level = 0;
  int necessaryAppleCount = 0;  // on top of the steps before
  GiftGroup gift;
};
VES_FIELDS(GiftStepAppleHunt, level, necessaryAppleCount, gift)

struct RankGiftAppleHunt {
  int rank = 0;
  GiftGroup gift;
};
VES_FIELDS(RankGiftAppleHunt, rank, gift)

struct AppleHuntSettings {
  bool enabled = true;
  int showAfterReachedLevel = 10, unlockReachedLevel = 30;
  std::vector<int> streakMultiplier{1, 5, 10, 20, 100};  // apples for a win, by how many went before it
  int lastSessionCountToChangeDifficulty = 2;
  std::vector<BotSettingsAppleHunt> botSettings;
  std::vector<CustomSessionSettingsAppleHunt> customSessionSettingsArray;
  StandardSessionSettingsAppleHunt standardSessionSettings;
  std::vector<GiftStepAppleHunt> giftSteps;
  std::vector<RankGiftAppleHunt> rankGifts;  // the last one also for all places behind it

  static const AppleHuntSettings& Get();
  int LastStreakIdx() const { return static_cast<int>(streakMultiplier.size()) - 1; }
  int Multiplier(int streakIdx) const;
  const BotSettingsAppleHunt* GetBotSettingsById(std::string_view id) const;  // nullptr when there is none
  const StandardSessionSettingsAppleHunt& GetSessionByPrevRanks(const std::vector<int>& ranks) const;
  const GiftGroup& GetRankGift(int rank) const;  // from 1
  void Check() const;
};
VES_FIELDS(AppleHuntSettings, enabled, showAfterReachedLevel, unlockReachedLevel, streakMultiplier,
           lastSessionCountToChangeDifficulty, botSettings, customSessionSettingsArray, standardSessionSettings,
           giftSteps, rankGifts)

}  // namespace Game
