#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Fields.h"

namespace Game {

// A purchase that was paid, with the place in the game where it began.
struct UnclaimedIAP {
  std::string productId;
  std::string source = "unknown";
};
VES_FIELDS(UnclaimedIAP, productId, source)

// Paid while nobody waited for it, say after a restart: the player collects these later. They lie in PurchaseData; who
// changes them saves it.
namespace UnclaimedIAPList {

std::vector<UnclaimedIAP> GetUnclaimedIAPList();  // oldest first
void SetUnclaimedIAPList(std::vector<UnclaimedIAP>);
void AddUnclaimedIAP(UnclaimedIAP);
bool HasUnclaimedIAPPurchase();
void Clear();

}  // namespace UnclaimedIAPList

// Where the purchases that are under way began, also after a restart. Only the newest 20 are remembered.
namespace IAPSourceUtils {

void AddIAPSource(std::string_view productId, std::string_view source);
std::optional<std::string> GetIAPSourceAndRemove(std::string_view productId);  // that of the oldest one

}  // namespace IAPSourceUtils

}  // namespace Game
