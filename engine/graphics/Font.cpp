/*
 * Loads letters from a font file and turns their outlines into distance fields in one atlas. Get
 * measures a letter, reserves its place and queues it; Texture paints what is queued. Paint loads
 * the letter again, fills its shape, and gives the DistanceField both that picture and the lines
 * that Pen cuts from the curves. Get and Paint must round the letter's box alike, or it would not
 * fit its reserved place.
 */
#include "engine/graphics/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <stdexcept>
#include <unordered_map>
#include <vector>

#include "engine/Files.h"
#include "engine/graphics/Atlas.h"
#include "engine/graphics/DistanceField.h"

namespace Vesko {

namespace {
constexpr int kPixels = 64;  // size at which the distance fields are made
constexpr int kSpreadPixels = 12;
constexpr float kClosingPart = 0.2f;  // without it, thick letters and outlines leave specks open
static_assert(Font::kSpread == static_cast<float>(kSpreadPixels) / kPixels);

// FreeType counts in 1/64 of a pixel: 2048 is 32 pixels, half of the text's size.
float fromFixed(FT_Pos value) {
  return static_cast<float>(value) / 64 / kPixels;
}
}  // namespace

namespace {

Vec2 toPixels(const FT_Vector* point) {
  return Vec2(point->x, point->y) / 64.0f;
}

// Walks along an outline.
struct Pen {
  DistanceField& field;
  Vec2 at{0};

  void LineTo(Vec2 to) {
    field.AddLine(at, to);
    at = to;
  }
  void CurveTo(Vec2 b, Vec2 c, Vec2 d) {
    constexpr int lines = 6;
    // A copy, since LineTo moves `at` while the curve still needs its start.
    const Vec2 a = at;
    for (int i = 1; i <= lines; ++i) {
      const float t = static_cast<float>(i) / lines, u = 1 - t;
      LineTo(a * (u * u * u) + b * (3 * u * u * t) + c * (3 * u * t * t) + d * (t * t * t));
    }
  }
};

void addOutline(FT_Outline& outline, DistanceField& field) {
  Pen pen{field};
  FT_Outline_Funcs steps{};
  steps.move_to = [](const FT_Vector* to, void* user) {
    static_cast<Pen*>(user)->at = toPixels(to);
    return 0;
  };
  steps.line_to = [](const FT_Vector* to, void* user) {
    static_cast<Pen*>(user)->LineTo(toPixels(to));
    return 0;
  };
  steps.conic_to = [](const FT_Vector* bend, const FT_Vector* to, void* user) {
    Pen& pen = *static_cast<Pen*>(user);
    const Vec2 b = toPixels(bend), c = toPixels(to);
    // A curve with one bend is the same as one with two that lie two thirds of the way from its
    // ends to that bend.
    pen.CurveTo(glm::mix(pen.at, b, 2 / 3.0f), glm::mix(c, b, 2 / 3.0f), c);
    return 0;
  };
  steps.cubic_to = [](const FT_Vector* first, const FT_Vector* second, const FT_Vector* to, void* user) {
    static_cast<Pen*>(user)->CurveTo(toPixels(first), toPixels(second), toPixels(to));
    return 0;
  };
  FT_Outline_Decompose(&outline, &steps, &pen);
}

}  // namespace

struct Font::Data {
  FT_Library library = nullptr;
  FT_Face face = nullptr;
  Atlas atlas{2048, 1};
  std::unordered_map<char32_t, Glyph> glyphs;
  struct Unpainted {
    char32_t letter;
    Vec2i corner, size;
  };
  std::vector<Unpainted> unpainted;

