/*
 * Gives the support desk the player's document in two ways: whole, as a custom field that the
 * publisher asks for through AddCustomField, and with shortened keys in the body of a mail. Both
 * start from playerText, so they show the document as it is at that moment. The two handlers at
 * the end offer the same interface for mail, rating and policy, one through the publisher's
 * services and one without them.
 */
#include "app/Support.h"

#include "app/PlayerData.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/RunMode.h"
#include "engine/System.h"
#include "services/BuildSettings.h"
#include "services/MiscService.h"
#include "services/sdk/Review.h"

using namespace Vesko;

namespace SDK {

namespace {

std::string playerText() {
  return WriteJson(Game::PlayerData::Get(), Dialect::Document);
}

}  // namespace

// Keeps the first character as it is and adds every later capital from A to Z in lower case:
// "settingsData" gives "sd", "player_data" gives "p". Different keys can become the same, as
// "soundOn" and "somethingOther" do, so the result cannot be turned back. An empty key stays
// empty.
std::string Support::GetShortKey(std::string_view key) {
  std::string initials(key.substr(0, 1));
  for (const char c : key.substr(initials.size()))
    if (c >= 'A' && c <= 'Z') initials += static_cast<char>(c - 'A' + 'a');
  return initials;
}

// Scans instead of parsing: a quoted word with a colon after it is a key and is shortened, and
// whatever else comes by is copied one character at a time. Broken JSON therefore passes through
// without an error.
std::string Support::ShortenJsonKeys(std::string_view json) {
  constexpr auto kInKeys = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_";
  std::string result;
  while (!json.empty()) {
    if (json[0] == '"') {
      // In  "soundOn" : true  end is 8, the closing quote, and colon is 10; 11 characters are
      // replaced by "so": and the blank before the colon is lost. Without a further character, min
      // turns npos into the size.
      const std::size_t end = std::min(json.find_first_not_of(kInKeys, 1), json.size());
      const std::size_t colon = json.find_first_not_of(" \t\r\n", end + 1);
      // The test of colon must stand before json[end]: colon lies behind end, so a colon inside
      // the text proves that end is inside too. An end of 1 means an empty key or a closing quote,
      // which is copied.
      if (end > 1 && colon < json.size() && json[end] == '"' && json[colon] == ':') {
        result += '"' + GetShortKey(json.substr(1, end - 1)) + "\":";
        json.remove_prefix(colon + 1);
        continue;
      }
    }
    result += json[0];
    json.remove_prefix(1);
  }
  return result;
}

std::string Support::GetDeviceInfo() {
  const System::Device device = System::DeviceInfo();
  return fmt::format(
      "Device Model: {}\nOperating System: {}\nSystem Memory: {} MB\nProcessor: {} ({} cores)\nGraphics: {} ({} MB)\n"
      "App Version: {}\nPlatform: {}\n",
      device.model, device.operatingSystem, device.memoryMegabytes, device.processor, device.processorCount,
      device.graphics, device.graphicsMemoryMegabytes, System::ApplicationInfo().version, device.platform);
}

void Support::AddCustomField(PublisherCore::CustomFields& fields) {
  std::string text;
  try {
    text = playerText() + "\n";
  } catch (const std::exception& fault) {
    // A document that cannot be written must not cost the player the conversation, so the reason
    // is sent in its place.
    text = std::string("Error creating custom field data: ") + fault.what();
  }
  Json field;
  field.Set("type", "multiline");
  field.Set("value", std::move(text));
  fields["tovri_fen_log"] = std::move(field);
}

void Support::Register() {
  PublisherCore::Instance().addCustomFields = AddCustomField;
}

class MiscServiceHandler : public BehaviourOf<MiscServiceHandler, Handler>, public IMiscServiceHandler {
 public:
  void SendSupportEmail() override {
    const std::string userData = Support::ShortenJsonKeys(playerText());
    PublisherCore& player = PublisherCore::Instance();
    const std::string body =
        fmt::format("\n\n\n\n\n\nUserData: {}\n\nPellarin ID: {}\nIDFV: {}\nGame ID: {}\n\nDevice Info: {}", userData,
                    player.UserId(), player.VendorId(), player.GameId(), Support::GetDeviceInfo());
    System::WriteMail(BuildSettings::Get().supportRecipients, System::ApplicationInfo().name, body);
  }

  void ShowRateUs() override {
    Log::Info("[VeskoSDK] Show Rate Us");
    Log::Info("[Android InApp Review] Show");
    Review::Instance().RequestFlow([](ReviewError unavailable) {
      // A refused request ends here without a log line; the review itself is launched only from
      // the answer to a successful request.
      if (unavailable != ReviewError::NoError) return;
      Review::Instance().LaunchFlow([](ReviewError error) {
        if (error == ReviewError::NoError)
          Log::Info("[VeskoSDK] Show Review");
        else
          Log::Error("[VeskoSDK] Show Review Error: {0}", NameOf(error));
      });
    });
  }

  void ShowPolicy() override { PublisherCore::Instance().ShowSettings(); }
};
VES_FIELDS_FROM(MiscServiceHandler, Handler)
VES_BEHAVIOURS(MiscServiceHandler)

// For the development run, which goes without the publisher.
class MiscServiceEditorHandler : public BehaviourOf<MiscServiceEditorHandler, Handler>, public IMiscServiceHandler {
 public:
  void SendSupportEmail() override {
    System::WriteMail(BuildSettings::Get().studioAddress, System::ApplicationInfo().name, "\n\n\n\n\n\n\n\n");
  }
  void ShowRateUs() override { Log::Info("[VeskoSDK] Show Rate Us"); }
  void ShowPolicy() override { System::OpenAddress(BuildSettings::Get().studioPage); }
};
VES_FIELDS_FROM(MiscServiceEditorHandler, Handler)
VES_BEHAVIOURS(MiscServiceEditorHandler)

}  // namespace SDK
