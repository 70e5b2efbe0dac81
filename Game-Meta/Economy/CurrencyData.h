/*
 * Keeps the player's gold coin count in a save record.
 */
#pragma once
#include "app/SaveRecord.h"

namespace Game {

struct CurrencyData : SaveRecord<CurrencyData> {
  int goldCoin = 0;
};
VES_FIELDS(CurrencyData, goldCoin)

}  // namespace Game