  void Paint(const Unpainted&);
};

Font& Font::Default() {
  static Font font;
  return font;
}

Font::Font() : data(new Data) {
  const std::string file = (Files::AssetFolder().parent_path() / "fonts" / "Quicksand-Bold.ttf").string();
  if (FT_Init_FreeType(&data->library) || FT_New_Face(data->library, file.c_str(), 0, &data->face))
    throw std::runtime_error(file + " cannot be read as a font");
  FT_Set_Pixel_Sizes(data->face, 0, kPixels);
}

Font::~Font() {
  // Frees the face too.
  FT_Done_FreeType(data->library);
  delete data;
}

const Font::Glyph& Font::Get(char32_t letter) {
  // Remembered before it is loaded, so a letter that fails is not tried again and measures 0.
  // References into the map stay valid while it grows.
  const auto [entry, isNew] = data->glyphs.try_emplace(letter);
  Glyph& glyph = entry->second;
  if (!isNew || FT_Load_Char(data->face, letter, FT_LOAD_NO_HINTING)) return glyph;
  const FT_GlyphSlot slot = data->face->glyph;
  glyph.advance = fromFixed(slot->advance.x);
  // A space has no outline: it advances, but needs no place in the atlas.
  if (slot->outline.n_points == 0) return glyph;

  FT_BBox box;
  FT_Outline_Get_CBox(&slot->outline, &box);
  // Rounded outwards to whole pixels: 70 to 130 becomes 1 to 3, and with 12 pixels of spread on
  // each side the picture is 26 wide.
  const Vec2i min(box.xMin >> 6, box.yMin >> 6), max((box.xMax + 63) >> 6, (box.yMax + 63) >> 6);
  const Vec2i size = max - min + 2 * kSpreadPixels;
  glyph.min = Vec2(min - kSpreadPixels) / static_cast<float>(kPixels);
  glyph.max = Vec2(max + kSpreadPixels) / static_cast<float>(kPixels);
  // Without room in the atlas a letter keeps its measures, but gets no picture.
  if (const auto corner = data->atlas.Reserve(size)) {
    glyph.uvMin = data->atlas.ToUv(*corner);
    glyph.uvMax = data->atlas.ToUv(*corner + size);
    data->unpainted.push_back({letter, *corner, size});
  }
  return glyph;
}

float Font::Kerning(char32_t left, char32_t right) const {
  FT_Vector kerning{};
  const FT_Face face = data->face;
  if (!FT_HAS_KERNING(face)) return 0;
  FT_Get_Kerning(face, FT_Get_Char_Index(face, left), FT_Get_Char_Index(face, right), FT_KERNING_UNFITTED, &kerning);
  return fromFixed(kerning.x);
}

void Font::Data::Paint(const Unpainted& one) {
  if (FT_Load_Char(face, one.letter, FT_LOAD_NO_HINTING)) return;
  FT_Outline& outline = face->glyph->outline;
  FT_BBox box;
  FT_Outline_Get_CBox(&outline, &box);
  // Moved by whole pixels, so that the letter keeps its fractions of a pixel. This comes before
  // both the picture and the lines are taken, as they must share their coordinates.
  FT_Outline_Translate(&outline, (kSpreadPixels - (box.xMin >> 6)) * 64, (kSpreadPixels - (box.yMin >> 6)) * 64);

  std::vector<std::uint8_t> picture(static_cast<std::size_t>(one.size.x * one.size.y));
  FT_Bitmap bitmap{};
  bitmap.width = static_cast<unsigned>(one.size.x);
  bitmap.rows = static_cast<unsigned>(one.size.y);
  bitmap.pitch = -one.size.x;  // the atlas counts from the bottom
  bitmap.buffer = picture.data();
  bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
  bitmap.num_grays = 256;
  if (FT_Outline_Get_Bitmap(library, &outline, &bitmap)) return;
  DistanceField field(std::move(picture), one.size, kSpreadPixels);
  addOutline(outline, field);
  atlas.Write(one.corner, one.size, field.Pixels(kClosingPart).data());
}

unsigned Font::Texture() {
  for (const Data::Unpainted& one : data->unpainted) data->Paint(one);
  data->unpainted.clear();
  return data->atlas.Texture();
}

void Font::ForgetTexture() {
  data->atlas.Forget();
  // The glyphs tell places in the old atlas; the next Get reserves new ones. References that Get
  // gave out end here.
  data->glyphs.clear();
  data->unpainted.clear();
}

// Needs `at` inside the text, and moves it by at least one byte, so that loops over a text end. A
// wrong byte within a letter is not skipped, but read next as a start.
char32_t NextLetter(std::string_view text, std::size_t& at) {
  constexpr char32_t kUnknown = 0xFFFD;
  const auto first = static_cast<unsigned char>(text[at++]);
  if (first < 0x80) return first;
  const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
  if (more == 0 || first >= 0xF8) return kUnknown;
  // Keeps the bits behind the length mark: of the bytes C3 A9, the first leaves 3, and 3 << 6 |
  // 0x29 is 0xE9.
  char32_t letter = first & (0x3F >> more);
  for (int i = 0; i < more; ++i) {
    if (at >= text.size() || (text[at] & 0xC0) != 0x80) return kUnknown;
    letter = letter << 6 | (text[at++] & 0x3F);
  }
  return letter;
}

float MeasureText(std::string_view line, float size) {
  Font& font = Font::Default();
  float width = 0;
  char32_t before = 0;
  for (std::size_t at = 0; at < line.size();) {
    const char32_t letter = NextLetter(line, at);
    if (before) width += font.Kerning(before, letter);
    width += font.Get(letter).advance;
    before = letter;
  }
  return width * size;
}

}  // namespace Vesko
