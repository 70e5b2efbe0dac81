#include "app/IAPService.h"

#include <algorithm>
#include <utility>

#include "Game-Meta/Shop/ProductIds.h"
#include "app/PlayerData.h"
#include "engine/Log.h"
#include "engine/System.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace SDK {

VES_BEHAVIOURS(IAPService)

namespace {

int levelNo() {
  return Game::ProgressData::Get().lastUnlockedLevel;
}

// The next purchase may begin after this one, also when the buyer's callback throws.
struct EndOfPurchase {
  bool& isProcessing;
  ~EndOfPurchase() { isProcessing = false; }
};

}  // namespace

void IAPService::Start() {
  Store::Instance().InitializeServices("production", WhileAlive(*this, &IAPService::openStore));
}

void IAPService::openStore(const std::string& fault) {
  if (!fault.empty()) {
    Log::Error("[IAPService] Tessel Services initialization failed! Error: {}", fault);
    return;
  }
  Store& store = Store::Instance();
  for (const std::string_view id : Game::ProductIdC::kAll) {
    if (id == Game::ProductIdC::NONE || Game::ProductIdC::IsWebStoreProduct(id)) continue;
    Log::Info("[IAPService] Adding consumable product: {0},{0},{0}", id);
    store.AddConsumable(id);
  }
  store.Start({WhileAlive(*this, &IAPService::initialized), WhileAlive(*this, &IAPService::initializeFailed),
               WhileAlive(*this, &IAPService::initializeFailedWithMessage),
               WhileAlive(*this, &IAPService::processPurchase), WhileAlive(*this, &IAPService::purchaseFailed)});
}

void IAPService::initialized() {
  Log::Info("[IAPService] Initialized");
  isInitialized = true;
  initializationFailed = false;
}

void IAPService::initializeFailed(InitializationFailureReason reason) {
  initializationFailed = true;
  failure.reason = reason;
  Log::Error("[IAPService] OnInitializeFailed: {0}", NameOf(reason));
}

void IAPService::initializeFailedWithMessage(InitializationFailureReason reason, const std::string& message) {
  initializationFailed = true;
  failure.reasonWithMessage = reason;
  failure.message = message;
  Log::Error("[IAPService] OnInitializeFailed: {0}, {1}", NameOf(reason), message);
}

void IAPService::BuyProduct(std::string_view productId, std::string_view source, SuccessCallback onSuccess,
                            FailCallback onFail) {
  Log::Info("[IAPService] Trying to buy product {}", productId);
  if (!isInitialized || isProcessing) {
    Log::Error("{}", isInitialized ? "[IAPService] Another purchase is being processed"
                                   : "[IAPService] IAPService not initialized");
    if (onFail) onFail();
    return;
  }
  Game::IAPSourceUtils::AddIAPSource(productId, source);
  isProcessing = true;
  onPurchaseSuccess = std::move(onSuccess);
  onPurchaseFail = std::move(onFail);
  Store::Instance().Buy(productId);
}

bool IAPService::processPurchase(const StorePurchase& purchase) {
  Game::PurchaseData& data = Game::PurchaseData::Get();
  // The store did not hear the answer, or there was none, as the disk refused the save: then it is due now.
  if (data.IsHandled(purchase.transactionId)) return Game::PlayerData::SaveImmediately();

  const std::string& productId = purchase.product.id;
  Log::Info("[IAPService] ProcessPurchase: {}", productId);
  Game::UnclaimedIAP bought{productId};
  if (auto source = Game::IAPSourceUtils::GetIAPSourceAndRemove(productId)) bought.source = std::move(*source);

  data.AddHandled(purchase.transactionId);  // first: whatever saves from here on writes it with the goods
  if (isProcessing)
    handOver(bought);
  else
    Game::UnclaimedIAPList::AddUnclaimedIAP(bought);
  AnalyticsUtils::IAPItemPurchased(levelNo(), productId);
  AnalyticsUtils::IAPValidateAndSendAttributionEvent(purchase);
  data.AddHistoryEntry(productId);
  return Game::PlayerData::SaveImmediately();  // or the store reports it again at the next start
}

void IAPService::handOver(const Game::UnclaimedIAP& bought) {
  const EndOfPurchase end{isProcessing};
  onPurchaseFail = {};
  const auto tell = std::exchange(onPurchaseSuccess, {});
  if (!tell) return;
  Game::PlayerData& player = Game::PlayerData::Get();
  const Game::PlayerData before = player;
  try {
    tell(bought);
  } catch (const std::exception& fault) {
    Log::Exception(fault, "the buyer of " + bought.productId);
    player = before;  // half of the goods may be there: the player collects them whole
    Game::UnclaimedIAPList::AddUnclaimedIAP(bought);
  }
}

void IAPService::purchaseFailed(const std::string& productId, PurchaseFailureReason reason,
                                const std::string& message) {
  Log::Info("[IAPService] OnPurchaseFailed: {0}, Reason: {1}, Message: {2}", productId, NameOf(reason), message);
  AnalyticsUtils::IAPItemPurchasedFailed(levelNo(), productId, NameOf(reason));
  Game::IAPSourceUtils::GetIAPSourceAndRemove(productId);
  const EndOfPurchase end{isProcessing};
  onPurchaseSuccess = {};
  if (const auto tell = std::exchange(onPurchaseFail, {})) tell();
}

void IAPService::RestorePurchases() {
  if (!isInitialized) return;
  Log::Info("[IAPService] Restore Purchase");
  if (System::DeviceInfo().platform != "iOS") return;  // other stores report by themselves what is still open
  Store::Instance().RestoreTransactions([](bool success, const std::string& error) {
    if (success)
      Log::Info("[IAPService] Restore Purchase Succeed");
    else
      Log::Info("[IAPService] Restore Purchase Failed: {}", error);
  });
}

const StoreProduct* IAPService::GetProduct(std::string_view productId) const {
  return isInitialized ? Store::Instance().Product(productId) : nullptr;
}

std::string IAPService::priceOf(std::string_view productId, std::string (*write)(const StoreProduct&)) const {
  if (!isInitialized) return "";
  const StoreProduct* product = GetProduct(productId);
  return product ? write(*product) : "Product not found";
}

std::string IAPService::GetProductPrice(std::string_view productId) const {
  return priceOf(productId,
                 [](const StoreProduct& product) { return fmt::format("{0} {1}", product.currency, product.price); });
}

std::string IAPService::GetProductPriceWithSymbol(std::string_view productId) const {
  return priceOf(productId, [](const StoreProduct& product) { return product.localizedPrice; });
}

}  // namespace SDK
