/*
 * Taps an element by injecting a touch at its middle, which needs a Canvas among its parents; a
 * name that is not found throws.
 */
#include "tests/Touch.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/FrameLoop.h"
#include "engine/Input.h"
#include "engine/ui/Canvas.h"

namespace Game {

void TapOn(const Vesko::GameObject& element) {
  const auto corners = Vesko::RectOf(const_cast<Vesko::GameObject&>(element)).WorldCorners();
  const Vesko::Vec2 place =
      element.GetInParents<Vesko::Canvas>()->RootCanvas().WorldToScreen((corners[0] + corners[2]) * 0.5f);
  // Each phase gets its own frame, so the finger is seen to go down before it is lifted.
  for (const Vesko::TouchPhase phase : {Vesko::TouchPhase::Began, Vesko::TouchPhase::Ended}) {
    Vesko::Input::Inject({0, place, phase});
    Vesko::FrameLoop::Step(1.0f / 60);
  }
}

void TapOn(std::string_view object) {
  const Vesko::GameObject* const found = Vesko::FindObject(object);
  if (!found) throw std::runtime_error(fmt::format("There is no {} on the screen.", object));
  TapOn(*found);
}

}  // namespace Game
