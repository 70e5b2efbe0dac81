#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Fields.h"
#include "engine/Random.h"

namespace Vesko {

struct FloatRange {
  float minInclusive = 0, maxInclusive = 0;
  float Random() const { return Random::Range(minInclusive, maxInclusive); }
};
VES_FIELDS(FloatRange, minInclusive, maxInclusive)

struct IntRange {
  int minInclusive = 0, maxExclusive = 0;
  int Random() const { return Random::Range(minInclusive, maxExclusive); }
};
VES_FIELDS(IntRange, minInclusive, maxExclusive)

// From front to back, one draw for each element but the last: a seeded shuffle repeats.
template <class T>
void VesShuffle(std::vector<T>& list) {
  const int count = static_cast<int>(list.size());
  for (int i = 0; i + 1 < count; ++i)
    std::swap(list[static_cast<std::size_t>(i)], list[static_cast<std::size_t>(Random::Range(i, count))]);
}

// Draws what was added, each as often as its number says, in any order; then it starts anew.
template <class T>
class Bucket {
 public:
  void Add(T element, int number) {
    if (number == 0) return;
    list.emplace_back(element, number);
    pickList.emplace_back(std::move(element), number);
  }
  T PickRandom() {  // T() when there is nothing to draw
    if (pickList.empty()) pickList = list;
    int total = 0;
    for (const auto& [element, number] : pickList) total += number;
    int left = Random::Range(0, total);
    for (auto at = pickList.begin(); at != pickList.end(); ++at) {
      left -= at->second;
      if (left >= 0) continue;
      T picked = at->first;
      if (--at->second <= 0) pickList.erase(at);
      return picked;
    }
    return T();
  }

 private:
  std::vector<std::pair<T, int>> list, pickList;
};

// Fills the places that an authored text leaves, such as "{x}".
inline void ReplaceAll(std::string& text, std::string_view key, std::string_view value) {
  for (std::size_t at = text.find(key); at != text.npos; at = text.find(key, at + value.size()))
    text.replace(at, key.size(), value);
}

// "1.234.567"
inline std::string FormatWithSeparator(std::string_view number, char separator) {
  std::string text(number);
  for (std::size_t at = text.size(); at > 3;) text.insert(at -= 3, 1, separator);
  return text;
}

}  // namespace Vesko
