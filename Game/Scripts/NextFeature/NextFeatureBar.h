#pragma once
#include <string>
#include <vector>

#include "Game/Scripts/Level/Mechanics.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"
#include "engine/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widgets.h"

namespace Game {

using namespace Vesko;

// What players are told of a mechanic before they meet it.
struct FeatureData {
  MechanicType mechanicType{};
  std::string featureName, fillImageSprite, mechanicDescription;
};
VES_FIELDS(FeatureData, mechanicType, featureName, fillImageSprite, mechanicDescription)

struct FeatureSettings {
  bool nextFeatureVisualEnabled = true;
  std::vector<FeatureData> featureDatas;

  const FeatureData* GetFeatureData(MechanicType) const;
};
VES_FIELDS(FeatureSettings, nextFeatureVisualEnabled, featureDatas)

// On the screen of a won level: how far it is to the next new thing.
struct NextFeatureBarComp {
  Ref<GameObject> parentGameObject;
  Ref<Animator> animator;
  Ref<Slider> fillSlider;
  Ref<Image> fillImage;
  Ref<Text> mechanicCountText, mechanicDoneNameText, mechanicDescriptionText;
};
VES_FIELDS(NextFeatureBarComp, parentGameObject, animator, fillSlider, fillImage, mechanicCountText,
           mechanicDoneNameText, mechanicDescriptionText)

class NextFeatureBarSystem : public Ecs::SystemBase {
 public:
  void SetFillBar(Entity screen);  // nothing without a bar there

 private:
  static Routine fillBar(Entity screen, float from, float to, std::string featureName);
};

}  // namespace Game
