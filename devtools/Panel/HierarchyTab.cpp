/*
 * Draws the objects of the active scene, then those kept across scenes, as trees that open by a
 * press. The trees are read anew at each call; only the scroll position and the opened objects are
 * remembered.
 */
#include <algorithm>

#include "devtools/Panel/DevPanel.h"
#include "engine/GameObject.h"
#include "engine/ImmediateGui.h"
#include "engine/Lifecycle.h"
#include "engine/Scenes.h"

namespace Game {

namespace {

class HierarchyTab : public DevUITabBase {
 public:
  void OnGUI(int width, int height) override {
    const Gui::ScrollView view(scrollPosition, {width, height});
    Gui::Label(fmt::format("-- {} Hierarchy --", Scenes::ActiveName()));
    for (const Transform* root : Scenes::Roots()) drawTree(*root, 0);
    Gui::Space(8);
    Gui::Label("-- Kept Across Scenes --");
    for (const Transform* root : Lifecycle::keptRoots) drawTree(*root, 0);
  }

 private:
  void drawTree(const Transform& object, int level) {
    // The object itself is the key, not its name, so namesakes open separately.
    const Ref<GameObject> key(object.gameObject);
    const bool isOpen = std::ranges::find(open, key) != open.end(), hasChildren = !object.Children().empty();
    {
      const Gui::Row row;
      if (level > 0) Gui::Space(static_cast<float>(level) * 20);
      const char* marker = !hasChildren ? "" : isOpen ? "▼ " : "▶ ";
      // A press closes an open object by erasing it; if nothing was erased, it was closed and is
      // added. isOpen was read before, so the children follow at the next call.
      if (Gui::Button(fmt::format(" {}{}", marker, object.gameObject.name), {.plain = true}) &&
          std::erase(open, key) == 0)
        open.push_back(key);
    }
    // Opened objects below a closed one stay in the list and show again as before when it is
    // reopened.
    if (!isOpen) return;
    for (const Transform* child : object.Children()) drawTree(*child, level + 1);
  }

  Vec2 scrollPosition{0};
  std::vector<Ref<GameObject>> open;
};

}  // namespace

DEVELOPMENT_TAB(HierarchyTab)

}  // namespace Game
