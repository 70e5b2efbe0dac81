/*
 * Runs a paged view and the tutorial highlight within a real object tree and checks what they
 * settle on. The first test sets a scroll position, announces the end of a drag itself and lets a
 * frame pass; the second projects a box of the scene onto the canvas and compares it with the
 * camera's own projection. Both destroy what they have built.
 */
#include "core/ui/PagedScrollView.h"

#include <gtest/gtest.h>

#include "core/tutorial/Highlight.h"
#include "engine/FrameLoop.h"
#include "engine/Templates.h"
#include "engine/graphics/Camera.h"

namespace Vesko {
namespace {

TEST(PagedScrollView, TurnsToThePageThatADragMeant) {
  GameObject& screen = Clone(ReadTemplate(R"({"name": "S", "extends": "Screen", "children": [
    {"name": "View", "rect": "fill", "parts": {"ScrollView": {"horizontal": true, "vertical": false}, "PagedScrollViewMono": {}},
     "children": [{"name": "Content", "rect": {"at": "left tall", "size": [5400, 0]},
       "children": [{"name": "1", "rect": {}}, {"name": "2", "rect": {}}, {"name": "3", "rect": {}}, {"name": "4", "rect": {}}, {"name": "5", "rect": {}}]}]}]})",
                                          "pages.json"));
  auto& view = *screen.GetInChildren<ScrollView>();
  auto& pages = *screen.GetInChildren<UI::PagedScrollViewMono>();
  // The template names no pages, so these are the children of the content that Awake collected.
  ASSERT_EQ(pages.pages.size(), 5u);
  struct Case {
    int page;
    float position;
    int turnsTo;
  };
  // Pages lie 0.25 apart and a drag counts from 0.025 on: 0.26 stays on page 1, while 0.2 turns
  // back to 0. The positions 0.375 and 0.625 are 1.5 and 2.5 pages, and both are expected to round
  // to 2, the even one.
  for (auto [page, position, turnsTo] :
       {Case{1, 0.3f, 2}, {0, 0.3f, 1}, {1, 0.26f, 1}, {1, 0.2f, 0}, {0, 0.375f, 2}, {3, 0.625f, 2}, {4, 1, 4}}) {
    pages.SetPage(page, true);
    view.SetNormalizedPosition(0, position);
    view.dragEnded();
    // No time passes, so the page is chosen without the view moving towards it.
    FrameLoop::Step(0);
    EXPECT_EQ(pages.currentPageIdx, turnsTo) << page << " at " << position;
  }
  pages.SetPage(0, false);
  pages.SetPage(2, true);
  FrameLoop::Step(0.02f);
  // The way is 0.5, so the speed is 0.5 * 5 = 2.5, and 0.02 seconds of it make 0.05.
  EXPECT_NEAR(view.NormalizedPosition().x, 0.05f, 1e-3f);
  for (int i = 0; i < 60; ++i) FrameLoop::Step(0.02f);
  // Equality can be asked for because the last step ends on the target instead of passing it.
  EXPECT_EQ(pages.GetNormalizedDistanceToScrollPos(2), 1);
  screen.Destroy();
}

TEST(Highlight, FramesABoxOfTheSceneAndIsUsedAgain) {
  World world;
  GameObject& eye = GameObject::Create("Camera");
  eye.Add<Camera>();
  eye.transform.SetPosition({0, 0, -10});
  Tutorial::TutorialHighlight::ShowTint(world, true);  // nobody there
  Tutorial::SpawnTutorialCanvas(world);
  const Tutorial::Highlight lit = Tutorial::TutorialHighlight::New(world);
  ASSERT_TRUE(lit.maskRect);
  const auto place = lit.WorldToScreenPosSize({1, 0, 0}, {2, 1, 0}, false);
  lit.SetPosSize(place);
  // Pixels per unit of the scene at the depth of the box.
  const float cell = (eye.Get<Camera>()->WorldToScreen({1, 0, 0}) - eye.Get<Camera>()->WorldToScreen({0, 0, 0})).x;
  // The size is in canvas units, and the scale factor turns it into pixels; the box is 2 units
  // wide.
  EXPECT_NEAR(place.sizeDelta.x * lit.canvas->ScaleFactor(), 2 * cell, 0.1f);
  EXPECT_NEAR(glm::distance(Vec2(lit.maskRect->transform().Position()), place.posScreen), 0, 0.1f);
  const auto square = lit.WorldToScreenPosSize({1, 0, 0}, {2, 1, 0}, true);
  EXPECT_EQ(square.sizeDelta.x, square.sizeDelta.y);

  Tutorial::TutorialHighlight::Release(world, lit);
  EXPECT_FALSE(lit.maskRect->Owner().ActiveSelf());
  // The released highlight is handed out again instead of a second one being made.
  EXPECT_EQ(Tutorial::TutorialHighlight::New(world).maskRect, lit.maskRect);
  Tutorial::DestroyTutorialCanvas(world);
  eye.Destroy();
  FrameLoop::Step();
}

}  // namespace
}  // namespace Vesko
