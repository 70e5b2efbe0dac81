#include "engine/Json.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <limits>
#include <mutex>
#include <set>

namespace Vesko {

namespace {

constexpr int kDeepest = 200;  // nesting; deeper texts are an attack or a mistake

const std::string* KeepForever(std::string_view text) {
  static std::mutex mutex;
  static std::set<std::string, std::less<>> kept;
  const std::lock_guard lock(mutex);
  const auto found = kept.find(text);
  return &(found != kept.end() ? *found : *kept.emplace(text).first);
}

std::string_view KindName(Json::Kind kind) {
  constexpr std::string_view names[] = {"null",   "true or false", "a whole number", "a number",
                                        "a text", "a list",        "an object"};
  return names[static_cast<std::size_t>(kind)];
}

void WriteText(std::string& out, std::string_view text) {
  out += '"';
  std::size_t begin = 0;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    if (static_cast<unsigned char>(c) >= 0x20 && c != '"' && c != '\\') continue;
    out.append(text, begin, i - begin);
    begin = i + 1;
    switch (c) {
      case '"':
        out += "\\\"";
        break;
      case '\\':
        out += "\\\\";
        break;
      case '\n':
        out += "\\n";
        break;
      case '\r':
        out += "\\r";
        break;
      case '\t':
        out += "\\t";
        break;
      default:
        fmt::format_to(std::back_inserter(out), "\\u{:04x}", static_cast<int>(c));
    }
  }
  out.append(text, begin);
  out += '"';
}

// The shortest text that reads back equal. JSON has no words for infinity and the like: they become null.
template <class Number>
void WriteNumber(std::string& out, Number number) {
  if constexpr (std::is_floating_point_v<Number>) {
    if (!std::isfinite(number)) {
      out += "null";
      return;
    }
  }
  char digits[40];
  const auto end = std::to_chars(digits, digits + sizeof digits, number).ptr;
  out.append(digits, end);
  if constexpr (std::is_floating_point_v<Number>)
    if (std::all_of(digits, end, [](char c) { return c == '-' || (c >= '0' && c <= '9'); })) out += ".0";
}

// Commas, line ends and indents, so that both writers only name what they write.
class Layout {
 public:
  Layout(std::string& out, bool indented) : out(out), indented(indented) {}

  void Open(char bracket) {
    out += bracket;
    ++depth;
    isFirst = true;
  }
  void Next() {
    if (!isFirst) out += ',';
    isFirst = false;
    BreakLine();
  }
  void Name(std::string_view name) {
    Next();
    WriteText(out, name);
    out += indented ? ": " : ":";
  }
  void Close(char bracket) {
    --depth;
    if (!isFirst) BreakLine();
    isFirst = false;
    out += bracket;
  }
  std::string& out;

