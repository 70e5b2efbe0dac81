#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "core/Timer.h"
#include "engine/Behaviour.h"

namespace Vesko {

// Draws with the immediate GUI in units of a reference screen, whatever the real one. The callback gets the reference
// size; true removes the scaler.
class IMGUIScaler : public BehaviourOf<IMGUIScaler> {
 public:
  using OnGUICallback = std::function<bool(int width, int height)>;
  static IMGUIScaler& Create(std::string_view name, int referenceResolutionX, int referenceResolutionY, OnGUICallback);

  int referenceResolutionX = 450, referenceResolutionY = 720;
  float scale = 1;  // pixels for each unit

  void OnGui() override;

 private:
  OnGUICallback callback;
};
VES_FIELDS(IMGUIScaler, referenceResolutionX, referenceResolutionY)

// Short texts in the top right corner, for developers; the newest on top.
class NotificationManager : public BehaviourOf<NotificationManager> {
 public:
  static NotificationManager& Instance();
  static void AddNotification(std::string_view message, float seconds, std::string_view sprite = {});

  struct Window {
    std::string message;  // with its line breaks; may be empty beside a sprite
    std::string sprite;
    float width = 0, height = 0;
    Timer lifeTimer;
  };
  std::vector<Window> notificationWindows;

  void Awake() override;
  void Update() override;

 private:
  void draw() const;
  Ref<IMGUIScaler> scaler;
};
VES_FIELDS(NotificationManager)

}  // namespace Vesko
