#pragma once
#include <vector>

namespace Vesko::Ecs {

// A map from types to values, as fast as an array: every type that is used as a key gets its number before main.
template <class Value>
class TypeMap {
 public:
  template <class Key>
  Value& At() {
    if (number<Key> >= values.size()) grow();
    return values[number<Key>];
  }

 private:
  static inline size_t keys = 0;
  template <class Key>
  static inline const size_t number = keys++;

  [[gnu::noinline]] void grow() { values.resize(keys); }

  std::vector<Value> values;
};

}  // namespace Vesko::Ecs
