/*
 * Checks reading a parsed sheet by row, by id and by text, and writing to a store that makes its
 * own rows. The two differ: a sheet throws on a write and answers a repeated id with its last row,
 * while a store accepts writes and answers with the first row that got the id. Rows taken from a
 * table stay usable without it.
 */
#include "tables/QKCSVFile.h"

#include <gtest/gtest.h>

#include "engine/base/Guard.h"

namespace plorx {
namespace {

// Rows 0 to 2 share id 1; the last two have no id.
const std::string kSheet = "id,kind,name\n1,5,a\n1,6,b\n1,05,c\n5,7,d\n,8,e\n,9,f\n";

TEST(QKCSVFile, ASheetIsReadByRowIdAndText) {
  const QKCSVFile table(TableData::parse(kSheet, "t"));
  EXPECT_EQ(table.getRows(), 6);
  EXPECT_EQ(table.getData(5, 2), "f");
  EXPECT_EQ(table.getData(-1, 0), std::nullopt);
  EXPECT_EQ(table.getData(6, 0), std::nullopt);
  EXPECT_EQ(table.getData(0, 3), std::nullopt);

  EXPECT_EQ(table.getInformationByFirstColumn(1, 2), "c");  // the last of its rows
  // Of the two rows without an id the first one answers, unlike the repeated id 1 above.
  EXPECT_EQ(table.getInformationByFirstColumn(0, 2), "e");  // an empty id reads as 0
  EXPECT_EQ(table.getInformationByFirstColumn(2, 2), std::nullopt);
  EXPECT_EQ(table.getInformationByFirstColumn(5, 2, 1), "a");  // by another column: the first

  EXPECT_EQ(table.findColsData(0, 1), 0);
  // A number is cut to 7 and found in row 3, whereas a text has to match exactly: "05" passes over
  // the "5" of row 0.
  EXPECT_EQ(table.findColsData(1, 7.9), 3);
  EXPECT_EQ(table.findColsData(1, "05"), 2);
  EXPECT_EQ(table.findColsData(0, "05"), -1);
  EXPECT_EQ(table.findColsData(9, "1"), -1);

  EXPECT_FALSE(table.getRowDataByKey(0));
  EXPECT_EQ(table.getRowDataByKey(0).cell(0), std::nullopt);
}

TEST(QKCSVFile, ARowOutlivesItsTable) {
  Row row, changed;
  {
    const QKCSVFile table(TableData::parse(kSheet, "t"));
    row = table.getRowDataByKey(5);
    EXPECT_TRUE(row.sameRow(*table.getRowData(3)));
    changed = row.with(1, "4");
  }
  EXPECT_EQ(row.number(1), 7);
  EXPECT_EQ(changed.number(1), 4);
  EXPECT_EQ(changed.cell(2), "d");
  EXPECT_FALSE(changed.sameRow(row));
}

TEST(QKCSVFile, RewardsLeaveEmptySlotsOut) {
  const QKCSVFile table(TableData::parse("id,i1,n1,i2,n2,i3,n3\n1,17,100,0,5,18\n", "t"));
  // Three pairs from column 1 on: 17 with 100 stays, item 0 is dropped in spite of its count 5,
  // and 18 stays with 0 for the count that the row lacks.
  const std::vector<ItemCount> items = table.getRowDataByKey(1).items(1, 3);
  EXPECT_EQ(items, (std::vector<ItemCount>{{17, 100}, {18, 0}}));
}

TEST(QKCSVFile, AStoreOfItsOwnRowsIsWritten) {
  QKCSVFile store(24);
  EXPECT_EQ(store.addRow(), 0);
  // Three rows are added, 1 to 3, and the index of the first comes back.
  EXPECT_EQ(store.addRow(3), 1);
  EXPECT_EQ(store.getRowData(3)->size(), 24);
  EXPECT_EQ(store.getData(3, 23), "");

  EXPECT_TRUE(store.setData(1, 0, 7));
  EXPECT_TRUE(store.setData(2, 0, "7"));
  EXPECT_TRUE(store.setData(1, 1, 3.7));
  EXPECT_TRUE(store.setData(2, 1, {}));
  EXPECT_FALSE(store.setData(4, 0, 1));
  EXPECT_FALSE(store.setData(0, 24, 1));
  EXPECT_EQ(store.getInformationByFirstColumn(7, 1),
            "3");  // the first row written with an id keeps it
  EXPECT_EQ(store.getInformationByFirstColumn(0, 0), "");

  store.clear();
  EXPECT_EQ(store.getRows(), 0);
  EXPECT_EQ(store.getCols(), 24);
  EXPECT_FALSE(store.getRowDataByKey(7));
  EXPECT_EQ(store.addRow(), 0);
}

TEST(QKCSVFile, ASheetIsNeverWritten) {
  QKCSVFile table(TableData::parse(kSheet, "t"));
  EXPECT_THROW(table.setData(0, 0, 1), ScriptError);
  EXPECT_THROW(table.addRow(), ScriptError);
}

}  // namespace
}  // namespace plorx
