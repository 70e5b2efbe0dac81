/*
 * Keeps two lists of UnclaimedIAP as JSON text: purchases to be collected later in PurchaseData,
 * and the origins of purchases under way in Preferences. Both go through the same read and write
 * helpers. A change reads the whole list, alters it and writes it back, so no copy stays in memory
 * between calls.
 */
#include "Game-Meta/Shop/Purchases.h"

#include <algorithm>

#include "Game-Meta/Shop/PurchaseData.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

namespace {

// Gives the JSON an object as its root: the text reads {"list":[...]}.
struct StoredList {
  std::vector<UnclaimedIAP> list;
};
VES_FIELDS(StoredList, list)

std::vector<UnclaimedIAP> read(const std::string& text, std::string_view origin) {
  StoredList stored;
  try {
    // An empty text means that nothing was stored yet: it gives an empty list without asking the
    // parser.
    if (!text.empty()) ReadJson(text, stored, Dialect::Engine, Fill::Fresh, origin);
  } catch (const JsonError& fault) {
    // A fault in the text ends here, in the log; callers get a list in any case.
    Log::Error("{}", fault.what());
  }
  return std::move(stored.list);
}

std::string write(std::vector<UnclaimedIAP> list) {
  return WriteJson(StoredList{std::move(list)}, Dialect::Engine);
}

}  // namespace

namespace UnclaimedIAPList {

std::vector<UnclaimedIAP> GetUnclaimedIAPList() {
  return read(PurchaseData::Get().unclaimedIAPJson, "unclaimedIAPJson");
}

void SetUnclaimedIAPList(std::vector<UnclaimedIAP> list) {
  PurchaseData::Get().unclaimedIAPJson = write(std::move(list));
}

void AddUnclaimedIAP(UnclaimedIAP item) {
  SDK::AnalyticsUtils::HasUnclaimedIAPPurchase(-1);
  auto list = GetUnclaimedIAPList();
  list.push_back(std::move(item));
  SetUnclaimedIAPList(std::move(list));
}

bool HasUnclaimedIAPPurchase() {
  return !GetUnclaimedIAPList().empty();
}

void Clear() {
  SetUnclaimedIAPList({});
}

}  // namespace UnclaimedIAPList

namespace IAPSourceUtils {

namespace {

constexpr auto kPreference = "IAPSourceList";

std::vector<UnclaimedIAP> readSources() {
  return read(Preferences::GetText(kPreference), kPreference);
}

}  // namespace

void AddIAPSource(std::string_view productId, std::string_view source) {
  constexpr std::size_t kMost = 20;
  auto list = readSources();
  list.push_back({std::string(productId), std::string(source)});
  // New entries are appended, so the oldest are at the front: of 21 entries the first one goes.
  if (list.size() > kMost) list.erase(list.begin(), list.end() - kMost);
  Preferences::SetText(kPreference, write(std::move(list)));
}

std::optional<std::string> GetIAPSourceAndRemove(std::string_view productId) {
  auto list = readSources();
  // The search runs from the front, where the oldest entry is.
  const auto oldest = std::ranges::find(list, productId, &UnclaimedIAP::productId);
  if (oldest == list.end()) return std::nullopt;
  // Taken out before the erase, after which the iterator is no longer valid.
  std::string source = std::move(oldest->source);
  list.erase(oldest);
  Preferences::SetText(kPreference, write(std::move(list)));
  return source;
}

}  // namespace IAPSourceUtils

}  // namespace Game
