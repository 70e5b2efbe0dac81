#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "Game-Meta/Shop/Purchases.h"
#include "ecs/Entity.h"

namespace SDK {

// Who waits for what he buys. His ticket is an entity, say the popup that asks for patience: the desk destroys it when
// the purchase is over. If it goes earlier, as its scene has ended, nobody waits any more.
struct Buyer {
  Vesko::Ecs::Entity ticket;
  std::function<void(const Game::UnclaimedIAP&)> onSuccess;
  std::function<void()> onFail;
  std::function<void()> onPayLater;
};

// What all stores share: one purchase at a time, and nothing that was paid is lost. Without a buyer who waits for it,
// it lies in the list of unclaimed purchases.
class PurchaseDesk {
 public:
  bool IsBusy() const { return isBusy; }

  int Begin(std::string_view productId, std::string_view source, Buyer);  // returns the purchase's number
  static void TurnAway(const Buyer&);                                     // in place of Begin

  // Something was paid, maybe not what the buyer waits for: he gets it all the same. `report` is called if it was not
  // told before. True when goods and receipt are written: only then may the store forget the payment.
  bool HandOver(const std::string& productId, const std::string& transactionId,
                const std::function<void()>& report = {});
  void Fail(const std::string& productId, std::string_view reason);
  // Nobody has paid, or not yet. If another one is under way by now, nothing happens.
  void GiveUp(int purchase, bool isOrderOpen);

 private:
  Buyer letGo();
  void tell(const Game::UnclaimedIAP&);

  bool isBusy = false;
  int lastPurchase = 0;
  Buyer buyer;
};

}  // namespace SDK
