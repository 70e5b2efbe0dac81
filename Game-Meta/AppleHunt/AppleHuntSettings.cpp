/*
 * Answers questions put to the hunt's tuning tables and refuses tables that cannot be played with.
 * The simulated players draw their odds and apples per win from here, the gift tree its steps. An
 * index or rank outside its table falls back to a neighbouring entry or a default, so callers need
 * not test the range themselves. That leans on Check having refused empty tables first.
 */
#include "Game-Meta/AppleHunt/AppleHuntSettings.h"

#include <algorithm>

#include "services/Settings.h"

using namespace Vesko;

namespace Game {

// Step 0 and whatever lies beyond 4 share the default, so a longer multiplier table still gets an
// answer.
float BotSettingsAppleHunt::WinProbability(int streakIdx) const {
  switch (streakIdx) {
    case 1:
      return winProbability5;
    case 2:
      return winProbability10;
    case 3:
      return winProbability20;
    case 4:
      return winProbability100;
    default:
      return winProbability1;
  }
}

const AppleHuntSettings& AppleHuntSettings::Get() {
  return GlobalSettings<AppleHuntSettings>::Instance();
}

// With five entries, 7 reads the last and -1 the first. An empty table would give clamp an upper
// bound of -1, below its lower one.
int AppleHuntSettings::Multiplier(int streakIdx) const {
  return streakMultiplier[static_cast<std::size_t>(std::clamp(streakIdx, 0, LastStreakIdx()))];
}

const BotSettingsAppleHunt* AppleHuntSettings::GetBotSettingsById(std::string_view id) const {
  const auto found = std::ranges::find(botSettings, id, &BotSettingsAppleHunt::id);
  if (found != botSettings.end()) return &*found;
  return nullptr;
}

// Looks at the newest ranks, which stand at the end: with a count of 2, the ranks 1, 4, 2 are
// judged by 4 and 2, and both must be in a session's list. The first match wins, so the order of
// the custom sessions matters. A count of 0 asks nothing and takes the first custom session, if
// there is one.
const StandardSessionSettingsAppleHunt& AppleHuntSettings::GetSessionByPrevRanks(const std::vector<int>& ranks) const {
  const auto count = static_cast<std::ptrdiff_t>(std::max(0, lastSessionCountToChangeDifficulty));
  if (std::ssize(ranks) < count) return standardSessionSettings;
  for (const CustomSessionSettingsAppleHunt& session : customSessionSettingsArray)
    if (std::all_of(ranks.end() - count, ranks.end(), [&](int rank) {
          return std::ranges::find(session.requirementRanksFromPreviousSessions, rank) !=
                 session.requirementRanksFromPreviousSessions.end();
        }))
      return session;
  return standardSessionSettings;
}

// Rank 1 is entry 0. With three entries, rank 8 gets the third.
const GiftGroup& AppleHuntSettings::GetRankGift(int rank) const {
  return rankGifts[static_cast<std::size_t>(std::clamp(rank, 1, static_cast<int>(rankGifts.size())) - 1)].gift;
}

void AppleHuntSettings::Check() const {
  RefuseNegativeNumbers(*this);
  Refuse(streakMultiplier.empty() || giftSteps.empty() || rankGifts.empty(), "a table is empty");
  for (const GiftStepAppleHunt& step : giftSteps) {
    Refuse(step.necessaryAppleCount == 0, "a gift costs no apples");
    Refuse(step.gift.giftGroupType == GiftGroupType::None, "gifts come in nothing");
    RefuseFaultyGifts(step.gift.gifts);
  }
  for (const RankGiftAppleHunt& rank : rankGifts) {
    Refuse(rank.gift.giftGroupType == GiftGroupType::None, "prizes come in nothing");
    RefuseFaultyGifts(rank.gift.gifts);
  }
  std::vector<const StandardSessionSettingsAppleHunt*> sessions{&standardSessionSettings};
  for (const auto& session : customSessionSettingsArray) sessions.push_back(&session);
  for (const auto* session : sessions)
    for (const std::string& id : session->botIds) Refuse(!GetBotSettingsById(id), "there are no players '" + id + "'");
}

}  // namespace Game
