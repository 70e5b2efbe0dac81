/*
 * Follows a purchase from the buyer's request to the player's stored data, also across restarts
 * and killed processes. TestStore keeps the listener that the service gives it, and a test plays
 * the store's part by calling Pay or a callback. What Pay returns is what the store would hear:
 * true ends the matter, false means it will report again. App::Reset stands for a restart, after
 * which only stored data counts, and forked children die at chosen moments. The last tests use the
 * local store and press the buttons on its page.
 */
#include "app/IAPService.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include "app/App.h"
#include "app/PlayerData.h"
#include "ecs/World.h"
#include "engine/Files.h"
#include "engine/FrameLoop.h"
#include "engine/GameObject.h"
#include "engine/ui/Widgets.h"
#include "services/sdk/Attribution.h"
#include "tests/LogCapture.h"

using namespace Vesko;
using namespace Game;

namespace SDK {
namespace {

constexpr auto kCoins = "tovrifen_coin_pack_1";

// Answers when the test tells it to.
struct TestStore : Store {
  void InitializeServices(std::string_view, std::function<void(const std::string&)> onAnswer) override {
    // Answers within the call, so the service has already registered its products and started the
    // store when this returns.
    onAnswer(servicesFault);
  }
  void AddConsumable(std::string_view id) override { consumables.emplace_back(id); }
  void Start(StoreListener newListener) override { listener = std::move(newListener); }
  // Knows a single product; others get null, which the price test relies on.
  const StoreProduct* Product(std::string_view id) const override { return id == kCoins ? &coins : nullptr; }
  void Buy(std::string_view id) override { asked.emplace_back(id); }
  void RestoreTransactions(std::function<void(bool, const std::string&)>) override {}

  bool Pay(const char* transaction) { return listener.purchased({coins, transaction, "secret-receipt"}); }

