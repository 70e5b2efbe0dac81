#pragma once
#include <memory>
#include <string_view>

#include "engine/Fields.h"

namespace Vesko {

// The one object of a class of tunables, filled on first use from assets/GlobalSettings/<Class>.json. Remote texts are
// laid over it at start-up.
//
//   const float speed = GlobalSettings<GameSettings>::Instance().snakeMovementSpeed;
template <class T>
class GlobalSettings {
 public:
  static T& Instance() {
    if (!instance) Load();
    return *instance;
  }
  static bool IsLoaded() { return instance != nullptr; }
  static void ReplaceInstance(std::shared_ptr<T> newInstance) { instance = std::move(newInstance); }

 private:
  static void Load();
  static inline std::shared_ptr<T> instance;
};

// Reads the authored file of a settings class into `value`. Without a file, or with a faulty one, that is logged and
// the value keeps what its constructor gave it.
void ReadAuthoredSettings(const Type& type, void* value);

template <class T>
void GlobalSettings<T>::Load() {
  instance = std::make_shared<T>();
  ReadAuthoredSettings(TypeOf<T>(), instance.get());
}

}  // namespace Vesko