 private:
  void BreakLine() {
    if (!indented) return;
    out += '\n';
    out.append(static_cast<std::size_t>(depth) * 2, ' ');
  }
  const bool indented;
  int depth = 0;
  bool isFirst = true;
};

void WriteTree(Layout& to, const Json& json) {
  switch (json.GetKind()) {
    case Json::Kind::Null:
      to.out += "null";
      break;
    case Json::Kind::Bool:
      to.out += json.AsBool() ? "true" : "false";
      break;
    case Json::Kind::Integer:
      WriteNumber(to.out, json.AsInteger());
      break;
    case Json::Kind::Number:
      WriteNumber(to.out, json.AsNumber());
      break;
    case Json::Kind::Text:
      WriteText(to.out, json.AsText());
      break;
    case Json::Kind::List:
      to.Open('[');
      for (const Json& item : json.Items()) {
        to.Next();
        WriteTree(to, item);
      }
      to.Close(']');
      break;
    case Json::Kind::Object:
      to.Open('{');
      for (const auto& [name, value] : json.Members()) {
        to.Name(name);
        WriteTree(to, value);
      }
      to.Close('}');
      break;
  }
}

std::int64_t LoadInteger(const Type& type, const void* value) {
  const auto load = [&]<class Signed, class Unsigned>(Signed, Unsigned) -> std::int64_t {
    if (type.isSigned) return *static_cast<const Signed*>(value);
    return static_cast<std::int64_t>(*static_cast<const Unsigned*>(value));
  };
  switch (type.size) {
    case 1:
      return load(std::int8_t(), std::uint8_t());
    case 2:
      return load(std::int16_t(), std::uint16_t());
    case 4:
      return load(std::int32_t(), std::uint32_t());
    default:
      return load(std::int64_t(), std::uint64_t());
  }
}

// False when the number does not fit.
bool StoreInteger(const Type& type, void* value, std::int64_t number) {
  const auto store = [&]<class Signed, class Unsigned>(Signed, Unsigned) {
    if (type.isSigned) {
      if (number < std::numeric_limits<Signed>::min() || number > std::numeric_limits<Signed>::max()) return false;
      *static_cast<Signed*>(value) = static_cast<Signed>(number);
    } else {
      if (number < 0 || static_cast<std::uint64_t>(number) > std::numeric_limits<Unsigned>::max()) return false;
      *static_cast<Unsigned*>(value) = static_cast<Unsigned>(number);
    }
    return true;
  };
  switch (type.size) {
    case 1:
      return store(std::int8_t(), std::uint8_t());
    case 2:
      return store(std::int16_t(), std::uint16_t());
    case 4:
      return store(std::int32_t(), std::uint32_t());
    default:
      return store(std::int64_t(), std::uint64_t());
  }
}

class Writer {
 public:
  Writer(std::string& out, Dialect dialect, bool indented) : to(out, indented), dialect(dialect) {}

  void Write(const Type& type, const void* value) {
    switch (type.kind) {
      case TypeKind::Bool:
        to.out += *static_cast<const bool*>(value) ? "true" : "false";
        break;
      case TypeKind::Integer:
      case TypeKind::Enum:
        WriteNumber(to.out, LoadInteger(type, value));
        break;
      case TypeKind::Float:
        if (type.size == sizeof(float))
          WriteNumber(to.out, *static_cast<const float*>(value));
        else
          WriteNumber(to.out, *static_cast<const double*>(value));
        break;
      case TypeKind::Text:
        WriteText(to.out, *static_cast<const std::string*>(value));
        break;
      case TypeKind::Reference:
        to.out += "null";
        break;  // scene objects and entities do not outlive the process
      case TypeKind::Record:
        to.Open('{');
        for (const Field& field : type.Fields()) {
          to.Name(field.name);
          Write(*field.type, static_cast<const char*>(value) + field.offset);
        }
        to.Close('}');
        break;
      case TypeKind::Optional:
        if (type.container->count(value) == 0)
          to.out += "null";
        else
          Each(type, value,
               [](Writer& self, const Type& of, const void*, const void* one) { self.Write(*of.element, one); });
        break;
      case TypeKind::List:
        to.Open('[');
        Each(type, value,
             [](Writer& self, const Type& of, const void*, const void* one) { self.WriteItem(*of.element, one); });
        to.Close(']');
        break;
      case TypeKind::Set:
        if (dialect == Dialect::Document)
          WriteKeys(type, value);
        else {
          to.Open('{');
          to.Name("keys");
          WriteKeys(type, value);
          to.Close('}');
        }
        break;
      case TypeKind::Map:
        to.Open('{');
        if (dialect == Dialect::Document) {
          Each(type, value, [](Writer& self, const Type& of, const void* key, const void* one) {
            self.to.Name(self.KeyText(*of.key, key));
            self.Write(*of.element, one);
          });
        } else {
          to.Name("keys");
          WriteKeys(type, value);
          to.Name("values");
          to.Open('[');
          Each(type, value,
               [](Writer& self, const Type& of, const void*, const void* one) { self.WriteItem(*of.element, one); });
          to.Close(']');
        }
        to.Close('}');
        break;
    }
  }

 private:
  using Visit = void (*)(Writer&, const Type&, const void* key, const void* value);

