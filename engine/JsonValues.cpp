/*
 * Turns values in memory into JSON text and back, guided by a Type that gives kind, size, fields
 * and container functions. ValueWriter walks type and value together and hands the pieces to a
 * JsonWriter; ValueReader walks parsed Json beside the type and stores through plain pointers. The
 * Dialect picks the spelling of sets, maps, enums and short records, while Fill matters only in
 * Dialect::Document. After an exception, ReadJsonOver may leave a value half filled; ReadJson
 * works on a copy and moves it in at the end.
 */
#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <limits>

#include "engine/Json.h"
#include "engine/JsonText.h"
#include "engine/Log.h"

namespace Vesko {

namespace {

// Calls `use` with a value of the integer's C++ type.
template <class Use>
auto withIntegerType(const Type& type, const Use& use) {
  // The argument is a mere zero that carries the type, so callers take it as `<class T>(T)`. The
  // returns must agree on one result type, whatever T is.
  switch (type.size) {
    case 1:
      return type.isSigned ? use(std::int8_t()) : use(std::uint8_t());
    case 2:
      return type.isSigned ? use(std::int16_t()) : use(std::uint16_t());
    case 4:
      return type.isSigned ? use(std::int32_t()) : use(std::uint32_t());
    default:
      return type.isSigned ? use(std::int64_t()) : use(std::uint64_t());
  }
}

// A save names the entries of a map by their keys, which works only for keys that are one word.
bool isKeyedByText(const Type& map) {
  return map.key->kind == TypeKind::Text || map.key->kind == TypeKind::Integer || map.key->kind == TypeKind::Enum;
}

// Drops the innermost row of a list that it is in.
class UnknownKind : public JsonError {
 public:
  using JsonError::JsonError;
};

// `type` names the struct; `id` and `questID` hold what its constructor gives them.
bool isNamed(const RecordKind& kind, std::string_view member, const std::string& name) {
  if (member == "type") return kind.type->name == name;
  const Field* const id = FindField(*kind.type, member);
  // A kind without this member, or with one that is not text, can't match. The cast below needs
  // this check, as it takes the bytes at the offset for a std::string.
  if (!id || id->type->kind != TypeKind::Text) return false;
  const AnyValue fresh(*kind.type);
  return *reinterpret_cast<const std::string*>(static_cast<const char*>(fresh.Data()) + id->offset) == name;
}

// The first of the three names that is present decides, in this order and not in that of the text:
// if "type" is there but names no kind, "id" is not tried. UnknownKind makes readList drop a row,
// while the errors of Members() and AsText() are of other classes and pass through it.
const RecordKind& findKind(const Json& json, const KindTable& kinds) {
  json.Members();  // something else than an object? Then that is the error.
  for (const char* const member : {"type", "id", "questID"}) {
    const Json* const name = json.Find(member);
    if (!name) continue;
    for (const RecordKind& kind : kinds.list())
      if (isNamed(kind, member, name->AsText())) return kind;
    throw UnknownKind(fmt::format("{}: there is no {} '{}'", name->Place(), kinds.baseName, name->AsText()));
  }
  throw UnknownKind(fmt::format("{}: \"type\" is missing here, the kind of {}", json.Place(), kinds.baseName));
}

class ValueWriter {
 public:
  ValueWriter(std::string& out, Dialect dialect, bool indented) : to(out, indented), dialect(dialect) {}

  void Write(const Type& type, const void* value) {
    switch (type.kind) {
      case TypeKind::Bool:
        return to.Bool(*static_cast<const bool*>(value));
      // An enum is written as its number, which readEnum takes in each dialect. Widening first,
      // say from int8_t -5 to int64_t -5, leaves just two integer types for Number.
      case TypeKind::Integer:
      case TypeKind::Enum:
        return withIntegerType(type, [&]<class T>(T) {
          using Widest = std::conditional_t<std::is_signed_v<T>, std::int64_t, std::uint64_t>;
          to.Number(Widest{*static_cast<const T*>(value)});
        });
      case TypeKind::Float:
        // The shortest text depends on the type: 0.1f gives 0.1, but widened to double it would
        // give 0.10000000149011612.
        return type.size == sizeof(float) ? to.Number(*static_cast<const float*>(value))
                                          : to.Number(*static_cast<const double*>(value));
      case TypeKind::Text:
        return to.Text(*static_cast<const std::string*>(value));
      case TypeKind::Reference:
        return to.Null();  // scene objects and entities do not outlive the process
      case TypeKind::Record:
        to.Open('{');
        writeFields(type, value);
        return to.Close('}');
      case TypeKind::AnyKind:
        return writeAnyKind(*type.kinds, value);
      case TypeKind::Optional:
        if (type.container->count(value) == 0) return to.Null();
        return forEach(type, value, [&](const void*, const void* one) { Write(*type.element, one); });
      case TypeKind::List:
        return writeElements(type, value);
      case TypeKind::Set:
        if (dialect == Dialect::Document) return writeKeys(type, value);
        to.Open('{');
        to.Name("keys");
        writeKeys(type, value);
        return to.Close('}');
      case TypeKind::Map:
        return writeMap(type, value);
    }
  }

