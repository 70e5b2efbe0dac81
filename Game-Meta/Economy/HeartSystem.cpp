/*
 * Shows the player's lives: the counters, the particles that bring new lives, and the popup that
 * sells refills. Each frame HeartSystem lets HeartData follow the clock, then writes the counters,
 * moves flying lives, launches new ones and runs the popup. HeartData holds what is owned while
 * Heart tracks what is still to arrive, so a counter may lag behind the number in the popup. Gifts
 * of unlimited time fly through a system of their own, and their particles carry no amount.
 */
#include "Game-Meta/Economy/HeartSystem.h"

#include <algorithm>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/SeasonPass/SeasonPassData.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "app/Ads.h"
#include "app/ProgressData.h"
#include "core/Sound.h"
#include "core/ui/UIState.h"
#include "engine/Templates.h"
#include "services/AnalyticsUtils.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(HeartUIComp, HeartShopPopupComp, HeartParticleSpawnerComp, UnlimitedHeartParticleSpawnerComp,
               HeartCurrencyMovementComp, UnlimitedHeartParticleMovementComp)
SYSTEM_PHASES(HeartSystem, PreAwake, Update)
SYSTEM_PHASES(UnlimitedHeartParticleSpawnerSystem, Update)

namespace {

const HeartSettings& settings() {
  return GlobalSettings<HeartSettings>::Instance();
}

int missingLives() {  // which a refill gives
  return HeartData::GetMaxAmount() - HeartData::Get().currentAmount;
}

int livesForAd() {
  // An ad gives no more than fits: with 4 of 5 lives and a setting of 3, it gives 1.
  return std::min(settings().heartRequiredToPlay, missingLives());
}

std::string written(TimeSpan left) {
  return TimeFormatter::FormatTimeLeft(left);
}

constexpr CounterFlight::Style kFlightStyle{0, false, Easing::Linear};

// The icon of the counter to fly to, as the container of the particles sees it.
std::optional<Vec3> findCounter(World& world, const FlightSource& source) {
  const Entity counter = HeartSystem::GetTopHeartUIEntity(world);
  // A missing counter is a normal case, for instance when something covers it. Callers then hold
  // back their launches.
  if (!counter.IsAlive()) return std::nullopt;
  return TargetPosition(*counter.GetComponent<HeartUIComp>().iconTransform, *source.container);
}

// From around the source to the icon, in a curve that chance bends to one side or the other.
CounterFlight bendFlight(const FlightSource& source, Vec3 icon) {
  const Vec3 half = source.HalfDiagonal();
  const Vec2 around = Random::InsideUnitCircle() * (0.15f * glm::length(half));
  const Vec3 start = source.spawnPos->transform().Position() + Vec3(around, 0), way = icon - start;
  // Swapping x and y with one sign changed turns the way by a quarter in the plane: (3, 4, 0)
  // becomes (-4, 3, 0), which is (-0.8, 0.6, 0) at length 1.
  const Vec3 aside = Normalized(Vec3(-way.y, way.x, way.z));
  CounterFlight flight{.start = start, .end = icon};
  // The points at a quarter and at three quarters of the way are shifted independently, so the
  // path may bend to one side or form an S.
  flight.mid1 = start + way * 0.25f + aside * Random::Range(-half.x, half.x);
  flight.mid2 = start + way * 0.75f + aside * Random::Range(-half.y, half.y);
  flight.movementTimer = Timer(source.movementDuration.Random());
  flight.spawnDelayTimer = Timer(Random::Value() * 0.3f);
  flight.spawnAnimTimer = Timer(0.1f);
  return flight;
}

}  // namespace

void HeartSystem::PreAwake() {
  Heart& heart = Heart::Instance();
  // Going through EndAnimate lowers overflow as well. Clearing only the flying part would leave
  // the counter above the lives the player really has.
  heart.EndAnimate(heart.currentlyAnimatedPart);  // the particles of the last scene are gone
}

void HeartSystem::Update() {
  // This comes first, so that counters and popup show lives and times as of this frame.
  HeartData::Get().Update(TimeSpan::FromMinutes(settings().renewalTimeInMinutes));
  showCounters();

  std::optional<Vec3> icon;
  // With several spawners the last one visited decides. Without a spawner or a visible counter the
  // icon stays empty.
  Q().For([&](const HeartParticleSpawnerComp& spawner) { icon = findCounter(world(), spawner.source); });
  moveParticles(icon);
  Q().For([&](const HeartParticleSpawnerComp& spawner) {
    // While flights are paused or have no target, launch is not called at all, so the earned lives
    // stay pending instead of being marked as flying.
    if (icon && !Heart::Instance().pauseAnimation) launch(spawner, *icon);
  });
  Q().For([this](Entity popup, const HeartShopPopupComp& shop) { runPopup(popup, shop); });
}

