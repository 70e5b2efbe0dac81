/*
 * Converts configurations and rule states by walking their described fields. HashOfOwnFields turns
 * fields into text and ReadOwnFields fills them from table cells, both for the part that ownFields
 * leaves after the base. RuleState holds a record beside its text: read() parses when text or type
 * has changed, and Keep() writes changes back.
 */
#include "Game-Meta/Quests/Rule.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "services/Sheet.h"

using namespace Vesko;

namespace Game {

namespace {

// Relies on the base's fields standing first in the derived type's list, so `base` must really be
// a base of `config`.
std::span<const Field> ownFields(const Type& config, const Type& base) {
  return config.Fields().subspan(base.Fields().size());
}

// Colours bear their long names where they are compared or come from tables.
constexpr std::string_view kColourEnding = "Tovri";

std::string writtenName(const Type& enumType, std::int64_t value) {
  std::string name(NameOfValue(enumType, value));
  // Negative values are no colours and get no ending.
  if (&enumType == &TypeOf<TovriType>() && value >= 0) name += kColourEnding;
  return name;
}

std::string hashOf(const Type& type, const void* value) {
  if (type.kind == TypeKind::Bool) return *static_cast<const bool*>(value) ? "True" : "False";
  // The engine's dialect writes an enum as a number, which is then turned into its name.
  if (type.kind == TypeKind::Enum)
    return writtenName(type, Json::Parse(WriteJson(type, value, Dialect::Engine)).AsInteger());
  if (type.kind != TypeKind::List) return WriteJson(type, value, Dialect::Engine);
  std::string all;
  type.container->ForEach(const_cast<void*>(value),
                          [&](const void*, const void* one) { all += hashOf(*type.element, one) + "_"; });
  return all;
}

// As authored settings have it; null when the cell is empty or means nothing.
Json readCell(const Type& type, std::string_view cell) {
  const auto orNull = [](const auto& value) { return value ? Json(*value) : Json(); };
  switch (type.kind) {
    case TypeKind::Bool:
      if (const auto flag = SheetSettings::ParseBool(cell)) return *flag;
      // Numbers serve as flags too: 1 is true, any other number false.
      if (const auto number = SheetSettings::ParseInteger(cell)) return *number == 1;
      return {};
    case TypeKind::Integer:
      return orNull(SheetSettings::ParseInteger(cell));
    case TypeKind::Float:
      return orNull(SheetSettings::ParseNumber(cell));
    case TypeKind::Enum:
      if (&type == &TypeOf<TovriType>() && cell.ends_with(kColourEnding)) cell.remove_suffix(kColourEnding.size());
      return cell.empty() ? Json() : orNull(SheetSettings::ParseEnum(cell, type));
    case TypeKind::List: {
      Json items = Json::MakeList();
      for (const std::string& item : SheetSettings::SplitItems(cell)) {
        Json value = readCell(*type.element, item);
        // An unreadable item keeps its place as -1, whereas an unreadable cell of its own is left
        // out by ReadOwnFields.
        items.Add(value.IsNull() ? Json(-1) : std::move(value));  // "None"
      }
      return items;
    }
    default:
      throw std::logic_error(fmt::format("No table has cells of the type {}", type.name));
  }
}

}  // namespace

// Needs a record, so it may only follow a Write or a successful Read. Setting both texts alike
// spares the next read the parsing.
void RuleState::Keep() {
  knownText = state = WriteJson(*record.GetType(), record.Data(), Dialect::Engine);
}

void* RuleState::read(const Type& type) {
  if (knownType == &type && state == knownText) return record.Data();
  // Remembered before parsing, so that a faulty text is tried and logged once and not in every
  // frame.
  knownType = &type;
  knownText = state;
  record = {};
  try {
    const Json json = Json::Parse(state, "a rule's state");
    json.At(type.Fields().front().name);  // "{}", or the record of another kind: it would lack its target
    // Filled apart, so that a failure halfway leaves `record` empty.
    AnyValue fresh(type);
    ReadJsonOver(json, type, fresh.Data(), Dialect::Engine);
    record = std::move(fresh);
  } catch (const JsonError& fault) {
    Log::Warning("{}", fault.what());
  }
  return record.Data();
}

std::string HashOfOwnFields(const Type& config, const Type& base, const void* value) {
  std::string hash;
  for (const Field& field : ownFields(config, base))
    hash += "_" + hashOf(*field.type, static_cast<const char*>(value) + field.offset);
  return hash;
}

void ReadOwnFields(const Type& config, const Type& base, void* value, std::span<const char* const> columns,
                   const SheetSettings::SheetReader& sheet, int row) {
  const auto fields = ownFields(config, base);
  // Columns and fields are matched by position alone, so a field added without its column has to
  // stop here.
  if (fields.size() != columns.size()) throw std::logic_error(fmt::format("{} needs a column a field", config.name));
  Json record = Json::MakeObject();
  for (std::size_t i = 0; i < fields.size(); ++i) {
    Json cell = readCell(*fields[i].type, sheet.Read<std::string>(columns[i], row));
    if (!cell.IsNull()) record.Set(fields[i].name, std::move(cell));
  }
  ReadJson(record, config, value, Dialect::Engine);
}

}  // namespace Game
