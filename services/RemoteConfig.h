#pragma once
#include <string>
#include <string_view>

#include "services/ServiceProvider.h"

namespace Vesko {

class IRemoteConfigHandler {
 public:
  virtual ~IRemoteConfigHandler() = default;
  virtual bool IsInitialized() const { return true; }
  virtual std::string GetString(std::string_view key) = 0;  // empty when there is none
};

// Texts from outside that change the game's tunables.
class RemoteConfigService : public Service<RemoteConfigService> {
 public:
  bool IsInitialized() const { return handler && handler->IsInitialized(); }
  std::string Get(std::string_view key, std::string_view defaultValue) const;

  // Lays the text of this key over `instance`: all of it, or nothing when it is faulty, which is logged. True when
  // there was a text. `check` throws what else is wrong with it.
  template <class T>
  bool FromJsonOverwrite(std::string_view key, T& instance) const {
    return FromJsonOverwrite(key, TypeOf<T>(), &instance);
  }
  bool FromJsonOverwrite(std::string_view key, const Type&, void* instance,
                         void (*check)(const void* value) = nullptr) const;

  void Awake() override { handler = GetHandler<IRemoteConfigHandler>(); }

 private:
  IRemoteConfigHandler* handler = nullptr;
};
VES_FIELDS(RemoteConfigService)

}  // namespace Vesko
