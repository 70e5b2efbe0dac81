/*
 * Shows on a screen how far the player has come towards the next new mechanic. SetFillBar takes
 * the stretch from the level list, hides the bar if there is nothing to tell, and otherwise sets
 * picture, text and first value. The coroutine fillBar then moves the bar to its end value, and
 * reveals the name if that is full.
 */
#include "Game/Scripts/NextFeature/NextFeatureBar.h"

#include <algorithm>

#include "app/LevelList.h"
#include "app/ProgressData.h"
#include "core/Coroutines.h"
#include "core/ExecuteInPause.h"
#include "core/tween/EntityTween.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(NextFeatureBarComp)

namespace {

// Slider and label are set together so that they agree: 0.88 gives 88%.
void show(const NextFeatureBarComp& bar, float part) {
  bar.fillSlider->value = part;
  bar.mechanicCountText->text = fmt::format("{0}%", RoundToInt(part * 100));
}

}  // namespace

const FeatureData* FeatureSettings::GetFeatureData(MechanicType mechanic) const {
  const auto found = std::ranges::find(featureDatas, mechanic, &FeatureData::mechanicType);
  return found == featureDatas.end() ? nullptr : &*found;
}

void NextFeatureBarSystem::SetFillBar(Entity screen) {
  if (!screen.HasComponent<NextFeatureBarComp>()) return;
  const auto& bar = screen.GetComponent<NextFeatureBarComp>();
  const FeatureSettings& settings = GlobalSettings<FeatureSettings>::Instance();
  const auto next =
      LevelListSettings::Instance().GetNewMechanicProgression(ProgressData::Get().GetRealLastUnlockedLevel());
  // Null if no mechanic is ahead, the setting is off, or the mechanic has no entry; each of these
  // hides the bar.
  const FeatureData* feature =
      next && settings.nextFeatureVisualEnabled ? settings.GetFeatureData(next->mechanicType) : nullptr;
  bar.parentGameObject->SetActive(feature != nullptr);
  if (!feature) return;

  bar.fillImage->sprite = feature->fillImageSprite;
  bar.mechanicDescriptionText->text = feature->mechanicDescription;
  show(bar, next->barStart);
  Get<CoroutineSystem>()
      .StartCoroutine(fillBar(screen, next->barStart, next->barEnd, feature->featureName))
      .AddComponent<ExecuteInPauseComp>();
}

// The name comes by value, because the coroutine runs on after SetFillBar has returned. The screen
// may die during the waits, so it is checked again after them.
Routine NextFeatureBarSystem::fillBar(Entity screen, float from, float to, std::string featureName) {
  co_await WaitSeconds(0.4f);
  co_await Animate(0.3f, [=](float t) {
    if (screen.IsAlive()) show(screen.GetComponent<NextFeatureBarComp>(), Lerp(from, to, t));
  });
  if (!screen.IsAlive()) co_return;
  const auto& bar = screen.GetComponent<NextFeatureBarComp>();
  Tween(bar.mechanicCountText->transform()).ShakeScale(0.4f, Vec3(0.3f), 3).Run(bar.mechanicCountText.Get());
  // The margin allows for rounding; whatever passes it is then shown as exactly 100%.
  if (to < 0.99f) co_return;
  bar.animator->Play("Base Layer.FeatureNameTextReveal");
  show(bar, 1);
  bar.mechanicDoneNameText->text = featureName;
}

}  // namespace Game
