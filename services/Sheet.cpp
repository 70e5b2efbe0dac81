/*
 * Turns a table of cell texts with merged cells into typed values. Create copies the text of a
 * merge into each of its cells, and SheetHeader relies on that to build a path for each column
 * from the header rows. SheetReader joins the two: a path picks the column, the values start below
 * the header, and the parsers turn a cell into a value or none. Headers and readers only point at
 * the sheet, so it must outlive them.
 */
#include "services/Sheet.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <set>
#include <stdexcept>

namespace Vesko::SheetSettings {

namespace {

std::string_view trimmed(std::string_view text) {
  constexpr auto kBlanks = " \t\r\n";
  const auto from = text.find_first_not_of(kBlanks);
  return from == text.npos ? "" : text.substr(from, text.find_last_not_of(kBlanks) + 1 - from);
}

// The part must not be empty, or the loop would never move on.
std::string without(std::string_view text, std::string_view part) {
  std::string rest;
  for (std::size_t at = 0; at < text.size();)
    if (text.substr(at).starts_with(part))
      at += part.size();
    else
      rest += text[at++];
  return rest;
}

template <class Number>
std::optional<Number> parse(std::string_view text) {
  text = trimmed(text);
  // from_chars takes no leading plus. "+8" becomes 8, while "+-8" keeps its plus and is refused.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  Number value{};
  const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), value);
  // Text left over is a fault, so "1.5" is no integer; a number beyond the range of Number is one
  // too.
  return fault == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

std::string withoutPercent(std::string_view text) {
  return text.ends_with('%') ? without(text, "%") : std::string(text);
}

}  // namespace

Sheet Sheet::Create(std::vector<std::vector<std::string>> table, const std::vector<SheetRange>& merges) {
  Sheet sheet;
  sheet.table = std::move(table);
  for (const auto& [start, end] : merges) {
    const std::string text = sheet.At(start.rowIdx, start.columnIdx);
    for (int row = start.rowIdx; row <= end.rowIdx; ++row)
      for (int column = start.columnIdx; column <= end.columnIdx; ++column) {
        // The start cell gets no origin, which is how RowIndicesSkipMerged tells the first row of
        // a merge from the rest.
        if (SheetIdx{row, column} == start) continue;
        // Throws std::out_of_range when a merge reaches beyond the table.
        sheet.table.at(std::size_t(row)).at(std::size_t(column)) = text;
        sheet.origins[{row, column}] = start;
      }
  }
  return sheet;
}

SheetIdx Sheet::Origin(int row, int column) const {
  const auto found = origins.find({row, column});
  return found == origins.end() ? SheetIdx() : found->second;
}

SheetHeader::SheetHeader(const Sheet& sheet, SheetRange range)
    : sheet(&sheet), valueStartRowIdxInclusive(range.endInclusive.rowIdx + 1) {
  for (int column = range.startInclusive.columnIdx; column <= range.endInclusive.columnIdx; ++column) {
    std::string path = sheet.At(range.startInclusive.rowIdx, column);
    // A cell that equals the one above adds nothing: four times "Level" gives "Level", while
    // "Group", "Gifts", "1", "Type" gives "Group/Gifts/1/Type".
    for (int row = range.startInclusive.rowIdx + 1; row <= range.endInclusive.rowIdx; ++row)
      if (const std::string& text = sheet.At(row, column); text != sheet.At(row - 1, column)) path += "/" + text;
    // The first column with a path enters its index with a count of 0, then each such column adds
    // 1. SubHeader takes that many columns from the first, so columns of one path need to be
    // adjacent.
    ++columns.try_emplace(path, column, 0).first->second.second;
    headers.push_back(std::move(path));
  }
}

SheetHeader SheetHeader::SimpleHeader(const Sheet& sheet, int headerRowCount) {
  return {sheet, {{0, 0}, {headerRowCount - 1, sheet.ColumnCount() - 1}}};
}

SheetHeader SheetHeader::SubHeader(std::string_view subDataHeader, int rowIdx, int subHeaderRowCount) const {
  const auto [first, count] = columnsOf(subDataHeader);
  return {*sheet, {{rowIdx, first}, {rowIdx + subHeaderRowCount - 1, first + count - 1}}};
}

std::pair<int, int> SheetHeader::columnsOf(std::string_view header) const {
  const auto found = columns.find(header);
  if (found == columns.end()) throw std::out_of_range("The sheet has no column '" + std::string(header) + "'");
  return found->second;
}

int SheetHeader::ChildCount(std::string_view header) const {
  std::set<std::string> children;
  for (const std::string& path : headers) {
    if (!path.starts_with(header)) continue;
    // Only the next level counts: for "Group", the path "Group/Gifts/1/Type" leaves "Gifts/1/Type"
    // and enters "Gifts". The set drops repeats.
    const std::string below = without(path, std::string(header) + "/");
    children.insert(below.substr(0, below.find('/')));
  }
  return static_cast<int>(children.size());
}

std::vector<std::string> SplitItems(std::string_view text) {
  std::vector<std::string> items;
  // The <= yields an empty item after a trailing comma: "a," gives "a" and "". An empty text gives
  // no items at all.
  for (std::size_t from = 0; !text.empty() && from <= text.size();) {
    const std::size_t to = std::min(text.find(',', from), text.size());
    items.emplace_back(trimmed(text.substr(from, to - from)));
    from = to + 1;
  }
  return items;
}

std::optional<bool> ParseBool(std::string_view text) {
  std::string word(trimmed(text));
  // tolower is undefined for negative values, hence the unsigned char.
  std::ranges::transform(word, word.begin(), [](unsigned char c) { return std::tolower(c); });
  if (word == "true") return true;
  return word == "false" ? std::optional(false) : std::nullopt;
}

std::optional<std::int64_t> ParseInteger(std::string_view text) {
  return parse<std::int64_t>(withoutPercent(text));
}

std::optional<double> ParseNumber(std::string_view text) {
  return parse<double>(without(withoutPercent(text), ","));
}

// A number is taken as it is, without a look at the names. Otherwise the names are combined by
// their bits: "Red, Blue" with the values 1 and 2 gives 3, and one unknown name makes the whole
// text invalid.
std::optional<std::int64_t> ParseEnum(std::string_view text, const Type& enumType) {
  if (const auto number = parse<std::int64_t>(text)) return number;
  std::int64_t combined = 0;
  for (const std::string& name : SplitItems(text)) {
    const EnumName* known = FindEnumName(enumType, name);
    if (!known) return std::nullopt;
    combined |= known->value;
  }
  return combined;
}

std::vector<int> SheetReader::RowIndices() const {
  std::vector<int> rows;
  for (int row = header.ValueStartRow(); row < sheet->RowCount(); ++row) rows.push_back(row);
  return rows;
}

std::vector<int> SheetReader::RowIndicesSkipMerged(std::string_view column) const {
  std::vector<int> rows = RowIndices();
  // The column is looked up once, before any row, so an unknown path throws even when there are no
  // rows.
  std::erase_if(rows, [&, index = header.ColumnIdx(column)](int row) { return !sheet->Origin(row, index).IsNull(); });
  return rows;
}

}  // namespace Vesko::SheetSettings
