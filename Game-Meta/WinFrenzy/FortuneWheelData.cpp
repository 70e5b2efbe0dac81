/*
 * Looks up and draws wheel prizes, plans how the wheel comes to rest, and closes the stored prize
 * once its level has begun to use it. One table ties the prize types to their settings, and both
 * the lookup and the draw go through it. UseUpWheelPrize reports what the saved record holds and
 * then clears it, so a second call does nothing.
 */
#include "Game-Meta/WinFrenzy/FortuneWheelData.h"

#include <algorithm>
#include <cmath>

#include "app/CustomSceneManager.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

using Prize = PrizeStepTypeFortuneWheel;

namespace {

struct Row {
  Prize type;
  FortuneWheelPrizeSettings WinFrenzySettings::* settings;
};
constexpr Row kPrizes[] = {
    {Prize::MultiTool, &WinFrenzySettings::multiToolPrizeSettings},
    {Prize::FreezeTool, &WinFrenzySettings::freezeToolPrizeSettings},
    {Prize::ChopChopBooster, &WinFrenzySettings::chopChopBoosterPrizeSettings},
    {Prize::HammerTool, &WinFrenzySettings::hammerToolPrizeSettings},
    {Prize::ExtraTimeBooster, &WinFrenzySettings::extraTimeBoosterPrizeSettings},
    {Prize::PickerTool, &WinFrenzySettings::pickerToolPrizeSettings},
};

}  // namespace

// The type must have a row in the table. None has no row, so callers must not ask for it.
const FortuneWheelPrizeSettings& FortuneWheelData::SettingsOf(Prize type) {
  return WinFrenzySettings::Get().*std::ranges::find(kPrizes, type, &Row::type)->settings;
}

Prize FortuneWheelData::GetRandomPrizeStepType() {
  Bucket<Prize> prizes;
  for (const Row& row : kPrizes) prizes.Add(row.type, SettingsOf(row.type).randomnessIn100);
  return prizes.PickRandom();
}

WheelStop PlanWheelStop(float angle, float wantedAngle, float speed, FloatRange seconds) {
  // How far the angle has to fall to end kTooFar below the wanted one: from 0 to 90 it is 650 mod
  // 360 = 290. The 720 keeps the sum positive when the angle is negative.
  const float rest = std::fmod(std::fmod(angle, 360.0f) + 720 - (wantedAngle - WheelStop::kTooFar), 360.0f);
  // Slowing evenly to rest covers half of speed times time, so 290 degrees and 3 turns at speed
  // 720 take 2 * 1370 / 720, about 3.8 seconds.
  const auto timeFor = [&](int turns) { return 2 * (rest + 360 * static_cast<float>(turns)) / speed; };
  const auto isAllowed = [&](int turns) {
    return timeFor(turns) >= seconds.minInclusive && timeFor(turns) <= seconds.maxInclusive;
  };
  const auto tooLong = [&](int turns) { return std::abs(timeFor(turns) - seconds.maxInclusive); };

  const float least = speed * 0.5f * seconds.minInclusive - rest;
  int turns = std::max(static_cast<int>(std::ceil(std::max(least, 0.0f) / 360)), 2);
  // At least two turns may last too long. Then turns are taken away until the time fits, and if no
  // number fits, the one nearest to the longest time stays.
  if (timeFor(turns) > seconds.maxInclusive) {
    const int most = turns;
    for (int fewer = most; fewer >= 0 && !isAllowed(turns); --fewer)
      if (isAllowed(fewer) || tooLong(fewer) < tooLong(turns)) turns = fewer;
  }
  return {rest + 360 * static_cast<float>(turns), std::max(timeFor(turns), 0.01f)};
}

// The prize was for this level.
void UseUpWheelPrize(Ecs::SystemManager&) {
  FortuneWheelData& data = FortuneWheelData::Get();
  if (data.storedPriceType == Prize::None) return;
  SDK::AnalyticsUtils::FortuneWheelGiftClaimed(CustomSceneManager::CurrentLevelNo(), NameOf(data.storedPriceType),
                                               data.storedPriceAmount);
  data.storedPriceType = Prize::None;
}

}  // namespace Game
