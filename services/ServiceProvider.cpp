/*
 * Creates the one object that carries the services, from its prefab, at the first call of Instance
 * or LoadServices, and keeps it across scenes.
 */
#include "services/ServiceProvider.h"

#include "engine/Log.h"
#include "engine/Templates.h"
#include "services/MiscService.h"

namespace Vesko {

VES_BEHAVIOURS(ServiceProvider, MiscService)

void ServiceProvider::LoadServices(const ServicesInitializeCallback& callback) {
  if (instance) {
    if (callback) callback(true, "");
    return;
  }
  const GameObject* prefab = FindTemplate("ServiceProvider");
  if (!prefab) {
    const std::string fault =
        "Please create a service provider prefab under Resources folder Resources/ServiceProvider.prefab";
    Log::Error("{}", fault);
    if (callback) callback(false, fault);
    return;
  }
  // Asleep, so that handlers of the other run mode can be switched off before anything in it
  // wakes.
  GameObject& provider = CloneAsleep(*prefab);
  const auto foreign = runMode == RunMode::Development ? ExecutionType::RuntimeOnly : ExecutionType::EditorOnly;
  for (Handler* handler : provider.AllInChildren<Handler>(Inactive::Include))
    if (handler->executionType == foreign) {
      handler->Owner().name += " DISABLED";
      handler->Owner().SetActive(false);
    }
  provider.KeepAcrossScenes();
  // Set before Wake, so that an Awake which calls Instance() finds this provider and does not load
  // a second.
  instance = provider.Get<ServiceProvider>();
  provider.Wake();
  if (callback) callback(true, "");
}

ServiceProvider* ServiceProvider::Instance() {
  // When loading failed, the next call tries again.
  if (!instance) LoadServices();
  return instance.Get();
}

}  // namespace Vesko
