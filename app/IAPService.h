#pragma once
#include <string>
#include <string_view>

#include "app/PurchaseDesk.h"
#include "services/ServiceProvider.h"
#include "services/sdk/Store.h"

namespace SDK {

// Sells the products of the app store.
class IAPService : public Vesko::Service<IAPService> {
 public:
  bool IsInitialized() const { return isInitialized; }
  bool ProcessingPurchase() const { return desk.IsBusy(); }

  // The buyer hears of success or failure; of the latter at once when the purchase cannot start.
  void BuyProduct(std::string_view productId, std::string_view source, Buyer);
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
  void purchaseFailed(const std::string& productId, PurchaseFailureReason, const std::string& message);
  std::string priceOf(std::string_view productId, std::string (*write)(const StoreProduct&)) const;

  bool isInitialized = false, initializationFailed = false;
  Failure failure;
  PurchaseDesk desk;
};
VES_FIELDS(IAPService)

}  // namespace SDK