  StoreProduct coins{kCoins, "Coins", "$1.99", "USD", 1.99};
  std::vector<std::string> consumables, asked;
  std::string servicesFault;
  StoreListener listener;
};

struct Buying : testing::Test {
  // Must come before Open, as loading the services leads to calls on the store.
  Buying() { Store::Replace(store); }
  void Open() {
    ServiceProvider::LoadServices();
    FrameLoop::Step();
    // Empty if the services failed, because the service then never passes a listener to Start.
    if (store.listener.initialized) store.listener.initialized();
  }
  void Buy() {
    IAPService::Instance()->BuyProduct(
        kCoins, "shop",
        {world.CreateEntity(), [this](const UnclaimedIAP& bought) { answers += "bought from " + bought.source + "; "; },
         [this] { answers += "failed; "; }});
  }
  // The sources in the order of the list, each followed by a space, so "unknown shop " means two
  // purchases.
  static std::string Unclaimed() {
    std::string list;
    for (const UnclaimedIAP& one : UnclaimedIAPList::GetUnclaimedIAPList()) list += one.source + " ";
    return list;
  }
  TestStore store;
  Ecs::World world;  // of the buyers
  std::string answers;
};

TEST_F(Buying, IsAnsweredOnce) {
  Open();
  EXPECT_EQ(std::ranges::count(store.consumables, kCoins), 1);
  EXPECT_EQ(std::ranges::count(store.consumables, std::string(kCoins) + "_web"), 0);
  const IAPService& service = *IAPService::Instance();
  EXPECT_EQ(service.GetProductPrice(kCoins), "USD 1.99");
  EXPECT_EQ(service.GetProductPrice("tovrifen_bundle_1"), "Product not found");

  Buy();
  {
    LogCapture log;
    // The first purchase is still open: this buyer fails at once, and the first has heard nothing
    // yet.
    Buy();
    EXPECT_EQ(log.Count("[IAPService] Another purchase is being processed"), 1);
  }
  EXPECT_EQ(answers, "failed; ");
  EXPECT_TRUE(store.Pay("1"));
  // The same transaction again is confirmed to the store but brings nothing more: the answers show
  // one purchase, and the count below stays 1.
  EXPECT_TRUE(store.Pay("1")) << "the store did not hear the first answer";
  Buy();
  store.listener.purchaseFailed(kCoins, PurchaseFailureReason::UserCancelled, "cancelled");
  EXPECT_EQ(answers, "failed; bought from shop; failed; ");
  EXPECT_EQ(PurchaseData::Get().PurchaseCount(kCoins), 1);
  EXPECT_EQ(Unclaimed(), "");
}

TEST_F(Buying, WithoutABuyerWaitsForThePlayer) {
  Open();
  // Nobody has asked for this one, so it is listed with the source "unknown".
  EXPECT_TRUE(store.Pay("1"));
  Buy();
  FrameLoop::Step();
  App::Reset();  // before the store has answered
  Open();
  // The buyer is gone with the reset, but the source "shop" has outlived it, and the purchase is
  // listed under that.
  EXPECT_TRUE(store.Pay("2"));
  EXPECT_EQ(answers, "");
  // A second reset shows that the list itself was stored.
  App::Reset();
  EXPECT_EQ(Unclaimed(), "unknown shop ");
}

TEST_F(Buying, AClosedStoreSaysSo) {
  store.servicesFault = "no network";
  LogCapture log;
  Open();
  Buy();
  EXPECT_EQ(answers, "failed; ");
  EXPECT_EQ(log.Count("[IAPService] Tessel Services initialization failed! Error: no network"), 1);
  EXPECT_EQ(IAPService::Instance()->GetProductPriceWithSymbol(kCoins), "");
}

TEST_F(Buying, AFaultyBuyerDoesNotCloseTheShop) {
  Open();
  IAPService& service = *IAPService::Instance();
  // Gives part of the goods, saves and then fails, which is the hardest case: the half gift must
  // not stay.
  const auto giveHalf = [](const UnclaimedIAP&) {
    CurrencyData::Get().goldCoin += 100;
    PlayerData::SaveImmediately();
    throw std::runtime_error("no such gift");
  };
  const int gold = CurrencyData::Get().goldCoin;
  service.BuyProduct(kCoins, "shop", {world.CreateEntity(), giveHalf});
  {
    LogCapture log;
    // The buyer's exception does not reach the store. It hears true, as the purchase is kept as
    // unclaimed.
    EXPECT_TRUE(store.Pay("1"));
    EXPECT_TRUE(log.Has("no such gift"));
  }
  EXPECT_FALSE(service.ProcessingPurchase());
  App::Reset();
  Open();
  // Reported once more after the restart, the transaction is known, so the list still has one
  // entry.
  EXPECT_TRUE(store.Pay("1")) << "the store did not hear the answer";
  EXPECT_EQ(Unclaimed(), "shop ");
  EXPECT_EQ(CurrencyData::Get().goldCoin, gold) << "they come with the rest";
}

// The buyer saves, and the process dies before the store hears the answer.
TEST_F(Buying, GoodsComeOnceAlsoWhenTheBuyerSaves) {
  const pid_t child = fork();
  if (child == 0) {
    Open();
    const auto dieAfterSaving = [](const UnclaimedIAP&) {
      CurrencyData::Get().goldCoin = 4711;
      // Ends the child inside the buyer, before Pay can return; exit code 0 tells the parent that
      // the save succeeded.
      _exit(PlayerData::SaveImmediately() ? 0 : 1);
    };
    IAPService::Instance()->BuyProduct(kCoins, "shop", {world.CreateEntity(), dieAfterSaving});
    store.Pay("1");
  }
  int status = 0;
  waitpid(child, &status, 0);
  ASSERT_EQ(status, 0);
  Open();
  // The buyer's save has stored the transaction along with the gold. The repeated report is
  // therefore confirmed without a second gift or an unclaimed entry.
  EXPECT_TRUE(store.Pay("1"));
  EXPECT_EQ(CurrencyData::Get().goldCoin, 4711);
  EXPECT_EQ(Unclaimed(), "");
}

TEST_F(Buying, ReceiptsAreKnownByTheirIdIfTheyHaveOne) {
  Open();
  for (int i = 0; i < 100; ++i) store.Pay(std::to_string(i).c_str());
  // The oldest of a hundred ids must still be known, so the count stays at 100.
  store.Pay("0");
  EXPECT_EQ(PurchaseData::Get().PurchaseCount(kCoins), 100);
  // Without an id two payments cannot be told apart, so both count: 100 + 2 = 102.
  for (int i = 0; i < 2; ++i) store.Pay("");
  EXPECT_EQ(PurchaseData::Get().PurchaseCount(kCoins), 102);
}

TEST_F(Buying, TheStoreKeepsWhatTheDiskRefuses) {
  Open();
  const auto inTheWay = Files::PersistentFolder() / "player.json.new";  // where the new text is written first
  // A folder with the name of the new file makes each save fail.
  std::filesystem::create_directories(inTheWay);
  {
    LogCapture log;
    EXPECT_FALSE(store.Pay("1"));
    // Refused a second time as well: a purchase that could not be stored must not be remembered as
    // done.
    EXPECT_FALSE(store.Pay("1"));
  }
  std::filesystem::remove(inTheWay);
  EXPECT_TRUE(store.Pay("1"));
  // Three reports of one payment leave one entry.
  EXPECT_EQ(Unclaimed(), "unknown ");
}

TEST_F(Buying, ReceiptsAreWrittenNowhere) {
  LogCapture log;
  Open();
  store.Pay("1");
  for (int i = 0; i < 3; ++i) FrameLoop::Step();
  // Shows that verification has run, so the receipt really was in use while the log and files were
  // searched.
  EXPECT_EQ(log.Count("[Vesko-TambirPurchaseHandler] VerifyPurchased verification completed with result True"), 1);
  EXPECT_EQ(log.Count("secret-receipt"), 0);
  for (const auto& file : std::filesystem::recursive_directory_iterator(Files::PersistentFolder()))
    EXPECT_EQ(Files::Read(file).value_or("").find("secret-receipt"), std::string::npos) << file;
}

// The process dies at any moment between the payment and the store's books: the purchase is there once.
TEST_F(Buying, SurvivesAKill) {
  // Without the store's books being updated the payment is reported again after the restart;
  // otherwise it is not. Both ways must leave one entry, so the two rounds give two in all.
  for (const bool storeHeard : {false, true}) {
    App::Reset();
    const std::string transaction = storeHeard ? "b" : "a";
    const pid_t child = fork();
    if (child == 0) {
      Open();
      const bool safe = store.Pay(transaction.c_str());
      _exit(safe ? 0 : 1);  // nothing is flushed or finished
    }
    int status = 0;
    waitpid(child, &status, 0);
    // The child's exit code is 0 if the store was told true before the process ended.
    ASSERT_EQ(status, 0);
    Open();
    if (!storeHeard) EXPECT_TRUE(store.Pay(transaction.c_str()));  // it reports again what it got no answer for
  }
  EXPECT_EQ(Unclaimed(), "unknown unknown ");
}

// With the store of this machine and its page.
struct LocalBuying : testing::Test {
  LocalBuying() { Open(); }
  static void Open() {
    ServiceProvider::LoadServices();
    // Half a second of game time in which the store can open.
    Frames(5);
  }
  static void Frames(int count) {
    for (int i = 0; i < count; ++i) FrameLoop::Step(0.1f);
  }
  // Returns the product id or "failed". The buyer writes into a local variable, so the answer must
  // arrive within the 15 frames, 1.5 seconds, after the press.
  std::string BuyAndPress(std::string_view button) {
    std::string answer;
    IAPService::Instance()->BuyProduct(
        kCoins, "shop",
        {world.CreateEntity(), [&](const UnclaimedIAP& bought) { answer += bought.productId; },
         [&] { answer += "failed"; }});
    FindObject(button)->Get<Button>()->clicked();
    Frames(15);
    return answer;
  }
  Ecs::World world;
};

TEST_F(LocalBuying, EndsAsThePageSays) {
  LocalAttribution attribution;
  Attribution::Replace(attribution);
  EXPECT_EQ(IAPService::Instance()->GetProductPriceWithSymbol(kCoins), "$1.99");
  EXPECT_EQ(BuyAndPress("Cancel"), "failed");
  EXPECT_EQ(BuyAndPress("Decline"), "failed");
  // Neither cancelling nor declining may leave a trace in the purchases.
  EXPECT_FALSE(PurchaseData::Get().HasPurchased(kCoins));
  EXPECT_EQ(BuyAndPress("Buy"), kCoins);
  EXPECT_EQ(attribution.calls.Last(), "revenue event tf4rev 1.99 USD");
}

TEST_F(LocalBuying, WhatWasPaidIsReportedUntilTheGameHasIt) {
  const auto books = Files::PersistentFolder() / "store.json";
  for (int start = 0; start < 2; ++start) {
    // Written by hand, as if the player had paid and the game had ended before it took the
    // purchase.
    Files::WriteWhole(books, fmt::format(R"([{{"transactionId":"t1","productId":"{}"}}])", kCoins));
    App::Reset();
    Open();
    // The books are emptied once the game has confirmed. In the second round it already knows t1:
    // the store is confirmed again, yet the list keeps its one entry.
    EXPECT_EQ(Files::Read(books), "[]");
    EXPECT_EQ(UnclaimedIAPList::GetUnclaimedIAPList().size(), 1u);
  }
}

}  // namespace
}  // namespace SDK
