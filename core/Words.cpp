/*
 * Puts a number into a text, searching from the front again until no "{x}" is left.
 */
#include "core/Words.h"

#include <string_view>

namespace Vesko {

std::string WithNumber(std::string text, int number) {
  constexpr std::string_view kPlace = "{x}";
  for (std::size_t at; (at = text.find(kPlace)) != text.npos;) text.replace(at, kPlace.size(), std::to_string(number));
  return text;
}

}  // namespace Vesko
