#pragma once
#include <string>
#include <string_view>

#include "services/sdk/PublisherCore.h"

// What the makers get to see of a player who needs help.
namespace SDK::Support {

// {"settingsData":{"soundOn":true}} -> {"sd":{"so":true}}, as a mail has little room.
std::string ShortenJsonKeys(std::string_view json);
std::string GetShortKey(std::string_view key);

std::string GetDeviceInfo();

void Register();  // once: adds the player's document to conversations with the support desk
void AddCustomField(PublisherCore::CustomFields&);

}  // namespace SDK::Support
