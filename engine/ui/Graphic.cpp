/*
 * Keeps the graphics of an object in a linked list, in the order they were added, and decides
 * which touches meet them.
 */
#include "engine/ui/Graphic.h"

#include "engine/GameObject.h"
#include "engine/ui/Widgets.h"

namespace Vesko {

VES_BEHAVIOURS(Graphic)

namespace {
constexpr float kFingertip = 116;  // canvas units: 6% of the height of a phone
}

// A button of 60x200 catches 28 units more on the left and right, and nothing more above or below.
bool Graphic::CatchesPoint(Vec2 local) const {
  Rect area = rect().LocalRect();
  if (Owner().Get<Button>()) {
    const Vec2 missing = glm::max(kFingertip - area.Size(), Vec2(0)) / 2.f;
    area = {area.min - missing, area.max + missing};
  }
  return area.Contains(local);
}

void Graphic::OnAdded() {
  Graphic** end = &rect().parts.firstGraphic;
  while (*end) end = &(*end)->next;
  *end = this;
}

void Graphic::OnRemoved() {
  // Walks the links themselves, so the first graphic needs no special case.
  for (Graphic** at = &rect().parts.firstGraphic; *at; at = &(*at)->next) {
    if (*at != this) continue;
    *at = next;
    return;
  }
}

}  // namespace Vesko
