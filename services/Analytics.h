#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "services/ServiceProvider.h"

namespace Vesko {

// Names a parameter of an event, and says what it holds.
template <class T>
struct Key {
  std::string_view name;
};

namespace CommonKeys {
inline constexpr Key<std::string> EventName{"event_name_common_key"};
inline constexpr Key<int> LevelNo{"level_no_common_key"};
inline constexpr Key<std::string> LevelType{"level_type_common_key"};
inline constexpr Key<std::string> ProductId{"product_id_common_key"};
inline constexpr Key<std::string> AdSource{"ad_source_common_key"};
inline constexpr Key<int> TimeInSeconds{"time_in_seconds_common_key"};
inline constexpr Key<std::string> Type{"type_common_key"};
}  // namespace CommonKeys

// The parameters of one event, in the order in which they were set.
class ParameterMap {
 public:
  struct EnumValue {
    const Type* type;
    int value;
  };
  using Value = std::variant<bool, int, float, double, std::string, EnumValue>;

  template <class T>
  ParameterMap& Set(Key<T> key, T value) {
    if constexpr (std::is_enum_v<T>)
      set(key.name, EnumValue{&TypeOf<T>(), static_cast<int>(value)});
    else
      set(key.name, std::move(value));
    return *this;
  }
  template <class T>
  ParameterMap& TrySet(Key<T> key, T value) {  // leaves alone what is there
    return Has(key) ? *this : Set(key, std::move(value));
  }
  template <class T>
  std::optional<T> TryGet(Key<T> key) const {
    const Value* value = Find(key.name);
    if (!value) return std::nullopt;
    if constexpr (std::is_enum_v<T>)
      return static_cast<T>(std::get<EnumValue>(*value).value);
    else
      return std::get<T>(*value);
  }
  template <class T>
  bool Has(Key<T> key) const {
    return Find(key.name) != nullptr;
  }
  const Value* Find(std::string_view name) const { return const_cast<ParameterMap*>(this)->find(name); }
  const std::vector<std::pair<std::string_view, Value>>& KeyValuePairs() const { return values; }
  std::string ToString() const;  // "Params: name:value, " for the log
  static std::string ToText(const Value&);

 private:
  void set(std::string_view name, Value value);
  Value* find(std::string_view name);
  std::vector<std::pair<std::string_view, Value>> values;
};

class IAnalyticsHandler {
 public:
  virtual ~IAnalyticsHandler() = default;
  virtual bool IsInitialized() const { return true; }
  virtual void SendEvent(const ParameterMap&) = 0;
};

// Has the first word on every event, when the template of the services names one.
class ParameterMapModifierBase : public BehaviourOf<ParameterMapModifierBase> {
 public:
  virtual void Modify(ParameterMap&) = 0;
};
VES_FIELDS(ParameterMapModifierBase)

// Brings every event to all handlers. A fault in one of them is logged, and the next still gets it.
class AnalyticsService : public Service<AnalyticsService> {
 public:
  Ref<ParameterMapModifierBase> parameterMapModifier;

  bool IsInitialized() const;
  void SendEvent(ParameterMap);
  void Awake() override { handlers = GetHandlers<IAnalyticsHandler>(); }

 private:
  std::vector<IAnalyticsHandler*> handlers;
};
VES_FIELDS(AnalyticsService, parameterMapModifier)

// Logs what would be sent.
class EditorAnalyticsHandler : public BehaviourOf<EditorAnalyticsHandler, Handler>, public IAnalyticsHandler {
 public:
  void SendEvent(const ParameterMap&) override;
};
VES_FIELDS_FROM(EditorAnalyticsHandler, Handler)

}  // namespace Vesko
