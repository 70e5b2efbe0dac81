#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "app/SaveRecord.h"

namespace Game {

struct PurchaseHistoryEntry {
  std::string productId;
  bool localValidationResult = false;  // as earlier versions have left it
};
VES_FIELDS(PurchaseHistoryEntry, productId, localValidationResult)

struct PurchaseData : SaveRecord<PurchaseData> {
  bool adsRemoved = false;
  std::vector<PurchaseHistoryEntry> history;     // oldest first
  std::string unclaimedIAPJson;                  // see UnclaimedIAPList
  std::vector<std::string> handledTransactions;  // the newest ones: a store may report a purchase twice

  void AddHistoryEntry(std::string_view productId) { history.push_back({std::string(productId)}); }
  bool IsHandled(std::string_view transactionId) const;
  void AddHandled(std::string transactionId);
  int PurchaseCount(std::string_view productId) const;
  bool HasPurchased(std::string_view productId) const { return PurchaseCount(productId) > 0; }
};
VES_FIELDS(PurchaseData, adsRemoved, history, unclaimedIAPJson, handledTransactions)

}  // namespace Game
