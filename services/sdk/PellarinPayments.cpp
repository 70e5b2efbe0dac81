/*
 * Plays a web store whose orders live as JSON in the preferences. PurchaseWeb opens a page, its
 * buttons add an order that is paid, failed or waiting, and closing it runs
 * CheckForPendingPurchases, which tells the listener. A paid order stays in the list until
 * ConfirmPurchase removes it, so each check tells of it again. Initialize has to come first, since
 * calling an empty function of the listener throws.
 */
#include "services/sdk/PellarinPayments.h"

#include <algorithm>

#include "engine/FrameLoop.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/ProcessState.h"
#include "engine/System.h"
#include "services/Settings.h"
#include "services/sdk/OutsidePage.h"
#include "services/sdk/Store.h"

namespace SDK {

using namespace Vesko;

namespace {

constexpr auto kPreference = "PellarinPendingIAPList";

struct StoredList {
  std::vector<PellarinPendingIAPSimData> list;
};
VES_FIELDS(StoredList, list)

const StoreProduct* find(std::string_view productId) {
  const auto& products = GlobalSettings<StoreCatalogue>::Instance().products;
  const auto found = std::ranges::find(products, productId, &StoreProduct::id);
  // The pointer leads into the catalogue's own vector and holds only while that is not changed.
  return found == products.end() ? nullptr : &*found;
}

}  // namespace

PellarinPayments& PellarinPayments::Local() {
  static ProcessState<PellarinPaymentSimulation> local;
  return *local;
}

void PellarinPaymentSimulation::FetchProducts() {
  std::vector<PellarinProduct> products;
  for (const StoreProduct& one : GlobalSettings<StoreCatalogue>::Instance().products)
    if (one.id.ends_with("_web")) products.push_back({one.id, one.price});
  // Posted, so the listener is not called from inside FetchProducts; the list is copied into the
  // call.
  Post([this, products] { listener.productsFetched(products); });
}

void PellarinPaymentSimulation::PurchaseWeb(std::string_view productId, std::function<void()> onPageClosed) {
  // The calls below run after this method has returned, when the view may no longer be valid.
  const std::string id(productId);
  const StoreProduct* const product = find(id);
  // No page opens for an unknown product, so onPageClosed is not called either; the listener hears
  // of the failure instead.
  if (!product)
    return Post([this, id] {
      listener.failed({PellarinPaymentErrorType::StartCheckoutFailed, "the web store does not list it", id});
    });
  const auto close = [this, onPageClosed = std::move(onPageClosed)] {
    onPageClosed();
    CheckForPendingPurchases();
  };
  // Makes the answer for one button. The order is stored before close runs, so the check inside
  // close already finds it.
  const auto end = [id, close](bool waiting, bool isSuccessful) {
    return [=] {
      AddPendingIAP({id, waiting, isSuccessful});
      close();
    };
  };
  // The buttons in order: paid, failed, still to be paid, and closed without any order.
  OutsidePage::Open("PellarinPaymentWindowEditor", {end(false, true), end(false, false), end(true, false), close},
                    {{"product", product->title}, {"price", product->localizedPrice}});
}

bool PellarinPaymentSimulation::HasOpenOrder(std::string_view productId) {
  // A paid order that awaits its confirmation does not count as open.
  return std::ranges::any_of(GetPendingIAPList(),
                             [&](const auto& one) { return one.waiting && one.productId == productId; });
}

void PellarinPaymentSimulation::CheckForPendingPurchases() {
  // The loop runs over a copy of the stored list, so ConfirmPurchase may rewrite the preferences
  // in the middle of it.
  for (const PellarinPendingIAPSimData& one : GetPendingIAPList()) {
    if (one.waiting) continue;
    // A product that has left the catalogue is still reported, with the price 0.
    const PellarinPayment payment{{one.productId, find(one.productId) ? find(one.productId)->price : 0},
                                  one.transactionId};
    if (one.isSuccessful) {
      listener.paymentPending(payment);
    } else {
      // Removed before the listener hears of it, so a failure is told once, unlike a payment.
      ConfirmPurchase(payment);
      listener.failed({PellarinPaymentErrorType::Unknown, "Simulated failure", one.productId});
    }
  }
}

void PellarinPaymentSimulation::ConfirmPurchase(const PellarinPayment& payment) {
  auto list = GetPendingIAPList();
  // An id that is not in the list changes nothing, so confirming twice does no harm.
  std::erase_if(list, [&](const auto& one) { return one.transactionId == payment.transactionId; });
  SetPendingIAPList(std::move(list));
}

std::vector<PellarinPendingIAPSimData> PellarinPaymentSimulation::GetPendingIAPList() {
  StoredList stored;
  try {
    const std::string text = Preferences::GetText(kPreference);
    if (!text.empty()) ReadJson(text, stored, Dialect::Engine, Fill::Fresh, kPreference);
  } catch (const JsonError& fault) {
    Log::Error("[PellarinPaymentSimulation] {}", fault.what());
  }
  // A member is not moved by a plain return; without std::move the list would be copied.
  return std::move(stored.list);
}

void PellarinPaymentSimulation::SetPendingIAPList(std::vector<PellarinPendingIAPSimData> list) {
  Preferences::SetText(kPreference, WriteJson(StoredList{std::move(list)}, Dialect::Engine));
}

void PellarinPaymentSimulation::AddPendingIAP(PellarinPendingIAPSimData one) {
  // The id is drawn once and stored with the order, so each later report of the payment carries
  // the same one.
  if (one.transactionId.empty()) one.transactionId = System::DrawId();
  auto list = GetPendingIAPList();
  list.push_back(std::move(one));
  SetPendingIAPList(std::move(list));
  Preferences::Flush();  // paid is paid, whatever happens to the game now
}

void PellarinPaymentSimulation::Decide(std::string_view transactionId, bool isSuccessful) {
  auto list = GetPendingIAPList();
  // An order already decided keeps its result. The listener learns of the change at the next
  // CheckForPendingPurchases.
  for (auto& one : list)
    if (one.transactionId == transactionId && one.waiting) one.waiting = false, one.isSuccessful = isSuccessful;
  SetPendingIAPList(std::move(list));
}

}  // namespace SDK
