#pragma once
#include "app/PurchaseDesk.h"
#include "services/ServiceProvider.h"
#include "services/sdk/PellarinPayments.h"

namespace SDK {

// Sells the products of the web store, whose names end with "_web".
class PellarinIAPService : public Vesko::Service<PellarinIAPService> {
 public:
  bool IsInitialized() const { return isInitialized; }  // the products are known
  bool ProcessingPurchase() const { return desk.IsBusy(); }

  // The buyer hears of success or failure; of the latter at once when the purchase cannot start. When he closes the
  // page without paying, he only loses his ticket, or hears that his order is open.
  void BuyProduct(std::string_view productId, std::string_view source, Buyer);
  void CheckPendingIAP();  // what was paid and not yet handed over

  std::string GetProductPrice(std::string_view productId) const;  // "USD 1.99"
  const PellarinProduct* GetProduct(std::string_view productId) const;

  void Start() override;

 private:
  Vesko::Routine fetchProducts();
  void productsFetched(const std::vector<PellarinProduct>&);
  void processPurchase(const PellarinPayment&);
  void purchaseFailed(const PellarinPaymentError&);
  Vesko::Routine awaitPayment(int purchase, std::string productId);

  bool isInitialized = false;
  std::vector<PellarinProduct> products;
  PurchaseDesk desk;
};
VES_FIELDS(PellarinIAPService)

}  // namespace SDK
