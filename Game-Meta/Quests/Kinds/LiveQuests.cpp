#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Quests/QuestKind.h"

// Quests that follow what the player owns, in every frame.
namespace Game {

struct CollectCoinQuestConfig : QuestConfig {
  int targetCoin = 0;

  CollectCoinQuestConfig() : QuestConfig("collect_coin_quest") {}
  static constexpr const char* kColumns[] = {"CoinCount"};
};
VES_FIELDS_FROM(CollectCoinQuestConfig, QuestConfig, targetCoin)

struct CollectCoinQuestState {
  int targetCoin = 0, currentCoin = 0, initialCoin = 0;
  float displayValue = 0;
};
VES_FIELDS(CollectCoinQuestState, targetCoin, currentCoin, initialCoin, displayValue)

struct CollectCoinQuest : RisingValueQuest<CollectCoinQuestConfig, CollectCoinQuestState> {
  CollectCoinQuestState Start(const CollectCoinQuestConfig& asked) const override {
    return {.targetCoin = asked.targetCoin, .initialCoin = Value()};
  }
  int Value() const override { return CurrencyData::Get().goldCoin; }
};

VES_KINDS(QuestConfig, CollectCoinQuestConfig)
VES_KINDS(QuestScriptable, CollectCoinQuest)

}  // namespace Game
