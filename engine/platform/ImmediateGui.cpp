/*
 * Builds the engine's immediate controls on Dear ImGui, inside one window that covers the screen.
 * The first control of a frame runs open(), which prepares context, style and font where needed,
 * feeds in the touches and typed text and starts the ImGui frame. Controls then find their spot
 * with place() and mostly their id with name(), which also answers queued presses. EndFrame drops
 * the wishes, closes the frame and lets draw() turn ImGui's lists into Batch2D calls. Sizes from
 * callers are in units and become pixels through `scale`.
 */
#include "engine/ImmediateGui.h"

#include <imgui.h>
#include <imgui_internal.h>
#include <imgui_stdlib.h>

#include <bit>
#include <glm/gtc/matrix_transform.hpp>
#include <map>
#include <utility>

#include "engine/ColorMarkup.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "engine/Time.h"
#include "engine/graphics/Atlas.h"
#include "engine/graphics/Batch2D.h"
#include "engine/platform/Platform.h"

namespace Vesko::Gui {

namespace {

constexpr float kFontSize = 11;  // units

// What a test or a tool without a hand wants in the next frame.
struct Wish {
  std::string text;
  // For a press, which of the equal captions is meant; for an entry, which text field of the
  // frame. Both count from 0.
  int number = 0;
  // Set by the control that answers; EndFrame logs the wishes where it is still false.
  bool done = false;
};

std::optional<Atlas> letters;  // none until they are first drawn
// Where ImGui's font texture lies within `letters`, to convert its texture coordinates.
Vec2 uvOffset{0}, uvScale{1};

// frameOpen holds from open() to EndFrame(). takesText is what Input was last told, so that it
// hears only of changes.
bool frameOpen = false, takesText = false;
// fontScale is the scale that style and font were made for; 0 makes the next open() build them.
float scale = 1, fontScale = 0;
// Both start again at 0 each frame, so an area or field keeps its ImGui id as long as the order of
// those before it stays the same.
int areaCount = 0, fieldCount = 0;
std::map<std::string, int, std::less<>> seen;  // how often each caption came in this frame
std::vector<std::string> captions, lastCaptions;
std::vector<Wish> presses, entries;
std::vector<int> rowCounts;  // controls so far of the open rows, innermost last

const AtNewProcess dropWishes([] {
  presses.clear();
  entries.clear();
  scale = 1;
});

ImVec2 pixels(Vec2 units) {
  return {units.x * scale, units.y * scale};
}

// Starts from a fresh style each time, as ScaleAllSizes multiplies what is there and would
// otherwise add up over several changes of scale. It has to come after the sizes, which are in
// units.
void makeStyle() {
  ImGuiStyle style;
  style.WindowPadding = {0, 0};
  style.WindowBorderSize = 0;
  style.FramePadding = {6, 5};
  style.ItemSpacing = {4, 4};
  style.FrameRounding = 5;
  style.ScrollbarSize = 10;
  const auto color = [&](ImGuiCol which, unsigned rgb, float alpha = 1) {
    const auto channel = [&](int shift) { return static_cast<float>(rgb >> shift & 0xFF) / 255; };
    style.Colors[which] = {channel(16), channel(8), channel(0), alpha};
  };
  color(ImGuiCol_ChildBg, 0, 0);
  color(ImGuiCol_Border, 0xFFFFFF, 0.3f);
  color(ImGuiCol_Button, 0x3F4A96);
  color(ImGuiCol_ButtonHovered, 0x4E5BB0);
  color(ImGuiCol_ButtonActive, 0x3F7BF2);
  color(ImGuiCol_FrameBg, 0x5C5590);
  color(ImGuiCol_FrameBgHovered, 0x6A63A0);
  color(ImGuiCol_FrameBgActive, 0x6A63A0);
  color(ImGuiCol_CheckMark, 0xFFD864);
  color(ImGuiCol_ScrollbarBg, 0, 0);
  color(ImGuiCol_ScrollbarGrab, 0xFFFFFF, 0.3f);
  style.ScaleAllSizes(scale);
  ImGui::GetStyle() = style;
}

// The font lacks the signs of trees that fold: ▶ and ▼.
struct Triangle {
  ImWchar letter;
  bool pointsDown;
  int glyph = 0;
};

// Fills the rectangle reserved for the sign, row by row from its base to its tip. With a size of 4
// the widths are 4, 4, 2 and 2 pixels: at along = 2 only the middle two pass |2 * across - 3| <=
// 2. Pointing right is the same with x and y exchanged.
void paint(const Triangle& triangle, ImFontAtlas& fonts) {
  unsigned char* alphas = nullptr;
  int rowLength = 0, rows = 0;
  fonts.GetTexDataAsAlpha8(&alphas, &rowLength, &rows);
  const ImFontAtlasCustomRect& place = *fonts.GetCustomRectByIndex(triangle.glyph);
  const int size = place.Width;
  for (int y = 0; y < size; ++y)
    for (int x = 0; x < size; ++x) {
      const int along = triangle.pointsDown ? y : x, across = triangle.pointsDown ? x : y;
      const bool isInside = std::abs(2 * across + 1 - size) <= size - along;
      alphas[(place.Y + y) * rowLength + place.X + x] = isInside ? 255 : 0;
    }
}

void makeFont() {
  ImFontAtlas& fonts = *ImGui::GetIO().Fonts;
  fonts.Clear();
  const auto file = Files::AssetFolder().parent_path() / "fonts" / "Quicksand-Bold.ttf";
  // At scale 3 the letters are 33 pixels high and the triangles int(19.8) = 19, set 7 pixels down
  // to stand in the middle.
  const float height = std::round(kFontSize * scale);
  ImFont* font = fonts.AddFontFromFileTTF(file.c_str(), height);
  Triangle triangles[] = {{0x25B6, false}, {0x25BC, true}};
  const int size = std::max(static_cast<int>(height * 0.6f), 1);
  for (Triangle& one : triangles)
    one.glyph = fonts.AddCustomRectFontGlyph(font, one.letter, size, size, static_cast<float>(size) + 1,
                                             {0, (height - static_cast<float>(size)) / 2});
  // The rectangles must be reserved before Build, which gives them their place, and painted after
  // it, when the pixels exist. The old texture is dropped so that the next draw() uploads the new
  // letters.
  fonts.Build();
  for (const Triangle& one : triangles) paint(one, fonts);
  if (letters) letters->Forget();
  letters.reset();
}

// The letters as a texture of the graphics device, where colours are multiplied by their alpha.
void uploadFont() {
  Vec2i size;
  unsigned char* alphas = nullptr;
  ImGui::GetIO().Fonts->GetTexDataAsAlpha8(&alphas, &size.x, &size.y);
  std::vector<std::uint8_t> pixels;
  pixels.reserve(static_cast<std::size_t>(size.x * size.y) * 4);
  // White multiplied by its alpha is the alpha four times: 128 becomes 128, 128, 128, 128.
  for (int i = 0; i < size.x * size.y; ++i) pixels.insert(pixels.end(), 4, alphas[i]);
  // The page's side is a power of two with at least 2 pixels to spare: a font texture of 512 by
  // 256 needs 514 and gets 1024.
  letters.emplace(static_cast<int>(std::bit_ceil(static_cast<unsigned>(std::max(size.x, size.y)) + 2)), 4);
  const Vec2i corner = letters->Reserve(size).value();
  letters->Write(corner, size, pixels.data());
  uvOffset = letters->ToUv(corner);
  uvScale = letters->ToUv(size);
}

// ImGui counts y downwards and the batch upwards: on a screen 800 high, y = 100 becomes 700. The
// texture coordinates are not flipped, because the letters were uploaded in ImGui's own order of
// rows.
Batch2D::Vertex toVertex(const ImDrawVert& from) {
  const auto channel = [&](int shift) { return static_cast<float>(from.col >> shift & 0xFF) / 255; };
  return {Vec3(from.pos.x, static_cast<float>(Screen::Size().y) - from.pos.y, 0),
          uvOffset + Vec2(from.uv.x, from.uv.y) * uvScale,
          {channel(IM_COL32_R_SHIFT), channel(IM_COL32_G_SHIFT), channel(IM_COL32_B_SHIFT), channel(IM_COL32_A_SHIFT)}};
}

void draw(const ImDrawData& data) {
  if (!letters) uploadFont();
  const Vec2 screen = Screen::Size();
  static Batch2D batch;
  batch.Begin(glm::orthoLH_NO(0.f, screen.x, 0.f, screen.y, -1.f, 1.f));
  std::vector<Batch2D::Vertex> vertices;
  std::vector<std::uint32_t> triangles;
  for (const ImDrawList* list : std::span(data.CmdLists, static_cast<std::size_t>(data.CmdListsCount)))
    for (const ImDrawCmd& command : list->CmdBuffer) {
      const std::span indices(list->IdxBuffer.Data + command.IdxOffset, command.ElemCount);
      // An empty command would leave minmax_element below without an element to point at.
      if (indices.empty()) continue;
      const auto vertex = [&](unsigned i) -> const ImDrawVert& {
        return list->VtxBuffer[static_cast<int>(command.VtxOffset + i)];
      };
      const ImVec4 clip = command.ClipRect;
      // The flip exchanges top and bottom: a clip from y = 100 to 300 on a screen 800 high becomes
      // 500 to 700.
      batch.PushClip({clip.x, screen.y - clip.w}, {clip.z, screen.y - clip.y});
      // The texture id is the sprite that Picture passed. Nobody sets one for the font, so null
      // means letters and plain shapes.
      const auto* sprite = static_cast<const Sprite*>(command.GetTexID());
      // ImGui makes a picture of two triangles, six indices, where the first is the top left
      // corner and the third the bottom right.
      for (std::size_t i = 0; sprite && i < indices.size(); i += 6) {
        const ImVec2 topLeft = vertex(indices[i]).pos, bottomRight = vertex(indices[i + 2]).pos;
        batch.Draw(*sprite, {topLeft.x, screen.y - bottomRight.y}, {bottomRight.x, screen.y - topLeft.y});
      }
      if (!sprite) {
        // Copies just the range of vertices that this command uses and shifts the indices to it:
        // 40 to 43 become 0 to 3.
        const auto [first, last] = std::minmax_element(indices.begin(), indices.end());
        vertices.clear();
        triangles.clear();
        for (unsigned i = *first; i <= *last; ++i) vertices.push_back(toVertex(vertex(i)));
        for (const ImDrawIdx index : indices) triangles.push_back(static_cast<std::uint32_t>(index - *first));
        batch.Draw(vertices, triangles, letters->Texture());
      }
      batch.PopClip();
    }
  batch.Flush();
}

void readInput(ImGuiIO& io) {
  const Vec2i screen = Screen::Size();
  io.DisplaySize = {static_cast<float>(screen.x), static_cast<float>(screen.y)};
  // ImGui demands a time above zero, also when no time has passed.
  io.DeltaTime = std::max(Time::UnscaledDelta(), 1e-4f);
  // Without a finger there is no pointer, so that the next press is no drag from the last one.
  io.MousePos = {-FLT_MAX, -FLT_MAX};
  io.MouseDown[0] = false;
  if (!Input::Touches().empty()) {
    const Touch& touch = Input::Touches().front();
    io.MousePos = {touch.position.x, io.DisplaySize.y - touch.position.y};
    // In the frame where a touch ends, the pointer is still at its place but up, which ImGui needs
    // to count a click on the control below it.
    io.MouseDown[0] = touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled;
  }
  std::string typed(Input::TypedText());
  // Backspace and enter arrive as characters; they are taken out of the text and passed as keys,
  // the rest as input.
  io.KeysDown[ImGuiKey_Backspace] = std::erase(typed, '\b') > 0;
  io.KeysDown[ImGuiKey_Enter] = std::erase(typed, '\n') > 0;
  io.AddInputCharactersUTF8(typed.c_str());
}

// The first control of a frame opens it: while no tool is shown, nothing is done.
void open() {
  if (frameOpen) return;
  if (!ImGui::GetCurrentContext()) {
    ImGui::CreateContext();
    ImGuiIO& io = ImGui::GetIO();
    io.IniFilename = nullptr;
    io.BackendFlags |= ImGuiBackendFlags_RendererHasVtxOffset;
    // Each key is mapped to itself, so that readInput can index KeysDown by ImGuiKey.
    for (int key = 0; key < ImGuiKey_COUNT; ++key) io.KeyMap[key] = key;
  }
  // Has to happen before NewFrame, since ImGui locks the font atlas during a frame.
  if (fontScale != scale) {
    makeStyle();
    makeFont();
    fontScale = scale;
  }
  readInput(ImGui::GetIO());
  ImGui::NewFrame();
  ImGui::SetNextWindowPos({0, 0});
  ImGui::SetNextWindowSize(ImGui::GetIO().DisplaySize);
  ImGui::Begin("screen", nullptr,
               ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoBackground);
  frameOpen = true;
}

// Before each control: beside the last one in a row.
void place() {
  open();
  // The count is read before it grows, so the first control of a row begins a line and the later
  // ones join it.
  if (!rowCounts.empty() && rowCounts.back()++ > 0) ImGui::SameLine();
}

// Gives a control its id, as captions may repeat, and tells whether somebody wants it pressed.
bool name(std::string_view caption) {
  // Of two controls called "OK" the first gets 0 and the second 1, so Press("OK", 1) reaches the
  // second. The caller must call PopID, whatever the result.
  captions.emplace_back(caption);
  const int occurrence = seen[captions.back()]++;
  ImGui::PushID(occurrence);
  for (Wish& wish : presses)
    if (wish.text == caption && wish.number == occurrence) return wish.done = true;
  return false;
}

// `units` is scaled here, while `otherwise` is already in pixels.
float widthOr(float units, float otherwise) {
  return units > 0 ? units * scale : otherwise;
}

// Outside a row a control fills the line; inside one the 0 lets ImGui fit a button to its caption.
float columnWidth() {
  return rowCounts.empty() ? ImGui::GetContentRegionAvail().x : 0;
}

bool button(std::string_view caption, ImVec2 size) {
  const bool wished = name(caption);
  // The button is drawn even when a wish has pressed it. It uses the stored caption because ImGui
  // needs a terminated string, which a string_view does not promise.
  const bool pressed = ImGui::Button(captions.back().c_str(), size);
  ImGui::PopID();
  return pressed || wished;
}

// Fields have no caption, so their number in the frame is both their ImGui id and what Enter
// refers to. A wish replaces the text after drawing; with several for one field the last wins.
bool field(std::string& text, const auto& draw) {
  place();
  const int number = fieldCount++;
  ImGui::PushID(number);
  bool changed = draw();
  ImGui::PopID();
  for (Wish& wish : entries) {
    if (wish.number != number) continue;
    text = wish.text;
    changed = wish.done = true;
  }
  return changed;
}

// Words of one colour after the other; a line ends behind a blank or a comma.
void writeColored(std::string_view text, float width) {
  const float left = ImGui::GetCursorPosX();
  float x = left;
  bool isFirst = true;
  // Alpha 0 stands for no colour of its own: the text keeps that of the style.
  Color color{0, 0, 0, 0};
  const auto breakLine = [&] {
    x = left;
    isFirst = true;
  };
  for (std::size_t at = 0; at < text.size();) {
    // On success ReadColorMarkup must have moved `at` past the tag, or this loop would not end.
    // Otherwise the '<' is written as a word of one character.
    if (text[at] == '<' && ReadColorMarkup(text, at, color)) continue;
    if (text[at] == '\n') {
      // Behind a word, leaving out the next SameLine is enough to end the line; only an empty line
      // needs a NewLine.
      if (isFirst) ImGui::NewLine();
      breakLine();
      ++at;
      continue;
    }
    std::size_t end = text.find_first_of(" ,\n<", at);
    // The blank or comma stays with its word: "a, b" is split into "a,", " " and "b".
    if (end == at || (end != text.npos && (text[end] == ' ' || text[end] == ','))) ++end;
    const std::string_view word = text.substr(at, end == text.npos ? end : end - at);
    at += word.size();
    const float size = ImGui::CalcTextSize(word.data(), word.data() + word.size()).x;
    // With a width of 100, 70 used and a word of 40, the word goes to the next line. A word at the
    // start of a line is never moved, even if it is too wide.
    if (width > 0 && x > left && x + size > left + width) breakLine();
    if (!isFirst) ImGui::SameLine(x, 0);
    if (isFirst) ImGui::SetCursorPosX(left);
    isFirst = false;
    if (color.a > 0) ImGui::PushStyleColor(ImGuiCol_Text, {color.r, color.g, color.b, color.a});
    ImGui::TextUnformatted(word.data(), word.data() + word.size());
    if (color.a > 0) ImGui::PopStyleColor();
    x += size;
  }
}

void forget(std::vector<Wish>& wishes, std::string_view what) {
  for (const Wish& wish : wishes)
    if (!wish.done) Log::Error("No {} '{}' (number {}) is shown", what, wish.text, wish.number);
  wishes.clear();
}

}  // namespace

void SetScale(float pixelsPerUnit) {
  // A change during a frame is dropped, not kept for later, as the controls of one frame must
  // share one scale.
  if (!frameOpen) scale = pixelsPerUnit;
}

Area::Area(Vec2 position, Vec2 size, bool boxed) {
  open();
  const ImVec2 cursor = ImGui::GetCursorPos();
  cursorBefore = {cursor.x, cursor.y};
  ImGui::SetCursorPos(pixels(position));
  // BeginChild reads padding and colour, so both are taken back right after it and do not reach
  // the controls inside.
  ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, pixels(Vec2(boxed ? 4 : 0)));
  ImGui::PushStyleColor(ImGuiCol_ChildBg, boxed ? IM_COL32(26, 18, 56, 200) : 0);
  ImGui::BeginChild(fmt::format("area{}", areaCount++).c_str(), pixels(size), boxed);
  ImGui::PopStyleColor();
  ImGui::PopStyleVar();
  // Hides the open rows of the surroundings, so that controls in the area do not line up with
  // those outside. The destructor swaps them back.
  rowCounts.swap(rowsAround);
}
Area::~Area() {
  rowCounts.swap(rowsAround);
  ImGui::EndChild();
  ImGui::SetCursorPos({cursorBefore.x, cursorBefore.y});  // an area lies over the others and moves none
}

