#include "tests/Touch.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/FrameLoop.h"
#include "engine/GameObject.h"
#include "engine/Input.h"
#include "engine/ui/RectTransform.h"

namespace Game {

void TapOn(std::string_view object) {
  Vesko::GameObject* found = Vesko::FindObject(object);
  if (!found) throw std::runtime_error(fmt::format("There is no {} on the screen.", object));
  const auto corners = Vesko::RectOf(*found).WorldCorners();
  const Vesko::Vec2 middle((corners[0] + corners[2]) * 0.5f);
  for (const Vesko::TouchPhase phase : {Vesko::TouchPhase::Began, Vesko::TouchPhase::Ended}) {
    Vesko::Input::Inject({0, middle, phase});
    Vesko::FrameLoop::Step(1.0f / 60);
  }
}

}  // namespace Game
