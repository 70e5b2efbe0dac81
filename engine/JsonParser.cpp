/*
 * Turns a text into a tree of Json values in one pass by recursive descent, without a separate
 * list of tokens. A single position moves through the text; the functions that parse a value start
 * on its first character and end just behind it. Line and line start are kept up to date while
 * white space and comments are skipped, so that a value can be given its place before it is read.
 * The first fault throws, and the half-built tree goes with it.
 */
#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <mutex>
#include <set>

#include "engine/Json.h"
#include "engine/JsonText.h"

namespace Vesko {

namespace {

constexpr int kDeepest = 200;  // nesting; deeper texts are an attack or a mistake

// Nodes of a std::set don't move and none is erased here, so the pointer stays valid as more names
// come in. Equal names share one string, and the lock allows parsing on several threads.
const std::string* keepForever(std::string_view text) {
  static std::mutex mutex;
  static std::set<std::string, std::less<>> kept;
  const std::lock_guard lock(mutex);
  const auto found = kept.find(text);
  return &(found != kept.end() ? *found : *kept.emplace(text).first);
}

bool isDigit(char c) {
  return c >= '0' && c <= '9';
}

}  // namespace

class JsonParser {
 public:
  JsonParser(std::string_view text, std::string_view origin, Json::Syntax syntax)
      : text(text), origin(keepForever(origin)), isAuthored(syntax == Json::Syntax::Authored) {}

  Json ParseAll() {
    // A byte order mark is passed over; moving lineBegin too keeps the first character behind it
    // in column 1.
    if (text.starts_with("\xEF\xBB\xBF")) at = lineBegin = 3;
    Json whole;
    skipSpace();
    parseValue(whole, 0);
    skipSpace();
    if (at < text.size()) fail("the text should end here");
    return whole;
  }

 private:
  void placeHere(Json& json) const {
    json.line = line;
    // Columns count bytes, not characters, so an ü earlier in the line moves them on by two.
    json.column = static_cast<int>(at - lineBegin) + 1;
    json.origin = origin;
  }
  [[noreturn]] void fail(std::string_view what) const {
    Json here;
    placeHere(here);
    here.Fail(what);
  }

  // The end looks like a zero byte; where the difference matters, `at` is compared with the size.
  char peek() const { return at < text.size() ? text[at] : '\0'; }
  bool take(char expected) {
    if (at >= text.size() || text[at] != expected) return false;
    ++at;
    return true;
  }
  bool takeWord(std::string_view expected) {
    if (!text.substr(at).starts_with(expected)) return false;
    at += expected.size();
    return true;
  }

  void skipSpace() {
    for (;; ++at) {
      const char c = peek();
      if (c == '\n') {
        ++line;
        lineBegin = at + 1;
      } else if (c == '/' && isAuthored) {
        skipComment();
      } else if (c != ' ' && c != '\t' && c != '\r') {
        return;
      }
    }
  }

  // Ends on the last character of the comment.
  void skipComment() {
    if (text.substr(at).starts_with("//")) {
      // Stops one short so that skipSpace moves on to the line break itself and counts it; without
      // a line break, it moves to the end of the text.
      at = std::min(text.find('\n', at), text.size()) - 1;
      return;
    }
    const std::size_t end = text.substr(at).starts_with("/*") ? text.find("*/", at + 2) : text.npos;
    if (end == text.npos) fail("a comment begins with // or stands between /* and */");
    for (; at < end; ++at)
      if (text[at] == '\n') {
        ++line;
        lineBegin = at + 1;
      }
    ++at;
  }

  void parseValue(Json& result, int depth) {
    // Bounds the recursion: the outermost value has depth 0, so 201 values may stand in one
    // another and the next one fails.
    if (depth > kDeepest) fail("nested too deeply");
    placeHere(result);
    switch (peek()) {
      case '{':
        return parseObject(result.value.emplace<std::vector<Json::Member>>(), depth);
      case '[':
        return parseList(result.value.emplace<std::vector<Json>>(), depth);
      case '"':
        return parseText(result.value.emplace<std::string>());
      case 't':
        if (!takeWord("true")) break;
        result.value = true;
        return;
      case 'f':
        if (!takeWord("false")) break;
        result.value = false;
        return;
      case 'n':
        if (!takeWord("null")) break;
        return;
      default:
        if (peek() == '-' || isDigit(peek())) return parseNumber(result);
    }
    fail(at < text.size() ? "a value is missing here" : "the text ends too early");
  }

  // True when another element follows, with its first character next.
  bool findNext(char closing, bool isFirst) {
    skipSpace();
    if (take(closing)) return false;
    if (isFirst) return true;
    if (!take(',')) fail(fmt::format("a comma or {} is missing here", closing));
    skipSpace();
    // In Authored a closing bracket may follow the comma. In Strict it is left for the calling
    // function, which fails on it.
    return !isAuthored || !take(closing);
  }

