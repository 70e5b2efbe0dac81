/*
 * Builds a JSON text piece by piece at the end of a string. The caller opens a bracket, announces
 * a list element with Item or a member with Name, writes its value and at last closes the bracket;
 * commas, line breaks and escapes are added here. A single flag for an empty bracket is enough for
 * all depths, since closing one sets it for the bracket around it.
 */
#include "engine/JsonText.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>
#include <cstdint>
#include <iterator>

namespace Vesko {

void JsonWriter::Open(char bracket) {
  out += bracket;
  ++depth;
  isFirst = true;
}

void JsonWriter::Close(char bracket) {
  --depth;
  // An empty container stays on one line, as {}. The flag is then cleared because the closed
  // container was itself an element, so what follows it needs a comma.
  if (!isFirst) breakLine();
  isFirst = false;
  out += bracket;
}

void JsonWriter::Item() {
  if (!isFirst) out += ',';
  isFirst = false;
  breakLine();
}

void JsonWriter::Name(std::string_view name) {
  Item();
  Text(name);
  out += ':';
  if (indented) out += ' ';
}

void JsonWriter::Text(std::string_view text) {
  out += '"';
  std::size_t begin = 0;  // of what is not yet written
  for (std::size_t i = 0; i < text.size(); ++i) {
    const auto c = static_cast<unsigned char>(text[i]);
    if (c >= 0x20 && c != '"' && c != '\\') continue;
    out.append(text, begin, i - begin);
    begin = i + 1;
    constexpr std::string_view special = "\"\\\n\r\t", letters = "\"\\nrt";
    if (const std::size_t index = special.find(text[i]); index != special.npos)
      (out += '\\') += letters[index];
    else
      fmt::format_to(std::back_inserter(out), "\\u{:04x}", c);
  }
  out.append(text, begin);
  out += '"';
}

template <class T>
void JsonWriter::Number(T number) {
  char digits[32];
  const auto write = [&](auto exact) { return std::to_chars(digits, std::end(digits), exact).ptr; };
  if constexpr (std::is_integral_v<T>) {
    out.append(digits, write(number));
  } else {
    if (!std::isfinite(number)) return Null();
    // The one float whose shortest text becomes its neighbour when it is read as a double first.
    const bool isOdd = std::is_same_v<T, float> && std::abs(number) == 7.038531e-26f;
    const std::string_view text(digits, isOdd ? write(double{number}) : write(number));
    out += text;
    if (text.find_first_of(".e") == text.npos) out += ".0";  // or -0 would lose its sign
  }
}
// The template's body stands only in this file, so other files can link with just the types
// instantiated here.
template void JsonWriter::Number(std::int64_t);
template void JsonWriter::Number(std::uint64_t);
template void JsonWriter::Number(float);
template void JsonWriter::Number(double);

void JsonWriter::breakLine() {
  if (!indented) return;
  out += '\n';
  out.append(static_cast<std::size_t>(depth) * 2, ' ');
}

}  // namespace Vesko
