/*
 * Reads, edits, compares and writes a JSON value held as a variant. The typed readers go through
 * Get, which reports a wrong kind by way of Fail, with the place in the source if one is known.
 * Whole numbers are stored signed; isHuge marks those whose bits must be read as unsigned, so
 * number code has to look at it before the stored value.
 */
#include "engine/Json.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/JsonText.h"

namespace Vesko {

namespace {

void writeTree(JsonWriter& to, const Json& json) {
  switch (json.GetKind()) {
    case Json::Kind::Null:
      return to.Null();
    case Json::Kind::Bool:
      return to.Bool(json.AsBool());
    case Json::Kind::Integer:
      // Values that are not negative go out as unsigned, so that huge ones are written in full.
      return json.AsNumber() < 0 ? to.Number(json.AsInteger()) : to.Number(json.AsUnsigned());
    case Json::Kind::Number:
      return to.Number(json.AsNumber());
    case Json::Kind::Text:
      return to.Text(json.AsText());
    case Json::Kind::List:
      to.Open('[');
      for (const Json& item : json.Items()) {
        to.Item();
        writeTree(to, item);
      }
      return to.Close(']');
    case Json::Kind::Object:
      to.Open('{');
      for (const auto& [name, value] : json.Members()) {
        to.Name(name);
        writeTree(to, value);
      }
      return to.Close('}');
  }
}

}  // namespace

std::string Json::Write(bool indented) const {
  std::string out;
  JsonWriter writer(out, indented);
  writeTree(writer, *this);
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

template <class T>
const T& Json::Get(std::string_view needed) const {
  if (const T* found = std::get_if<T>(&value)) return *found;
  // Indexed by the variant's index, so the order must follow its alternatives.
  constexpr std::string_view kinds[] = {"null",   "true or false", "a whole number", "a fraction",
                                        "a text", "a list",        "an object"};
  Fail(fmt::format("{} is needed here, not {}", needed, kinds[value.index()]));
}

bool Json::AsBool() const {
  return Get<bool>("true or false");
}

std::int64_t Json::AsInteger() const {
  if (isHuge) Fail(kDoesNotFit);
  // 3.0 and 1e3 are whole numbers too.
  if (const double* number = std::get_if<double>(&value); number && *number == std::floor(*number)) {
    // The bound is tested before the cast, which is undefined for a double out of range. An
    // infinity equals its own floor and is caught here too; 2.5 does not and fails in Get below.
    if (std::abs(*number) >= 0x1p63) Fail(kDoesNotFit);
    return static_cast<std::int64_t>(*number);
  }
  return Get<std::int64_t>("a whole number");
}

std::uint64_t Json::AsUnsigned() const {
  // The cast restores the unsigned value: stored bits of -1 read as 18446744073709551615.
  if (isHuge) return static_cast<std::uint64_t>(std::get<std::int64_t>(value));
  const std::int64_t whole = AsInteger();
  if (whole < 0) Fail(kDoesNotFit);
  return static_cast<std::uint64_t>(whole);
}

int Json::AsInt() const {
  const std::int64_t whole = AsInteger();
  // A value that does not survive the way to int and back is too large: 3000000000 would come back
  // as -1294967296.
  if (whole != static_cast<int>(whole)) Fail(kDoesNotFit);
  return static_cast<int>(whole);
}

double Json::AsNumber() const {
  if (isHuge) return static_cast<double>(AsUnsigned());
  if (const auto* whole = std::get_if<std::int64_t>(&value)) return static_cast<double>(*whole);
  return Get<double>("a number");
}

float Json::AsFloat() const {
  const auto number = static_cast<float>(AsNumber());
  // A double such as 1e39 is beyond float and becomes infinite.
  if (std::isinf(number)) Fail(kDoesNotFit);
  return number;
}

const std::string& Json::AsText() const {
  return Get<std::string>("a text");
}

const std::vector<Json>& Json::Items() const {
  return Get<std::vector<Json>>("a list");
}

const std::vector<Json::Member>& Json::Members() const {
  return Get<std::vector<Member>>("an object");
}

const Json* Json::Find(std::string_view name) const {
  const auto* members = std::get_if<std::vector<Member>>(&value);
  if (!members) return nullptr;
  // Searches from the back, so the last of several equal names counts: {"a":1,"a":2} gives 2.
  const auto found =
      std::find_if(members->rbegin(), members->rend(), [&](const auto& one) { return one.first == name; });
  return found == members->rend() ? nullptr : &found->second;
}

const Json& Json::At(std::string_view name) const {
  if (const Json* found = Find(name)) return *found;
  Members();  // of another kind? Then that is the error.
  Fail(fmt::format("\"{}\" is missing here", name));
}

// Null turns into an object first; any other kind fails in Members. A known name keeps its
// position and gets the new value, a new one goes to the end. The returned reference lasts only
// until the member list grows or shrinks.
Json& Json::Set(std::string_view name, Json added) {
  if (IsNull()) value = std::vector<Member>();
  std::vector<Member>& members = Members();
  if (const Json* found = Find(name)) return const_cast<Json&>(*found) = std::move(added);
  return members.emplace_back(std::string(name), std::move(added)).second;
}

Json& Json::Add(Json added) {
  if (IsNull()) value = std::vector<Json>();
  return Items().emplace_back(std::move(added));
}

bool Json::Remove(std::string_view name) {
  // Erases all members of that name; otherwise an earlier duplicate would show up in Find.
  return IsObject() && std::erase_if(Members(), [&](const Member& member) { return member.first == name; }) > 0;
}

void Json::ForEachText(const std::function<void(Json&)>& visit) {
  // Returns right after the visit, so whatever the visitor puts in place of the text is not walked
  // itself. Member names are not visited.
  if (IsText()) return visit(*this);
  if (IsList())
    for (Json& item : Items()) item.ForEachText(visit);
  if (IsObject())
    for (auto& [name, member] : Members()) member.ForEachText(visit);
}

bool Json::operator==(const Json& other) const {
  // Numbers of different kinds are compared as doubles, so 3 equals 3.0. Below, isHuge keeps a
  // huge number apart from the negative one with the same bits.
  if (IsNumber() && other.IsNumber() && GetKind() != other.GetKind()) return AsNumber() == other.AsNumber();
  return value == other.value && isHuge == other.isHuge;
}

}  // namespace Vesko
