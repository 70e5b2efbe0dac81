/*
 * Drives a small scene of widgets with its own entity world and systems. Awake binds the scene's
 * objects to entities, Start fills the two scroll views, and each frame then runs the systems in a
 * fixed order. Clicks arrive as components on the entities of the buttons.
 */
#include "core/Coroutines.h"
#include "core/Destroy.h"
#include "core/tutorial/Highlight.h"
#include "core/tutorial/Lesson.h"
#include "core/tween/EntityTween.h"
#include "core/ui/InfiniteScrollView.h"
#include "core/ui/PagedScrollView.h"
#include "core/ui/Popups.h"
#include "core/ui/UISystem.h"
#include "core/ui/Visuals.h"
#include "engine/Templates.h"

namespace Vesko {

// Runs the scene "widgets", which shows what screens are made of: a driver as small as one can be.
class DemoController : public BehaviourOf<DemoController> {
 public:
  static constexpr int kUpdateOrder = 1, kLateUpdateOrder = 1;
  Ref<GameObject> tutorialButton, fillButton, bar;
  Ref<UI::PagedScrollViewMono> pages;
  Ref<UI::InfiniteScrollViewMono> list;

  void Awake() override { BindNewGameObjectsToEntities(world); }
  void Start() override {
    pages->Setup();
    list->Setup({.numberOfItems = 1000,
                 .createNewItem = [](int idx) -> GameObject& {
                   // The list holds no rows itself: it asks for one by index and hands it back to
                   // the callback below.
                   GameObject& row = Clone(GetTemplate("Pill"));
                   row.GetInChildren<Text>()->text = fmt::format("{}", idx);
                   return row;
                 },
                 .destroyItem = [](GameObject& row, int) { row.Destroy(); }});
  }

  void Update() override {
    // The interface goes first, so that the clicks below are read after its update.
    systems.Get<UI::UISystem>().Update();
    const auto clicked = [](const Ref<GameObject>& button) {
      return button && EntityOf(*button).HasComponent<UI::ClickedComp>();
    };
    if (clicked(fillButton)) {
      float& target = EntityOf(*bar).GetComponent<UI::BarComp>().targetFillAmount;
      // From 0 the bar goes through 0.25, 0.5, 0.75 and 1; the fifth click empties it. Quarters
      // are exact as floats, so the comparison with 1 is reliable.
      target = target >= 1 ? 0 : target + 0.25f;
    }
    // While something is highlighted, another click must not start a second lesson.
    if (clicked(tutorialButton) && world.Q().Include<Tutorial::HighlightUIComp>().IsEmpty())
      systems.Get<CoroutineSystem>().StartCoroutine(Teach(*this));
    systems.Get<TweenSystem>().Update();
    // Runs after the click was handled, so a lesson started in this frame also takes its first
    // step in it.
    systems.Get<CoroutineSystem>().Update();
  }
  void LateUpdate() override {
    systems.Get<UI::UISystem>().LateUpdate();
    systems.Get<DestroySystem>().LateUpdate();
  }

 private:
  // All is dark but the button; pressing it ends the lesson.
  static Routine Teach(DemoController& demo) {
    Lesson lesson(demo.world);
    GameObject& button = *demo.fillButton;
    co_await lesson.Point(button, [&] { return EntityOf(button).HasComponent<UI::ClickedComp>(); });
  }

  World world;
  // Declared after the world that it refers to, so it is built later and destroyed earlier.
  Ecs::SystemManager systems{world};
};
VES_FIELDS(DemoController, tutorialButton, fillButton, bar, pages, list)
VES_BEHAVIOURS(DemoController)

}  // namespace Vesko