  void Each(const Type& type, const void* value, Visit visit) {
    struct Context {
      Writer& self;
      const Type& type;
      Visit visit;
    } context{*this, type, visit};
    type.container->each(const_cast<void*>(value), &context, [](void* at, const void* key, void* one) {
      const Context& each = *static_cast<Context*>(at);
      each.visit(each.self, each.type, key, one);
      return true;
    });
  }
  void WriteItem(const Type& type, const void* value) {
    to.Next();
    Write(type, value);
  }
  void WriteKeys(const Type& type, const void* value) {
    to.Open('[');
    Each(type, value, [](Writer& self, const Type& of, const void* key, const void*) { self.WriteItem(*of.key, key); });
    to.Close(']');
  }
  std::string KeyText(const Type& type, const void* key) {
    return type.kind == TypeKind::Text ? *static_cast<const std::string*>(key) : std::to_string(LoadInteger(type, key));
  }

  Layout to;
  const Dialect dialect;
};

class Reader {
 public:
  Reader(Dialect dialect, Fill fill, ReferenceReader* references)
      : dialect(dialect), fill(fill), references(references) {}

  void Read(const Json& json, const Type& type, void* value) {
    switch (type.kind) {
      case TypeKind::Bool:
        *static_cast<bool*>(value) = json.AsBool();
        break;
      case TypeKind::Integer:
        if (!StoreInteger(type, value, json.AsInteger())) json.Fail("this number is too large or too small here");
        break;
      case TypeKind::Float: {
        if (json.IsNull()) break;  // written for what is no number: nothing to take over
        const double number = json.AsNumber();
        if (type.size == sizeof(float))
          *static_cast<float*>(value) = static_cast<float>(number);
        else
          *static_cast<double*>(value) = number;
        break;
      }
      case TypeKind::Text:
        if (json.IsNull())
          static_cast<std::string*>(value)->clear();
        else
          *static_cast<std::string*>(value) = json.AsText();
        break;
      case TypeKind::Enum:
        ReadEnum(json, type, value);
        break;
      case TypeKind::Reference:
        if (references)
          references->Read(json, type, value);
        else if (!json.IsNull())
          json.Fail("a reference cannot be read here");
        break;
      case TypeKind::Record:
        ReadRecord(json, type, value);
        break;
      case TypeKind::Optional:
        if (json.IsNull()) return type.container->clear(value);
        if (!IsFilledInPlace() || type.container->count(value) == 0) type.container->append(value);
        ForOnly(type, value, json);
        break;
      case TypeKind::List:
        ReadList(json, type, value);
        break;
      case TypeKind::Set: {
        const Json* keys = dialect != Dialect::Document && json.IsObject() ? json.Find("keys") : &json;
        if (!IsAppended()) type.container->clear(value);
        if (keys && !keys->IsNull())
          for (const Json& item : keys->Items()) InsertKey(item, type, value);
        break;
      }
      case TypeKind::Map:
        ReadMap(json, type, value);
        break;
    }
  }

 private:
  // Settings are laid over what is there, record by record.
  bool IsFilledInPlace() const { return dialect != Dialect::Document || fill == Fill::InPlace; }
  bool IsAppended() const { return dialect == Dialect::Document && fill == Fill::InPlace; }

  void ReadEnum(const Json& json, const Type& type, void* value) {
    std::int64_t number = 0;
    if (json.IsText() && dialect == Dialect::Authored) {
      const EnumName* found = FindEnumName(type, json.AsText());
      if (!found) {
        std::string names;
        for (const EnumName& one : type.Names()) names += fmt::format("{}{}", names.empty() ? "" : ", ", one.name);
        json.Fail(fmt::format("'{}' is not one of {}", json.AsText(), names));
      }
      number = found->value;
    } else {
      number = json.AsInteger();
    }
    if (!StoreInteger(type, value, number)) json.Fail("this number is too large or too small here");
  }

