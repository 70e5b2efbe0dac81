/*
 * Recognises one colour tag at a place in a text. Its value is tried as one of the known names
 * first, then handed to ParseColor as it is. The position moves only when a whole tag was read, so
 * a caller can treat anything else as plain text.
 */
#include "engine/ColorMarkup.h"

#include "engine/Json.h"

namespace Vesko {

namespace {

constexpr std::pair<std::string_view, std::string_view> kNames[] = {
    {"white", "#FFFFFF"}, {"green", "#4CD964"}, {"yellow", "#FFD864"}, {"orange", "#FFA040"}, {"red", "#FF6060"}};

bool readColor(std::string_view name, Color& color) {
  for (const auto& [known, value] : kNames)
    if (name == known) return ParseColor(value, color);
  return ParseColor(name, color);
}

}  // namespace

bool ReadColorMarkup(std::string_view text, std::size_t& at, Color& color) {
  constexpr std::string_view kBegin = "<color=", kEnd = "</color>";
  const std::string_view rest = text.substr(at);
  if (rest.starts_with(kEnd)) {
    color = {0, 0, 0, 0};
    at += kEnd.size();
    return true;
  }
  const std::size_t end = rest.starts_with(kBegin) ? rest.find('>') : rest.npos;
  if (end == rest.npos || !readColor(rest.substr(kBegin.size(), end - kBegin.size()), color)) return false;
  // The end counts from the start of the tag; the 1 is for the closing bracket.
  at += end + 1;
  return true;
}

}  // namespace Vesko
