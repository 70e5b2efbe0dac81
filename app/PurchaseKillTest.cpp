/*
 * Kills the game in the middle of a purchase, again and again, and checks after each restart that
 * the goods are there exactly once. Simulated stores stand behind the services and keep their
 * books in shared memory, so the parent can still read them when the child is dead. Each round
 * forks a child that buys, kills it a little later than the one before, opens the game from what
 * was saved, and repeats the payment if the store had no confirmation.
 */
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>

#include "Game-Meta/Gifts/Gift.h"
#include "Game-Meta/Shop/ShopSettings.h"
#include "app/App.h"
#include "app/IAPService.h"
#include "app/PellarinIAPService.h"
#include "app/PlayerData.h"
#include "ecs/World.h"
#include "engine/FrameLoop.h"
#include "services/Settings.h"

using namespace Vesko;
using namespace Game;

namespace SDK {
namespace {

constexpr auto kCoins = "tovrifen_coin_pack_1";

// What the stores know, whatever becomes of the game. It lies in memory that both processes see.
struct Books {
  // The first starts the parent's delay; the second decides whether the payment is told again
  // after the restart.
  std::atomic<bool> isPaid, isConfirmed;
};

struct AppStore : Store {
  explicit AppStore(Books& books) : books(books) {}
  void InitializeServices(std::string_view, std::function<void(const std::string&)> onAnswer) override { onAnswer(""); }
  void AddConsumable(std::string_view) override {}
  void Start(StoreListener newListener) override { (listener = std::move(newListener)).initialized(); }
  const StoreProduct* Product(std::string_view) const override { return nullptr; }
  void Buy(std::string_view) override {}
  void RestoreTransactions(std::function<void(bool, const std::string&)>) override {}
  void Tell(const std::string& transaction) {
    // This store takes the listener's return value as the confirmation: on false the books stay
    // open and the payment is still due.
    if (listener.purchased({{kCoins}, transaction})) books.isConfirmed = true;
  }
  Books& books;
  StoreListener listener;
};

struct WebStore : PellarinPayments {
  explicit WebStore(Books& books) : books(books) {}
  void Initialize(PellarinPaymentsListener newListener) override { listener = std::move(newListener); }
  void FetchProducts() override { listener.productsFetched({{kCoins, 1.99}}); }
  void PurchaseWeb(std::string_view, std::function<void()>) override {}
  bool HasOpenOrder(std::string_view) override { return false; }
  void CheckForPendingPurchases() override {}
  // The web store is confirmed by a call of its own, as paymentPending is not asked for an answer.
  void ConfirmPurchase(const PellarinPayment&) override { books.isConfirmed = true; }
  void Tell(const std::string& transaction) { listener.paymentPending({{kCoins}, transaction}); }
  Books& books;
  PellarinPaymentsListener listener;
};

template <class Service>
void Buy(Ecs::World& world) {
  // The world is held by reference, so it must outlive the purchase. In the child it does, as the
  // process waits in pause until it is killed.
  const auto grant = [&world](const UnclaimedIAP& bought) {
    const auto goods = GlobalSettings<ShopSettings>::Instance().GetGiftGroupList(bought.productId);
    for (const GiftGroup& group : *goods) group.Claim(world, bought.source);
    ProcessClaimedGifts(world);
  };
  Service::Instance()->BuyProduct(kCoins, "shop", {world.CreateEntity(), grant});
}

// The process dies at moments that lie evenly between the payment and some time after the store's books are closed.
template <class Service, class AnyStore>
void DieAndComeBack() {
  // The delays run from 0 to 24 * 60 = 1440 microseconds.
  constexpr int kKills = 25, kMicrosecondsBetween = 60;
  // The mapping has to be shared: with a private one the child's marks would stay in its own copy,
  // and the parent would wait for isPaid forever.
  auto& books =
      *static_cast<Books*>(mmap(nullptr, sizeof(Books), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  AnyStore store(books);
  AnyStore::Replace(store);
  const auto open = [] {
    App::Reset();
    ServiceProvider::LoadServices();
    FrameLoop::Step();
  };
  open();
  const int gold = CurrencyData::Get().goldCoin;
  const int pack = GlobalSettings<ShopSettings>::Instance().GetSettings(kCoins)->coinCount;
  int killedBeforeTheEnd = 0;
  for (int kill = 0; kill < kKills; ++kill) {
    // Cleared before the fork, or a mark set early by the child could be wiped out.
    books.isPaid = books.isConfirmed = false;
    const std::string transaction = fmt::format("payment {}", kill);
    const pid_t child = fork();
    if (child == 0) {
      open();
      Ecs::World world;
      Buy<Service>(world);
      books.isPaid = true;
      // In round 0 the payment is never told to the child, so at least one round is sure to end
      // unconfirmed, as the check after the loop demands.
      if (kill > 0) store.Tell(transaction);  // the first dies before he hears of it, however busy the machine is
      pause();
    }
    while (!books.isPaid) usleep(10);
    usleep(static_cast<useconds_t>(kill * kMicrosecondsBetween));
    ::kill(child, SIGKILL);
    // Waits until the child is really gone, so that two processes never work on the same saved
    // data.
    waitpid(child, nullptr, 0);
    open();
    if (!books.isConfirmed) {
      ++killedBeforeTheEnd;
      // The child may have saved the goods and died before the confirmation. The same transaction
      // number is then told twice and must not pay out twice.
      store.Tell(transaction);
    }
    const int waiting = static_cast<int>(UnclaimedIAPList::GetUnclaimedIAPList().size());
    // After a restart no buyer waits, so the goods may lie in the unclaimed list, and each entry
    // there counts as one pack. After round 2, coins and waiting packs together must make three
    // packs more than at the start.
    ASSERT_EQ(CurrencyData::Get().goldCoin + waiting * pack, gold + (kill + 1) * pack)
        << "killed after " << kill * kMicrosecondsBetween << " microseconds";
  }
  EXPECT_GT(killedBeforeTheEnd, 0);
  munmap(&books, sizeof(Books));
}

TEST(KilledWhileBuying, TheAppStoresGoodsAreThereOnce) {
  DieAndComeBack<IAPService, AppStore>();
}

TEST(KilledWhileBuying, TheWebStoresGoodsAreThereOnce) {
  DieAndComeBack<PellarinIAPService, WebStore>();
}

}  // namespace
}  // namespace SDK
