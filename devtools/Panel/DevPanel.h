#pragma once
#include <fmt/format.h>

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Behaviour.h"
#include "engine/ProcessState.h"

namespace Game {

using namespace Vesko;

// A page of the development panel. Its .cpp makes it known by DEVELOPMENT_TAB(SomeTab); a row in PanelTabs.cpp shows
// it.
class DevUITabBase {
 public:
  virtual ~DevUITabBase() = default;
  virtual void OnGUI(int /*width*/, int /*height*/) {}  // draws itself, in the panel's units
  virtual void Update() {}                              // these also run while another page is shown, or none
  virtual void LateUpdate() {}
  virtual void FixedUpdate() {}
};

// A page for which the game must have begun.
class SceneTab : public DevUITabBase {
 public:
  void OnGUI(int width, int height) final;

 protected:
  virtual void Draw(int width, int height) = 0;
};

// In its .cpp, within the namespace Game.
#define DEVELOPMENT_TAB(Tab)                  \
  std::unique_ptr<DevUITabBase> Make##Tab() { \
    return std::make_unique<Tab>();           \
  }

// Tools over the game, for developers only. An unseen button in the top left corner opens and closes them.
class DevUIMono : public BehaviourOf<DevUIMono> {
 public:
  static constexpr int kUpdateOrder = 100;  // drawn over notices
  static constexpr float ReferenceResolutionX = 350, ReferenceResolutionY = 700;

  static DevUIMono& Instance();  // made on first use
  static void Register();        // once, after the first scene, with all pages

  static inline ProcessState<bool> visible, loggedIn;  // the panel is open; there may be one at all

  // For those whose id the publisher lists; the others' log is dropped. Tells whether this is one of them.
  static bool LogInDevelopers();
  void SetVisible(bool);
  // The page that is open, and how far all of them are scrolled. Their lengths depend on what lies on this machine.
  std::string Page() const { return names.empty() ? "" : names[static_cast<std::size_t>(currentTabIdx)]; }
  Vec2 Scroll() const { return scroll; }
  void Show(std::string_view page, Vec2 scrolledTo);

  // A page of that name is replaced by a new last one, or stays.
  void AddTab(std::string_view uniqTabName, std::unique_ptr<DevUITabBase>, bool forceReplace = false);
  void Remove(std::string_view uniqTabName);  // the last one takes its place
  bool HasTab(std::string_view uniqTabName) const;

  void Awake() override;
  void Update() override;
  void LateUpdate() override;
  void FixedUpdate() override;
  void OnGui() override;

 private:
  void drawTabs();

  std::vector<std::string> names;
  std::vector<std::unique_ptr<DevUITabBase>> tabs;  // beside their names
  int currentTabIdx = 0;
  Vec2 scroll{0};
  Ref<GameObject> inputBlocker;
  static inline ProcessState<Ref<DevUIMono>> instance;
};
VES_FIELDS(DevUIMono)

void CopyInitialPlayerData();  // for the page that shares it

// Who may open the panel; the list comes from outside.
struct DevToolSettings {
  struct PellarinIdEntry {
    std::string alias, pellarinId;  // whose it is, for those who read the list
  };
  std::vector<PellarinIdEntry> ids;
};
VES_FIELDS(DevToolSettings::PellarinIdEntry, alias, pellarinId)
VES_FIELDS(DevToolSettings, ids)

}  // namespace Game
