/*
 * Brings the boosters of the player's step into a level by a suitcase that flies past the camera.
 * AddIntro reports the step's own boosters, adds the extras, and hands a routine to
 * LevelIntroSystem if there is something to bring. The routine creates the boosters inside the
 * suitcase, frees them while it opens, sends it away and waits for them to act. The player's own
 * stock is read for the report but not reduced here.
 */
#include "Game-Meta/AdventurersGift/LevelIntroSystemAdventureGift.h"

#include <algorithm>

#include "Game/Scripts/Booster/Booster.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/LevelIntro/LevelIntroSystem.h"
#include "Game/Scripts/TailCutter/TailCutter.h"
#include "app/ProgressData.h"
#include "core/Sound.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "engine/Random.h"
#include "engine/Templates.h"
#include "engine/graphics/Camera.h"
#include "services/AnalyticsUtils.h"

namespace Game {

SYSTEM_PHASES(LevelIntroSystemAdventureGift, AddIntro)

namespace {

void report(BoosterType type, int count) {
  constexpr auto kSource = "adventurers_gift";
  // A kind that the step doesn't hold sends neither event.
  if (count == 0) return;
  const int level = LastUnlockedLevel();
  SDK::AnalyticsUtils::PreBoosterUsed(level, NameOf(type), kSource);
  // The count is negative because boosters are used: two clocks are reported as -2, beside the
  // number in the player's stock.
  SDK::AnalyticsUtils::PreBoosterTransaction(level, NameOf(type), -count, BoosterData::Get().GetBoosterCount(type),
                                             kSource);
}

Vec3 beforeCamera(float x) {
  // The x is a share of the screen's width, so -0.3 lies beyond the left edge, 0.5 in the middle
  // and 1.5 beyond the right edge.
  return Camera::Main()->ViewportToWorld({x, 0.5f, BoosterLevelIntroSystem::BoosterSpawnDistanceToCamera});
}

// The suitcase in the colour of that step.
GameObject& showModel(const Transform& luggage, int step) {
  const auto models = luggage.Children();
  // Step 1 has the first model. Step 0, possible when only development boosters are packed, uses
  // it too, and a step beyond the last model uses the last. The luggage must have at least one
  // model, or the range to clamp to would be upside down.
  const int shown = std::clamp(step - 1, 0, static_cast<int>(models.size()) - 1);
  for (int i = 0; i < std::ssize(models); ++i) models[static_cast<std::size_t>(i)]->gameObject.SetActive(i == shown);
  return models[static_cast<std::size_t>(shown)]->gameObject;
}

// Each kind lies where the one before left a place; when all are taken, the first has room for another.
std::vector<Entity> pack(World& world, const GameObject& suitcase, AdventurersGiftStep boosters) {
  const PrefabReferences& prefabs = *world.GetInjection<PrefabReferences>();
  const auto places = suitcase.FindChild("ItemPositions")->transform.Children();
  std::vector<Entity> packed;
  for (int i = 0; i < boosters.timeBoosterCount + boosters.tailCutterBoosterCount; ++i) {
    // With four places, the fifth booster (i = 4) goes to place 0 again. There must be at least
    // one place, since the remainder is taken by their number.
    const Transform& place = *places[static_cast<std::size_t>(i) % places.size()];
    // Clocks are packed before scissors: with 2 and 1, items 0 and 1 are clocks and item 2 is the
    // scissors.
    const Ref<GameObject>& prefab =
        i < boosters.timeBoosterCount ? prefabs.timeBoosterEntityPrefab : prefabs.snakeTailCutterBoosterEntityPrefab;
    packed.push_back(Instantiate(world, *prefab, {.position = place.Position()}));
    GetTransform(packed.back()).SetParent(place.Parent());
  }
  return packed;
}

void letOut(Entity booster) {
  constexpr float kForwardStep = 0.5f, kAside = 0.3f;
  if (booster.HasComponent<TailCutterBoosterComp>()) {
    auto& scissors = booster.GetComponent<TailCutterBoosterComp>();
    // Half a unit forward and up to 0.3 to the side, drawn for each, so several pairs tend to
    // spread out. It is set before the component that starts the collecting is added.
    scissors.targetUpPos =
        GetTransform(booster).Position() + kForward * kForwardStep + kRight * Random::Range(0.0f, kAside);
    scissors.instantiateWithTween = true;
  }
  // Freed from the suitcase, or the booster would be carried off when the luggage flies out.
  GetTransform(booster).SetParent(nullptr);
  booster.AddComponent<CollectBoosterComp>();
}

Routine fly(Transform& luggage, Vec3 from, Vec3 to, EasingFunction easing) {
  constexpr float kSecondsPerUnit = 0.5f;
  // The time grows with the way, so 4 units take 2 seconds whatever the easing. The luggage is
  // held by reference and must live until the flight is over.
  co_await Animate(glm::distance(from, to) * kSecondsPerUnit,
                   [&luggage, from, to, easing](float t) { luggage.SetPosition(glm::mix(from, to, easing(t))); });
}

}  // namespace

AdventurersGiftStep& LevelIntroSystemAdventureGift::DevelopmentBoosters() {
  static ProcessState<AdventurersGiftStep> boosters;
  return *boosters;
}

void LevelIntroSystemAdventureGift::AddIntro() {
  const int step = AdventurersGiftData::Get().currentAdventurersGiftStepIndex;
  AdventurersGiftStep boosters = AdventurersGiftSettings::Get().Step(step);
  // Reported before the extras are added, so analytics counts what the step itself gives and no
  // development or lucky-time boosters.
  report(BoosterType::TimeBooster, boosters.timeBoosterCount);
  report(BoosterType::TailCutterBooster, boosters.tailCutterBoosterCount);
  boosters.timeBoosterCount += DevelopmentBoosters().timeBoosterCount;
  boosters.tailCutterBoosterCount += DevelopmentBoosters().tailCutterBoosterCount;
  Log::Info("Level Started with Boosters By Adventurers Gift: Time Booster: {0}, Tail Cutter Booster: {1}",
            boosters.timeBoosterCount, boosters.tailCutterBoosterCount);
  // Without boosters no intro is added, and the level starts with no suitcase.
  if (boosters.timeBoosterCount == 0 && boosters.tailCutterBoosterCount == 0) return;
  const int more = AdventurersGiftSettings::MoreOfEach(step);
  boosters.timeBoosterCount += more;
  boosters.tailCutterBoosterCount += more;
  // Both arguments go by value, since the routine may run on after this method and its locals are
  // gone.
  Get<LevelIntroSystem>().AddIntro(AdventurersGiftAnimationR(step, boosters));
}

Routine LevelIntroSystemAdventureGift::AdventurersGiftAnimationR(int step, AdventurersGiftStep boosters) {
  co_await BoosterLevelIntroSystem::PrepareSnakes(world());
  const Vec3 left = beforeCamera(-0.3f), middle = beforeCamera(0.5f), right = beforeCamera(1.5f);
  Transform& luggage = Clone(GetTemplate("LuggageAdventurersGift"), {.position = left}).transform;
  const GameObject& suitcase = showModel(luggage, step);
  const Ref<Animator> animator = suitcase.Get<Animator>();
  co_await fly(luggage, left, middle, Easing::SmoothStop2);

  // Packed once the suitcase has stopped in the middle, so the boosters are created at the places
  // where they will be seen.
  const std::vector<Entity> packed = pack(world(), suitcase, boosters);
  PlaySound(world(), "chest_open");
  animator->Play("Base Layer.LuggageOpen");
  animator->Advance(0.01f);
  // The boosters leave at 30% of the opening clip, and at 45% the closing clip replaces it, so the
  // rest of the opening isn't played.
  co_await Until([&] { return animator->NormalizedTime() >= 0.3f; });
  for (const Entity booster : packed) letOut(booster);
  co_await Frame();
  co_await Until([&] { return animator->NormalizedTime() >= 0.45f; });
  PlaySound(world(), "popup_close");
  animator->Play("Base Layer.LuggageClose");
  animator->Advance(0.01f);
  co_await Until([&] { return animator->NormalizedTime() >= 0.99f; });
  co_await fly(luggage, middle, right, Easing::SmoothStart2);
  luggage.gameObject.Destroy();
  // The suitcase is gone by now, but the intro lasts until the boosters have done their work.
  co_await BoosterLevelIntroSystem::UntilAllHaveActed(world());
}

}  // namespace Game
