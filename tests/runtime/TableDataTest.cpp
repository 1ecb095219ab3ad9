/*
 * Parses CSV text from memory and checks three things: that cells keep their bytes, that a bad
 * file raises a ScriptError with its name and line, and which cells pass as numbers or ids.
 */
#include "runtime/TableData.h"

#include <gmock/gmock.h>

#include "engine/base/Guard.h"

namespace plorx {
namespace {

TEST(TableData, CellsAreTakenAsTheyStand) {
  // The byte order mark must not become part of "id", the blank line gives no row, and the short
  // row 2 gets an empty note.
  const auto table = TableData::parse(
      "\xEF\xBB\xBFid,text,note\r\n"
      "1,\"a, \"\"b\"\"\r\nc\",x\"y\r\n"
      "\r\n"
      "2,\"\"\n"
      "3, 名字 ,\"\"\"\"",
      "t.csv");
  EXPECT_THAT(table->columns(), testing::ElementsAre("id", "text", "note"));
  ASSERT_EQ(table->rows(), 3);
  EXPECT_EQ(table->cell(0, 1), "a, \"b\"\r\nc");
  EXPECT_EQ(table->cell(0, 2), "x\"y");
  EXPECT_EQ(table->cell(1, 1), "");
  EXPECT_EQ(table->cell(1, 2), "");
  EXPECT_EQ(table->cell(2, 1), " 名字 ");
  EXPECT_EQ(table->cell(2, 2), "\"");
  EXPECT_EQ(table->line(2), 6);
}

TEST(TableData, ABadFileIsRefusedWithItsLine) {
  const std::pair<const char*, const char*> cases[] = {
      {"", "t.csv:1: no column names"},
      {"a,b\n1,2\n\"x\n\"\"y\",2,3\n", "t.csv:3: 3 cells under 2 column names"},
      {"a,b\n1,2\n3,\"4\n5,6\n", "t.csv:3: a quote is not closed"},
      {"a,b\n\"1\"2,3\n", "t.csv:2: text behind a closing quote"},
      {"a,b\n1,\xB2\xE2\n", "t.csv:2: not UTF-8"},
      {"a\n\xED\xA0\x80\n", "t.csv:2: not UTF-8"},
      {"a\n12345678\n\xE5\x90", "t.csv:3: not UTF-8"},
  };
  for (const auto& [text, message] : cases) {
    EXPECT_THAT([&] { TableData::parse(text, "t.csv"); },
                testing::ThrowsMessage<ScriptError>(message));
  }
}

TEST(TableData, NumbersOfCells) {
  // An empty cell counts as 0, but an absent one has no number.
  const std::pair<Cell, std::optional<double>> cases[] = {
      {"", 0},      {"100", 100},  {"-1", -1},  {" 42 ", 42},       {"7.5", 7.5},
      {"0x10", 16}, {"1e3", 1000}, {"7a", {}},  {"-", {}},          {"a", {}},
      {"--1", {}},  {"1,5", {}},   {"nan", {}}, {std::nullopt, {}},
  };
  for (const auto& [cell, number] : cases)
    EXPECT_EQ(cellNumber(cell), number) << cell.value_or("none");
  // An id must be whole and fit an integer, so 7.5 and 1e300 are numbers but not ids.
  EXPECT_EQ(cellId("7.5"), std::nullopt);
  EXPECT_EQ(cellId("1e300"), std::nullopt);
}

}  // namespace
}  // namespace plorx