// Takes the position in units, and the destructor writes it back after the user's scrolling, so
// the caller's Vec2 must outlive the view. At scale 2, a y of 50 is a scroll of 100 pixels.
ScrollView::ScrollView(Vec2& position, Vec2 size) : position(position) {
  place();
  ImGui::SetNextWindowScroll(pixels(position));
  ImGui::BeginChild(fmt::format("area{}", areaCount++).c_str(), pixels(size), false,
                    ImGuiWindowFlags_HorizontalScrollbar);
  rowCounts.swap(rowsAround);
}
ScrollView::~ScrollView() {
  rowCounts.swap(rowsAround);
  // Must be read before EndChild, while the child is still ImGui's current window.
  position = Vec2(ImGui::GetScrollX(), ImGui::GetScrollY()) / scale;
  ImGui::EndChild();
}

Row::Row() {
  open();
  rowCounts.push_back(0);
}
Row::~Row() {
  rowCounts.pop_back();
}

void Space(float units) {
  place();
  ImGui::Dummy(pixels(rowCounts.empty() ? Vec2(0, units) : Vec2(units, 0)));
}

void Label(std::string_view text, float width) {
  place();
  // The result is ignored: a label is listed in Captions(), and a press on it counts as answered
  // but does nothing.
  name(text);
  if (!rowCounts.empty()) ImGui::AlignTextToFramePadding();
  const float left = ImGui::GetCursorPosX();
  if (text.find("<color=") != text.npos) {
    writeColored(text, widthOr(width, columnWidth()));
  } else {
    // In a row without a given width the text stays unwrapped.
    if (rowCounts.empty() || width > 0) ImGui::PushTextWrapPos(left + widthOr(width, columnWidth()));
    ImGui::TextUnformatted(text.data(), text.data() + text.size());
    if (rowCounts.empty() || width > 0) ImGui::PopTextWrapPos();
  }
  if (width > 0) {
    // Moves to the end of the given width, so that the next control of a row starts there however
    // short the text is.
    ImGui::SameLine(left + width * scale, 0);
    ImGui::NewLine();
  }
  ImGui::PopID();
}

