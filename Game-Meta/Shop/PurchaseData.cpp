#include "Game-Meta/Shop/PurchaseData.h"

#include <algorithm>

namespace Game {

int PurchaseData::PurchaseCount(std::string_view productId) const {
  return static_cast<int>(std::ranges::count(history, productId, &PurchaseHistoryEntry::productId));
}

}  // namespace Game