 private:
  template <class Visit>
  static void forEach(const Type& type, const void* container, const Visit& visit) {
    type.container->ForEach(const_cast<void*>(container), visit);  // which changes nothing
  }

  // Writes no braces, so that writeAnyKind can put "type" before the fields in the same object.
  void writeFields(const Type& record, const void* value) {
    for (const Field& field : record.Fields()) {
      to.Name(field.name);
      Write(*field.type, static_cast<const char*>(value) + field.offset);
    }
  }

  void writeAnyKind(const KindTable& kinds, const void* pointer) {
    const auto [id, held] = kinds.get(pointer);
    if (!held) return to.Null();
    const auto all = kinds.list();
    // Compares the ids themselves, not their addresses. A type that is not in the table is an
    // error of the program and not of some JSON, hence the std::logic_error.
    const auto kind = std::ranges::find_if(all, [&](const RecordKind& one) { return *one.id == *id; });
    if (kind == all.end()) throw std::logic_error(fmt::format("{} is missing in VES_KINDS", id->name()));
    to.Open('{');
    to.Name("type");
    to.Text(kind->type->name);
    writeFields(*kind->type, held);
    to.Close('}');
  }

  void writeKeys(const Type& type, const void* container) {
    to.Open('[');
    forEach(type, container, [&](const void* key, const void*) {
      to.Item();
      Write(*type.key, key);
    });
    to.Close(']');
  }

  void writeElements(const Type& type, const void* container) {
    to.Open('[');
    forEach(type, container, [&](const void*, const void* one) {
      to.Item();
      Write(*type.element, one);
    });
    to.Close(']');
  }

  void writeMap(const Type& type, const void* map) {
    to.Open('{');
    if (dialect == Dialect::Document && isKeyedByText(type)) {
      // Member names are text, so a key of another kind goes through a writer of its own: the
      // integer 7 becomes the name "7", which readKeyText parses back.
      forEach(type, map, [&](const void* key, const void* one) {
        if (type.key->kind == TypeKind::Text)
          to.Name(*static_cast<const std::string*>(key));
        else
          to.Name(WriteJson(*type.key, key, dialect));
        Write(*type.element, one);
      });
    } else {
      // Both lists come from walks over the same unchanged map, so equal indices belong together;
      // readMap relies on that.
      to.Name("keys");
      writeKeys(type, map);
      to.Name("values");
      writeElements(type, map);
    }
    to.Close('}');
  }

  JsonWriter to;
  const Dialect dialect;
};

class ValueReader {
 public:
  // Document with InPlace sets both flags: records keep what the JSON leaves out, and lists grow.
  // Document with another Fill sets neither, so nested records start anew. The other dialects
  // ignore `fill`: they keep records and replace lists.
  ValueReader(Dialect dialect, Fill fill, ReferenceReader* references)
      : dialect(dialect),
        // Settings are laid over what is there record by record, but their lists are replaced.
        fillsRecords(dialect != Dialect::Document || fill == Fill::InPlace),
        appends(dialect == Dialect::Document && fill == Fill::InPlace),
        references(references) {}