  void ReadRecord(const Json& json, const Type& type, void* value) {
    const auto fields = type.Fields();
    if (dialect == Dialect::Authored && type.isVector && !json.IsObject()) {
      if (json.IsText() && &type == &TypeOf<Color>()) {
        if (!ParseColor(json.AsText(), *static_cast<Color*>(value)))
          json.Fail("a colour is written \"#RRGGBB\" or \"#RRGGBBAA\"");
        return;
      }
      const auto& items = json.Items();
      const bool isColor = &type == &TypeOf<Color>();
      if (items.size() != fields.size() && !(isColor && items.size() == 3))
        json.Fail(fmt::format("{} numbers are needed here", fields.size()));
      for (std::size_t i = 0; i < items.size(); ++i)
        Read(items[i], *fields[i].type, static_cast<char*>(value) + fields[i].offset);
      return;
    }
    if (dialect == Dialect::Authored && json.IsList()) {
      if (json.Items().size() > fields.size()) json.Fail(fmt::format("at most {} values go here", fields.size()));
      for (std::size_t i = 0; i < json.Items().size(); ++i)
        ReadMember(json.Items()[i], *fields[i].type, static_cast<char*>(value) + fields[i].offset);
      return;
    }
    for (const auto& [name, member] : json.Members())
      if (const Field* field = FindField(type, name))
        ReadMember(member, *field->type, static_cast<char*>(value) + field->offset);
  }

  void ReadMember(const Json& json, const Type& type, void* value) {
    if (json.IsNull() && type.kind == TypeKind::Record) return;  // "none" for what always exists here
    if (type.kind == TypeKind::Record && !type.isVector && !IsFilledInPlace()) {
      const AnyValue fresh(type);
      type.move(value, fresh.Data());
    }
    Read(json, type, value);
  }

  void ReadList(const Json& json, const Type& type, void* value) {
    if (!type.container->append) {  // an array of fixed length
      struct Context {
        Reader& self;
        const std::vector<Json>& items;
        const Type& element;
        std::size_t next = 0;
      } context{*this, json.Items(), *type.element};
      if (context.items.size() > type.container->count(value))
        json.Fail(fmt::format("at most {} elements go here", type.container->count(value)));
      type.container->each(value, &context, [](void* at, const void*, void* one) {
        Context& each = *static_cast<Context*>(at);
        if (each.next == each.items.size()) return false;
        each.self.Read(each.items[each.next++], each.element, one);
        return true;
      });
      return;
    }
    if (!IsAppended()) type.container->clear(value);
    if (json.IsNull()) return;
    for (const Json& item : json.Items()) {
      void* element = type.container->append(value);
      if (!item.IsNull() || type.element->kind != TypeKind::Record) Read(item, *type.element, element);
    }
  }

  void ReadMap(const Json& json, const Type& type, void* value) {
    const bool asLists =
        dialect == Dialect::Engine || (dialect == Dialect::Authored && json.Find("keys") && json.Find("values"));
    if (!IsAppended()) type.container->clear(value);
    if (json.IsNull()) return;
    if (asLists) {
      const Json *keys = json.Find("keys"), *values = json.Find("values");
      if (!keys || !values) return;
      const std::size_t pairs = std::min(keys->Items().size(), values->Items().size());
      for (std::size_t i = 0; i < pairs; ++i)
        ReadMember(values->Items()[i], *type.element, InsertKey(keys->Items()[i], type, value));
      return;
    }
    for (const auto& [name, member] : json.Members()) {
      Json key(name);
      if (type.key->kind != TypeKind::Text) {
        std::int64_t number = 0;
        const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
        const bool isNumber = error == std::errc() && end == name.data() + name.size();
        if (isNumber)
          key = Json(number);
        else if (type.key->kind != TypeKind::Enum || dialect != Dialect::Authored)
          member.Fail(fmt::format("'{}' is not a number", name));
      }
      ReadMember(member, *type.element, InsertKey(key, type, value));
    }
  }

  void* InsertKey(const Json& json, const Type& type, void* container) {
    const AnyValue key(*type.key);
    Read(json, *type.key, key.Data());
    return type.container->insert(container, key.Data());
  }

