#include "app/PlayerData.h"

#include <gtest/gtest.h>

#include "engine/Files.h"
#include "engine/FrameLoop.h"
#include "engine/Json.h"

using namespace Game;

namespace {

TEST(PlayerData, IsWrittenOnceAtTheEndOfAFrameThatAskedForIt) {
  CurrencyData::Get().goldCoin = 70;
  CurrencyData::Save();
  Vesko::FrameLoop::Step();
  const auto text = Vesko::Files::Read(Vesko::Files::PersistentFolder() / "player.json");
  ASSERT_TRUE(text);
  PlayerData stored;
  Vesko::ReadJson(*text, stored, Vesko::Dialect::Document);
  EXPECT_EQ(stored.currencyData.goldCoin, 70);
}

}  // namespace
