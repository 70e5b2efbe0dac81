#pragma once
#include <functional>
#include <map>
#include <string>

#include "engine/Json.h"
#include "services/sdk/Adapter.h"
#include "services/sdk/CallList.h"

namespace SDK {

// Who the player is to the publisher, and the pages that the publisher shows.
class PublisherCore : public Adapter<PublisherCore> {
 public:
  static PublisherCore& Local();

  virtual std::string UserId() = 0;
  virtual std::string VendorId() = 0;  // of this device, the same for all games of the studio
  virtual std::string GameId() = 0;
  virtual void ShowSettings() = 0;  // privacy, and the way to the support desk
  virtual void ShowHelp() = 0;      // common questions, and the same way

  // Called for every conversation with the support desk: what the game adds to it, by field names.
  using CustomFields = std::map<std::string, Vesko::Json>;
  std::function<void(CustomFields&)> addCustomFields;
};

class LocalPublisherCore final : public PublisherCore {
 public:
  std::string UserId() override;
  std::string VendorId() override;
  std::string GameId() override;
  void ShowSettings() override;
  void ShowHelp() override;

  CallList supportDesk{"support.txt"};  // what it got of a conversation: a line for each field

 private:
  void writeToSupport();
};

// "pellarin_not_initialized" in the development run, which goes without the publisher.
std::string PublisherUserId();

}  // namespace SDK