  void ForOnly(const Type& type, void* value, const Json& json) {
    struct Context {
      Reader& self;
      const Json& json;
      const Type& element;
    } context{*this, json, *type.element};
    type.container->each(value, &context, [](void* at, const void*, void* one) {
      const Context& each = *static_cast<Context*>(at);
      each.self.Read(each.json, each.element, one);
      return false;
    });
  }

  const Dialect dialect;
  const Fill fill;
  ReferenceReader* const references;
};

}  // namespace

class JsonParser {
 public:
  JsonParser(std::string_view text, std::string_view origin, Json::Syntax syntax)
      : text(text), origin(KeepForever(origin)), isAuthored(syntax == Json::Syntax::Authored) {}

  Json ParseAll() {
    if (text.starts_with("\xEF\xBB\xBF")) at = lineBegin = 3;
    SkipSpace();
    Json whole = ParseValue(0);
    SkipSpace();
    if (at < text.size()) Fail("the text should end here");
    return whole;
  }

 private:
  Json Here(Json json) const { return Here(std::move(json), at); }
  Json Here(Json json, std::size_t place) const {
    json.line = line;
    json.column = static_cast<int>(place - lineBegin) + 1;
    json.origin = origin;
    return json;
  }
  [[noreturn]] void Fail(std::string_view what) const { Here(Json()).Fail(what); }

  void SkipSpace() {
    for (; at < text.size(); ++at) {
      const char c = text[at];
      if (c == '\n') {
        ++line;
        lineBegin = at + 1;
      } else if (isAuthored && text.substr(at).starts_with("//")) {
        at = std::min(text.find('\n', at), text.size()) - 1;
      } else if (isAuthored && text.substr(at).starts_with("/*")) {
        const std::size_t end = text.find("*/", at + 2);
        if (end == text.npos) Fail("this comment has no end");
        for (; at < end; ++at)
          if (text[at] == '\n') {
            ++line;
            lineBegin = at + 1;
          }
        ++at;
      } else if (c != ' ' && c != '\t' && c != '\r') {
        return;
      }
    }
  }

  bool Take(char c) {
    if (at >= text.size() || text[at] != c) return false;
    ++at;
    return true;
  }

  Json ParseValue(int depth) {
    if (depth > kDeepest) Fail("nested too deeply");
    if (at >= text.size()) Fail("the text ends too early");
    switch (text[at]) {
      case '{':
        return ParseObject(depth);
      case '[':
        return ParseList(depth);
      case '"': {
        Json json = Here(Json(Json::Kind::Text));
        json.text = ParseText();
        return json;
      }
      default:
        for (auto [word, value] :
             {std::pair("true", Json(true)), std::pair("false", Json(false)), std::pair("null", Json())})
          if (text.substr(at).starts_with(word)) {
            Json json = Here(std::move(value));
            at += std::string_view(word).size();
            return json;
          }
        return ParseNumber();
    }
  }

  Json ParseObject(int depth) {
    Json object = Here(Json::MakeObject());
    ++at;
    for (SkipSpace(); !Take('}'); SkipSpace()) {
      if (!object.members.empty()) {
        if (!Take(',')) Fail("a comma or } is missing here");
        SkipSpace();
        if (isAuthored && Take('}')) break;
      }
      if (at >= text.size() || text[at] != '"') Fail("a name in quotes is missing here");
      std::string name = ParseText();
      SkipSpace();
      if (!Take(':')) Fail(fmt::format("a colon is missing after \"{}\"", name));
      SkipSpace();
      object.members.emplace_back(std::move(name), ParseValue(depth + 1));
    }
    return object;
  }

  Json ParseList(int depth) {
    Json list = Here(Json::MakeList());
    ++at;
    for (SkipSpace(); !Take(']'); SkipSpace()) {
      if (!list.items.empty()) {
        if (!Take(',')) Fail("a comma or ] is missing here");
        SkipSpace();
        if (isAuthored && Take(']')) break;
      }
      list.items.push_back(ParseValue(depth + 1));
    }
    return list;
  }

