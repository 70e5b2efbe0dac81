#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Fields.h"

// Tables that designers keep as spreadsheets, and how tools read them into settings. The game itself reads the
// settings, and no tool of this game fills them from a spreadsheet yet.
namespace Vesko::SheetSettings {

struct SheetIdx {
  int rowIdx = -1, columnIdx = -1;
  bool IsNull() const { return *this == SheetIdx(); }
  bool operator==(const SheetIdx&) const = default;
};

struct SheetRange {
  SheetIdx startInclusive, endInclusive;
};

// The texts of all cells. What several cells were merged into stands in each of them.
class Sheet {
 public:
  static Sheet Create(std::vector<std::vector<std::string>> table, const std::vector<SheetRange>& merges);

  int RowCount() const { return static_cast<int>(table.size()); }
  int ColumnCount() const { return table.empty() ? 0 : static_cast<int>(table.front().size()); }
  const std::string& At(int row, int column) const { return table.at(size_t(row)).at(size_t(column)); }
  SheetIdx Origin(int row, int column) const;  // the cell that a merged one has its text from; null for its own

 private:
  std::vector<std::vector<std::string>> table;
  std::map<std::pair<int, int>, SheetIdx> origins;
};

// Names the columns by a block of header rows: below a cell "Gifts" that spans "1" and "2", the columns are "Gifts/1"
// and "Gifts/2". A cell merged downwards counts once. Columns with the same path belong together.
class SheetHeader {
 public:
  SheetHeader(const Sheet&, SheetRange headerRange);
  static SheetHeader SimpleHeader(const Sheet&, int headerRowCount);  // its first rows
  // Of a table within the columns of a path.
  SheetHeader SubHeader(std::string_view subDataHeader, int rowIdx, int subHeaderRowCount) const;

  // These throw std::out_of_range for a path that is not there.
  int ColumnIdx(std::string_view header) const { return columnsOf(header).first; }
  int ColumnLenght(std::string_view header) const { return columnsOf(header).second; }
  int ChildCount(std::string_view header) const;  // "Gifts" with "Gifts/1/Type" and "Gifts/2/Type" has two
  int ValueStartRow() const { return valueStartRowIdxInclusive; }

 private:
  std::pair<int, int> columnsOf(std::string_view header) const;  // the first, and how many

  const Sheet* sheet;
  std::vector<std::string> headers;
  std::map<std::string, std::pair<int, int>, std::less<>> columns;
  int valueStartRowIdxInclusive;
};

std::vector<std::string> SplitItems(std::string_view);  // at commas, without the blanks around them

// None when the text does not stand for such a value. "50%" is the number 50.
std::optional<bool> ParseBool(std::string_view);
std::optional<std::int64_t> ParseInteger(std::string_view);
std::optional<double> ParseNumber(std::string_view);                            // "1,000.5" whatever the language
std::optional<std::int64_t> ParseEnum(std::string_view, const Type& enumType);  // a name, a number, or "Red, Blue"

class SheetReader {
 public:
  SheetReader(const Sheet& sheet, SheetHeader header) : sheet(&sheet), header(std::move(header)) {}
  SheetReader SubReader(std::string_view subDataHeader, int rowIdx, int subHeaderRowCount) const {
    return {*sheet, header.SubHeader(subDataHeader, rowIdx, subHeaderRowCount)};
  }
  const SheetHeader& Header() const { return header; }

  // Rows are counted from the top of the sheet.
  template <class T>
  T Read(std::string_view column, int rowIdx, T emptyOrInvalid = {}) const {
    return Parse(sheet->At(rowIdx, header.ColumnIdx(column)), std::move(emptyOrInvalid));
  }
  template <class T>
  std::vector<T> ReadArray(std::string_view column, int rowIdx, T emptyOrInvalid = {}) const {  // "Red, Blue"
    std::vector<T> values;
    for (const std::string& item : SplitItems(sheet->At(rowIdx, header.ColumnIdx(column))))
      values.push_back(Parse(item, emptyOrInvalid));
    return values;
  }
  template <class T>
  std::vector<T> ReadColumn(std::string_view column, T emptyOrInvalid = {}) const {
    std::vector<T> values;
    for (const int row : RowIndices()) values.push_back(Read(column, row, emptyOrInvalid));
    return values;
  }
  template <class T>
  static T Parse(std::string_view text, T emptyOrInvalid) {
    if (text.empty()) return emptyOrInvalid;
    if constexpr (std::is_same_v<T, std::string>) {
      return std::string(text);
    } else if constexpr (std::is_same_v<T, bool>) {
      return ParseBool(text).value_or(emptyOrInvalid);
    } else if constexpr (std::is_floating_point_v<T>) {
      return static_cast<T>(ParseNumber(text).value_or(emptyOrInvalid));
    } else if constexpr (std::is_enum_v<T>) {
      const auto value = ParseEnum(text, TypeOf<T>());
      return value ? static_cast<T>(*value) : emptyOrInvalid;
    } else {
      const auto value = ParseInteger(text);
      return value && std::in_range<T>(*value) ? static_cast<T>(*value) : emptyOrInvalid;
    }
  }

  std::vector<int> RowIndices() const;                                   // of the values
  std::vector<int> RowIndicesSkipMerged(std::string_view column) const;  // the first of what is merged in this column

 private:
  const Sheet* sheet;
  SheetHeader header;
};

}  // namespace Vesko::SheetSettings
