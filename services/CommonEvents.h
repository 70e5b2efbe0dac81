/*
 * Sends events on levels, tools and ads under names that end in _common. Each function builds one
 * event, adds the values it needs, if any, and sends it at once with the level number; the two for
 * ads send nothing unless the result is Show.
 */
#pragma once
#include "services/Ads.h"
#include "services/AnalyticsEvent.h"

// Events that any game could send. This one has its own, see AnalyticsUtils.h.
namespace Vesko::CommonEvents {

inline void LevelStarted(int levelNo) {
  SDK::Event("level_started_common").Send(levelNo);
}
inline void LevelCompleted(int levelNo) {
  SDK::Event("level_completed_common").Send(levelNo);
}
// Goes out under the same name as the shorter overload, so calling both for one level sends the
// event twice.
inline void LevelCompleted(int levelNo, int timeInSeconds) {
  SDK::Event("level_completed_common")
      .Set(CommonKeys::LevelNo, levelNo)
      .Set(CommonKeys::TimeInSeconds, timeInSeconds)
      .Send(levelNo);
}
inline void LevelFailed(int levelNo) {
  SDK::Event("level_failed_common").Send(levelNo);
}
inline void ToolUsed(std::string_view levelType, int levelNo, std::string_view productId) {
  SDK::Event("tool_used_common")
      .Set(CommonKeys::LevelType, levelType)
      .Set(CommonKeys::LevelNo, levelNo)
      .Set(CommonKeys::ProductId, productId)
      .Send(levelNo);
}
// Only ads that were really shown.
inline void Inter(std::string_view adSource, ShowAdResult result, int levelNo) {
  if (result == ShowAdResult::Show) SDK::Event("inter_common").Set(CommonKeys::AdSource, adSource).Send(levelNo);
}
inline void Rewarded(std::string_view adSource, ShowAdResult result, int levelNo) {
  if (result == ShowAdResult::Show) SDK::Event("rewarded_common").Set(CommonKeys::AdSource, adSource).Send(levelNo);
}

}  // namespace Vesko::CommonEvents
