#pragma once
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Fields.h"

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
  Json(bool value) : kind(Kind::Bool), integer(value) {}
  Json(int value) : Json(std::int64_t{value}) {}
  Json(std::int64_t value) : kind(Kind::Integer), integer(value) {}
  Json(double value) : kind(Kind::Number), number(value) {}
  Json(std::string value) : kind(Kind::Text), text(std::move(value)) {}
  Json(const char* value) : Json(std::string(value)) {}
  static Json MakeList() { return Json(Kind::List); }
  static Json MakeObject() { return Json(Kind::Object); }

  // Throws JsonError. `origin` is the file's name in error texts, also later in those of `Fail`.
  static Json Parse(std::string_view text, std::string_view origin = {}, Syntax = Syntax::Strict);
  std::string Write(bool indented = false) const;

  Kind GetKind() const { return kind; }
  bool IsNull() const { return kind == Kind::Null; }
  bool IsNumber() const { return kind == Kind::Integer || kind == Kind::Number; }
  bool IsText() const { return kind == Kind::Text; }
  bool IsList() const { return kind == Kind::List; }
  bool IsObject() const { return kind == Kind::Object; }

  // These throw an error that names the place when the value is of another kind.
  bool AsBool() const;
  std::int64_t AsInteger() const;
  int AsInt() const;
  double AsNumber() const;
  float AsFloat() const { return static_cast<float>(AsNumber()); }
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
  explicit Json(Kind emptyKind) : kind(emptyKind) {}
  friend class JsonParser;

  Kind kind = Kind::Null;
  int line = 0, column = 0;
  const std::string* origin = nullptr;  // lives as long as the process
  std::int64_t integer = 0;
  double number = 0;
  std::string text;
  std::vector<Json> items;
  std::vector<Member> members;
};

enum class Dialect {
  Document,  // the save: maps are objects keyed by text, sets are lists
  Engine,    // settings and remote texts: maps are {"keys":[..],"values":[..]}, sets {"keys":[..]}
  Authored,  // Engine and also: enum names, comments, records as a list of their first fields ([x, y, z]), "#RRGGBB",
             // maps as objects, sets as lists
};

// Document only. Fresh: records inside start anew and lists are replaced. InPlace: records are filled, lists appended
// to.
enum class Fill { Fresh, InPlace };

// Gets the value of a reference field; without one, a reference in a text is an error.
struct ReferenceReader {
  virtual void Read(const Json& value, const Type& type, void* reference) = 0;

 protected:
  ~ReferenceReader() = default;
};

// Missing members keep their value, unknown ones are passed over. On an error nothing has changed, but see Fill below.
void ReadJson(const Json& json, const Type& type, void* value, Dialect, Fill = Fill::Fresh, ReferenceReader* = nullptr);
// Quicker, but an error leaves the value half read: for values that are thrown away then.
void ReadJsonOver(const Json& json, const Type& type, void* value, Dialect, Fill = Fill::Fresh,
                  ReferenceReader* = nullptr);
std::string WriteJson(const Type& type, const void* value, Dialect, bool indented = false);

template <class T>
void ReadJson(std::string_view text, T& value, Dialect dialect, Fill fill = Fill::Fresh, std::string_view origin = {}) {
  const auto syntax = dialect == Dialect::Authored ? Json::Syntax::Authored : Json::Syntax::Strict;
  ReadJson(Json::Parse(text, origin, syntax), TypeOf<T>(), &value, dialect, fill);
}
template <class T>
std::string WriteJson(const T& value, Dialect dialect, bool indented = false) {
  return WriteJson(TypeOf<T>(), &value, dialect, indented);
}

// "#RRGGBB" or "#RRGGBBAA"
bool ParseColor(std::string_view text, Color&);

}  // namespace Vesko
