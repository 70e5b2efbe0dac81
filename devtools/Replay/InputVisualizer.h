#pragma once
#include <vector>

#include "engine/GameObject.h"
#include "engine/ui/Text.h"

namespace Vesko::Replay {

// Shows the fingers of a session that is played again, and the number of its frame.
class InputVisualizerMono : public BehaviourOf<InputVisualizerMono> {
 public:
  Ref<GameObject> inputCircleTemplate, clickEffectTemplate;
  Ref<Text> headerText;

  void Awake() override { Owner().KeepAcrossScenes(); }
  void LateUpdate() override;

 private:
  std::vector<Ref<GameObject>> inputCircleList;  // one for each finger seen so far
};
VES_FIELDS(InputVisualizerMono, inputCircleTemplate, clickEffectTemplate, headerText)

void ShowRecordedInput();

}  // namespace Vesko::Replay
