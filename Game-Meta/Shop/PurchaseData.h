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
  std::vector<PurchaseHistoryEntry> history;  // oldest first
  std::string unclaimedIAPJson;               // see UnclaimedIAPList

  void AddHistoryEntry(std::string_view productId) { history.push_back({std::string(productId)}); }
  int PurchaseCount(std::string_view productId) const;
  bool HasPurchased(std::string_view productId) const { return PurchaseCount(productId) > 0; }
};
VES_FIELDS(PurchaseData, adsRemoved, history, unclaimedIAPJson)

}  // namespace Game
