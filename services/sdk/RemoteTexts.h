#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "services/sdk/Adapter.h"

namespace SDK {

// Texts that the publisher changes without a new build of the game.
class RemoteTexts : public Adapter<RemoteTexts> {
 public:
  static RemoteTexts& Local();
  virtual std::optional<std::string> Text(std::string_view key) = 0;
};

// Reads <key>.json in the folder that BuildSettings names.
class LocalRemoteTexts final : public RemoteTexts {
 public:
  std::optional<std::string> Text(std::string_view key) override;
  std::vector<std::string> calls;  // the keys that were asked for
};

}  // namespace SDK