  void parseObject(std::vector<Json::Member>& members, int depth) {
    ++at;
    while (findNext('}', members.empty())) {
      if (peek() != '"') fail("a name in quotes is missing here");
      auto& [name, value] = members.emplace_back();
      parseText(name);
      skipSpace();
      if (!take(':')) fail(fmt::format("a colon is missing after \"{}\"", name));
      skipSpace();
      parseValue(value, depth + 1);
    }
  }

  void parseList(std::vector<Json>& items, int depth) {
    ++at;
    while (findNext(']', items.empty())) parseValue(items.emplace_back(), depth + 1);
  }

  void parseNumber(Json& result) {
    const char* const first = text.data() + at;
    const auto skipDigits = [&] {
      if (!isDigit(peek())) fail("a digit is missing here");
      while (isDigit(peek())) ++at;
    };
    take('-');
    if (!take('0')) skipDigits();  // no digit follows a leading 0
    bool isWhole = true;
    if (take('.')) {
      isWhole = false;
      skipDigits();
    }
    if (take('e') || take('E')) {
      isWhole = false;
      if (!take('-')) take('+');
      skipDigits();
    }

    const char* const end = text.data() + at;
    // 9223372036854775808 is one too large for the signed type, so it is kept as the same 64 bits
    // with isHuge set. Whole numbers that fit neither type go on as double and may lose digits.
    if (isWhole) {
      if (std::from_chars(first, end, result.value.emplace<std::int64_t>()).ec == std::errc()) return;
      std::uint64_t huge = 0;
      if (*first != '-' && std::from_chars(first, end, huge).ec == std::errc()) {
        result.value = static_cast<std::int64_t>(huge);
        result.isHuge = true;
        return;
      }
    }
    if (std::from_chars(first, end, result.value.emplace<double>()).ec != std::errc()) result.Fail(kDoesNotFit);
  }

  // Bytes that are no valid UTF-8 stay as they are: what was stored comes back whole.
  void parseText(std::string& result) {
    // Copies the runs between escapes in one go. A bare control character ends a run too, and so
    // fails like a missing quote.
    for (std::size_t begin = ++at;; begin = at) {
      while (at < text.size() && text[at] != '"' && text[at] != '\\' && static_cast<unsigned char>(text[at]) >= 0x20)
        ++at;
      result.append(text, begin, at - begin);
      if (take('"')) return;
      if (!take('\\')) fail("this text has no closing quote");
      parseEscape(result);
    }
  }

  void parseEscape(std::string& result) {
    constexpr std::string_view letters = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
    if (const std::size_t index = letters.find(peek()); index != letters.npos) {
      result += meanings[index];
      ++at;
      return;
    }
    if (!take('u')) fail("an unknown character after \\");
    std::uint32_t code = parseHex();
    if (code >= 0xD800 && code < 0xDC00) {  // the first half of a pair
      const std::size_t after = at;
      const std::uint32_t second = takeWord("\\u") ? parseHex() : 0;
      if (second >= 0xDC00 && second < 0xE000)
        code = 0x10000 + ((code - 0xD800) << 10) + (second - 0xDC00);
      else
        at = after;
    }
    if (code >= 0xD800 && code < 0xE000) {  // a half without the other
      result += "\xEF\xBF\xBD";             // the sign for an unknown character
      return;
    }
    const auto add = [&](std::uint32_t byte) { result += static_cast<char>(byte); };
    // ü, 0xFC, takes two bytes: 0xC0 | 3 and 0x80 | 0x3C, which is C3 BC.
    if (code < 0x80) return add(code);
    if (code < 0x800) {
      add(0xC0 | code >> 6);
    } else {
      if (code < 0x10000) {
        add(0xE0 | code >> 12);
      } else {
        add(0xF0 | code >> 18);
        add(0x80 | (code >> 12 & 0x3F));
      }
      add(0x80 | (code >> 6 & 0x3F));
    }
    add(0x80 | (code & 0x3F));
  }

  std::uint32_t parseHex() {
    std::uint32_t code = 0;
    const std::string_view digits = text.substr(at, 4);
    const auto result = std::from_chars(digits.data(), digits.data() + digits.size(), code, 16);
    if (digits.size() < 4 || result.ptr != digits.data() + 4) fail("four hexadecimal digits are missing after \\u");
    at += 4;
    return code;
  }

  const std::string_view text;
  const std::string* const origin;
  const bool isAuthored;
  std::size_t at = 0, lineBegin = 0;
  int line = 1;
};

Json Json::Parse(std::string_view text, std::string_view origin, Syntax syntax) {
  return JsonParser(text, origin, syntax).ParseAll();
}

}  // namespace Vesko
