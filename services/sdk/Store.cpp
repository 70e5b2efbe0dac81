/*
 * Plays a whole store on this machine: products come from the settings, the payment is a choice on
 * a page, and paid purchases are kept in a file until the game accepts them. AddConsumable has to
 * fill the list before the posted part of Start runs, or initialization fails. A purchase goes
 * from Buy through the page to pay, which writes it down, and then to deliver, which offers it to
 * the listener. Start calls deliver too, so what was left over from an earlier run is offered
 * again.
 */
#include "services/sdk/Store.h"

#include <algorithm>

#include "engine/Files.h"
#include "engine/FrameLoop.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "engine/System.h"
#include "services/Settings.h"
#include "services/sdk/OutsidePage.h"

namespace SDK {

using namespace Vesko;

namespace {

Files::Path paidFile() {
  return Files::PersistentFolder() / "store.json";
}

struct Paid {
  std::string transactionId, productId;
};
VES_FIELDS(Paid, transactionId, productId)

std::vector<Paid> readPaid() {
  std::vector<Paid> paid;
  try {
    // Without a file the list stays empty, as for a new player.
    if (const auto text = Files::Read(paidFile())) ReadJson(*text, paid, Dialect::Document, Fill::Fresh, "store.json");
  } catch (const JsonError& fault) {
    Log::Error("[LocalStore] {}", fault.what());
  }
  return paid;
}

bool writePaid(const std::vector<Paid>& paid) {
  return Files::WriteWhole(paidFile(), WriteJson(paid, Dialect::Document));
}

}  // namespace

Store& Store::Local() {
  static Vesko::ProcessState<LocalStore> local;
  return *local;
}

void LocalStore::InitializeServices(std::string_view environment, std::function<void(const std::string&)> onAnswer) {
  calls.Add(fmt::format("services {}", environment));
  // The fault is copied now, so a later change of servicesFault does not alter this answer.
  Post([fault = servicesFault, onAnswer = std::move(onAnswer)] { onAnswer(fault); });
}

void LocalStore::AddConsumable(std::string_view productId) {
  calls.Add(fmt::format("consumable {}", productId));
  const auto& catalogue = GlobalSettings<StoreCatalogue>::Instance().products;
  const auto listed = std::ranges::find(catalogue, productId, &StoreProduct::id);
  // An id missing from the catalogue is passed over, and one added twice is listed once.
  if (listed != catalogue.end() && !Product(productId)) products.push_back(*listed);
}

void LocalStore::Start(StoreListener newListener) {
  listener = std::move(newListener);
  // The list is looked at when this runs, so products added right after Start still count.
  Post([this] {
    if (products.empty()) {
      listener.initializeFailed(InitializationFailureReason::NoProductsAvailable);
      listener.initializeFailedWithMessage(InitializationFailureReason::NoProductsAvailable, "nothing is sold here");
    } else {
      listener.initialized();
      deliver();
    }
  });
}

// The pointer leads into products, so it holds only until AddConsumable adds another.
const StoreProduct* LocalStore::Product(std::string_view id) const {
  const auto found = std::ranges::find(products, id, &StoreProduct::id);
  return found == products.end() ? nullptr : &*found;
}

void LocalStore::Buy(std::string_view productId) {
  calls.Add(fmt::format("buy {}", productId));
  // The page's buttons are pressed after this call, when the caller's view may be gone, so they
  // keep a copy.
  const std::string id(productId);
  const auto fail = [this, id](PurchaseFailureReason reason, const char* message) {
    return [=, this] { listener.purchaseFailed(id, reason, message); };
  };
  const StoreProduct* product = Product(id);
  if (!product) return Post(fail(PurchaseFailureReason::ProductUnavailable, "the store does not list it"));
  // The three actions are, in order, paying, cancelling and a payment that fails.
  OutsidePage::Open("StorePage",
                    {[this, id] { pay(id); }, fail(PurchaseFailureReason::UserCancelled, "cancelled"),
                     fail(PurchaseFailureReason::PaymentDeclined, "the payment has failed")},
                    {{"product", product->title}, {"price", product->localizedPrice}});
}

// The purchase is in the file before the listener hears of it, so a game that ends in between
// finds it at the next start.
void LocalStore::pay(const std::string& productId) {
  auto paid = readPaid();
  paid.push_back({System::DrawId(), productId});
  if (writePaid(paid))
    deliver();
  else
    listener.purchaseFailed(productId, PurchaseFailureReason::Unknown, "the store can't keep its books");
}

void LocalStore::deliver() {
  for (const Paid& one : readPaid()) {
    const StoreProduct* known = Product(one.productId);
    // A product no longer listed is delivered with its id alone. The transaction id comes from the
    // file and stays the same when a purchase is offered again, while the receipt is drawn anew.
    const StorePurchase purchase{known ? *known : StoreProduct{one.productId}, one.transactionId, System::DrawId()};
    if (!listener.purchased(purchase)) continue;
    // Read again, as the listener may have changed the file meanwhile; writing back the list from
    // before the call would lose that. Of A and B, with A accepted, only B stays.
    auto stillPaid = readPaid();
    std::erase_if(stillPaid, [&](const Paid& each) { return each.transactionId == one.transactionId; });
    writePaid(stillPaid);
  }
}

void LocalStore::RestoreTransactions(std::function<void(bool success, const std::string& error)> onAnswer) {
  calls.Add("restore");
  Post([onAnswer = std::move(onAnswer)] { onAnswer(true, ""); });  // consumables leave nothing to restore
}

}  // namespace SDK
