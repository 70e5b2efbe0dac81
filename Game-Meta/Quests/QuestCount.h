#pragma once
#include <array>

// What features count and quests follow. A feature's .cpp says how its number is read:
//
//   QUEST_COUNT(Apples, AppleHuntData::Get().sessionData.collectedApple)
//
// It is read also while the feature is off: one that read 0 then would count anew when the feature is back. It is 0
// when the game has no such feature.
namespace Game {

enum class QuestCount { Apples, CollectionPieces, IslandSteps, ClimbStages, SeasonPassGifts };

using QuestCountReader = int (*)();
std::array<QuestCountReader, 5>& QuestCountReaders();  // nullptr: no such feature

inline int CountFor(QuestCount count) {
  const QuestCountReader read = QuestCountReaders()[static_cast<int>(count)];
  return read ? read() : 0;
}

#define QUEST_COUNT(count, number)                               \
  [[maybe_unused]] static const bool kQuest##count##AreEntered = \
      (::Game::QuestCountReaders()[static_cast<int>(::Game::QuestCount::count)] = []() -> int { return number; }, true);

}  // namespace Game
