/*
 * Gives the player and the device lasting ids and opens the publisher's pages. On both pages the
 * second button leads to writeToSupport, which collects the game's fields and writes them to
 * supportDesk.
 */
#include "services/sdk/PublisherCore.h"

#include "engine/Preferences.h"
#include "engine/RunMode.h"
#include "engine/System.h"
#include "services/sdk/OutsidePage.h"

namespace SDK {

namespace {

// Drawn once for this machine.
std::string keptId(std::string_view key) {
  // Drawn only when the key is missing, so the id stays the same until the preferences are
  // deleted.
  if (!Vesko::Preferences::Has(key)) Vesko::Preferences::SetText(key, Vesko::System::DrawId());
  return Vesko::Preferences::GetText(key);
}

}  // namespace

PublisherCore& PublisherCore::Local() {
  static LocalPublisherCore local;
  return local;
}

std::string LocalPublisherCore::UserId() {
  return keptId("publisher_user_id");
}

std::string LocalPublisherCore::VendorId() {
  return keptId("publisher_vendor_id");
}

std::string LocalPublisherCore::GameId() {
  return Vesko::System::ApplicationInfo().package;
}

void LocalPublisherCore::ShowSettings() {
  // The first button only closes the page. The second uses this after a wait, so the object must
  // outlive the page.
  OutsidePage::Open("PublisherSettings", {{}, [this] { writeToSupport(); }});
}

void LocalPublisherCore::ShowHelp() {
  OutsidePage::Open("HelpPage", {{}, [this] { writeToSupport(); }});
}

void LocalPublisherCore::writeToSupport() {
  CustomFields fields;
  if (addCustomFields) addCustomFields(fields);
  // The map is sorted, so the lines come in the order of the names; without addCustomFields there
  // are none.
  for (const auto& [name, value] : fields) supportDesk.Add(name + ": " + value.Write());
}

std::string PublisherUserId() {
  // LocalRemoteTexts::Text has the same id in its development text, so change both together.
  return Vesko::IsDevelopment() ? "pellarin_not_initialized" : PublisherCore::Instance().UserId();
}

}  // namespace SDK