// The sprite's address travels through ImGui as the texture id. A missing sprite still takes up
// its size, so the layout does not shift.
void Picture(std::string_view sprite, Vec2 size) {
  place();
  if (const Sprite* found = FindSprite(sprite))
    ImGui::Image(const_cast<Sprite*>(found), pixels(size));  // `draw` paints it
  else
    ImGui::Dummy(pixels(size));
}

bool Button(std::string_view caption, const ButtonStyle& style) {
  place();
  const Color color = style.textColor;
  // Alpha 0 hides the button but leaves it pressable.
  ImGui::PushStyleVar(ImGuiStyleVar_Alpha, style.invisible ? 0.0f : 1.0f);
  ImGui::PushStyleColor(ImGuiCol_Text, {color.r, color.g, color.b, color.a});
  // `plain` clears only the resting colour; hovering and pressing still show.
  ImGui::PushStyleColor(ImGuiCol_Button, style.plain ? ImVec4() : ImGui::GetStyleColorVec4(ImGuiCol_Button));
  const bool pressed = button(caption, {widthOr(style.size.x, columnWidth()), style.size.y * scale});
  ImGui::PopStyleColor(2);
  ImGui::PopStyleVar();
  return pressed;
}

bool Toggle(std::string_view caption, bool& on) {
  place();
  const bool wished = name(caption);
  const bool changed = ImGui::Checkbox(captions.back().c_str(), &on);
  ImGui::PopID();
  // Checkbox has flipped `on` only for a touch, so a wish flips it here.
  if (wished) on = !on;
  return changed || wished;
}

