#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "engine/RunMode.h"

// Ads, analytics, purchases and the like, found at run time: a service is a child of the template "ServiceProvider",
// and its handlers, which talk to the outside, are objects below it.
namespace Vesko {

enum class ExecutionType { EditorOnly, RuntimeOnly, Both };  // in the development run, on a device, in both
VES_ENUM(ExecutionType, EditorOnly, RuntimeOnly, Both)

class Handler : public BehaviourOf<Handler> {
 public:
  ExecutionType executionType = ExecutionType::Both;
};
VES_FIELDS(Handler, executionType)

using ServicesInitializeCallback = std::function<void(bool success, const std::string& failMessage)>;

class ServiceProvider : public BehaviourOf<ServiceProvider> {
 public:
  // At start-up; a scene that was opened by hand gets its services at their first use. The callback is called before
  // this returns.
  static void LoadServices(const ServicesInitializeCallback& = {});
  static ServiceProvider* Instance();  // nullptr when there is no template for it, which is logged
  static bool IsInitialized() { return bool(instance); }

 private:
  static inline Ref<ServiceProvider> instance;
};
VES_FIELDS(ServiceProvider)

template <class T>
class Service : public BehaviourOf<T> {
 public:
  static T* Instance() {  // nullptr when there is no such service
    if (!cachedInstance)
      if (ServiceProvider* provider = ServiceProvider::Instance())
        cachedInstance = provider->Owner().template GetInChildren<T>();
    return cachedInstance.Get();
  }

 protected:
  // The switched-on handlers below this service that speak H, in their order.
  template <class H>
  std::vector<H*> GetHandlers() const {
    std::vector<H*> found;
    for (Handler* handler : this->Owner().template AllInChildren<Handler>())
      if (auto* one = dynamic_cast<H*>(handler)) found.push_back(one);
    return found;
  }
  template <class H>
  H* GetHandler() const {
    const auto all = GetHandlers<H>();
    return all.empty() ? nullptr : all.front();
  }

 private:
  static inline Ref<T> cachedInstance;
};

}  // namespace Vesko
