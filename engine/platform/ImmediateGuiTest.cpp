/*
 * Draws a small panel through the immediate Gui and works it in two ways: by caption, and by
 * injected touches as from a player. Presses and entered text are given between frames and take
 * effect while the next Frame draws the controls, so the checks come after another Frame. What the
 * controls report gathers in the Panel's fields.
 */
#include "engine/ImmediateGui.h"

#include <gtest/gtest.h>

#include "engine/Input.h"
#include "tests/LogCapture.h"

using namespace Vesko;

namespace {

// A panel with one control of each kind, drawn as a tool draws itself.
struct Panel {
  int selected = 0, pressed = 0, secondPressed = 0;
  bool on = false;
  std::string name = "Ada", notes;
  Vec2 scroll{0};
  const std::vector<std::string> tabs{"Main", "Data", "Time"};

  void Frame() {
    Input::BeginFrame();
    {
      Gui::Area area({10, 20}, {350, 700}, true);
      Gui::SelectionGrid(tabs, selected, 2);
      Gui::Label("Tab " + tabs[static_cast<std::size_t>(selected)]);
      Gui::ScrollView view(scroll, {300, 200});
      pressed += Gui::Button("Copy", {.size = {100, 50}});
      {
        Gui::Row row;
        Gui::TextField(name, 100);
        secondPressed += Gui::Button("Copy");
      }
      Gui::Toggle("Background", on);
      Gui::TextArea(notes, {200, 500});
    }
    Gui::EndFrame();
  }
};

TEST(ImmediateGui, IsReadAndPressedByCaption) {
  Panel panel;
  panel.Frame();
  EXPECT_EQ(Gui::Captions(),
            (std::vector<std::string>{"Main", "Data", "Time", "Tab Main", "Copy", "Copy", "Background"}));
  Gui::Press("Time");
  // Captions may repeat; 1 means the second "Copy" in drawing order, the one in the row.
  Gui::Press("Copy", 1);
  Gui::Press("Background");
  Gui::Enter(0, "Bo");
  panel.Frame();
  EXPECT_EQ(panel.selected, 2);
  EXPECT_EQ(panel.pressed, 0);
  EXPECT_EQ(panel.secondPressed, 1);
  EXPECT_TRUE(panel.on);
  EXPECT_EQ(panel.name, "Bo");
  panel.Frame();
  EXPECT_EQ(panel.secondPressed, 1) << "a press lasts one frame";
  LogCapture log;
  Gui::Press("Delete");
  panel.Frame();
  EXPECT_TRUE(log.Has("No control 'Delete'"));
}

TEST(ImmediateGui, TakesFingersAndKeepsTheScrollPositionWithinItsContent) {
  Panel panel;
  panel.Frame();
  panel.Frame();
  // The grid's two rows and the label stand above the scroll view.
  const Vec2 onCopy(60, static_cast<float>(Screen::Size().y) - 120);
  Input::Inject({0, onCopy, TouchPhase::Began});
  panel.Frame();
  Input::Inject({0, onCopy, TouchPhase::Ended});
  panel.Frame();
  EXPECT_EQ(panel.pressed, 1);
  panel.scroll.y = 100;
  panel.Frame();
  EXPECT_EQ(panel.scroll.y, 100);
  // Far past the end. The text area alone is 500 high in a view of 200, so more than 300 can be
  // scrolled.
  panel.scroll.y = 100000;
  panel.Frame();
  EXPECT_GT(panel.scroll.y, 300);
  EXPECT_LT(panel.scroll.y, 600);
}

}  // namespace
