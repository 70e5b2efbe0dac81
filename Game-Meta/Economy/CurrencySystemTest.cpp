/*
 * Runs CurrencySystem against a small menu with one coin counter and one coin spawner. The fixture
 * starts with 50 gold, and Frames steps the frame loop and the system together at 60 frames a
 * second. The tests compare what the counter shows with what the particles in the world still
 * carry.
 */
#include "Game-Meta/Economy/CurrencySystem.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/FrameLoop.h"
#include "engine/Templates.h"

using namespace Game;
using namespace Vesko;

namespace {

class Counters : public testing::Test {
 protected:
  Counters() {
    gold.RealValue() = 50;
    systems.Get<CurrencySystem>().PreAwake();
    Instantiate(world, ReadTemplate(R"({"name": "Menu", "extends": "Screen", "comps": {}, "children": [
        {"template": "CoinCounter", "rect": {"at": "top left"}}, {"template": "CoinSpawner"}]})",
                                    "test.json"));
    EXPECT_EQ(Shown(), "50");
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) {
      FrameLoop::Step(1.0f / 60);
      // The system is updated by hand after each step, so a launch or an arrival shows within the
      // same counted frame.
      systems.Get<CurrencySystem>().Update();
    }
  }
  std::string Shown() { return world.Q().Singleton<CurrencyTextComp>().Get<CurrencyTextComp>().counterText->text; }
  std::multiset<int> Flying() {
    std::multiset<int> values;
    world.Q().For([&](const CurrencyMovementComp& particle) { values.insert(particle.value); });
    return values;
  }

  World world;
  Ecs::SystemManager systems{world};
  CurrencyBase& gold = GoldCoin::Instance();
};

TEST_F(Counters, FillAsTheCoinsArrive) {
  gold.Increase(12345, true);
  gold.SetCurrencySpawnerPause("a popup", true);
  // While the spawners are paused the gold is neither launched nor booked at once, so the counter
  // has to stay at 50.
  Frames(30);
  EXPECT_EQ(Shown(), "50");
  EXPECT_TRUE(Flying().empty());
  gold.SetCurrencySpawnerPause("a popup", false);
  Frames(1);
  // Ten particles share 12345: nine times 1234 makes 11106, which leaves 1239 for the last.
  EXPECT_EQ(Flying(), (std::multiset{1234, 1234, 1234, 1234, 1234, 1234, 1234, 1234, 1234, 1239}));
  EXPECT_EQ(Shown(), "50");
  Frames(120);
  // 50 + 12345 = 12395, written with a dot between the thousands.
  EXPECT_EQ(Shown(), "12.395");
  EXPECT_TRUE(gold.AllAnimated());
  EXPECT_TRUE(Flying().empty());
}

TEST_F(Counters, OfTheTopmostPopupGetTheCoins) {
  const Entity popup = Instantiate(world, ReadTemplate(R"({"name": "Win", "extends": "Popup", "children": [
      {"template": "CoinCounter", "name": "Mine", "rect": {"at": "bottom right"}}]})",
                                                       "test.json"));
  const Vec3 icon = GetGameObject(popup).FindChild("Mine/Icon")->transform.Position();
  // A single coin makes a single particle, which the Singleton query below relies on.
  gold.Increase(1, true);
  Frames(1);
  EXPECT_EQ(world.Q().Singleton<CurrencyMovementComp>().Get<CurrencyMovementComp>().flight.end, icon);
}

TEST_F(Counters, ANewSceneForgetsWhatWasFlying) {
  gold.Increase(3, true);
  Frames(1);
  gold.Increase(4, true);
  systems.Get<CurrencySystem>().PreAwake();
  // The player owns 57. The three in flight count as arrived, the four not yet launched are held
  // back: 57 - 4 = 53.
  EXPECT_EQ(gold.DisplayValue(), 53) << "the last four fly in the new scene";
}

}  // namespace