  void Read(const Json& json, const Type& type, void* value) {
    switch (type.kind) {
      case TypeKind::Bool:
        *static_cast<bool*>(value) = json.AsBool();
        return;
      case TypeKind::Integer:
        return readInteger(json, type, value);
      case TypeKind::Float:
        if (json.IsNull()) return;  // written for what is no number: nothing to take over
        if (type.size == sizeof(float))
          *static_cast<float*>(value) = json.AsFloat();
        else
          *static_cast<double*>(value) = json.AsNumber();
        return;
      case TypeKind::Text:
        *static_cast<std::string*>(value) = json.IsNull() ? std::string() : json.AsText();
        return;
      case TypeKind::Enum:
        return readEnum(json, type, value);
      case TypeKind::Reference:
        // The type's own reader goes first, then the caller's. With neither, null leaves the
        // reference as it was and anything else fails.
        if (type.reference->read) return type.reference->read(json, value);
        if (references) return references->Read(json, type, value);
        if (!json.IsNull()) json.Fail("a reference can't be read here");
        return;
      case TypeKind::Record:
        return readRecord(json, type, value);
      case TypeKind::AnyKind:
        return json.IsNull() ? makeAnew(type, value) : readAnyKind(json, *type.kinds, value);
      case TypeKind::Optional:
        if (json.IsNull()) return type.container->clear(value);
        if (!fillsRecords) type.container->clear(value);
        type.container->append(value);
        return type.container->ForEach(value, [&](const void*, void* one) { Read(json, *type.element, one); });
      case TypeKind::List:
        return readList(json, type, value);
      case TypeKind::Set:
        return readSet(json, type, value);
      case TypeKind::Map:
        return readMap(json, type, value);
    }
  }

 private:
  void readInteger(const Json& json, const Type& type, void* value) {
    withIntegerType(type, [&]<class T>(T) {
      // Taken at 64 bits with T's signedness, so that the comparison with T's limits mixes no
      // signs. For uint8_t, 300 is above 255 and fails; the cast alone would make it 44.
      const auto whole = [&] {
        if constexpr (std::is_signed_v<T>)
          return json.AsInteger();
        else
          return json.AsUnsigned();
      }();
      if (whole < std::numeric_limits<T>::min() || whole > std::numeric_limits<T>::max()) json.Fail(kDoesNotFit);
      *static_cast<T*>(value) = static_cast<T>(whole);
    });
  }

  void readEnum(const Json& json, const Type& type, void* value) {
    // Text counts as a name only in Dialect::Authored. A number is checked against the range of
    // the underlying type, not against the named values.
    if (!json.IsText() || dialect != Dialect::Authored) return readInteger(json, type, value);
    const EnumName* const found = FindEnumName(type, json.AsText());
    if (!found) {
      std::string names;
      for (const EnumName& one : type.Names()) names += fmt::format("{}{}", names.empty() ? "" : ", ", one.name);
      json.Fail(fmt::format("'{}' is not one of {}", json.AsText(), names));
    }
    withIntegerType(type, [&]<class T>(T) { *static_cast<T*>(value) = static_cast<T>(found->value); });
  }

  void readRecord(const Json& json, const Type& type, void* value) {
    if (dialect == Dialect::Authored) {
      if (json.IsList()) return readShortRecord(json, type, value);
      if (json.IsText() && &type == &TypeOf<Color>()) {
        if (!ParseColor(json.AsText(), *static_cast<Color*>(value)))
          json.Fail("a colour is written \"#RRGGBB\" or \"#RRGGBBAA\"");
        return;
      }
    }
    const std::span<const Field> fields = type.Fields();
    std::size_t next = 0;  // members mostly stand in the order of the fields
    for (const auto& [name, member] : json.Members()) {
      // With fields a, b, c and members a, c, the first matches at once; c is not b, so it is
      // searched for, and `next` becomes 3, where the size check prevents an access past the end.
      const Field* const field =
          next < fields.size() && name == fields[next].name ? &fields[next] : FindField(type, name);
      if (!field) continue;
      next = static_cast<std::size_t>(field - fields.data()) + 1;
      readMember(member, *field->type, static_cast<char*>(value) + field->offset);
    }
  }

  void readAnyKind(const Json& json, const KindTable& kinds, void* pointer) {
    // Kind and references are checked before make() touches the pointer, so a refusal leaves it as
    // it was.
    const RecordKind& kind = findKind(json, kinds);
    // A copied scene turns its references to its own objects, but copies of the pointer share the record.
    if (MayHoldReferences(*kind.type)) json.Fail(fmt::format("a {} can't name scene objects", kind.type->name));
    readRecord(json, *kind.type, kind.make(pointer));
  }

