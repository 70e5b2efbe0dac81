/*
 * Looks up the ways of the expedition, their chests and quests, and decides which quest is in
 * force when its event is switched off. Saved progress refers to ways and stages by index and to
 * quests by orderID, so the lookups give nullptr for what isn't there. Check refuses settings that
 * the rest couldn't work with, such as a quest without a config, which the lookups read without a
 * test.
 */
#include "Game-Meta/MissionExpedition/ExpeditionSettings.h"

#include <algorithm>

#include "services/Settings.h"

using namespace Vesko;

namespace Game {

namespace {

template <class List>
auto find(const List& list, int index) -> decltype(list.data()) {
  return index >= 0 && index < std::ssize(list) ? &list[static_cast<std::size_t>(index)] : nullptr;
}

// Nobody reads the settings of an event that the game doesn't have.
bool isSwitchedOn(FallbackRequiredEvent event) {
  // The names stand in the order of FallbackRequiredEvent, whose value is the index here: a new
  // event needs its name at the same place.
  constexpr std::string_view kSettings[] = {"WipeOutSettings", "AppleHuntSettings", "MineDashSettings",
                                            "CollectionRemoteSettings"};
  const SettingsClass* settings = FindSettings(kSettings[static_cast<int>(event)]);
  const Field* enabled = settings ? FindField(*settings->type, "enabled") : nullptr;
  // Settings or a field that can't be found count as switched off, so the replacement is used. The
  // field is read through its offset and has to be a bool.
  return enabled && *reinterpret_cast<const bool*>(static_cast<const char*>(settings->instance()) + enabled->offset);
}

}  // namespace

const QuestConfig* MissionExpeditionSettings::GetQuestConfigByOrderID(std::string_view orderID) const {
  for (const MissionExpeditionQuestConfigBundle& bundle : questConfigBundleList)
    for (const StageQuestsAndGift& stage : bundle.stageQuestsAndGiftsArray)
      for (const auto& [config] : stage.missionExpeditionQuestConfigList)
        if (config->orderID == orderID) return config.get();
  // InForce may have handed out a replacement, and the quest made from it is looked up by that
  // orderID; without this search IsSessionOver would end the period.
  for (const MissionExpeditionQuestFallBack& fallback : questFallBackList)
    if (const auto& [config] = fallback.missionExpeditionFallbackQuestConfig; config->orderID == orderID)
      return config.get();
  return nullptr;
}

const MissionExpeditionQuestConfigBundle* MissionExpeditionSettings::GetQuestConfigBundle(int setIndex) const {
  return find(questConfigBundleList, setIndex);
}

const GiftGroup* MissionExpeditionSettings::GetChest(int setIndex, int stageIndex) const {
  const auto* bundle = GetQuestConfigBundle(setIndex);
  const auto* stage = bundle ? find(bundle->stageQuestsAndGiftsArray, stageIndex) : nullptr;
  return stage ? &stage->stageGiftGroup : nullptr;
}

const QuestConfig& MissionExpeditionSettings::InForce(const QuestConfig& config) const {
  // Compares the kind, not the orderID, so one entry can replace all quests of that kind. The
  // first entry that applies wins, and its quest isn't replaced in turn.
  for (const MissionExpeditionQuestFallBack& fallback : questFallBackList)
    if (fallback.idFallbackRequired == config.questID &&
        (!isSwitchedOn(fallback.fallbackRequiredEvent) || !KindOf(config).IsPossible()))
      return *fallback.missionExpeditionFallbackQuestConfig.questConfig;
  return config;
}

const MissionExpeditionSettings& MissionExpeditionSettings::Get() {
  return GlobalSettings<MissionExpeditionSettings>::Instance();
}

void MissionExpeditionSettings::Check() const {
  RefuseNegativeNumbers(*this);
  // ResetToNewSession halves this number to get the weeks, so fewer than two would leave none.
  Refuse(questConfigBundleList.size() < 2, "there must be a way for weekdays and one for weekends");
  const auto isUnknown = [](const MissionExpeditionQuestConfig& quest) {
    return !quest.questConfig || !FindKind(*quest.questConfig);
  };
  for (const MissionExpeditionQuestConfigBundle& bundle : questConfigBundleList) {
    const std::string way = fmt::format("way {} has ", bundle.setNumber);
    const auto stages = std::ssize(bundle.stageQuestsAndGiftsArray);
    // A way without stages would count as finished from the start.
    Refuse(stages == 0 || stages > kMostStages, way + "no stages, or too many");
    for (const StageQuestsAndGift& stage : bundle.stageQuestsAndGiftsArray) {
      const auto& quests = stage.missionExpeditionQuestConfigList;
      Refuse(quests.empty() || std::ssize(quests) > kMostQuests, way + "a stage with no quests, or too many");
      Refuse(std::ranges::any_of(quests, isUnknown), way + "a quest of no known kind");
      Refuse(!IsChest(stage.stageGiftGroup.giftGroupType), way + "gifts that come in no chest");
      for (const Gift& gift : stage.stageGiftGroup.gifts)
        Refuse(gift.giftType == GiftType::None, way + "a gift of no kind");
    }
  }
  for (const MissionExpeditionQuestFallBack& fallback : questFallBackList)
    Refuse(isUnknown(fallback.missionExpeditionFallbackQuestConfig), "what replaces a quest is of no known kind");
}

}  // namespace Game
