#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Fields.h"
#include "services/sdk/Adapter.h"

namespace SDK {

struct PellarinProduct {
  std::string productId;
  double price = 0;  // US dollars
};

struct PellarinPayment {
  PellarinProduct purchasedProduct;
  std::string transactionId;  // the same when the payment is told again
};

enum class PellarinPaymentErrorType {
  Unknown,
  ProductsFetchFailed,
  StartCheckoutFailed,
  NoEscrowCode,
  PendingCheckFailed,
  ConfirmPurchaseInvalidTransaction,
  ConfirmPurchaseBackendFailed
};
VES_ENUM(PellarinPaymentErrorType, Unknown, ProductsFetchFailed, StartCheckoutFailed, NoEscrowCode, PendingCheckFailed,
         ConfirmPurchaseInvalidTransaction, ConfirmPurchaseBackendFailed)

struct PellarinPaymentError {
  PellarinPaymentErrorType type{};
  std::string message, productId;
};

// Called on the main thread.
struct PellarinPaymentsListener {
  std::function<void(const std::vector<PellarinProduct>&)> productsFetched;
  std::function<void(const PellarinPayment&)> paymentPending;  // paid, and not yet confirmed by the game
  std::function<void(const PellarinPaymentError&)> failed;
};

// The publisher's web store: it sells on a page outside the game.
class PellarinPayments : public Adapter<PellarinPayments> {
 public:
  static PellarinPayments& Local();

  virtual void Initialize(PellarinPaymentsListener) = 0;
  virtual void FetchProducts() = 0;
  // The page says only that it was closed. Payments are told of at the next check, if not earlier.
  virtual void PurchaseWeb(std::string_view productId, std::function<void()> onPageClosed) = 0;
  virtual bool HasOpenOrder(std::string_view productId) = 0;  // that the player still has to pay
  virtual void CheckForPendingPurchases() = 0;
  virtual void ConfirmPurchase(const PellarinPayment&) = 0;  // the goods are safe: it is not told again
};

// What became of a page: paid, failed, or still open.
struct PellarinPendingIAPSimData {
  std::string productId;
  bool waiting = false, isSuccessful = false;
  std::string transactionId;
};
VES_FIELDS(PellarinPendingIAPSimData, productId, waiting, isSuccessful, transactionId)

// Sells the "_web" products of the settings StoreCatalogue, on a page whose buttons decide what becomes of the payment.
// The preferences remember it until the game has heard of it.
class PellarinPaymentSimulation final : public PellarinPayments {
 public:
  void Initialize(PellarinPaymentsListener newListener) override { listener = std::move(newListener); }
  void FetchProducts() override;
  void PurchaseWeb(std::string_view productId, std::function<void()> onPageClosed) override;
  bool HasOpenOrder(std::string_view productId) override;
  void CheckForPendingPurchases() override;
  void ConfirmPurchase(const PellarinPayment&) override;

  static std::vector<PellarinPendingIAPSimData> GetPendingIAPList();
  static void SetPendingIAPList(std::vector<PellarinPendingIAPSimData>);
  static void AddPendingIAP(PellarinPendingIAPSimData);                   // gets an id if it has none
  static void Decide(std::string_view transactionId, bool isSuccessful);  // of one that waits

 private:
  PellarinPaymentsListener listener;
};

}  // namespace SDK
