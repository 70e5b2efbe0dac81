/*
 * Sells products through a payment page on the web. Start registers the callbacks and fetches the
 * product list until an answer arrives; before that, purchases are turned away and checks do
 * nothing. BuyProduct opens an entry at the desk and then the page, and after the page closes
 * awaitPayment checks for the payment twice before giving up. Payments and failures come back
 * through processPurchase and purchaseFailed, which settle them at the desk.
 */
#include "app/PellarinIAPService.h"

#include <algorithm>
#include <utility>

#include "Game-Meta/Shop/WebStoreSettings.h"
#include "engine/FrameLoop.h"
#include "engine/Log.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

// A step of both drivers.
void CheckPendingIAP(Ecs::SystemManager&) {
  if (auto* webStore = SDK::PellarinIAPService::Instance()) webStore->CheckPendingIAP();
}

void WebStoreSettings::Check() const {
  // This covers the wait after the page closes, which awaitPayment splits in two.
  RefuseNegativeNumbers(*this);
}

}  // namespace Game

namespace SDK {

VES_BEHAVIOURS(PellarinIAPService)

void PellarinIAPService::Start() {
  PellarinPayments::Instance().Initialize({WhileAlive(*this, &PellarinIAPService::productsFetched),
                                           WhileAlive(*this, &PellarinIAPService::processPurchase),
                                           WhileAlive(*this, &PellarinIAPService::purchaseFailed)});
  StartRoutine(fetchProducts());
}

Routine PellarinIAPService::fetchProducts() {
  constexpr float kUntilAskedAgain = 5;
  // Asks every 5 seconds until productsFetched sets the flag, so a failed fetch needs no handling
  // of its own.
  while (!isInitialized) {
    PellarinPayments::Instance().FetchProducts();
    co_await WaitSeconds(kUntilAskedAgain);
  }
}

void PellarinIAPService::productsFetched(const std::vector<PellarinProduct>& fetched) {
  // Repeated requests can bring more than one answer, and only the first counts. Since products is
  // not replaced afterwards, pointers from GetProduct stay valid.
  if (std::exchange(isInitialized, true)) return;
  products = fetched;
  for (const PellarinProduct& one : products)
    Log::Info("[PellarinIAPService] Product: {0}, Price: {1}", one.productId, one.price);
  CheckPendingIAP();  // the first scene has asked too early
}

void PellarinIAPService::BuyProduct(std::string_view productId, std::string_view source, Buyer buyer) {
  Log::Info("[PellarinIAPService] Trying to buy product {}", productId);
  // One purchase at a time. The buyer is turned away rather than dropped, so the refusal is
  // reported to him.
  if (!isInitialized || desk.IsBusy()) {
    Log::Error("[PellarinIAPService] BuyProduct failed: {}",
               isInitialized ? "Another purchase is being processed." : "Pellarin IAP Service not initialized yet.");
    return PurchaseDesk::TurnAway(buyer);
  }
  // The number ties the later GiveUp to this purchase. The callback keeps its own copy of the
  // product id, because the view may no longer be valid when the page closes.
  const int purchase = desk.Begin(productId, source, std::move(buyer));
  PellarinPayments::Instance().PurchaseWeb(productId, [self = Ref(this), purchase, id = std::string(productId)] {
    if (self) self->StartRoutine(self->awaitPayment(purchase, id));
  });
}

// The page does not say whether the player has paid.
Routine PellarinIAPService::awaitPayment(int purchase, std::string productId) {
  Log::Info("[PellarinIAPShop] Webview closed.");
  const int seconds = GlobalSettings<Game::WebStoreSettings>::Instance().waitDurationAfterCloseWebView;
  for (int check = 0; check < 2; ++check) {
    // Half the wait before each check: a setting of 5 seconds checks after 2.5 and again after 5.
    co_await WaitSeconds(static_cast<float>(seconds) * 0.5f);
    CheckPendingIAP();
  }
  // Leaves one more frame for the outcome of the last check to reach the desk before the purchase
  // is given up.
  co_await Frame();
  desk.GiveUp(purchase, PellarinPayments::Instance().HasOpenOrder(productId));
}

// Calls before the products have arrived are dropped, which productsFetched makes up for with a
// check of its own.
void PellarinIAPService::CheckPendingIAP() {
  if (isInitialized) PellarinPayments::Instance().CheckForPendingPurchases();
}

void PellarinIAPService::processPurchase(const PellarinPayment& payment) {
  Log::Info("[PellarinIAPService] ProcessPurchase: {}", payment.purchasedProduct.productId);
  // Confirmed only once the desk has accepted the handover; otherwise the payment stays
  // unconfirmed.
  if (desk.HandOver(payment.purchasedProduct.productId, payment.transactionId))
    PellarinPayments::Instance().ConfirmPurchase(payment);
}

void PellarinIAPService::purchaseFailed(const PellarinPaymentError& error) {
  Log::Info("[PellarinIAPService] OnPurchaseFailed: {0}, Type: {1}, Message: {2}", error.productId, NameOf(error.type),
            error.message);
  using enum PellarinPaymentErrorType;
  // The others come from fetching, checking and confirming, and don't say that the buyer has not paid.
  if (error.type != Unknown && error.type != StartCheckoutFailed && error.type != NoEscrowCode) return;
  // It may be of an older order. If the buyer has paid for his, the same check says so: he is told that first.
  Post([self = Ref(this), error] {
    // This runs later, when the service may be gone; hence the Ref and the copied error.
    if (self) self->desk.Fail(error.productId, NameOf(error.type));
  });
}

// Null for an unknown id. The pointer leads into products, so the caller must not keep it beyond
// the service.
const PellarinProduct* PellarinIAPService::GetProduct(std::string_view productId) const {
  const auto found = std::ranges::find(products, productId, &PellarinProduct::productId);
  return found == products.end() ? nullptr : &*found;
}

// Empty means the prices are not known yet, which differs from a product missing in the fetched
// list.
std::string PellarinIAPService::GetProductPrice(std::string_view productId) const {
  if (!isInitialized) return "";
  const PellarinProduct* product = GetProduct(productId);
  return product ? fmt::format("USD {0}", product->price) : "Product not found";
}

}  // namespace SDK
