#pragma once
#include <concepts>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "engine/Fields.h"

// Texts of described values (Fields.h):
//
//   ReadJson(text, settings, Dialect::Engine);   // or throws JsonError, and `settings` is as before
//   std::string text = WriteJson(save, Dialect::Document);
//
// and trees, for texts whose form is not that of one type:
//
//   const Json file = Json::Parse(text, "levels/12.json", Json::Syntax::Authored);
//   for (const Json& snake : file.At("snakes").Items()) add(snake.At("colour").AsText());
namespace Vesko {

// What it says is for people: "templates/Shop.json:12:7: unknown colour 'bleu'".
class JsonError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// A text as a tree that remembers where everything stood. Members keep their order, 64-bit integers stay exact.
class Json {
 public:
  enum class Kind : std::uint8_t { Null, Bool, Integer, Number, Text, List, Object };
  enum class Syntax { Strict, Authored };  // Authored allows comments and a comma after the last element
  using Member = std::pair<std::string, Json>;

  Json() = default;
  Json(std::string text) : value(std::move(text)) {}
  Json(const char* text) : value(std::string(text)) {}
  template <class T>
    requires std::is_arithmetic_v<T>
  Json(T plain) {
    if constexpr (std::same_as<T, bool>) {
      value = plain;
    } else if constexpr (std::floating_point<T>) {
      value = static_cast<double>(plain);
    } else {
      value = static_cast<std::int64_t>(plain);
      isHuge = std::unsigned_integral<T> && static_cast<std::int64_t>(plain) < 0;
    }
  }
  static Json MakeList() { return std::vector<Json>(); }
  static Json MakeObject() { return std::vector<Member>(); }

  // Throws JsonError. `origin` is the file's name in error texts, also later in those of `Fail`.
  static Json Parse(std::string_view text, std::string_view origin = {}, Syntax = Syntax::Strict);
  std::string Write(bool indented = false) const;

  Kind GetKind() const { return static_cast<Kind>(value.index()); }
  bool IsNull() const { return GetKind() == Kind::Null; }
  bool IsNumber() const { return GetKind() == Kind::Integer || GetKind() == Kind::Number; }
  bool IsText() const { return GetKind() == Kind::Text; }
  bool IsList() const { return GetKind() == Kind::List; }
  bool IsObject() const { return GetKind() == Kind::Object; }

  // These throw an error that names the place when the value is of another kind or does not fit.
  bool AsBool() const;
  std::int64_t AsInteger() const;
  std::uint64_t AsUnsigned() const;
  int AsInt() const;
  double AsNumber() const;
  float AsFloat() const;
  const std::string& AsText() const;
  const std::vector<Json>& Items() const;
  const std::vector<Member>& Members() const;
  std::vector<Json>& Items() { return const_cast<std::vector<Json>&>(std::as_const(*this).Items()); }
  std::vector<Member>& Members() { return const_cast<std::vector<Member>&>(std::as_const(*this).Members()); }

  const Json* Find(std::string_view name) const;  // nullptr when absent or not an object; the last of equal names
  const Json& At(std::string_view name) const;    // throws when absent
  Json& Set(std::string_view name, Json value);   // adds or replaces; makes an object of null
  Json& Add(Json value);                          // appends; makes a list of null
  bool Remove(std::string_view name);
  void ForEachText(const std::function<void(Json&)>& visit);  // this one and all inside, but not names of members

  int Line() const { return line; }
  std::string Place() const;                            // "file:line:column"
  [[noreturn]] void Fail(std::string_view what) const;  // JsonError "place: what"

  bool operator==(const Json&) const;  // places do not count

 private:
  friend class JsonParser;
  Json(std::vector<Json> items) : value(std::move(items)) {}
  Json(std::vector<Member> members) : value(std::move(members)) {}
  template <class T>
  const T& Get(std::string_view needed) const;

  // In the order of Kind.
  std::variant<std::monostate, bool, std::int64_t, double, std::string, std::vector<Json>, std::vector<Member>> value;
  bool isHuge = false;  // an integer that only fits without sign
  int line = 0, column = 0;
  const std::string* origin = nullptr;  // lives as long as the process
};

enum class Dialect {
  Document,  // the save: maps are objects keyed by text, sets are lists
  Engine,    // settings and remote texts: maps are {"keys":[..],"values":[..]}, sets {"keys":[..]}
  Authored,  // Engine and also: enum names, comments, records as a list of their first fields ([x, y, z]), "#RRGGBB",
             // maps as objects, sets as lists
};

// Document only. Fresh: what the text holds is made anew. InPlace: records are filled, lists appended to.
enum class Fill { Fresh, InPlace };

// Gets the value of a reference field; without one, a reference in a text is an error.
struct ReferenceReader {
  virtual void Read(const Json& value, const Type& type, void* reference) = 0;

 protected:
  ~ReferenceReader() = default;
};

// Members missing in the text keep their value, unknown ones are passed over. An error leaves the value as it was.
void ReadJson(const Json& json, const Type& type, void* value, Dialect, Fill = Fill::Fresh, ReferenceReader* = nullptr);
// Quicker, but an error leaves the value half read: for values that are thrown away then.
void ReadJsonOver(const Json& json, const Type& type, void* value, Dialect, Fill = Fill::Fresh,
                  ReferenceReader* = nullptr);
std::string WriteJson(const Type& type, const void* value, Dialect, bool indented = false);

// The same straight from a text. (A template, or a text would turn into a Json that holds it.)
template <std::convertible_to<std::string_view> Text>
void ReadJson(const Text& text, const Type& type, void* value, Dialect dialect, Fill fill = Fill::Fresh,
              std::string_view origin = {}) {
  const auto syntax = dialect == Dialect::Authored ? Json::Syntax::Authored : Json::Syntax::Strict;
  ReadJson(Json::Parse(text, origin, syntax), type, value, dialect, fill);
}
template <class T>
void ReadJson(std::string_view text, T& value, Dialect dialect, Fill fill = Fill::Fresh, std::string_view origin = {}) {
  ReadJson(text, TypeOf<T>(), &value, dialect, fill, origin);
}
template <class T>
std::string WriteJson(const T& value, Dialect dialect, bool indented = false) {
  return WriteJson(TypeOf<T>(), &value, dialect, indented);
}

// "#RRGGBB" or "#RRGGBBAA"
bool ParseColor(std::string_view text, Color&);

}  // namespace Vesko
