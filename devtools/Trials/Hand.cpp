#include "engine/GameObject.h"
#include "engine/Input.h"
#include "engine/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

namespace Game {

using namespace Vesko;

// A hand in the mouse's place, for those who film the game: the wheel changes its size, the right button holds it.
class HandMono : public BehaviourOf<HandMono> {
 public:
  Ref<GameObject> handUp, handDown;  // what it looks like
  float handSpeed = 100;             // canvas units a second
  bool followInput = true;

  void Update() override {
    constexpr float kWheelStep = 0.1f, kSmallest = 0.1f;
    if (Input::SecondaryPressed()) followInput = !followInput;
    handScale = std::max(kSmallest, handScale + kWheelStep * Input::WheelTurn());
    Owner().transform.SetLocalScale(Vec3(handScale));
    if (followInput) {
      const Vec3 place = Owner().transform.Position(), target(Input::PointerPosition(), 0);
      Owner().transform.SetPosition(MoveTowards(place, target, handSpeed * Time::Delta()));
    }
    const bool isDown = !Input::Touches().empty();
    handUp->SetActive(!isDown);
    handDown->SetActive(isDown);
  }

 private:
  float handScale = 1;
};
VES_FIELDS(HandMono, handUp, handDown, handSpeed, followInput)
VES_BEHAVIOURS(HandMono)

}  // namespace Game