  // A list of the first fields. Vectors need all their numbers, but colours are opaque without the last one.
  void readShortRecord(const Json& json, const Type& type, void* value) {
    const std::span<const Field> fields = type.Fields();
    const std::size_t count = json.Items().size();
    const bool isOpaque = &type == &TypeOf<Color>() && count == 3;
    // Three numbers don't reach `a`, and authored records are filled in place, so an old alpha
    // would stay without this.
    if (isOpaque) static_cast<Color*>(value)->a = 1;
    if (type.isVector && !isOpaque && count != fields.size())
      json.Fail(fmt::format("{} numbers are needed here", fields.size()));
    // Records that are no vectors may list fewer values, and the other fields keep theirs. The
    // limit keeps fields[i] in range.
    if (count > fields.size()) json.Fail(fmt::format("at most {} values go here", fields.size()));
    for (std::size_t i = 0; i < count; ++i)
      readMember(json.Items()[i], *fields[i].type, static_cast<char*>(value) + fields[i].offset);
  }

  // For a member that held a value before the text was read.
  void readMember(const Json& json, const Type& type, void* value) {
    // A list without append has a fixed size and can't be cleared and refilled, so it is reset as
    // a whole, even for null. Take a record with x = 5 and JSON that names only y: x goes back to
    // the constructor's value when fillsRecords is off, and stays 5 when it is on.
    const bool isFixedList = type.kind == TypeKind::List && !type.container->append;
    const bool isRecord = type.kind == TypeKind::Record && !type.isVector;
    if (!fillsRecords && (isFixedList || (isRecord && !json.IsNull()))) makeAnew(type, value);
    readNew(json, type, value);
  }

  // For elements just made. Null stands for "none" where a record always exists.
  void readNew(const Json& json, const Type& type, void* value) {
    if (!json.IsNull() || type.kind != TypeKind::Record) Read(json, type, value);
  }

  static void makeAnew(const Type& type, void* value) { type.move(value, AnyValue(type).Data()); }

  void readList(const Json& json, const Type& type, void* value) {
    if (!type.container->append) return readFixedList(json, type, value);
    if (!appends) type.container->clear(value);
    if (json.IsNull()) return;
    for (const Json& item : json.Items()) {
      // The element is appended before it is read, so an unknown kind leaves an unfinished one to
      // take off. The exception may come from deep inside the row, through maps and sets that
      // don't catch it; the nearest list around it loses one row and goes on.
      try {
        readNew(item, *type.element, type.container->append(value));
      } catch (const UnknownKind& unknown) {
        type.container->removeLast(value);
        Log::Warning("{}: its row is left out", unknown.what());
      }
    }
  }

  void readFixedList(const Json& json, const Type& type, void* value) {
    if (json.IsNull()) return;
    const std::vector<Json>& items = json.Items();
    // Too many items fail before an element is touched. With fewer, the elements left over keep
    // what they hold.
    if (items.size() > type.container->count(value))
      json.Fail(fmt::format("at most {} elements go here", type.container->count(value)));
    auto item = items.begin();
    type.container->ForEach(value, [&](const void*, void* one) {
      if (item != items.end()) readMember(*item++, *type.element, one);
    });
  }

  void readSet(const Json& json, const Type& type, void* value) {
    // A bare list is taken in each dialect. An object without "keys" leaves the set as it was, not
    // empty.
    const Json* const keys = json.IsObject() && dialect != Dialect::Document ? json.Find("keys") : &json;
    if (!keys) return;
    if (!appends) type.container->clear(value);
    if (keys->IsNull()) return;
    for (const Json& item : keys->Items()) {
      const AnyValue key(*type.key);
      Read(item, *type.key, key.Data());
      type.container->insert(value, key.Data());
    }
  }

