/*
 * Turns each report into one line of text and adds it to reports. Level reports and events end
 * with their parameters, which toText joins in the given order. Purchases are written down too,
 * and then approved by a posted call.
 */
#include "services/sdk/PublisherAnalytics.h"

#include <fmt/format.h>

#include "engine/FrameLoop.h"
#include "engine/ProcessState.h"

namespace SDK {

namespace {

std::string toText(const ReportParameters& parameters) {
  std::string text;
  // Each pair brings its own leading space, so the formats below put none before it and an empty
  // list leaves no trailing space. booster_type "Hammer" and count 2 give " booster_type=Hammer
  // count=2".
  for (const auto& [name, value] : parameters)
    text += fmt::format(" {}={}", name, std::visit([](const auto& one) { return fmt::format("{}", one); }, value));
  return text;
}

}  // namespace

PublisherAnalytics& PublisherAnalytics::Local() {
  static Vesko::ProcessState<LocalAnalytics> local;
  return *local;
}

void LocalAnalytics::LevelStarted(int level, std::string_view levelId, const ReportParameters& parameters) {
  reports.Add(fmt::format("level_started level {} id {}{}", level, levelId, toText(parameters)));
}

void LocalAnalytics::LevelCompleted(int level, std::string_view levelId, const ReportParameters& parameters) {
  reports.Add(fmt::format("level_completed level {} id {}{}", level, levelId, toText(parameters)));
}

void LocalAnalytics::LevelFailed(int level, std::string_view levelId, const ReportParameters& parameters) {
  reports.Add(fmt::format("level_failed level {} id {}{}", level, levelId, toText(parameters)));
}

void LocalAnalytics::Event(std::string_view name, int level, const ReportParameters& parameters) {
  // booster_used at level 12 with booster_type "Hammer" becomes "event booster_used level 12
  // booster_type=Hammer".
  reports.Add(fmt::format("event {} level {}{}", name, level, toText(parameters)));
}

void LocalAnalytics::Transaction(std::string_view type, int level, std::int64_t amount, std::int64_t finalAmount,
                                 std::string_view source) {
  reports.Add(fmt::format("transaction {} level {} amount={} final_amount={} source={}", type, level, amount,
                          finalAmount, source));
}

void LocalAnalytics::VerifyPurchase(const PurchaseToVerify& purchase, std::function<void(bool verified)> onAnswer) {
  // The receipt is left out on purpose and must stay out of this line.
  reports.Add(fmt::format("verify {} {} {} source={}", purchase.productId, purchase.localPrice, purchase.localCurrency,
                          purchase.source));
  // The answer comes after this method has returned, so a caller can finish its own work first.
  // onAnswer must not be empty.
  Vesko::Post([onAnswer = std::move(onAnswer)] { onAnswer(true); });
}

}  // namespace SDK
