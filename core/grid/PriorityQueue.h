#pragma once
#include <algorithm>
#include <cstddef>
#include <utility>
#include <vector>

namespace Vesko {

// A heap in which every node has four children. Among equals the latest added tends to come first: which way a dragged
// snake takes among equally short ones depends on exactly this order, which no standard heap promises.
template <class Element, class Priority = float>
class PriorityQueue {
 public:
  std::size_t Count() const { return nodes.size(); }
  void Clear() { nodes.clear(); }

  void Enqueue(Element element, Priority priority) {
    std::size_t at = nodes.size();
    nodes.emplace_back(element, priority);
    for (; at > 0 && priority <= nodes[Parent(at)].second; at = Parent(at)) nodes[at] = nodes[Parent(at)];
    nodes[at] = {element, priority};
  }

  Element Dequeue() {
    const Element first = nodes.front().first;
    const auto moved = nodes.back();
    nodes.pop_back();
    if (nodes.empty()) return first;
    std::size_t at = 0;
    for (std::size_t child; (child = 4 * at + 1) < nodes.size();) {
      const std::size_t end = std::min(child + 4, nodes.size());
      for (std::size_t other = child + 1; other < end; ++other)
        if (nodes[other].second <= nodes[child].second) child = other;
      if (moved.second <= nodes[child].second) break;
      nodes[at] = nodes[child];
      at = child;
    }
    nodes[at] = moved;
    return first;
  }

 private:
  static std::size_t Parent(std::size_t at) { return (at - 1) / 4; }
  std::vector<std::pair<Element, Priority>> nodes;
};

}  // namespace Vesko
