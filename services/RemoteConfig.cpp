/*
 * Lets texts from a remote source change settings of the game. Get asks the handler for a key's
 * text. FromJsonOverwrite reads that text into a working value, has it examined for impossible
 * times, unnamed enum numbers and whatever the caller's check refuses, and only then moves it into
 * the caller's object.
 */
#include "services/RemoteConfig.h"

#include <algorithm>

#include "engine/Json.h"
#include "engine/Log.h"
#include "services/OutsideTimes.h"
#include "services/ValueParts.h"
#include "services/sdk/RemoteTexts.h"

namespace Vesko {

VES_BEHAVIOURS(RemoteConfigService)

namespace {

// Arrays are read with the numbers of enums. Old saves may have others, so reading them does not ask.
void refuseUnnamedNumbers(const Type& settings, const void* value) {
  VisitParts(settings, value, {}, [](const Type& type, const void* at, const PartPlace& place) {
    if (type.kind != TypeKind::Enum) return;
    // An enum is written as its number here, so texts are compared: with names for 0, 1 and 2, a 7
    // throws.
    const std::string number = WriteJson(type, at, Dialect::Engine);
    if (std::ranges::none_of(type.Names(), [&](const EnumName& one) { return std::to_string(one.value) == number; }))
      throw JsonError(fmt::format("{}: there is no {} {}", place.path, type.name, number));
  });
}

}  // namespace

std::string RemoteConfigService::Get(std::string_view key, std::string_view defaultValue) const {
  std::string text = handler ? handler->GetString(key) : "";
  return text.empty() ? std::string(defaultValue) : text;
}

bool RemoteConfigService::FromJsonOverwrite(std::string_view key, const Type& type, void* instance,
                                            void (*check)(const void* value)) const {
  const std::string text = Get(key, "{}");
  // "{}" stands for a missing key, so a remote text of just that counts as none as well.
  if (text == "{}") return false;
  try {
    // Starts from `instance`, so what the text leaves out keeps its value, and a throw on the way
    // leaves `instance` as it was.
    AnyValue fresh(type, instance);
    ReadJson(text, type, fresh.Data(), Dialect::Engine);
    if (const auto dropped = DropUnbelievableTimes(type, fresh.Data()); !dropped.empty())
      throw JsonError(dropped.front() + ": no such time");
    refuseUnnamedNumbers(type, fresh.Data());
    // Has to throw a JsonError: the catch below takes nothing else, and another exception would
    // reach the caller.
    if (check) check(fresh.Data());
    type.move(instance, fresh.Data());
    return true;
  } catch (const JsonError& error) {
    Log::Error("Failed to parse json for key {0} with exception {1}", key, error.what());
    return false;
  }
}

}  // namespace Vesko

namespace SDK {

class PellarinRemoteConfigHandler : public Vesko::BehaviourOf<PellarinRemoteConfigHandler, Vesko::Handler>,
                                    public Vesko::IRemoteConfigHandler {
 public:
  std::string GetString(std::string_view key) override { return RemoteTexts::Instance().Text(key).value_or(""); }
};
VES_FIELDS_FROM(PellarinRemoteConfigHandler, Vesko::Handler)
VES_BEHAVIOURS(PellarinRemoteConfigHandler)

}  // namespace SDK
