#include "engine/ui/Text.h"

#include <algorithm>

#include "engine/ColorMarkup.h"
#include "engine/GameObject.h"

namespace Vesko {

VES_BEHAVIOURS(Text)

namespace {

constexpr float kSpacing = 0.015f;              // thick letters need a little more room
constexpr float kIconHeight = 1.15f;            // in a line, as a part of the letters' size
constexpr float kIconShade = 0.05f;             // white icons stand out by a copy in ink below them
constexpr float kMiddle = Font::kCapitals / 2;  // above the base line

// A letter, an icon or a line break, with its place in a line that is laid out for size 1.
struct Item {
  char32_t letter = 0;
  const Sprite* icon = nullptr;
  float advance = 0;  // with the kerning before it
  Color color{0, 0, 0, 0};
};

struct Line {
  std::size_t begin, end;  // of its items
  float width;
};

// Reads "<name>" at `at`; without such a sprite the bracket is a letter like others.
const Sprite* readIcon(std::string_view text, std::size_t& at) {
  if (text[at] != '<') return nullptr;
  const std::size_t end = text.find('>', at);
  const Sprite* icon = end == text.npos ? nullptr : FindSprite(text.substr(at + 1, end - at - 1));
  if (icon) at = end + 1;
  return icon;
}

// Reused by all texts, so that a change takes no new memory.
std::vector<Item> items;
std::vector<Line> lines;

void readItems(std::string_view text) {
  Font& font = Font::Default();
  items.clear();
  char32_t before = 0;
  Color color{0, 0, 0, 0};
  for (std::size_t at = 0; at < text.size();) {
    if (text[at] == '<' && ReadColorMarkup(text, at, color)) continue;
    if (const Sprite* icon = readIcon(text, at)) {
      items.push_back({0, icon, kIconHeight * icon->size.x / icon->size.y});
      before = 0;
      continue;
    }
    const char32_t letter = NextLetter(text, at);
    const float kerning = before ? font.Kerning(before, letter) : 0;
    items.push_back({letter, nullptr, letter == '\n' ? 0 : font.Get(letter).advance + kerning + kSpacing, color});
    before = letter;
  }
}

// Breaks at the last space that fits, and within a word only if it is alone in its line. Returns the widest width.
float breakLines(float width) {
  lines.clear();
  float widest = 0;
  std::size_t begin = 0, space = 0;  // `space`: the last one in this line, 0 for none
  float used = 0, usedAtSpace = 0;
  const auto endLine = [&](std::size_t end, float lineWidth, std::size_t next) {
    lines.push_back({begin, end, lineWidth});
    widest = std::max(widest, lineWidth);
    begin = next;
    space = 0;
  };
  for (std::size_t i = 0; i < items.size(); ++i) {
    const Item& item = items[i];
    if (item.letter == '\n') {
      endLine(i, used, i + 1);
      used = 0;
      continue;
    }
    if (item.letter == ' ') {
      space = i;
      usedAtSpace = used;
    }
    used += item.advance;
    if (used <= width || item.letter == ' ' || i == begin) continue;
    if (space > begin) {
      const float rest = used - usedAtSpace - items[space].advance;
      endLine(space, usedAtSpace, space + 1);
      used = rest;
    } else {
      endLine(i, used - item.advance, i);
      used = item.advance;
    }
  }
  endLine(items.size(), used, items.size());
  return widest;
}

float longestWord() {
  float longest = 0, used = 0;
  for (const Item& item : items) {
    used = item.letter == ' ' || item.letter == '\n' ? 0 : used + item.advance;
    longest = std::max(longest, used);
  }
  return longest;
}

// As many lines as before, but as equal as words allow: no word is left alone in the last one.
void evenLines(float width) {
  const std::size_t count = lines.size();
  float low = longestWord(), high = width;
  if (count < 2 || low >= high) return;
  for (int i = 0; i < 8; ++i) {
    const float middle = (low + high) * 0.5f;
    breakLines(middle);
    (lines.size() > count ? low : high) = middle;
  }
  breakLines(high);
}

}  // namespace

void Text::update() const {
  const RectTransform& place = rect();
  const Basis now{size, minSize, place.Size(), place.Pivot(), alignment, wrap, bestFit};
  if (now == basis && text == basisText) return;
  basis = now;
  basisText = text;

  readItems(text);
  constexpr float unlimited = 1e9f;
  preferred.x = breakLines(unlimited) * size;
  const auto lineCount = [] { return static_cast<float>(lines.size()); };
  const auto fits = [&](float tried) {
    const float widest = breakLines(wrap ? now.area.x / tried : unlimited);
    return widest * tried <= now.area.x + 0.01f && lineCount() * Font::kLineHeight * tried <= now.area.y + 0.01f;
  };
  fits(size);
  preferred.y = lineCount() * Font::kLineHeight * size;
  usedSize = size;
  if (bestFit && !fits(size)) {
    float low = std::min(minSize, size), high = size;
    for (int i = 0; i < 8; ++i) {
      const float middle = (low + high) * 0.5f;
      (fits(middle) ? low : high) = middle;
    }
    usedSize = low;
    fits(usedSize);
  }
  if (wrap) evenLines(now.area.x / usedSize);

  letters.clear();
  icons.clear();
  Font& font = Font::Default();
  const Rect area = place.LocalRect();
  const float lineHeight = Font::kLineHeight * usedSize;
  const float spare = area.Size().y - lineCount() * lineHeight;
  float y = area.max.y - spare * AlignmentAlong(alignment, kVertical) - lineHeight * 0.5f - kMiddle * usedSize;
  for (const Line& line : lines) {
    float x = area.min.x + (area.Size().x - line.width * usedSize) * AlignmentAlong(alignment, kHorizontal);
    for (std::size_t i = line.begin; i < line.end; ++i) {
      const Item& item = items[i];
      if (item.icon) {
        const Vec2 half = Vec2(item.advance, kIconHeight) * 0.5f * usedSize;
        const Vec2 center(x + half.x, y + kMiddle * usedSize);
        icons.push_back({item.icon, center - half, center + half});
      } else if (const Font::Glyph& glyph = font.Get(item.letter); glyph.min != glyph.max) {
        // Kerning and spacing lie before the letter.
        const Vec2 at(x + (item.advance - glyph.advance) * usedSize, y);
        const Vec2 min = at + glyph.min * usedSize, max = at + glyph.max * usedSize;
        letters.push_back(
            {{{{min, 0}, {min.x, max.y, 0}, {max, 0}, {max.x, min.y, 0}}}, glyph.uvMin, glyph.uvMax, item.color});
      }
      x += item.advance * usedSize;
    }
    y -= lineHeight;
  }
}

std::vector<Batch2D::Letter>& Text::Letters() {
  update();
  return letters;
}

void Text::RebuildLetters() {
  basis = {};
  update();
}

LayoutSize Text::SizeAlong(int axis) const {
  update();
  return {0, preferred[axis], 0};
}

void Text::Draw(Batch2D& batch, Color ink) {
  update();
  const float growth = Font::kHeavier * weight;
  const bool isWhite = color.r + color.g + color.b > 2.8f;
  const Color around = outlineColor.a > 0 ? outlineColor : isWhite ? ink : Color{0, 0, 0, 0};
  if (outline > 0 && around.a > 0) {
    const Color faded{around.r, around.g, around.b, around.a * color.a};
    batch.Draw(letters, growth + outline, &faded);
  }
  for (const Icon& icon : icons) {
    const Vec2 below(0, -kIconShade * usedSize);
    if (around.a > 0)
      batch.Draw(*icon.sprite, icon.min + below, icon.max + below, {around.r, around.g, around.b, color.a});
    batch.Draw(*icon.sprite, icon.min, icon.max, {1, 1, 1, color.a});
  }
  for (auto run = letters.begin(); run != letters.end();) {  // most texts have one colour
    const Color own = run->color;
    const auto end = std::find_if(run, letters.end(), [&](const auto& letter) { return !(letter.color == own); });
    const Color shown = own.a > 0 ? Color{own.r, own.g, own.b, own.a * color.a} : color;
    batch.Draw({run, end}, growth, &shown);
    run = end;
  }
}

}  // namespace Vesko
