#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Behaviour.h"
#include "engine/ProcessState.h"

namespace Vesko {

// A class of tunables, for those who only know its name.
struct SettingsClass {
  const Type* type;
  void* (*instance)();
  void (*load)(std::string_view file);  // makes an object of this file the instance
  void (*check)(const void* value);     // throws what is wrong with it
};
bool EnterSettings(const SettingsClass&);                  // true, so that it can initialise a constant
const SettingsClass* FindSettings(std::string_view name);  // nullptr when nobody reads such a class

// Reads assets/GlobalSettings/<file>.json. Without a file, or with a faulty one, that is logged and the value keeps
// what its constructor gave it.
void ReadAuthoredSettings(std::string_view file, const Type&, void* value);

// A class of tunables may have a  void Check() const  for what others rely on. A text from outside that does not pass
// it changes nothing.
//
//   void ShopSettings::Check() const {
//     RefuseNegativeNumbers(*this);
//     Refuse(prices.empty(), "no prices");
//   }
void Refuse(bool isWrong, std::string_view what);
void RefuseNegativeNumbers(const Type&, const void* value, const std::string& place = "");  // at any depth
template <class T>
void RefuseNegativeNumbers(const T& value) {
  RefuseNegativeNumbers(TypeOf<T>(), &value);
}

// The one object of a class of tunables, filled on first use from the file with its name. Remote texts are laid over it
// at start-up.
//
//   const float speed = GlobalSettings<GameSettings>::Instance().snakeMovementSpeed;
template <class T>
class GlobalSettings {
 public:
  static T& Instance() {
    if (!*instance && isEntered) load(TypeOf<T>().name);
    return **instance;
  }
  static bool IsLoaded() { return *instance != nullptr; }
  static void ReplaceInstance(std::shared_ptr<T> newInstance) { *instance = std::move(newInstance); }

 private:
  static void load(std::string_view file) {
    auto fresh = std::make_shared<T>();
    ReadAuthoredSettings(file, TypeOf<T>(), fresh.get());
    *instance = std::move(fresh);
  }
  static inline ProcessState<std::shared_ptr<T>> instance;
  static void check(const void* value) {
    if constexpr (requires(const T& settings) { settings.Check(); }) static_cast<const T*>(value)->Check();
  }
  static inline const bool isEntered = EnterSettings(
      {&TypeOf<T>(), []() -> void* { return &Instance(); }, load, check});  // of each class that somebody reads
};

// In a scene: other settings from then on, such as  {"settings": [["GameSettings", "SlowGameSettings"]]}
class SettingsOverride : public BehaviourOf<SettingsOverride> {
 public:
  struct One {
    std::string settingsClass, file;
  };
  std::vector<One> settings;
  void Awake() override;
};
VES_FIELDS(SettingsOverride::One, settingsClass, file)
VES_FIELDS(SettingsOverride, settings)

}  // namespace Vesko