void HeartSystem::InstantiateHeartShopPopup(World& world) {
  Instantiate(world, GetTemplate("HeartShopPopup"));
}

Entity HeartSystem::GetTopHeartUIEntity(World& world) {
  Entity top = Entity::Null;
  world.Q().Include<HeartUIComp>().For([&](Entity counter) {
    // The first counter on top is kept. If there is none the result is Entity::Null, so callers
    // have to test it before use.
    if (top.IsNull() && IsCounterOnTop(counter)) top = counter;
  });
  return top;
}

void HeartSystem::showCounters() {
  HeartData& data = HeartData::Get();
  Q().For([&](Entity entity, const HeartUIComp& counter) {
    if (entity.HasComponent<UI::ClickedComp>()) InstantiateHeartShopPopup(world());
    // State also records and reports a switch between limited and unlimited, so this call is more
    // than a plain read.
    const bool isUnlimited = data.State() == HeartState::Unlimited;
    counter.unlimitedIcon->SetActive(isUnlimited);
    counter.heartAmountText->text = isUnlimited ? "" : std::to_string(Heart::Instance().DisplayValue());
    // MAX goes by the lives owned, so it can appear while the number beside it still waits for
    // particles.
    counter.heartRenewalTimeText->text = isUnlimited      ? written(data.UnlimitedTimeLeft())
                                         : data.IsMaxed() ? "MAX"
                                                          : written(data.RenewalTimeLeft());
  });
}

void HeartSystem::moveParticles(std::optional<Vec3> icon) {
  Q().For([&](Entity entity, HeartCurrencyMovementComp& particle, const TransformComp& transform) {
    // Without an icon the particle goes on to its last known end. It is hidden below but still
    // arrives, so its lives get counted.
    if (icon) particle.flight.end = *icon;
    const bool hasArrived = particle.flight.Update(*transform.transform, kFlightStyle);
    if (!icon) transform.transform->SetLocalScale(Vec3(0));  // a popup lies over its counter
    if (!hasArrived) return;
    Heart::Instance().EndAnimate(particle.value);
    PlaySound(world(), "heart_arrive");
    entity.Destroy();
  });
}

void HeartSystem::launch(const HeartParticleSpawnerComp& spawner, Vec3 icon) {
  // StartAnimateAll hands over everything pending, so with several spawners the first takes it
  // all. At 0 the loop is skipped, and with it the division by count.
  const int amount = Heart::Instance().StartAnimateAll(), count = std::min(amount, spawner.maxParticleNumber);
  for (int i = 0; i < count; ++i) {
    // The last particle takes the remainder: 7 lives on 3 particles fly as 2, 2 and 3.
    const int value = i < count - 1 ? amount / count : amount - (count - 1) * (amount / count);
    const CounterFlight flight = bendFlight(spawner.source, icon);
    spawner.source.Spawn(world(), flight.start).AddComponent(HeartCurrencyMovementComp{value, flight});
  }
}

void UnlimitedHeartParticleSpawnerSystem::Update() {
  Q().For([this](UnlimitedHeartParticleSpawnerComp& spawner) {
    if (spawner.scheduleActive || spawner.waitingParticleCount == 0) return;
    const auto icon = findCounter(world(), spawner.source);
    // Leaving before the count is reset keeps the request until a counter can be seen.
    if (!icon) return;
    // All waiting requests are answered by one particle: three gifts in a row still send a single
    // heart.
    spawner.waitingParticleCount = 0;
    const CounterFlight flight = bendFlight(spawner.source, *icon);
    spawner.source.Spawn(world(), flight.start).AddComponent(UnlimitedHeartParticleMovementComp{flight});
  });
  // These particles keep the end they were launched with, and have nothing to book on arrival.
  Q().For([](Entity entity, UnlimitedHeartParticleMovementComp& particle, const TransformComp& transform) {
    if (!particle.flight.Update(*transform.transform, kFlightStyle)) return;
    PlaySound(entity.world(), "heart_arrive");
    entity.Destroy();
  });
}

