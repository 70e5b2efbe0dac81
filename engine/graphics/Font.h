#pragma once
#include <string_view>

#include "engine/Math.h"

namespace Vesko {

// Letters as distance fields: one picture of each serves every size, outline and weight. All measures are parts of the
// text's size. Measuring works without a graphics device.
class Font {
 public:
  struct Glyph {
    float advance = 0;
    Vec2 min{0}, max{0};      // of the picture around the letter, from its place on the base line
    Vec2 uvMin{0}, uvMax{0};  // bottom left and top right in the atlas
  };

  static Font& Default();
  const Glyph& Get(char32_t letter);
  float Kerning(char32_t left, char32_t right) const;

  static constexpr float kLineHeight = 1.25f;
  static constexpr float kCapitals = 0.7f;   // height of capitals and digits
  static constexpr float kHeavier = 0.035f;  // what the full weight adds to each side of a stroke
  static constexpr float kSpread = 0.1875f;  // how far around a letter its distances reach

  unsigned Texture();    // with all letters asked for so far
  void ForgetTexture();  // the device is gone

  ~Font();

 private:
  Font();
  struct Data;
  Data* data;
};

char32_t NextLetter(std::string_view text, std::size_t& at);  // moves `at` behind it; U+FFFD for what is no text
float MeasureText(std::string_view line, float size);         // the width of one line

}  // namespace Vesko
