/*
 * Looks up a text by its key as a JSON file below the persistent folder, reading it anew at each
 * call, so a changed file counts at once.
 */
#include "services/sdk/RemoteTexts.h"

#include "engine/Files.h"
#include "engine/ProcessState.h"
#include "engine/RunMode.h"
#include "services/BuildSettings.h"

namespace SDK {

RemoteTexts& RemoteTexts::Local() {
  static Vesko::ProcessState<LocalRemoteTexts> local;
  return *local;
}

std::optional<std::string> LocalRemoteTexts::Text(std::string_view key) {
  // Noted before the read, so keys without a file are listed too.
  calls.emplace_back(key);
  const auto folder = Vesko::Files::PersistentFolder() / BuildSettings::Get().remoteTextsFolder;
  auto text = Vesko::Files::Read(folder / (std::string(key) + ".json"));
  // A file on the disk goes first; other missing keys give no text.
  if (!text && key == "dev_tool_settings_1" && Vesko::IsDevelopment())
    text = R"({"ids": [{"alias": "development run", "pellarinId": "pellarin_not_initialized"}]})";
  return text;
}

}  // namespace SDK
