#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "Game-Meta/Shop/Purchases.h"
#include "services/ServiceProvider.h"
#include "services/sdk/Store.h"

namespace SDK {

// Sells the products of the app store, one purchase at a time. What was paid is never lost: without a buyer who waits
// for it, it lies in the list of unclaimed purchases.
class IAPService : public Vesko::Service<IAPService> {
 public:
  using SuccessCallback = std::function<void(const Game::UnclaimedIAP&)>;
  using FailCallback = std::function<void()>;

  bool IsInitialized() const { return isInitialized; }
  bool ProcessingPurchase() const { return isProcessing; }

  // Exactly one of the callbacks is called, the second one at once when the purchase cannot start.
  void BuyProduct(std::string_view productId, std::string_view source, SuccessCallback, FailCallback);
  void RestorePurchases();

  std::string GetProductPrice(std::string_view productId) const;            // "USD 1.99"
  std::string GetProductPriceWithSymbol(std::string_view productId) const;  // as the store writes it
  const StoreProduct* GetProduct(std::string_view productId) const;

  struct Failure {
    InitializationFailureReason reason{}, reasonWithMessage{};
    std::string message;
  };
  const Failure* GetFailReason() const { return initializationFailed ? &failure : nullptr; }

  void Start() override;

 private:
  void openStore(const std::string& fault);
  void initialized();
  void initializeFailed(InitializationFailureReason);
  void initializeFailedWithMessage(InitializationFailureReason, const std::string& message);
  bool processPurchase(const StorePurchase&);
  void handOver(const Game::UnclaimedIAP&);  // to the buyer who waits
  void purchaseFailed(const std::string& productId, PurchaseFailureReason, const std::string& message);
  std::string priceOf(std::string_view productId, std::string (*write)(const StoreProduct&)) const;

  bool isInitialized = false, isProcessing = false, initializationFailed = false;
  Failure failure;
  SuccessCallback onPurchaseSuccess;
  FailCallback onPurchaseFail;
};
VES_FIELDS(IAPService)

}  // namespace SDK
