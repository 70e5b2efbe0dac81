/*
 * Works out when a grand deal runs and which group of product, discount and prizes a player gets.
 * A window comes from the weekly rule, from yearly date ranges, or from both joined. Windows
 * include their start and exclude their end. ChooseGroup tests the groups' conditions against the
 * levels played, and Check states what the settings must fulfil for the other code to index and
 * dereference them.
 */
#include "Game-Meta/GrandDeal/GrandDealSettings.h"

#include <algorithm>

#include "services/Settings.h"

using namespace Vesko;

namespace Game {

namespace {

constexpr int kDaysOfAWeek = 7;

// Days forward from one weekday to the next occurrence of the other, 0 to 6. Adding 7 keeps the
// remainder from being negative: from 5 to 2 gives (2 - 5 + 7) % 7 = 4.
int daysAfter(DayOfWeek from, DayOfWeek to) {
  return (static_cast<int>(to) - static_cast<int>(from) + kDaysOfAWeek) % kDaysOfAWeek;
}

// One met condition is enough, and a group without conditions isn't met.
bool isMet(const GrandDealGroup& group, const LevelHistory& played) {
  return std::ranges::any_of(group.conditionConfigs, [&](const ConditionConfigRemote& asked) {
    Condition condition(*asked.conditionConfig);
    condition.Update(&played);
    return condition.IsMet();
  });
}

}  // namespace

// Month and day are pulled into the calendar: month 13 becomes December, and 31 February 2026
// becomes the 28th, as the first of March is 28 days after the first of February.
DateTime DateRange::CreateClampedDate(int year, int month, int day) {
  const DateTime first = DateTime::FromDate(year, std::clamp(month, 1, 12), 1);
  const int days = (first.AddMonths(1) - first).Days();
  return first.AddDays(std::clamp(day, 1, days) - 1);
}

std::optional<DealWindow> DateRange::WindowAt(DateTime now) const {
  const bool runsOverNewYear = std::pair(endMonth, endDay) < std::pair(startMonth, startDay);
  const int thisYear = now.Calendar().year;
  // A range from 20 December to 5 January ends in the year after its start. On 3 January the
  // window that holds now began last year, so that year has to be tried too.
  for (const int year : {thisYear - 1, thisYear}) {
    const DealWindow window{CreateClampedDate(year, startMonth, startDay),
                            CreateClampedDate(year + runsOverNewYear, endMonth, endDay)};
    if (window.start <= now && now < window.end) return window;
  }
  return {};
}

std::optional<DealWindow> GrandDealRemoteSettings::windowOfWeek(DateTime now) const {
  const DateTime today = now.Date();
  if (activationPeriod == GrandDealActivationPeriod::WeeklyOnOff) {
    // Here the window is a whole week from Monday to Monday, if the week's number is odd or even
    // as asked.
    const DateTime monday = today.AddDays(-daysAfter(DayOfWeek::Monday, today.WeekDay()));
    const bool isOdd = today.WeekOfYear() % 2 == 1;
    return isOdd == inOddWeeksActive ? std::optional(DealWindow{monday, monday.AddDays(kDaysOfAWeek)}) : std::nullopt;
  }
  const DateTime start = today.AddDays(-daysAfter(startDayOfWeek, today.WeekDay()));
  // The end day belongs to the deal, hence the one day more. Friday to Monday gives 3 + 1 days and
  // ends as Tuesday begins; on Wednesday the last start is still Friday, but the end has passed.
  const DateTime end = start.AddDays(daysAfter(startDayOfWeek, endDayOfWeek) + 1);
  return now < end ? std::optional(DealWindow{start, end}) : std::nullopt;
}

// Every window found contains now, so they overlap and can be joined without a gap: 2 to 9 March
// and 5 to 20 March become 2 to 20 March.
std::optional<DealWindow> GrandDealRemoteSettings::GetStartAndEndDate(DateTime now) const {
  std::optional<DealWindow> all = windowOfWeek(now);
  for (const DateRange& range : dateRanges)
    if (const auto window = range.WindowAt(now))
      all = all ? DealWindow{std::min(all->start, window->start), std::max(all->end, window->end)} : *window;
  return all;
}

// Groups with the same product count as one: the first of them is taken when a condition of any is met.
const GrandDealGroup& GrandDealRemoteSettings::ChooseGroup(const LevelHistory& played) const {
  // The search can't fail, as the ids passed in are taken from the same list.
  const auto firstWith = [this](const std::string& productId) -> const GrandDealGroup& {
    return *std::ranges::find(grandDealGroups, productId, &GrandDealGroup::productId);
  };
  for (const GrandDealGroup& group : grandDealGroups)
    if (!group.conditionConfigs.empty() && std::ranges::any_of(grandDealGroups, [&](const GrandDealGroup& other) {
          return other.productId == group.productId && isMet(other, played);
        }))
      return firstWith(group.productId);
  // If no condition is met, the last group names the product, but the first group with that
  // product is returned. With products A, B, A that is the first A.
  return firstWith(grandDealGroups.back().productId);
}

const GrandDealRemoteSettings& GrandDealRemoteSettings::Get() {
  return GlobalSettings<GrandDealRemoteSettings>::Instance();
}

void GrandDealRemoteSettings::Check() const {
  RefuseNegativeNumbers(*this);
  Refuse(questConfigArray.empty(), "the deal has no steps");
  Refuse(grandDealGroups.empty(), "the deal has no groups");
  for (const GrandDealQuestConfig& step : questConfigArray)
    Refuse(!step.questConfig || !FindKind(*step.questConfig), "a step is of no known kind");
  for (const GrandDealGroup& group : grandDealGroups) {
    // More prizes than steps are accepted; fewer would make the popup's lookup of a step's prize
    // throw.
    Refuse(group.coinPrizes.size() < questConfigArray.size(), group.groupId + " has steps without a prize");
    for (const ConditionConfigRemote& asked : group.conditionConfigs)
      Refuse(!asked.conditionConfig || !GetConditionScriptable(asked.conditionConfig->id),
             group.groupId + " has a condition of no known kind");
  }
}

}  // namespace Game
