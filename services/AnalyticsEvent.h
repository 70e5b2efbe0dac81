/*
 * Builds one event by chained calls and sends it; Send moves the parameters out, so each Event is
 * good for one sending.
 */
#pragma once
#include "services/Analytics.h"
#include "services/AnalyticsKeys.h"

namespace SDK {

// Event("booster_used").Set(KeyCustom::BoosterType, type).Send(levelNo)
class Event {
 public:
  explicit Event(std::string_view name) { map.Set(Vesko::CommonKeys::EventName, std::string(name)); }

  template <class T, class Value>
  Event& Set(Vesko::Key<T> key, const Value& value) {
    // The conversion makes a std::string from a string_view, which the map could not hold.
    map.Set(key, T(value));
    return *this;
  }
  void Send(int levelNo) {
    // A level set earlier wins.
    map.TrySet(Vesko::CommonKeys::LevelNo, levelNo);
    if (auto* service = Vesko::AnalyticsService::Instance()) service->SendEvent(std::move(map));
  }

 private:
  Vesko::ParameterMap map;
};

}  // namespace SDK
