/*
 * Lets earned currency fly as particles from spawners to counters, and keeps the counter texts in
 * step. Each frame Update finds a target per currency, moves what is flying, books gold that no
 * spawner could carry, refreshes the texts and then launches new particles. Moving and launching
 * both read currencyTargetPositions, so findTargets has to run before them. An amount stays out of
 * the shown value until its particle arrives, although the player owns it already.
 */
#include "Game-Meta/Economy/CurrencySystem.h"

#include <algorithm>

#include "core/Sound.h"
#include "core/tween/EntityTween.h"

using namespace Vesko;

namespace Game {

VES_COMPONENTS(CurrencyTextComp, CurrencyUIComp, CurrencyParticleSpawnerComp, CurrencyMovementComp)
SYSTEM_PHASES(CurrencySystem, PreAwake, Update)

namespace {

std::size_t indexOf(CurrencyType currency) {
  return static_cast<std::size_t>(currency);
}

std::string format(int amount) {
  return FormatWithSeparator(std::to_string(amount), '.');
}

// First against the container's upward direction, so that the particles seem to be thrown.
CounterFlight createMovement(Vec3 start, Vec3 end, Vec3 right, Vec3 up, Vec2 maxOffset, float duration) {
  // The first control point lies up to five times maxOffset.y below the start. For a container 200
  // high, launch passes 50 here, so a particle may dip by up to 250 before it turns to the
  // counter.
  const float down = Random::Range(0.0f, maxOffset.y) * 5;
  const float left = Random::Range(-maxOffset.x, maxOffset.x) * 2.5f;
  const float aside = Random::Range(-maxOffset.x, maxOffset.x) * 2.5f;
  return {.start = start,
          .mid1 = start - up * down - right * left,
          .mid2 = (start + end) * 0.5f + right * aside,
          .end = end,
          .movementTimer = Timer(duration)};
}

}  // namespace

void CurrencyTextComp::Bind(CurrencyTextComp& text, GameObjectEntity&) {
  // Value and text are set together, so showValues sees no change on its first run and the counter
  // does not pop without a reason.
  text.value = GetCurrency(text.currencyData).DisplayValue();
  text.counterText->text = format(text.value);
}

void CurrencySystem::PreAwake() {
  // The particles of the last scene are gone: what they carried has arrived.
  for (CurrencyBase& currency : AllCurrencies()) currency.currentlyAnimatedPart = 0;
}

void CurrencySystem::Update() {
  findTargets();
  moveParticles();
  bringWhatCannotFly();
  showValues();
  Q().For([&](const CurrencyParticleSpawnerComp& spawner) {
    if (!GetCurrency(spawner.currencyData).PauseCurrencySpawners()) launch(spawner);
  });
}

void CurrencySystem::ForceSpawn(CurrencyType currency) {
  // This may run outside Update, so the targets are found anew before launch reads them.
  findTargets();
  Q().For([&](const CurrencyParticleSpawnerComp& spawner) {
    if (spawner.currencyData == currency) launch(spawner);
  });
}

void CurrencySystem::findTargets() {
  std::array<Ref<RectTransform>, kCurrencyTypeCount> counters;
  Q().For([&](Entity entity, const CurrencyUIComp& ui) {
    if (IsCounterOnTop(entity)) counters[indexOf(ui.currency)] = ui.iconTransform;
  });
  // Old targets are dropped first: a currency whose counter is covered and whose spawner has no
  // fallback must end up without one, or launch would use a stale position.
  currencyTargetPositions = {};
  Q().For([&](const CurrencyParticleSpawnerComp& spawner) {
    const auto counter = counters[indexOf(spawner.currencyData)];
    // A visible counter wins over the spawner's own target. The position is worked out against the
    // spawner's container, so a currency without a spawner gets no target even if its counter is
    // visible.
    if (const auto target = counter ? counter : spawner.targetPos)
      currencyTargetPositions[indexOf(spawner.currencyData)] = TargetPosition(*target, *spawner.source.container);
  });
}

void CurrencySystem::moveParticles() {
  constexpr CounterFlight::Style kStyle{0.5f, true, Easing::SmoothStart2};
  Q().For([&](Entity entity, CurrencyMovementComp& particle, const TransformComp& transform) {
    const auto target = currencyTargetPositions[indexOf(particle.currency)];
    // The end follows a counter that moves. Without a target the particle keeps its last end and
    // still arrives, so its value is not lost.
    particle.flight.end = target.value_or(particle.flight.end);
    const bool hasArrived = particle.flight.Update(*transform.transform, kStyle);
    // This comes after the flight update, so that the zero scale has the last word for this frame.
    if (!target) transform.transform->SetLocalScale(Vec3(0));  // a popup lies over its counter
    if (!hasArrived) return;
    GetCurrency(particle.currency).EndAnimate(particle.value);
    PlaySound(world(), "coin_arrive");
    entity.Destroy();
  });
}

// Coins can be bought and spent in a level, where nothing lets them fly: their counters show them at once.
void CurrencySystem::bringWhatCannotFly() {
  CurrencyBase& gold = GoldCoin::Instance();
  // A pause counts as being able to fly, because the coins are only held back. Otherwise they
  // would be booked here while a popup delays them.
  bool canFly = gold.PauseCurrencySpawners();  // later
  Q().For([&](const CurrencyParticleSpawnerComp& spawner) { canFly |= spawner.currencyData == gold.type; });
  // The whole pending amount starts and lands in one step, before showValues runs in the same
  // frame.
  if (!canFly) gold.EndAnimate(gold.StartAnimateAll());
}

void CurrencySystem::showValues() {
  Q().For([](Entity entity, CurrencyTextComp& text) {
    const int value = GetCurrency(text.currencyData).DisplayValue();
    if (text.value == value) return;
    text.value = value;
    text.counterText->text = format(value);
    // Coins land in quick succession, so a pop still running is completed before the next relative
    // scaling begins.
    ForceCompleteTween(entity);
    Tween(entity).SetScaleRelative(Vec3(1.1f)).ScaleToRelative(0.15f, Vec3(1), Easing::SmoothStart2);
  });
}

void CurrencySystem::launch(const CurrencyParticleSpawnerComp& spawner) {
  const auto target = currencyTargetPositions[indexOf(spawner.currencyData)];
  // Leaving before StartAnimateAll keeps the amount pending for a later frame that has a target.
  if (!target) return;
  const int amount = GetCurrency(spawner.currencyData).StartAnimateAll();
  // With nothing pending the count is 0, so the loop and its division by count are skipped. This
  // is the usual case, as launch is called every frame.
  const int count = std::min(amount, spawner.maxParticleNumber);
  if (count > 0) PlaySound(world(), "coin_fly");

  const Transform& container = spawner.source.container->transform();
  const Vec3 right = container.Right(), up = container.Up(), forward = container.Forward();
  const Vec3 halfDiagonal = spawner.source.HalfDiagonal();
  // Projecting the half diagonal onto the container's own axes gives half its width and height,
  // also when it is rotated.
  const Vec2 half{glm::dot(right, halfDiagonal), glm::dot(up, halfDiagonal)};
  // Removes the part of the target that lies off the container's plane along its forward axis.
  const Vec3 end = *target - forward * glm::dot(forward, *target - container.Position());
  for (int i = 0; i < count; ++i) {
    const Vec2 offset = Random::InsideUnitCircle() * half * 0.1f;
    const Vec3 start = spawner.source.spawnPos->transform().Position() + right * offset.x + up * offset.y;
    const Entity particle = spawner.source.Spawn(world(), start);
    const float duration = spawner.source.movementDuration.Random();
    CurrencyMovementComp movement{spawner.currencyData, amount / count,
                                  createMovement(start, end, right, up, half * 0.5f, duration)};
    // The last particle also carries the remainder: 12345 over ten particles gives nine of 1234
    // and one of 1239.
    if (i == count - 1) movement.value = amount - (count - 1) * (amount / count);
    movement.flight.spawnDelayTimer = Timer(Random::Value() * 0.3f);
    movement.flight.spawnAnimTimer = Timer(0.1f);
    particle.AddComponent(movement);
  }
}

}  // namespace Game
