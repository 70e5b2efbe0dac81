#pragma once
#include <algorithm>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Vesko {

// A permission that several features may withhold at the same time, each under a key of its own: it holds while nobody
// withholds it.
class KeyLocks {
 public:
  // Twice the same key counts once. True when the permission changed by this.
  bool Set(std::string_view key, bool lock) {
    const bool wasOpen = IsOpen();
    const auto found = std::find(keys.begin(), keys.end(), key);
    if (lock && found == keys.end()) keys.emplace_back(key);
    if (!lock && found != keys.end()) keys.erase(found);
    return wasOpen != IsOpen();
  }
  bool IsOpen() const { return keys.empty(); }
  bool Holds(std::string_view key) const { return std::find(keys.begin(), keys.end(), key) != keys.end(); }
  const std::vector<std::string>& Keys() const { return keys; }

 private:
  std::vector<std::string> keys;
};

// Holds a key as long as it lives. A routine that has one lets go of it however it ends.
class HeldKey {
 public:
  HeldKey(KeyLocks& locks, std::string key) : locks(&locks), key(std::move(key)) { locks.Set(this->key, true); }
  HeldKey(HeldKey&& other) noexcept : locks(std::exchange(other.locks, nullptr)), key(std::move(other.key)) {}
  ~HeldKey() {
    if (locks) locks->Set(key, false);
  }

 private:
  KeyLocks* locks;
  std::string key;
};

}  // namespace Vesko