void UnlimitedHeartParticleSpawnerSystem::SpawnUnlimitedHeartParticle(World& world) {
  // Only leaves a request with each spawner. The particle appears in a later Update, once no
  // schedule holds it back and a counter is visible.
  world.Q().For([](UnlimitedHeartParticleSpawnerComp& spawner) { ++spawner.waitingParticleCount; });
}

void HeartSystem::runPopup(Entity popup, const HeartShopPopupComp& shop) {
  HeartData& data = HeartData::Get();
  const bool isUnlimited = data.State() == HeartState::Unlimited;
  const bool isFull = !isUnlimited && data.IsMaxed();
  // Exactly one of isUnlimited, isFull and isRefillOffered is true, and everything the popup shows
  // below follows from them.
  const bool isRefillOffered = !isUnlimited && !isFull;

  if (isUnlimited) shop.unlimitedTimeText->text = written(data.UnlimitedTimeLeft());
  if (!isUnlimited) shop.heartAmountText->text = std::to_string(data.currentAmount);
  if (isRefillOffered) shop.renewalTimeText->text = written(data.RenewalTimeLeft());
  shop.unlimitedModel->SetActive(isUnlimited);
  const bool hasPass = SeasonPassData::Get().IsSeasonPassActivated();  // which lets him hold more
  // Two models stand for full lives, and the season pass decides which of them is shown.
  shop.max5StateModel->SetActive(isFull && !hasPass);
  shop.seasonPassMaxStateModel->SetActive(isFull && hasPass);

  for (const auto& one : {shop.getMoreLivesPopup, shop.currencyUI}) one->SetActive(isRefillOffered);
  for (const auto& one : {shop.defaultCloseButton, shop.heartWithMoneyButton, shop.heartWithAdButton})
    one->SetGameObjectActive(isRefillOffered);
  // Unlimited time counts as full here too, so either the refill controls or this part with its
  // button is visible.
  shop.yourLivesAreFullPopup->SetActive(!isRefillOffered);
  shop.gotItButton->SetGameObjectActive(!isRefillOffered);

  shop.heartWithMoneyAmountText->text = fmt::format("x{}", missingLives());
  shop.heartWithMoneyPriceInGoldText->text = std::to_string(settings().heartWithMoneyPriceInGold);
  shop.heartWithAdAmountText->text = fmt::format("x{}", livesForAd());

  // Clicks count only while a refill is offered, so one that comes as the last life returns costs
  // nothing. If both buttons are clicked in one frame, gold goes first.
  if (isRefillOffered && shop.heartWithMoneyButton->clicked)
    refillForGold(popup);
  else if (isRefillOffered && shop.heartWithAdButton->clicked)
    refillForAd(popup);
}

void HeartSystem::refillForGold(Entity popup) {
  const int levelNo = LastUnlockedLevel(), price = settings().heartWithMoneyPriceInGold;
  SDK::AnalyticsUtils::HeartRefillClicked(levelNo);
  // Nothing has been given yet at this point. If the gold does not suffice, the shop opens and the
  // heart popup stays for another try.
  if (!SpendGold(levelNo, price, "heart_refill")) {
    SDK::AnalyticsUtils::HeartRefillCantAfford(levelNo);
    ShopSystem::InstantiateShopPopup(world(), ShopOpenedEventType::AutoLanding);
    return;
  }
  // The amount is read before Earn changes it, so it fills the lives exactly to the maximum and
  // the popup closes below.
  Heart::Instance().Earn(missingLives());
  // Earn does not mark the record as changed, so it has to be done here.
  HeartData::Save();
  if (HeartData::Get().IsMaxed()) popup.Destroy();
  PlaySound(world(), "life_refill");
  SDK::AnalyticsUtils::HeartRefillPurchased(levelNo);
}

void HeartSystem::refillForAd(Entity popup) {
  // The popup is captured by value, as the answer may come after this call has returned.
  const auto earn = [popup](bool watched) {
    if (!watched) return;
    // The amount is worked out when the ad ends, not at the click. A life that came back in the
    // meantime makes the gift smaller instead of adding a surplus.
    Heart::Instance().Earn(livesForAd());
    HeartData::Save();
    if (HeartData::Get().IsMaxed()) popup.Destroy();
  };
  SDK::AdUtils::ShowRewarded(world(), LastUnlockedLevel(), SDK::RewardedAdCategory::Income,
                             SDK::RewardedAdSource::Other, "heart_refill_button", earn);
}

}  // namespace Game
