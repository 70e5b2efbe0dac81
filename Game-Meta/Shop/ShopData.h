/*
 * Keeps one saved flag, so that the lesson on the store switch starts once.
 */
#pragma once
#include "app/SaveRecord.h"

namespace Game {

struct ShopData : SaveRecord<ShopData> {
  bool webStoreToggleTutorialShown = false;
};
VES_FIELDS(ShopData, webStoreToggleTutorialShown)

}  // namespace Game
