/*
 * Connects the game's shop with the app store. Start brings up the store's services, openStore
 * then registers the products and starts the store, and its answers come back through the five
 * callbacks given there. PurchaseDesk keeps the buyer of the purchase under way: BuyProduct begins
 * it, and processPurchase or purchaseFailed ends it. Until the store has reported success,
 * purchases are turned away and prices are empty.
 */
#include "app/IAPService.h"

#include <utility>

#include "Game-Meta/Shop/ProductIds.h"
#include "Game-Meta/Shop/ShopSettings.h"
#include "engine/Log.h"
#include "engine/System.h"
#include "services/AnalyticsUtils.h"
#include "services/Settings.h"

using namespace Vesko;

namespace SDK {

VES_BEHAVIOURS(IAPService)

void IAPService::Start() {
  Store::Instance().InitializeServices("production", WhileAlive(*this, &IAPService::openStore));
}

void IAPService::openStore(const std::string& fault) {
  if (!fault.empty()) {
    Log::Error("[IAPService] Tessel Services initialization failed! Error: {}", fault);
    // The store is not started, so isInitialized stays false and later buyers are turned away.
    initializationFailed = true;
    failure.message = fault;
    return;
  }
  Store& store = Store::Instance();
  for (const std::string& id : GlobalSettings<Game::ShopSettings>::Instance().productIds) {
    // Products of the web store are not registered with the app store.
    if (Game::ProductIdC::IsWebStoreProduct(id)) continue;
    Log::Info("[IAPService] Adding consumable product: {0},{0},{0}", id);
    store.AddConsumable(id);
  }
  // Comes after the loop, so that the store knows the products when it starts.
  store.Start({WhileAlive(*this, &IAPService::initialized), WhileAlive(*this, &IAPService::initializeFailed),
               WhileAlive(*this, &IAPService::initializeFailedWithMessage),
               WhileAlive(*this, &IAPService::processPurchase), WhileAlive(*this, &IAPService::purchaseFailed)});
}

void IAPService::initialized() {
  Log::Info("[IAPService] Initialized");
  isInitialized = true;
  // A success after a failure makes GetFailReason return null again, though the old text stays in
  // the field.
  initializationFailed = false;
}

void IAPService::initializeFailed(InitializationFailureReason reason) {
  initializationFailed = true;
  failure.reason = reason;
  Log::Error("[IAPService] OnInitializeFailed: {0}", NameOf(reason));
}

void IAPService::initializeFailedWithMessage(InitializationFailureReason reason, const std::string& message) {
  initializationFailed = true;
  // Kept apart from the reason of the other callback, so neither overwrites what the other has
  // told.
  failure.reasonWithMessage = reason;
  failure.message = message;
  Log::Error("[IAPService] OnInitializeFailed: {0}, {1}", NameOf(reason), message);
}

void IAPService::BuyProduct(std::string_view productId, std::string_view source, Buyer buyer) {
  Log::Info("[IAPService] Trying to buy product {}", productId);
  if (!isInitialized || desk.IsBusy()) {
    Log::Error("{}", isInitialized ? "[IAPService] Another purchase is being processed"
                                   : "[IAPService] IAPService not initialized");
    // Answers the new buyer alone; a purchase already under way keeps its own.
    return PurchaseDesk::TurnAway(buyer);
  }
  // The desk must know the buyer before the store is asked, as the answer may come from within
  // Buy.
  desk.Begin(productId, source, std::move(buyer));
  Store::Instance().Buy(productId);
}

bool IAPService::processPurchase(const StorePurchase& purchase) {
  Log::Info("[IAPService] ProcessPurchase: {}", purchase.product.id);
  // The result is the store's answer: true means the game has the purchase, false that the store
  // must keep it and report it again. Validation is passed along as a function, so the desk
  // decides whether and when it runs.
  return desk.HandOver(purchase.product.id, purchase.transactionId,
                       [&] { AnalyticsUtils::IAPValidateAndSendAttributionEvent(purchase); });
}

void IAPService::purchaseFailed(const std::string& productId, PurchaseFailureReason reason,
                                const std::string& message) {
  Log::Info("[IAPService] OnPurchaseFailed: {0}, Reason: {1}, Message: {2}", productId, NameOf(reason), message);
  desk.Fail(productId, NameOf(reason));
}

void IAPService::RestorePurchases() {
  if (!isInitialized) return;
  Log::Info("[IAPService] Restore Purchase");
  if (System::DeviceInfo().platform != "iOS") return;  // other stores report by themselves what is still open
  // Uses nothing of this service, so the answer may come at any time.
  Store::Instance().RestoreTransactions([](bool success, const std::string& error) {
    if (success)
      Log::Info("[IAPService] Restore Purchase Succeed");
    else
      Log::Info("[IAPService] Restore Purchase Failed: {}", error);
  });
}

const StoreProduct* IAPService::GetProduct(std::string_view productId) const {
  // The product belongs to the store, and null means unknown or not yet open.
  return isInitialized ? Store::Instance().Product(productId) : nullptr;
}

// Empty before the store is open, a fixed text for an unknown product. The writer is a plain
// function pointer, so the lambdas passed here cannot capture.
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
