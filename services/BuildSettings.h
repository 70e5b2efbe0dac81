#pragma once
#include <string>

#include "services/Settings.h"

namespace SDK {

// Where the game reaches its makers, and what they have agreed with others.
struct BuildSettings {
  std::string supportRecipients;  // of the player's mails, separated by commas
  std::string studioAddress, studioPage;
  std::string revenueToken;           // names the event of a purchase to the attribution service
  std::string remoteTextsFolder;      // of the stand-in for remote settings, seen from the player's folder
  std::string serverAddress;          // of the publisher, who knows the time; empty: there is none
  int sceneCountOfCompleteBuild = 0;  // one with fewer says so at its start

  static const BuildSettings& Get() { return Vesko::GlobalSettings<BuildSettings>::Instance(); }
};
VES_FIELDS(BuildSettings, supportRecipients, studioAddress, studioPage, revenueToken, remoteTextsFolder, serverAddress,
           sceneCountOfCompleteBuild)

}  // namespace SDK
