#pragma once
#include "app/SaveRecord.h"

namespace Game {

struct OfferData : SaveRecord<OfferData> {
  bool removeAdsOfferShown = false;  // by itself
  int lastRateUsShowDay = -1;        // counted from the day of the installation; -1: never
};
VES_FIELDS(OfferData, removeAdsOfferShown, lastRateUsShowDay)

}  // namespace Game
