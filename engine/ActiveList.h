#pragma once
#include <algorithm>
#include <vector>

namespace Vesko {

// Those that take part in some step of the frame, in the order in which they came. They may come and go while the list
// is walked: who comes takes part at once, who goes doesn't any more.
template <class T>
class ActiveList {
 public:
  void Add(T& one) { all.push_back(&one); }
  void Remove(T& one) { std::replace(all.begin(), all.end(), &one, static_cast<T*>(nullptr)); }

  template <class Visit>
  void ForEach(const Visit& visit) {
    for (std::size_t i = 0; i < all.size(); ++i)
      if (all[i]) visit(*all[i]);
    std::erase(all, nullptr);
  }

 private:
  std::vector<T*> all;
};

}  // namespace Vesko
