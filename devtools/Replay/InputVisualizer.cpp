/*
 * Draws a circle for each finger that is down and a short effect for each new touch, from the
 * finger states of the current frame, and writes the frame's number into the header while a replay
 * is playing.
 */
#include "devtools/Replay/InputVisualizer.h"

#include "core/input/FingerInput.h"
#include "devtools/Replay/ReplayPlayer.h"
#include "engine/Templates.h"

namespace Vesko::Replay {

VES_BEHAVIOURS(InputVisualizerMono)

namespace {

GameObject& copy(const GameObject& original, const Transform& parent) {
  return Clone(original, {.parent = const_cast<Transform*>(&parent)});
}

}  // namespace

void InputVisualizerMono::LateUpdate() {
  constexpr float kClickSeconds = 0.5f;
  if (ReplayPlayer::IsPlaying()) headerText->text = fmt::format("FrameIdx: {}", ReplayPlayer::CurrentFrameIdx());

  const std::vector<Finger>& fingers = FingerInput::States().fingerCurrentStates;
  // The list grows to the largest number of fingers so far and doesn't shrink, so each index below
  // has its circle.
  while (inputCircleList.size() < fingers.size())
    inputCircleList.push_back(copy(*inputCircleTemplate, Owner().transform));
  // All are hidden first, so that circles of lifted fingers disappear.
  for (const Ref<GameObject>& circle : inputCircleList) circle->SetActive(false);
  for (std::size_t i = 0; i < fingers.size(); ++i) {
    const Vec3 place(fingers[i].pos, 0);  // an overlay's points are pixels
    if (fingers[i].down) {
      inputCircleList[i]->transform.SetPosition(place);
      inputCircleList[i]->SetActive(true);
    }
    if (fingers[i].downThisFrame) {
      // A new object for each touch, as effects may overlap; each removes itself after half a
      // second.
      GameObject& effect = copy(*clickEffectTemplate, Owner().transform);
      effect.transform.SetPosition(place);
      effect.SetActive(true);
      effect.Destroy(kClickSeconds);
    }
  }
}

void ShowRecordedInput() {
  Clone(GetTemplate("ReplayInputVisualizer"));
}

}  // namespace Vesko::Replay
