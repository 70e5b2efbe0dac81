/*
 * Stores the parameters of an event, turns them into text and hands finished events to the
 * handlers. The service takes its event by value, so the modifier can change it once before the
 * first handler sees it, and all handlers get the same result.
 */
#include "services/Analytics.h"

#include <algorithm>

#include "engine/Log.h"

namespace Vesko {

VES_BEHAVIOURS(ParameterMapModifierBase, AnalyticsService, EditorAnalyticsHandler)

ParameterMap::Value* ParameterMap::find(std::string_view name) {
  // Compares the text, so two keys with the same string share one entry.
  const auto found = std::find_if(values.begin(), values.end(), [&](const auto& one) { return one.first == name; });
  return found == values.end() ? nullptr : &found->second;
}

// Setting a known name again keeps its place in the order. The name is stored as a view, so its
// characters must outlive the map, as those of a literal do.
void ParameterMap::set(std::string_view name, Value value) {
  if (Value* known = find(name))
    *known = std::move(value);
  else
    values.emplace_back(name, std::move(value));
}

std::string ParameterMap::ToText(const Value& value) {
  const auto write = [](const auto& one) -> std::string {
    using T = std::decay_t<decltype(one)>;
    // Needs its own branch: fmt would write true and false in lower case.
    if constexpr (std::is_same_v<T, bool>)
      return one ? "True" : "False";
    else if constexpr (std::is_same_v<T, EnumValue>)
      return std::string(NameOfValue(*one.type, one.value));
    else
      return fmt::format("{}", one);
  };
  return std::visit(write, value);
}

std::string ParameterMap::ToString() const {
  std::string text = "Params: ";
  for (const auto& [name, value] : values) text += fmt::format("{0}:{1}, ", name, ToText(value));
  return text;
}

bool AnalyticsService::IsInitialized() const {
  // True when there are no handlers at all.
  return std::all_of(handlers.begin(), handlers.end(),
                     [](const IAnalyticsHandler* one) { return one->IsInitialized(); });
}

void AnalyticsService::SendEvent(ParameterMap event) {
  if (parameterMapModifier) parameterMapModifier->Modify(event);
  for (IAnalyticsHandler* handler : handlers) {
    // Only faults derived from std::exception are held back here; anything else thrown ends the
    // loop.
    try {
      handler->SendEvent(event);
    } catch (const std::exception& fault) {
      Log::Exception(fault, "an analytics handler");
    }
  }
}

void EditorAnalyticsHandler::SendEvent(const ParameterMap& event) {
  if (const auto name = event.TryGet(CommonKeys::EventName))
    Log::Info("[EditorAnalyticsHandler] {0} {1}", *name, event.ToString());
  else
    Log::Info("[EditorAnalyticsHandler] SendEvent {0}", event.ToString());
}

}  // namespace Vesko
