#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Fields.h"
#include "services/sdk/Adapter.h"
#include "services/sdk/CallList.h"

namespace SDK {

struct StoreProduct {
  std::string id, title;
  std::string localizedPrice;  // "$1.99"
  std::string currency;        // "USD"
  double price = 0;
};
VES_FIELDS(StoreProduct, id, title, localizedPrice, currency, price)

struct StorePurchase {
  StoreProduct product;
  std::string transactionId;  // the same when the store reports it again
  std::string receipt;        // as good as money: it goes into no log and no file
};

enum class InitializationFailureReason { PurchasingUnavailable, NoProductsAvailable, AppNotKnown };
VES_ENUM(InitializationFailureReason, PurchasingUnavailable, NoProductsAvailable, AppNotKnown)

enum class PurchaseFailureReason {
  PurchasingUnavailable,
  ExistingPurchasePending,
  ProductUnavailable,
  SignatureInvalid,
  UserCancelled,
  PaymentDeclined,
  DuplicateTransaction,
  Unknown
};
VES_ENUM(PurchaseFailureReason, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable, SignatureInvalid,
         UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown)

// Called on the main thread.
struct StoreListener {
  std::function<void()> initialized;
  std::function<void(InitializationFailureReason)> initializeFailed;
  std::function<void(InitializationFailureReason, const std::string& message)> initializeFailedWithMessage;
  // True when the goods are safe with the player. Else the store reports the purchase again at the next start.
  std::function<bool(const StorePurchase&)> purchased;
  std::function<void(const std::string& productId, PurchaseFailureReason, const std::string& message)> purchaseFailed;
};

class Store : public Adapter<Store> {
 public:
  static Store& Local();

  // The engine's online services, which the store needs first. The answer is the fault, or empty.
  virtual void InitializeServices(std::string_view environment, std::function<void(const std::string&)> onAnswer) = 0;
  virtual void AddConsumable(std::string_view productId) = 0;
  virtual void Start(StoreListener) = 0;
  virtual const StoreProduct* Product(std::string_view id) const = 0;  // nullptr when the store does not list it
  virtual void Buy(std::string_view productId) = 0;
  virtual void RestoreTransactions(std::function<void(bool success, const std::string& error)> onAnswer) = 0;
};

struct StoreCatalogue {
  std::vector<StoreProduct> products;
};
VES_FIELDS(StoreCatalogue, products)

// Sells what the settings StoreCatalogue list, on a page with buttons for buying, cancelling and a payment that fails.
// What was paid lies in store.json until the game has it.
class LocalStore final : public Store {
 public:
  void InitializeServices(std::string_view environment, std::function<void(const std::string&)> onAnswer) override;
  void AddConsumable(std::string_view productId) override;
  void Start(StoreListener) override;
  const StoreProduct* Product(std::string_view id) const override;
  void Buy(std::string_view productId) override;
  void RestoreTransactions(std::function<void(bool success, const std::string& error)> onAnswer) override;

  std::string servicesFault;
  CallList calls;

 private:
  void pay(const std::string& productId);
  void deliver();

  StoreListener listener;
  std::vector<StoreProduct> products;
};

}  // namespace SDK