  Json ParseNumber() {
    const std::size_t begin = at;
    std::size_t digits = begin + (text[begin] == '-');
    if (digits >= text.size() || text[digits] < '0' || text[digits] > '9') Fail("a value is missing here");
    while (at < text.size() && (std::isalnum(static_cast<unsigned char>(text[at])) ||
                                std::string_view("+-.").find(text[at]) != std::string_view::npos))
      ++at;
    const std::string_view word = text.substr(begin, at - begin);
    const char* end = word.data() + word.size();
    std::int64_t integer = 0;
    if (const auto result = std::from_chars(word.data(), end, integer); result.ec == std::errc() && result.ptr == end)
      return Here(Json(integer), begin);
    double number = 0;
    const auto result = std::from_chars(word.data(), end, number);
    if (result.ptr != end || result.ec != std::errc()) {
      at = begin;
      Fail(fmt::format("'{}' is not a number that fits", word.substr(0, 40)));
    }
    return Here(Json(number), begin);
  }

  std::string ParseText() {
    std::string result;
    for (std::size_t begin = ++at;; begin = at) {
      while (at < text.size() && text[at] != '"' && text[at] != '\\' && static_cast<unsigned char>(text[at]) >= 0x20)
        ++at;
      result.append(text, begin, at - begin);
      if (at >= text.size() || static_cast<unsigned char>(text[at]) < 0x20) Fail("this text has no closing quote");
      if (text[at++] == '"') return result;
      ParseEscape(result);
    }
  }

