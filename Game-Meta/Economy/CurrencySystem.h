#pragma once
#include <array>
#include <optional>

#include "Game-Meta/Economy/CounterFlight.h"
#include "Game-Meta/Economy/Currency.h"
#include "ecs/System.h"
#include "engine/ui/Text.h"

namespace Game {

struct CurrencyTextComp {
  Vesko::Ref<Vesko::Text> counterText;
  CurrencyType currencyData{};
  int value = 0;  // as the text shows it

  static void Bind(CurrencyTextComp&, Vesko::GameObjectEntity&);
};
VES_FIELDS(CurrencyTextComp, counterText, currencyData)

struct CurrencyUIComp {
  CurrencyType currency{};
  Vesko::Ref<Vesko::RectTransform> iconTransform;  // where the particles fly to
};
VES_FIELDS(CurrencyUIComp, currency, iconTransform)

struct CurrencyParticleSpawnerComp {
  FlightSource source;
  Vesko::Ref<Vesko::RectTransform> targetPos;  // when no counter is to be seen; may be missing
  CurrencyType currencyData{};
  int maxParticleNumber = 10;
};
VES_FIELDS(CurrencyParticleSpawnerComp, source, targetPos, currencyData, maxParticleNumber)

struct CurrencyMovementComp {
  CurrencyType currency{};
  int value = 0;  // what this particle carries
  CounterFlight flight;
};

// The counters of the scene, and what flies to them.
class CurrencySystem : public Vesko::Ecs::SystemBase {
 public:
  void PreAwake();
  void Update();
  void ForceSpawn(CurrencyType);  // at once, whoever holds its spawners back

 private:
  void findTargets();
  void moveParticles();
  void bringWhatCannotFly();
  void showValues();
  void launch(const CurrencyParticleSpawnerComp&);

  std::array<std::optional<Vesko::Vec3>, kCurrencyTypeCount> currencyTargetPositions;  // where each may fly to now
};

}  // namespace Game
