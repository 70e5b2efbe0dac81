/*
 * Stores recorded values in one column per component type, made when first needed, and empties
 * them for reuse while the chunks stay allocated.
 */
#include "ecs/Changes.h"

namespace Vesko::Ecs {

int Changes::newValue(int component) {
  if (values.empty()) values.resize(ComponentCount() + 1);
  Values& ofType = values.at(component);
  if (!ofType.column) ofType.column = MakeColumn(component);
  if (ofType.count == ofType.capacity) {
    ofType.column->AddChunk();
    ofType.capacity += kRowsInChunk;
  }
  return ofType.count++;
}

void Changes::Clear() {
  for (const Change& change : components)
    if (change.value >= 0) {
      Values& ofType = values[change.component];
      // The first change of a type clears all its rows and sets the count to 0; later ones find an
      // empty range.
      ofType.column->Clear(0, std::exchange(ofType.count, 0));
    }
  components.clear();
  destroyed.clear();
}

}  // namespace Vesko::Ecs
