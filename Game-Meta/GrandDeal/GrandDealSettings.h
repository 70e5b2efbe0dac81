#pragma once
#include <optional>

#include "Game-Meta/Conditions/Condition.h"
#include "Game-Meta/Quests/Quest.h"
#include "services/Clock.h"

// When there is a grand deal, who gets which, and what is to be done for its coins.
namespace Game {

enum class GrandDealActivationPeriod { WeeklyOnOff, SpecifiedDayRange };
VES_ENUM(GrandDealActivationPeriod, WeeklyOnOff, SpecifiedDayRange)

struct DealWindow {
  Vesko::DateTime start, end;
};

// Days of each year; from December to January it runs over the new year. The end day is no longer part of it.
struct DateRange {
  int startDay = 1, startMonth = 1, endDay = 1, endMonth = 1;

  std::optional<DealWindow> WindowAt(Vesko::DateTime now) const;
  // A day that the month does not have is its last one.
  static Vesko::DateTime CreateClampedDate(int year, int month, int day);
};
VES_FIELDS(DateRange, startDay, startMonth, endDay, endMonth)

struct ConditionConfigRemote {
  std::shared_ptr<ConditionConfig> conditionConfig;
};
VES_FIELDS(ConditionConfigRemote, conditionConfig)

struct GrandDealGroup {
  std::string groupId, productId;
  std::string discount;                                 // as the popup shows it
  std::vector<ConditionConfigRemote> conditionConfigs;  // one is enough
  std::vector<int> coinPrizes;                          // of each step
};
VES_FIELDS(GrandDealGroup, groupId, productId, discount, conditionConfigs, coinPrizes)

struct GrandDealQuestConfig {
  std::shared_ptr<QuestConfig> questConfig;
};
VES_FIELDS(GrandDealQuestConfig, questConfig)

struct GrandDealRemoteSettings {
  bool enabled = false;
  int enableAfterReachedLevel = 0;
  GrandDealActivationPeriod activationPeriod{};
  bool inOddWeeksActive = false;                       // with WeeklyOnOff; else in the even ones
  Vesko::DayOfWeek startDayOfWeek{}, endDayOfWeek{};   // with SpecifiedDayRange; both are part of it
  std::vector<DateRange> dateRanges;                   // besides the weekly ones
  std::vector<GrandDealGroup> grandDealGroups;         // the last one is for all whom no other fits
  std::vector<GrandDealQuestConfig> questConfigArray;  // the steps

  // What is on now; where a date range and a week overlap, both together.
  std::optional<DealWindow> GetStartAndEndDate(Vesko::DateTime now) const;
  const GrandDealGroup& ChooseGroup(const LevelHistory& played) const;

  static const GrandDealRemoteSettings& Get();
  void Check() const;

 private:
  std::optional<DealWindow> windowOfWeek(Vesko::DateTime now) const;
};
VES_FIELDS(GrandDealRemoteSettings, enabled, enableAfterReachedLevel, activationPeriod, inOddWeeksActive,
           startDayOfWeek, endDayOfWeek, dateRanges, grandDealGroups, questConfigArray)

}  // namespace Game
