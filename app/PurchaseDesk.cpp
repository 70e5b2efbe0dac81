#include "app/PurchaseDesk.h"

#include <utility>

#include "app/PlayerData.h"
#include "engine/Log.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace SDK {

int PurchaseDesk::Begin(std::string_view productId, std::string_view source, Buyer newBuyer) {
  Game::IAPSourceUtils::AddIAPSource(productId, source);
  isBusy = true;
  buyer = std::move(newBuyer);
  return ++lastPurchase;
}

void PurchaseDesk::TurnAway(const Buyer& buyer) {
  buyer.ticket.Destroy();
  if (buyer.onFail) buyer.onFail();
}

// The next purchase may begin, whatever this buyer does now. One without a ticket has gone: he is told nothing.
Buyer PurchaseDesk::letGo() {
  isBusy = false;
  Buyer last = std::exchange(buyer, {});
  if (!last.ticket.IsAlive()) return {};
  last.ticket.Destroy();
  return last;
}

bool PurchaseDesk::HandOver(const std::string& productId, const std::string& transactionId,
                            const std::function<void()>& report) {
  Game::PurchaseData& data = Game::PurchaseData::Get();
  // The store did not hear the answer, or there was none, as the disk refused the save: then it is due now.
  if (data.IsHandled(transactionId)) return Game::PlayerData::SaveImmediately();

  Game::UnclaimedIAP bought{productId};
  if (auto source = Game::IAPSourceUtils::GetIAPSourceAndRemove(productId)) bought.source = std::move(*source);

  data.AddHandled(transactionId);  // first: whatever saves from here on writes it with the goods
  tell(bought);
  AnalyticsUtils::IAPItemPurchased(Game::LastUnlockedLevel(), productId);
  if (report) report();
  data.AddHistoryEntry(productId);
  return Game::PlayerData::SaveImmediately();  // or the store reports it again at the next start
}

void PurchaseDesk::tell(const Game::UnclaimedIAP& bought) {
  const Buyer waiting = letGo();
  if (!waiting.onSuccess) return Game::UnclaimedIAPList::AddUnclaimedIAP(bought);
  Game::PlayerData& player = Game::PlayerData::Get();
  const Game::PlayerData before = player;
  try {
    waiting.onSuccess(bought);
  } catch (const std::exception& fault) {
    Log::Exception(fault, "the buyer of " + bought.productId);
    player = before;  // half of the goods may be there: the player collects them whole
    Game::UnclaimedIAPList::AddUnclaimedIAP(bought);
  }
}

void PurchaseDesk::Fail(const std::string& productId, std::string_view reason) {
  AnalyticsUtils::IAPItemPurchasedFailed(Game::LastUnlockedLevel(), productId, reason);
  Game::IAPSourceUtils::GetIAPSourceAndRemove(productId);
  if (const Buyer waiting = letGo(); waiting.onFail) waiting.onFail();
}

void PurchaseDesk::GiveUp(int purchase, bool isOrderOpen) {
  if (!isBusy || purchase != lastPurchase) return;
  if (const Buyer waiting = letGo(); isOrderOpen && waiting.onPayLater) waiting.onPayLater();
}

}  // namespace SDK
