#include "Game-Meta/Shop/PurchaseData.h"

#include <algorithm>

namespace Game {

bool PurchaseData::IsHandled(std::string_view transactionId) const {
  return std::ranges::find(handledTransactions, transactionId) != handledTransactions.end();
}

void PurchaseData::AddHandled(std::string transactionId) {
  constexpr std::size_t kMost = 300;
  if (transactionId.empty()) return;  // some stores name none: each of those is a purchase of its own
  handledTransactions.push_back(std::move(transactionId));
  if (handledTransactions.size() > kMost) handledTransactions.erase(handledTransactions.begin());
}

int PurchaseData::PurchaseCount(std::string_view productId) const {
  return static_cast<int>(std::ranges::count(history, productId, &PurchaseHistoryEntry::productId));
}

}  // namespace Game