// Needs at least one column. With 312 pixels, 3 columns and gaps of 6, each button is (312 - 12) /
// 3 = 100 wide. The grid counts as one control of a row, and pressing the selected name again also
// returns true.
bool SelectionGrid(std::span<const std::string> names, int& selected, int columns) {
  place();
  bool pressed = false;
  const float gap = ImGui::GetStyle().ItemSpacing.x;
  const float width =
      (ImGui::GetContentRegionAvail().x - gap * static_cast<float>(columns - 1)) / static_cast<float>(columns);
  for (int i = 0; i < static_cast<int>(names.size()); ++i) {
    if (i % columns != 0) ImGui::SameLine();
    const ImGuiCol color = i == selected ? ImGuiCol_ButtonActive : ImGuiCol_Button;
    ImGui::PushStyleColor(ImGuiCol_Button, ImGui::GetStyleColorVec4(color));
    if (button(names[static_cast<std::size_t>(i)], {width, 0})) {
      selected = i;
      pressed = true;
    }
    ImGui::PopStyleColor();
  }
  return pressed;
}

bool TextField(std::string& text, float width) {
  return field(text, [&] {
    ImGui::SetNextItemWidth(widthOr(width, columnWidth()));
    return ImGui::InputText("", &text);
  });
}

bool TextArea(std::string& text, Vec2 size) {
  return field(text,
               [&] { return ImGui::InputTextMultiline("", &text, {widthOr(size.x, columnWidth()), size.y * scale}); });
}

