#include "engine/ui/Graphic.h"

#include "engine/GameObject.h"

namespace Vesko {

void Graphic::OnAdded() {
  Graphic** end = &rect().parts.firstGraphic;
  while (*end) end = &(*end)->next;
  *end = this;
}

void Graphic::OnRemoved() {
  for (Graphic** at = &rect().parts.firstGraphic; *at; at = &(*at)->next) {
    if (*at != this) continue;
    *at = next;
    return;
  }
}

}  // namespace Vesko
