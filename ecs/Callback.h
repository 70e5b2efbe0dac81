#pragma once
#include <algorithm>

#include "ecs/Archetype.h"

namespace Vesko::Ecs {

// Ask for it as first parameter to end an iteration early.
struct Iteration {
  bool done = false;  // set it, and this was the last row
};

// What the parameters of a callback say: [Iteration&,] [Entity,] component references. They choose the components that
// an entity must have, and are filled from its row.
template <bool takesIteration, bool takesEntity, class... Cs>
struct Parameters {
  static_assert((std::is_lvalue_reference_v<Cs> && ...), "Take components by reference: T& or const T&.");
  static_assert((Component<std::remove_cvref_t<Cs>> && ...), "Parameters: [Iteration&,] [Entity,] components.");

  using Components = Types<std::remove_cvref_t<Cs>...>;

  template <class F>
  static void CallForRow(F& callback, const Archetype& archetype, int row) {
    static_assert(!takesIteration, "Only an iteration can end early.");
    Iteration none;
    call(callback, none, archetype.EntityAt(row), archetype.Get<std::remove_cvref_t<Cs>>(row)...);
  }

  // Returns false when the callback ended the iteration.
  template <class F>
  static bool CallForRows(F& callback, const Archetype& archetype, int rows) {
    for (int chunk = 0; rows > 0; ++chunk, rows -= kRowsInChunk)
      if (!callForChunk(callback, std::min(rows, kRowsInChunk), archetype.Entities(chunk),
                        archetype.Chunk<std::remove_cvref_t<Cs>>(chunk)...))
        return false;
    return true;
  }

 private:
  template <class F>
  static bool callForChunk(F& callback, int rows, const Entity* entities, std::remove_cvref_t<Cs>*... values) {
    Iteration iteration;
    for (int row = 0; row < rows && !iteration.done; ++row) call(callback, iteration, entities[row], values[row]...);
    return !iteration.done;
  }
  template <class F>
  static void call(F& callback, Iteration& iteration, Entity entity, Cs... components) {
    if constexpr (takesIteration && takesEntity)
      callback(iteration, entity, components...);
    else if constexpr (takesIteration)
      callback(iteration, components...);
    else if constexpr (takesEntity)
      callback(entity, components...);
    else
      callback(components...);
  }
};

template <class... Ps>
struct ParametersOf : Parameters<false, false, Ps...> {};
template <class... Ps>
struct ParametersOf<Entity, Ps...> : Parameters<false, true, Ps...> {};
template <class... Ps>
struct ParametersOf<Iteration&, Ps...> : Parameters<true, false, Ps...> {};
template <class... Ps>
struct ParametersOf<Iteration&, Entity, Ps...> : Parameters<true, true, Ps...> {};

template <class F>
struct Callback : Callback<decltype(&F::operator())> {};
template <class R, class... Ps>
struct Callback<R (*)(Ps...)> : ParametersOf<Ps...> {};
template <class C, class R, class... Ps>
struct Callback<R (C::*)(Ps...)> : ParametersOf<Ps...> {};
template <class C, class R, class... Ps>
struct Callback<R (C::*)(Ps...) const> : ParametersOf<Ps...> {};

}  // namespace Vesko::Ecs
