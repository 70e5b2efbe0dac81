/*
 * Lays out one field per streak step, labelled with what a win counts there, and places a marker
 * over them. Awake builds the fields, and everything else indexes them by step, so it has to run
 * first. The marker then either bounces once from an earlier step to the player's, or, with
 * showsLoss set, a routine started in OnEnable keeps running it back to the first field.
 */
#include "Game-Meta/AppleHunt/StreakAreas.h"

#include <algorithm>
#include <cmath>

#include "Game-Meta/AppleHunt/AppleHuntData.h"
#include "app/SceneDriver.h"
#include "core/Sound.h"
#include "core/tween/Tween.h"
#include "engine/Templates.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"

using namespace Vesko;

namespace Game {

VES_BEHAVIOURS(StreakAreas)

namespace {

std::string label(int step) {
  return fmt::format("x{0}", AppleHuntSettings::Get().Multiplier(step));
}

int playersStep() {
  return AppleHuntData::Get().sessionData.streakIdx;
}

}  // namespace

// The layout is rebuilt before the marker is put down, because placeOf reads where the fields have
// ended up.
void StreakAreas::Awake() {
  for (int step = 0; step <= AppleHuntSettings::Get().LastStreakIdx(); ++step) {
    fields.push_back(&Clone(GetTemplate("StreakArea"), {.parent = &streakLayout->transform}));
    fields.back()->GetInChildren<Text>()->text = label(step);
  }
  RebuildLayoutNow(RectOf(*streakLayout));
  put(static_cast<float>(playersStep()), playersStep());
}

void StreakAreas::OnEnable() {
  if (showsLoss) StartRoutine(runBack(*this));
}

// The streak in the data is already the new one; the caller has to remember the old step.
void StreakAreas::MoveMarker(int fromStep) {
  if (fromStep == playersStep()) return;
  Transform& marker = indicatorStreakArea->transform();
  marker.SetLocalPosition(placeOf(static_cast<float>(fromStep)));
  Tween(marker, Space::Local).MoveTo(1, placeOf(static_cast<float>(playersStep())), Easing::BounceOut).Run();
}

// Between two steps for what is no whole one.
Vec3 StreakAreas::placeOf(float step) const {
  // Step 2.25 lies a quarter of the way from field 2 to field 3. On the last field `high` stays at
  // `low`, so nothing is read past the end.
  const auto low = static_cast<std::size_t>(step), high = std::min(low + 1, fields.size() - 1);
  // The fields' places are relative to the layout, the marker's is not, so the layout's own place
  // is added.
  return streakLayout->transform.LocalPosition() + glm::mix(fields[low]->transform.LocalPosition(),
                                                            fields[high]->transform.LocalPosition(),
                                                            step - std::floor(step));
}

void StreakAreas::put(float step, int labelStep) {
  indicatorStreakArea->transform().SetLocalPosition(placeOf(step));
  indicatorStreakArea->Owner().GetInChildren<Text>()->text = label(labelStep);
}

void StreakAreas::paint(int fromStep, int endStep, Color color) {
  for (int step = fromStep; step < endStep; ++step) fields[static_cast<std::size_t>(step)]->Get<Panel>()->color = color;
}

Routine StreakAreas::runBack(StreakAreas& areas) {
  constexpr Color kWhite, kLost{1, 0.55f, 0.55f, 1};
  struct Hop {
    float seconds, from, to;
  };
  // Fractions of a step: the marker rebounds to 0.45, then to 0.25. The last hop goes nowhere and
  // is a rest of 0.15 seconds.
  constexpr Hop kBounce[] = {{0.12f, 0, 0.45f}, {0.15f, 0.45f, 0}, {0.08f, 0, 0.25f}, {0.08f, 0.25f, 0}, {0.15f, 0, 0}};
  const int streak = playersStep();
  while (true) {
    areas.paint(0, streak, kLost);
    areas.put(static_cast<float>(streak), streak);
    co_await WaitSeconds(0.1f);
    areas.stars->Owner().transform.SetLocalPosition(areas.placeOf(static_cast<float>(streak)));
    areas.stars->Play();
    int shown = streak;
    // Longer streaks take longer: 3 steps run for 0.85 seconds.
    co_await Animate(0.2f * static_cast<float>(streak) + 0.25f, [&](float t) {
      // The time is cut into streak + 1 equal parts, so the label gets to 0 before the marker
      // does. For a streak of 3, t = 0.5 gives step 1 while the marker is at 1.5. At t = 1 the
      // cast yields 4, which the clamp brings back to 3.
      const int step = streak - std::clamp(static_cast<int>(t * static_cast<float>(streak + 1)), 0, streak);
      areas.put(static_cast<float>(streak) * (1 - t), step);
      areas.paint(std::max(step - 1, 0), streak, kWhite);
      // Sounds once per change of step, not once per frame.
      if (std::exchange(shown, step) != step) PlaySound(SceneDriver::Running()->GetWorld(), "marker_step");
    });
    for (const Hop& hop : kBounce)
      co_await Animate(hop.seconds, [&](float t) { areas.put(glm::mix(hop.from, hop.to, t), 0); });
  }
}

}  // namespace Game
