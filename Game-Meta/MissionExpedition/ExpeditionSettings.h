#pragma once
#include "Game-Meta/Gifts/Gift.h"
#include "Game-Meta/Quests/Quest.h"

// The ways of the expedition: stages that follow each other, each with quests and a chest.
namespace Game {

enum class FallbackRequiredEvent { IslandQuest, AppleHunt, AncientClimb, Collection };
VES_ENUM(FallbackRequiredEvent, IslandQuest, AppleHunt, AncientClimb, Collection)

struct MissionExpeditionQuestConfig {
  std::shared_ptr<QuestConfig> questConfig;
};
VES_FIELDS(MissionExpeditionQuestConfig, questConfig)

struct StageQuestsAndGift {
  std::vector<MissionExpeditionQuestConfig> missionExpeditionQuestConfigList;
  GiftGroup stageGiftGroup;  // in its chest
};
VES_FIELDS(StageQuestsAndGift, missionExpeditionQuestConfigList, stageGiftGroup)

struct MissionExpeditionQuestConfigBundle {
  int setNumber = 0;  // for designers
  std::vector<StageQuestsAndGift> stageQuestsAndGiftsArray;
};
VES_FIELDS(MissionExpeditionQuestConfigBundle, setNumber, stageQuestsAndGiftsArray)

// Takes the place of the quests of a kind while the event that they need is switched off.
struct MissionExpeditionQuestFallBack {
  std::string idFallbackRequired;
  FallbackRequiredEvent fallbackRequiredEvent{};
  MissionExpeditionQuestConfig missionExpeditionFallbackQuestConfig;
};
VES_FIELDS(MissionExpeditionQuestFallBack, idFallbackRequired, fallbackRequiredEvent,
           missionExpeditionFallbackQuestConfig)

struct MissionExpeditionSettings {
  static constexpr int kMostStages = 5, kMostQuests = 3;  // have a place in the popup

  bool enabled = false;
  int showAfterReachedLevel = 25, unlockReachedLevel = 40;
  std::vector<MissionExpeditionQuestConfigBundle> questConfigBundleList;  // in turn one from Monday, one from Friday on
  std::vector<MissionExpeditionQuestFallBack> questFallBackList;

  // All three give nullptr when there is none: the player's document may name what the settings no longer have.
  const QuestConfig* GetQuestConfigByOrderID(std::string_view orderID) const;
  const GiftGroup* GetChest(int setIndex, int stageIndex) const;
  const MissionExpeditionQuestConfigBundle* GetQuestConfigBundle(int setIndex) const;
  const QuestConfig& InForce(const QuestConfig&) const;  // the same, or what now takes its place

  static const MissionExpeditionSettings& Get();
  void Check() const;
};
VES_FIELDS(MissionExpeditionSettings, enabled, showAfterReachedLevel, unlockReachedLevel, questConfigBundleList,
           questFallBackList)

}  // namespace Game
