#include "app/PlayerData.h"

#include <gtest/gtest.h>

#include "engine/Files.h"
#include "engine/FrameLoop.h"

using namespace Game;

namespace {

TEST(PlayerData, SurvivesTheProcess) {
  CurrencyData::Get().goldCoin = 70;
  CurrencyData::Save();
  Vesko::FrameLoop::Step();
  PlayerData::Reset();
  EXPECT_EQ(CurrencyData::Get().goldCoin, 70);
}

}  // namespace
