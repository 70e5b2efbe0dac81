/*
 * Gives each object a slot and a generation, which references compare to tell whether what they
 * name is still there. Only the destructor frees a slot for reuse, so an id stays unique among the
 * living.
 */
#include "engine/Object.h"

#include <fmt/format.h>

#include <stdexcept>
#include <vector>

namespace Vesko {

namespace {
auto& freeSlots = *new std::vector<std::uint32_t>;
}

Object::Object() {
  // Never destroyed: references may be tested until the very end of the process. Slot 0 names nothing.
  static auto& all = *new std::vector<Slot>(1);
  if (freeSlots.empty()) {
    slot = static_cast<std::uint32_t>(all.size());
    all.emplace_back();
    // Growing may have moved the slots.
    slots = all.data();
  } else {
    slot = freeSlots.back();
    freeSlots.pop_back();
  }
  slots[slot].object = this;
  generation = slots[slot].generation;
}

void Object::LeaveReferences() {
  Slot& own = slots[slot];
  // Already left: the generation must not rise twice.
  if (own.object != this) return;
  own.object = nullptr;
  // 0 is kept for references that name nothing.
  if (++own.generation == 0) own.generation = 1;
}

void ThrowEmptyReference(std::string_view typeName) {
  throw std::logic_error(fmt::format("An empty reference to a {} was used: destroyed, or never set?", typeName));
}

Object::~Object() {
  LeaveReferences();
  freeSlots.push_back(slot);
}

}  // namespace Vesko
