/*
 * Reads one small table, with merged headers and merged rows, in the ways that SheetReader offers.
 * The cells mix good values with empty, unknown and out-of-range ones, so that the tests show both
 * the parsed value and the fallback. Rows 0 to 3 are the header and rows 4 to 6 hold the values.
 */
#include "services/Sheet.h"

#include <gtest/gtest.h>

namespace Vesko::SheetSettings {
namespace {

// The values are 0, 1 and 2, so the cell "2" reads as Blue. "Green" and "Purple" are left out on
// purpose and end as the fallback.
enum class Tint { None, Red, Blue };
VES_ENUM(Tint, None, Red, Blue)

// As a designer sees it:
//   | Level | Group                                       |
//   |       | Gifts                         | PackageType |
//   |       | 1             | 2             |             |
//   |       | Type | Amount | Type | Amount |             |
const std::vector<std::vector<std::string>> kTable{{"Level", "Group", "", "", "", "", ""},
                                                   {"", "Gifts", "", "", "", "PackageType", ""},
                                                   {"", "1", "", "2", "", "", ""},
                                                   {"", "Type", "Amount", "Type", "Amount", "", ""},
                                                   {"3", "Red", "10", "Blue", "", "Red, Blue", "x"},
                                                   {"", "Blue", "50%", "Green", "1.5", "Red,,Purple", ""},
                                                   {"4", "2", "-7", " Red ", "+8", "", ""}};
// {1, 5} to {3, 6} gives two columns the same path, and {4, 0} to {5, 0} repeats level 3 in row 5.
// The last range ends above its start, so it covers no cell and changes nothing.
const std::vector<SheetRange> kMerges{{{0, 0}, {3, 0}}, {{0, 1}, {0, 6}}, {{1, 1}, {1, 4}}, {{2, 1}, {2, 2}},
                                      {{2, 3}, {2, 4}}, {{1, 5}, {3, 6}}, {{4, 0}, {5, 0}}, {{6, 3}, {5, 3}}};

// The sheet must be declared before the reader, which is built from it and keeps pointing at it.
struct Gifts : testing::Test {
  const Sheet sheet = Sheet::Create(kTable, kMerges);
  const SheetReader reader{sheet, SheetHeader::SimpleHeader(sheet, 4)};
};

TEST_F(Gifts, ColumnsAreNamedByTheirHeaders) {
  const SheetHeader& header = reader.Header();
  EXPECT_EQ(header.ColumnIdx("Level"), 0);
  EXPECT_EQ(header.ColumnIdx("Group/Gifts/2/Amount"), 4);
  EXPECT_EQ(header.ColumnIdx("Group/PackageType"), 5);
  EXPECT_EQ(header.ColumnLenght("Group/PackageType"), 2);
  EXPECT_EQ(header.ChildCount("Group/Gifts"), 2);
  EXPECT_EQ(header.ChildCount("Group"), 2);
  EXPECT_THROW(header.ColumnIdx("Group/Gifts/3/Type"), std::out_of_range);
}

TEST_F(Gifts, CellsBecomeValuesOrTheFallback) {
  EXPECT_EQ(reader.ReadColumn<int>("Level"), (std::vector{3, 3, 4}));
  EXPECT_EQ(reader.ReadColumn<int>("Group/Gifts/1/Amount", -1), (std::vector{10, 50, -7}));
  // The empty cell and "1.5" both fall back to -1, as neither is an integer; "+8" is 8. Read as
  // float, the same column keeps 1.5.
  EXPECT_EQ(reader.ReadColumn<int>("Group/Gifts/2/Amount", -1), (std::vector{-1, -1, 8}));
  EXPECT_EQ(reader.ReadColumn<float>("Group/Gifts/2/Amount", -1), (std::vector{-1.0f, 1.5f, 8.0f}));
  EXPECT_EQ(reader.ReadColumn<Tint>("Group/Gifts/1/Type"), (std::vector{Tint::Red, Tint::Blue, Tint::Blue}));
  EXPECT_EQ(reader.ReadColumn<Tint>("Group/Gifts/2/Type"), (std::vector{Tint::Blue, Tint::None, Tint::Red}));
  EXPECT_EQ(reader.ReadArray<Tint>("Group/PackageType", 4), (std::vector{Tint::Red, Tint::Blue}));
  // The empty item and the unknown "Purple" each become None instead of vanishing, so the items
  // keep their positions.
  EXPECT_EQ(reader.ReadArray<Tint>("Group/PackageType", 5), (std::vector{Tint::Red, Tint::None, Tint::None}));
  EXPECT_TRUE(reader.ReadArray<Tint>("Group/PackageType", 6).empty());
  // The table ends at row 6.
  EXPECT_THROW(reader.Read<int>("Level", 7), std::out_of_range);
  EXPECT_TRUE(SheetReader::Parse("TRUE", false));
  EXPECT_EQ(SheetReader::Parse("-1,234.5e1", 0.0), -12345.0);
  // The number fits 64 bits but not an int, so the fallback is returned instead of a cut-off
  // value.
  EXPECT_EQ(SheetReader::Parse("99999999999", 7), 7);
}

TEST_F(Gifts, MergedRowsAreOneEntry) {
  EXPECT_EQ(reader.RowIndices(), (std::vector{4, 5, 6}));
  // Row 5 has its level from row 4 and is left out.
  EXPECT_EQ(reader.RowIndicesSkipMerged("Level"), (std::vector{4, 6}));
  EXPECT_EQ(sheet.Origin(5, 0), (SheetIdx{4, 0}));
}

TEST_F(Gifts, ATableMayLieWithinOne) {
  // Row 4 serves as the header here, naming columns 5 and 6 "Red, Blue" and "x", so the inner
  // values start at row 5.
  const SheetReader inner = reader.SubReader("Group/PackageType", 4, 1);
  EXPECT_EQ(inner.Header().ColumnIdx("x"), 6);
  EXPECT_EQ(inner.RowIndices(), (std::vector{5, 6}));
}

TEST(Sheet, AMergeBeyondTheTableIsAFault) {
  // Here the start cell itself is missing; in the next case the start exists and the fault comes
  // when the text is copied to row 1.
  EXPECT_THROW(Sheet::Create({{"a"}}, {{{0, 1}, {0, 1}}}), std::out_of_range);
  EXPECT_THROW(Sheet::Create({{"a"}}, {{{0, 0}, {1, 0}}}), std::out_of_range);
}

}  // namespace
}  // namespace Vesko::SheetSettings
