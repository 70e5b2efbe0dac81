#include "services/sdk/PublisherAnalytics.h"

#include <fmt/format.h>

#include <fstream>

#include "engine/Files.h"

namespace SDK {

namespace {

PublisherAnalytics* replacement = nullptr;

std::string ToText(const ReportParameters& parameters) {
  std::string text;
  for (const auto& [name, value] : parameters)
    text += fmt::format(" {}={}", name, std::visit([](const auto& one) { return fmt::format("{}", one); }, value));
  return text;
}

}  // namespace

PublisherAnalytics& PublisherAnalytics::Instance() {
  static LocalAnalytics local;
  return replacement ? *replacement : local;
}

void PublisherAnalytics::Replace(PublisherAnalytics* other) {
  replacement = other;
}

void LocalAnalytics::LevelStarted(int level, std::string_view levelId, const ReportParameters& parameters) {
  write(fmt::format("level_started level {} id {}{}", level, levelId, ToText(parameters)));
}

void LocalAnalytics::LevelCompleted(int level, std::string_view levelId, const ReportParameters& parameters) {
  write(fmt::format("level_completed level {} id {}{}", level, levelId, ToText(parameters)));
}

void LocalAnalytics::LevelFailed(int level, std::string_view levelId, const ReportParameters& parameters) {
  write(fmt::format("level_failed level {} id {}{}", level, levelId, ToText(parameters)));
}

void LocalAnalytics::Event(std::string_view name, int level, const ReportParameters& parameters) {
  write(fmt::format("event {} level {}{}", name, level, ToText(parameters)));
}

void LocalAnalytics::Transaction(std::string_view type, int level, std::int64_t amount, std::int64_t finalAmount,
                                 std::string_view source) {
  write(fmt::format("transaction {} level {} amount={} final_amount={} source={}", type, level, amount, finalAmount,
                    source));
}

void LocalAnalytics::write(std::string report) {
  std::ofstream(Vesko::Files::PersistentFolder() / "analytics.txt", std::ios::app) << report << '\n';
  reports.push_back(std::move(report));
}

}  // namespace SDK