  void ParseEscape(std::string& result) {
    const char c = at < text.size() ? text[at++] : '\0';
    constexpr std::string_view letters = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
    if (const std::size_t index = letters.find(c); index != letters.npos) {
      result += meanings[index];
      return;
    }
    if (c != 'u') Fail("an unknown character after \\");
    std::uint32_t code = ParseHex();
    if (code >= 0xD800 && code < 0xDC00 && text.substr(at).starts_with("\\u")) {
      at += 2;
      const std::uint32_t low = ParseHex();
      code = low >= 0xDC00 && low < 0xE000 ? 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00) : 0xFFFD;
    } else if (code >= 0xD800 && code < 0xE000) {
      code = 0xFFFD;  // half a pair means nothing
    }
    const auto add = [&](std::uint32_t byte) { result += static_cast<char>(byte); };
    if (code < 0x80) return add(code);
    if (code < 0x800) {
      add(0xC0 | code >> 6);
    } else {
      if (code < 0x10000)
        add(0xE0 | code >> 12);
      else
        add(0xF0 | code >> 18), add(0x80 | (code >> 12 & 0x3F));
      add(0x80 | (code >> 6 & 0x3F));
    }
    add(0x80 | (code & 0x3F));
  }

  std::uint32_t ParseHex() {
    std::uint32_t code = 0;
    const std::string_view digits = text.substr(std::min(at, text.size()), 4);
    const auto result = std::from_chars(digits.data(), digits.data() + digits.size(), code, 16);
    if (digits.size() < 4 || result.ptr != digits.data() + 4) Fail("four hexadecimal digits are missing after \\u");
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

std::string Json::Write(bool indented) const {
  std::string out;
  Layout layout(out, indented);
  WriteTree(layout, *this);
  return out;
}

std::string Json::Place() const {
  if (line == 0) return {};
  return fmt::format("{}{}{}:{}", *origin, origin->empty() ? "" : ":", line, column);
}

void Json::Fail(std::string_view what) const {
  const std::string place = Place();
  throw JsonError(place.empty() ? std::string(what) : fmt::format("{}: {}", place, what));
}

bool Json::AsBool() const {
  if (kind != Kind::Bool) Fail(fmt::format("true or false is needed here, not {}", KindName(kind)));
  return integer != 0;
}

std::int64_t Json::AsInteger() const {
  if (kind == Kind::Integer) return integer;
  // 3.0 and 1e3 are whole numbers too.
  if (kind == Kind::Number && number == std::floor(number) && std::abs(number) < 9e18)
    return static_cast<std::int64_t>(number);
  Fail(fmt::format("a whole number is needed here, not {}", kind == Kind::Number ? "a fraction" : KindName(kind)));
}

int Json::AsInt() const {
  const std::int64_t whole = AsInteger();
  if (whole != static_cast<int>(whole)) Fail("this number is too large or too small here");
  return static_cast<int>(whole);
}

double Json::AsNumber() const {
  if (kind == Kind::Integer) return static_cast<double>(integer);
  if (kind != Kind::Number) Fail(fmt::format("a number is needed here, not {}", KindName(kind)));
  return number;
}

const std::string& Json::AsText() const {
  if (kind != Kind::Text) Fail(fmt::format("a text is needed here, not {}", KindName(kind)));
  return text;
}

const std::vector<Json>& Json::Items() const {
  if (kind != Kind::List) Fail(fmt::format("a list is needed here, not {}", KindName(kind)));
  return items;
}

const std::vector<Json::Member>& Json::Members() const {
  if (kind != Kind::Object) Fail(fmt::format("an object is needed here, not {}", KindName(kind)));
  return members;
}

const Json* Json::Find(std::string_view name) const {
  for (auto member = members.rbegin(); member != members.rend(); ++member)
    if (member->first == name) return &member->second;
  return nullptr;
}

const Json& Json::At(std::string_view name) const {
  if (const Json* found = Find(name)) return *found;
  Members();  // of another kind? Then that is the error.
  Fail(fmt::format("\"{}\" is missing here", name));
}

Json& Json::Set(std::string_view name, Json value) {
  if (kind == Kind::Null) kind = Kind::Object;
  Members();
  if (const Json* found = Find(name)) return const_cast<Json&>(*found) = std::move(value);
  return members.emplace_back(std::string(name), std::move(value)).second;
}

Json& Json::Add(Json value) {
  if (kind == Kind::Null) kind = Kind::List;
  Items();
  return items.emplace_back(std::move(value));
}

bool Json::Remove(std::string_view name) {
  return std::erase_if(members, [&](const Member& member) { return member.first == name; }) > 0;
}

void Json::ForEachText(const std::function<void(Json&)>& visit) {
  if (IsText()) return visit(*this);
  for (Json& item : items) item.ForEachText(visit);
  for (Member& member : members) member.second.ForEachText(visit);
}

bool Json::operator==(const Json& other) const {
  if (IsNumber() && other.IsNumber() && kind != other.kind) return AsNumber() == other.AsNumber();
  return kind == other.kind && integer == other.integer && number == other.number && text == other.text &&
         items == other.items && members == other.members;
}

void ReadJsonOver(const Json& json, const Type& type, void* value, Dialect dialect, Fill fill,
                  ReferenceReader* references) {
  Reader(dialect, fill, references).Read(json, type, value);
}

void ReadJson(const Json& json, const Type& type, void* value, Dialect dialect, Fill fill,
              ReferenceReader* references) {
  const AnyValue copy(type, value);
  ReadJsonOver(json, type, copy.Data(), dialect, fill, references);
  type.move(value, copy.Data());
}

std::string WriteJson(const Type& type, const void* value, Dialect dialect, bool indented) {
  std::string out;
  Writer(out, dialect, indented).Write(type, value);
  return out;
}

bool ParseColor(std::string_view text, Color& color) {
  if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return false;
  float* const parts[] = {&color.r, &color.g, &color.b, &color.a};
  color.a = 1;
  for (std::size_t i = 0; i < (text.size() - 1) / 2; ++i) {
    int part = 0;
    const char* digits = text.data() + 1 + i * 2;
    if (std::from_chars(digits, digits + 2, part, 16).ptr != digits + 2 || part < 0) return false;
    *parts[i] = static_cast<float>(part) / 255;
  }
  return true;
}

}  // namespace Vesko
