#pragma once
#include <string>

#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/ui/Text.h"

namespace Game {

using namespace Vesko;

struct UpdateNotificationSettings {
  int minLevelToShow = 0;
  std::string latestVersionIOS, iosURL;
  std::string latestVersionAndroid, androidURL;
  std::string header, message;
};
VES_FIELDS(UpdateNotificationSettings, minLevelToShow, latestVersionIOS, iosURL, latestVersionAndroid, androidURL,
           header, message)

struct UpdateNotificationPopupComp {
  Ref<Text> headerText, messageText;
  Ref<UI::ButtonMono> updateNowButton;
};
VES_FIELDS(UpdateNotificationPopupComp, headerText, messageText, updateNowButton)

// Tells the player once, on the first main menu after the start, that there is a newer version.
class UpdateNotificationPopupSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
};

}  // namespace Game
