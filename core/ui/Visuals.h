#pragma once
#include <string>
#include <vector>

#include "core/Timer.h"
#include "core/ui/UIState.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widgets.h"

namespace Vesko::UI {

struct ImageComp {
  Ref<Image> image;
};
VES_FIELDS(ImageComp, image)

struct SliderComp {
  Ref<Slider> slider;
};
VES_FIELDS(SliderComp, slider)

struct TextComp {
  Ref<Text> textLabel;
};
VES_FIELDS(TextComp, textLabel)

// One object is shown in the active state, the other in the inactive one.
struct GameObjectActiveToggleComp {
  Ref<GameObject> active, inactive;
};
VES_FIELDS(GameObjectActiveToggleComp, active, inactive)

// The image's look for each state; a state without an entry leaves it alone.
struct ImageSpriteSwapperComp {
  std::vector<std::string> sprites;
  std::vector<Color> colors;
};
VES_FIELDS(ImageSpriteSwapperComp, sprites, colors)

// Hidden from the start, and shown when the time is over.
struct ShowLaterComp {
  Timer timer;
  std::vector<Ref<GameObject>> gameObjects;
  static void Bind(ShowLaterComp&, GameObjectEntity&);
};
VES_FIELDS(ShowLaterComp, timer, gameObjects)

// A level that moves towards its target; an ImageComp or SliderComp beside it shows it. All amounts are 0 to 1.
struct BarComp {
  float fillSpeed = 2;  // a second
  float currentFillAmount = 0, targetFillAmount = 0;
  void SetImmediate(float amount) { currentFillAmount = targetFillAmount = amount; }
};
VES_FIELDS(BarComp, fillSpeed, currentFillAmount, targetFillAmount)

// Marks along a bar that become active when it reaches them.
struct BarPointsComp {
  std::vector<Entity> points;  // each with a UIStateComp
  int nActivePoints = 0;
  std::vector<float> pointsFillAmounts;  // ascending
  Ref<GameObject> pointParent;           // the bar's rectangle
  void Init(std::vector<float> fillAmounts);
};
VES_FIELDS(BarPointsComp, points, nActivePoints, pointsFillAmounts, pointParent)

// Of its members one at most is active: that which was clicked last.
struct SelectionGroupComp {
  bool disableDeselection = false;  // false: a second click switches it off again
  std::vector<Entity> buttons;      // each with a UIStateComp
  void Init();                      // none is active
};
VES_FIELDS(SelectionGroupComp, disableDeselection, buttons)

}  // namespace Vesko::UI