// In units, with y growing downwards. It is zero in the first frame of a press, because the
// pointer had no place before.
Vec2 DragDelta() {
  open();
  const ImGuiIO& io = ImGui::GetIO();
  return io.MouseDown[0] ? Vec2(io.MouseDelta.x, io.MouseDelta.y) / scale : Vec2(0);
}

const std::vector<std::string>& Captions() {
  return lastCaptions;
}
// Must come before its control is drawn in the same frame: EndFrame throws away what has not been
// answered by then.
void Press(std::string_view caption, int occurrence) {
  presses.push_back({std::string(caption), occurrence});
}
void Enter(int field, std::string_view text) {
  entries.push_back({std::string(text), field});
}

void EndFrame() {
  // Done even when no control opened the frame, so that a wish for something not shown is logged
  // instead of waiting.
  forget(presses, "control");
  forget(entries, "text field for");
  lastCaptions = std::exchange(captions, {});
  seen.clear();
  areaCount = fieldCount = 0;
  if (!frameOpen) return;
  frameOpen = false;
  ImGui::End();
  if (takesText != ImGui::GetIO().WantTextInput) Input::SetTextInput(takesText = !takesText);
  // Needed also when nothing is drawn, as it completes the ImGui frame.
  ImGui::Render();
  if (Platform::IsDrawing()) draw(*ImGui::GetDrawData());
}

void Close() {
  if (!ImGui::GetCurrentContext()) return;
  if (letters) letters->Forget();
  letters.reset();
  ImGui::DestroyContext();
  // Makes the next open() give its new context a style and a font again.
  fontScale = 0;
}

}  // namespace Vesko::Gui
