/*
 * Searches a value for times, guided by the names and types of its fields, and puts defaults where
 * one is out of range. DropUnbelievableTimes starts `drop` at the root. That goes down through
 * containers and fields and gathers the dotted path of what it replaced, while isBelievable judges
 * one field at a time.
 */
#include "services/OutsideTimes.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace Vesko {

const DateTime kEarliestTime = DateTime::FromDate(2020, 1, 1), kLatestTime = DateTime::FromDate(2100, 1, 1);

namespace {

struct Unit {
  std::string_view name;
  std::int64_t ticks;
};
// Without their first letter, so that both "Minutes" and "minutes" match as endings.
constexpr std::array kUnits{Unit{"econds", TimeSpan::kSecond}, Unit{"inutes", TimeSpan::kMinute},
                            Unit{"ours", TimeSpan::kHour}, Unit{"ays", TimeSpan::kDay}};

template <class T>
T read(const void* at) {
  return *static_cast<const T*>(at);
}

double numberAt(const Type& type, const void* at) {
  if (type.kind == TypeKind::Float) return type.size == 4 ? read<float>(at) : read<double>(at);
  return type.size == 4 ? read<std::int32_t>(at) : static_cast<double>(read<std::int64_t>(at));
}

bool isTicks(const Field& field) {
  const std::string_view name = field.name;
  const bool isLeftOfTimer = name.find("Timer") != name.npos;  // what it has left may lie a little below 0
  return field.type->kind == TypeKind::Integer && field.type->size == 8 && name.find("Tick") != name.npos &&
         !isLeftOfTimer;
}

bool isBelievable(const Field& field, const void* at) {
  const std::string_view name = field.name;
  if (isTicks(field)) {
    const auto ticks = read<std::int64_t>(at);
    if (ticks == 0 || ticks == -1) return true;
    return name.find("uration") != name.npos ? IsBelievable(TimeSpan{ticks}) : IsBelievable(DateTime{ticks});
  }
  const Type& type = *field.type;
  if ((type.kind != TypeKind::Integer && type.kind != TypeKind::Float) || type.size < 4) return true;
  const auto unit = std::ranges::find_if(kUnits, [&](const Unit& one) { return name.ends_with(one.name); });
  if (unit == kUnits.end()) return true;
  const double number = numberAt(type, at);
  // The whole span in the field's own unit: 80 years are 29220 days, so a field in days may hold 0
  // to 29220, or -1. NaN passes neither test.
  const double most = static_cast<double>((kLatestTime - kEarliestTime).ticks) / static_cast<double>(unit->ticks);
  return number == -1 || (number >= 0 && number <= most);
}

void drop(const Type& type, void* value, const std::string& place, std::vector<std::string>& dropped) {
  if (type.container && type.element)
    type.container->ForEach(value, [&](const void*, void* one) {
      if (one) drop(*type.element, one, place, dropped);
    });
  const auto fields = type.Fields();
  for (const Field& field : fields) {
    std::byte* at = static_cast<std::byte*>(value) + field.offset;
    const std::string name = place.empty() ? field.name : place + "." + field.name;
    if (!isBelievable(field, at)) {
      // The default is taken from a new record of the enclosing type, so the initial value that
      // this record gives its field counts.
      const AnyValue fresh(type);
      dropped.push_back(name);
      // In a record of nothing but ticks the values belong together, so one bad value resets them
      // all and ends the search here.
      if (std::ranges::all_of(fields, isTicks)) return type.copy(value, fresh.Data());
      field.type->copy(at, static_cast<const std::byte*>(fresh.Data()) + field.offset);
    }
    drop(*field.type, at, name, dropped);
  }
}

}  // namespace

std::vector<std::string> DropUnbelievableTimes(const Type& type, void* value) {
  std::vector<std::string> dropped;
  drop(type, value, "", dropped);
  return dropped;
}

}  // namespace Vesko