  void readMap(const Json& json, const Type& type, void* value) {
    if (json.IsNull()) {
      if (!appends) type.container->clear(value);
      return;
    }
    const Json *const keys = json.Find("keys"), *const values = json.Find("values");
    // Authored maps may use either spelling. Only two lists count as keys and values, so {"keys":
    // 3, "values": 4} still gives two entries with these names when the keys are text.
    const bool isAuthoredLists = dialect == Dialect::Authored && keys && keys->IsList() && values && values->IsList();
    const std::vector<Json::Member>& members = json.Members();
    if (isKeyedByText(type) && dialect != Dialect::Engine && !isAuthoredLists) {
      if (!appends) type.container->clear(value);
      for (const auto& [name, member] : members)
        readEntry(member, type, value, [&](const Type& key, void* at) { readKeyText(name, key, at, member); });
    } else if (keys && values) {
      if (!appends) type.container->clear(value);
      // What has no partner is ignored: three keys and two values give two entries. A map that
      // fits neither spelling is left unchanged.
      const std::size_t pairs = std::min(keys->Items().size(), values->Items().size());
      for (std::size_t i = 0; i < pairs; ++i)
        readEntry(values->Items()[i], type, value, [&](const Type& key, void* at) { Read(keys->Items()[i], key, at); });
    }
  }

  template <class ReadKey>
  void readEntry(const Json& json, const Type& map, void* value, const ReadKey& readKey) {
    const AnyValue key(*map.key);
    readKey(*map.key, key.Data());
    // insert returns the entry whether it is new or old, so only the count tells which. If it
    // stays the same, the key was there, and its element is reset even where lists grow.
    const std::size_t before = map.container->count(value);
    void* const entry = map.container->insert(value, key.Data());
    if (map.container->count(value) == before) makeAnew(*map.element, entry);  // replaced, not filled
    readNew(json, *map.element, entry);
  }

  void readKeyText(const std::string& text, const Type& type, void* key, const Json& member) {
    if (type.kind == TypeKind::Text) {
      *static_cast<std::string*>(key) = text;
      return;
    }
    const EnumName* const named = dialect == Dialect::Authored ? FindEnumName(type, text) : nullptr;
    withIntegerType(type, [&]<class T>(T number) {
      // The text must be a number to its end and fit T: "12x" stops early, an empty name has no
      // digits, and "300" is out of range for uint8_t. Each of them fails.
      const char* const end = text.data() + text.size();
      if (named) {
        number = static_cast<T>(named->value);
      } else if (const auto read = std::from_chars(text.data(), end, number);
                 read.ec != std::errc() || read.ptr != end) {
        member.Fail(fmt::format("'{}' can't be a key here", text));
      }
      *static_cast<T*>(key) = number;
    });
  }

  const Dialect dialect;
  const bool fillsRecords, appends;
  ReferenceReader* const references;
};

}  // namespace

void ReadJsonOver(const Json& json, const Type& type, void* value, Dialect dialect, Fill fill,
                  ReferenceReader* references) {
  ValueReader(dialect, fill, references).Read(json, type, value);
}

void ReadJson(const Json& json, const Type& type, void* value, Dialect dialect, Fill fill,
              ReferenceReader* references) {
  if (!type.copy) throw std::logic_error(fmt::format("a {} can't be copied: use ReadJsonOver", type.name));
  // Starts from a copy and not from a fresh value, since members left out of the JSON must keep
  // their content. The move comes last, so an exception leaves `value` unchanged.
  const AnyValue copy(type, value);
  ReadJsonOver(json, type, copy.Data(), dialect, fill, references);
  type.move(value, copy.Data());
}

std::string WriteJson(const Type& type, const void* value, Dialect dialect, bool indented) {
  std::string out;
  ValueWriter(out, dialect, indented).Write(type, value);
  return out;
}

bool ParseColor(std::string_view text, Color& color) {
  if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return false;
  Color parsed;
  float* const parts[] = {&parsed.r, &parsed.g, &parsed.b, &parsed.a};
  // i runs over 1, 3, 5 and perhaps 7, so i / 2 gives the parts 0 to 3. "#FF8000" becomes r = 1, g
  // = 128 / 255, about 0.502, and b = 0, with the alpha that Color starts with.
  for (std::size_t i = 1; i < text.size(); i += 2) {
    unsigned part = 0;
    // from_chars stops at the first character that is no hex digit, so for "1G" it ends one short.
    // `color` is assigned only after the loop and stays untouched on failure.
    if (std::from_chars(text.data() + i, text.data() + i + 2, part, 16).ptr != text.data() + i + 2) return false;
    *parts[i / 2] = static_cast<float>(part) / 255;
  }
  color = parsed;
  return true;
}

}  // namespace Vesko
