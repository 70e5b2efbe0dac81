#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"

// Plain controls for development tools, drawn over everything by whoever calls them in OnGui. Places and sizes are
// units from the top left; a size of 0 takes what the text or the area gives.
namespace Vesko::Gui {

void SetScale(float pixelsPerUnit);  // from the next frame on

// Controls stand below each other inside an area or a scroll view, in a Row beside each other. All of them may hold
// each other.
class Area {
 public:
  Area(Vec2 position, Vec2 size, bool boxed = false);
  ~Area();
  Area(const Area&) = delete;

 private:
  Vec2 cursorBefore;
  std::vector<int> rowsAround;
};
class ScrollView {
 public:
  ScrollView(Vec2& position, Vec2 size = {});  // keeps the position within its content
  ~ScrollView();
  ScrollView(const ScrollView&) = delete;

 private:
  Vec2& position;
  std::vector<int> rowsAround;
};
class Row {
 public:
  Row();
  ~Row();
  Row(const Row&) = delete;
};

struct ButtonStyle {
  Vec2 size{0};
  Color textColor{1, 1, 1, 1};
  bool invisible = false;
  bool plain = false;  // looks like a label
};

void Space(float);
void Label(std::string_view text, float width = 0);  // words may have a colour of their own, as in ColorMarkup.h
void Picture(std::string_view sprite, Vec2 size);
bool Button(std::string_view caption, const ButtonStyle& = {});                         // true when pressed
bool Toggle(std::string_view caption, bool& on);                                        // true when it changed
bool SelectionGrid(std::span<const std::string> captions, int& selected, int columns);  // true when pressed
bool TextField(std::string& text, float width = 0);                                     // true when it changed
bool TextArea(std::string& text, Vec2 size = {});

Vec2 DragDelta();  // how far the pressed pointer moved since the last frame; y counts downwards

// For tests and tools without a hand. The captions of all labels, buttons and toggles of the last frame, in order.
const std::vector<std::string>& Captions();
void Press(std::string_view caption,
           int occurrence = 0);                // in the next frame: the first control that bears it, or a later one
void Enter(int field, std::string_view text);  // in the next frame, into the n-th text field or area

// Only the frame loop calls these: after the last OnGui, and before the graphics device goes.
void EndFrame();
void Close();

}  // namespace Vesko::Gui
