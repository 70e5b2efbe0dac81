/*
 * Declares the reports that the game sends about levels, events, transactions and purchases, and a
 * local receiver that writes them down. Reports go one way; only VerifyPurchase and
 * LifetimeRevenue give something back. Parameters are a vector of pairs, not a map, so their order
 * is kept and a name may occur twice.
 */
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "services/sdk/Adapter.h"
#include "services/sdk/CallList.h"

namespace SDK {

using ReportValue = std::variant<int, double, std::string>;
using ReportParameters = std::vector<std::pair<std::string, ReportValue>>;  // in this order

// Carries both the price in the player's currency and a second price. LocalAnalytics writes the
// local one with its currency, the product and the source, but neither price nor receipt.
struct PurchaseToVerify {
  float localPrice = 0;
  std::string localCurrency;
  float price = 0;
  std::string receipt;  // as good as money: it goes into no log and no file
  std::string productId, source;
};

// What the publisher gets to know of a player.
class PublisherAnalytics : public Adapter<PublisherAnalytics> {
 public:
  static PublisherAnalytics& Local();

  virtual void LevelStarted(int level, std::string_view levelId, const ReportParameters&) = 0;
  virtual void LevelCompleted(int level, std::string_view levelId, const ReportParameters&) = 0;
  virtual void LevelFailed(int level, std::string_view levelId, const ReportParameters&) = 0;
  virtual void Event(std::string_view name, int level, const ReportParameters&) = 0;
  // The amounts have 64 bits, while a whole number in ReportParameters is an int.
  virtual void Transaction(std::string_view type, int level, std::int64_t amount, std::int64_t finalAmount,
                           std::string_view source) = 0;
  virtual double LifetimeRevenue() = 0;
  // The answer comes through the callback and may arrive after the call has returned, so what it
  // captures must live until then.
  virtual void VerifyPurchase(const PurchaseToVerify&, std::function<void(bool verified)> onAnswer) = 0;
};

// Writes every report as a line of analytics.txt, and believes all purchases.
class LocalAnalytics final : public PublisherAnalytics {
 public:
  void LevelStarted(int level, std::string_view levelId, const ReportParameters&) override;
  void LevelCompleted(int level, std::string_view levelId, const ReportParameters&) override;
  void LevelFailed(int level, std::string_view levelId, const ReportParameters&) override;
  void Event(std::string_view name, int level, const ReportParameters&) override;
  void Transaction(std::string_view type, int level, std::int64_t amount, std::int64_t finalAmount,
                   std::string_view source) override;
  double LifetimeRevenue() override { return revenue; }
  void VerifyPurchase(const PurchaseToVerify&, std::function<void(bool verified)> onAnswer) override;

  CallList reports{"analytics.txt"};  // "event booster_used level 12 booster_type=Hammer"
  // Returned by LifetimeRevenue as it stands. No report or purchase adds to it; it changes only
  // when set from outside.
  double revenue = 0;
};

}  // namespace SDK
