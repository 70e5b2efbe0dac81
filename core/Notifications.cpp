/*
 * Shows short messages in the upper right corner, the newest on top. AddNotification measures and
 * wraps the text and puts a window into the list of a manager that is created on first use; Update
 * drops expired windows. Drawing goes through an IMGUIScaler, which scales the interface to a
 * reference resolution and then calls back.
 */
#include "core/Notifications.h"

#include <algorithm>

#include "engine/GameObject.h"
#include "engine/ImmediateGui.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Time.h"

namespace Vesko {

VES_BEHAVIOURS(IMGUIScaler, NotificationManager)

IMGUIScaler& IMGUIScaler::Create(std::string_view name, int x, int y, OnGUICallback callback) {
  IMGUIScaler& scaler = GameObject::Create("OnGUIHelper - " + std::string(name)).Add<IMGUIScaler>();
  scaler.referenceResolutionX = x;
  scaler.referenceResolutionY = y;
  scaler.callback = std::move(callback);
  return scaler;
}

void IMGUIScaler::OnGui() {
  const Vec2 screen = Screen::Size(), reference(referenceResolutionX, referenceResolutionY);
  const bool isWider = screen.x / screen.y > reference.x / reference.y;
  // Takes the smaller of the two ratios, so the reference area fits on the screen. For 350 x 700
  // on 700 x 1000 that is 1000 / 700, not 2.
  scale = isWider ? screen.y / reference.y : screen.x / reference.x;
  Gui::SetScale(scale);
  const Gui::Area area(Vec2(0), screen / scale);
  // A callback that returns true is finished, and its helper goes with it.
  if (callback && callback(referenceResolutionX, referenceResolutionY)) Owner().Destroy();
}

NotificationManager& NotificationManager::Instance() {
  static Ref<NotificationManager> instance;
  // Also true after the manager was destroyed, so the next call makes a new one.
  if (!instance) {
    instance = GameObject::Create("NotificationManager").Add<NotificationManager>();
    instance->Owner().KeepAcrossScenes();
  }
  return *instance;
}

void NotificationManager::AddNotification(std::string_view message, float seconds, std::string_view sprite) {
  constexpr std::size_t kLetters = 30;  // a line
  // Rounds up: 30 letters take one line, 31 take two. An empty message still gets one, which
  // leaves room for a picture.
  const std::size_t lines = std::max<std::size_t>((message.size() + kLetters - 1) / kLetters, 1);
  Window window{std::string(message), std::string(sprite),
                lines == 1 ? 10.0f * static_cast<float>(message.size()) : 300, 20.0f * static_cast<float>(lines),
                Timer(seconds)};
  // From the back, so that the places further ahead don't shift: 90 letters are broken at 60, then
  // at 30.
  for (std::size_t line = lines; line-- > 1;) window.message.insert(line * kLetters, 1, '\n');
  auto& all = Instance().notificationWindows;
  all.insert(all.begin(), std::move(window));
}

void NotificationManager::Awake() {
  Log::Info("[NotificationManager] Initialized");
  scaler = IMGUIScaler::Create("Notification", 350, 700, [this](int, int) {
    draw();
    return false;
  });
  // The scaler sits on an object of its own, so it must be kept across scenes separately from the
  // manager.
  scaler->Owner().KeepAcrossScenes();
}

void NotificationManager::Update() {
  std::erase_if(notificationWindows, [](Window& window) {
    window.lifeTimer.Update(Time::Delta());
    return window.lifeTimer.Done();
  });
}

void NotificationManager::draw() const {
  constexpr float kIconSize = 20;
  // Pixels become units of the scaled interface: 1080 at a scale of 2 are 540. OnGui sets the
  // scale before it calls back, so it is current here.
  const float right = static_cast<float>(Screen::Size().x) / scaler->scale;
  float y = 0;
  for (const Window& window : notificationWindows) {
    if (!window.message.empty()) {
      const Gui::Area box({right - window.width, y}, {window.width, window.height}, true);
      Gui::Label(window.message, window.width);
    }
    if (!window.sprite.empty()) {
      const Gui::Area beside({right - window.width - kIconSize, y}, Vec2(kIconSize));
      Gui::Picture(window.sprite, Vec2(kIconSize));
    }
    y += window.height + 1;
  }
}

}  // namespace Vesko
