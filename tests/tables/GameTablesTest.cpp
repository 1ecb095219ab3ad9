/*
 * Feeds a TableCache from a map in memory and counts how often it reads, so that the tests can
 * tell a kept sheet from one read anew. GameTables objects are made on top of that cache, often a
 * new one for a single question, because what has to last between them lies in the cache. The
 * tests change the map, call reset() or leave it out, and look at which rows come back.
 */
#include "tables/GameTables.h"

#include <gtest/gtest.h>

#include "engine/base/Guard.h"
#include "tables/TableCache.h"

namespace plorx {
namespace {

struct GameTablesTest : testing::Test {
  std::map<std::string, std::string> files;
  int reads = 0;
  // The reader goes through this to files and reads, which are therefore declared before the
  // cache.
  TableCache cache{[this](const std::string& path) -> std::optional<std::string> {
    ++reads;
    if (!files.contains(path)) return {};
    return files[path];
  }};
};

TEST_F(GameTablesTest, TwoGettersOfOneSheetShareItsRows) {
  files["res/tables/jineng_status_conf.csv"] = "id\n1\n";
  files["res/tables/monster_main_conf_comm_conf.csv"] = "id\n9001\n";
  GameTables tables(cache);
  const QKCSVFile& status = tables.getStatusCSVFile();
  EXPECT_EQ(&status, &tables.getStatusCSVFile());
  EXPECT_NE(&status, &tables.get_jineng_status_conf_CSVFile());
  EXPECT_TRUE(
      status.getRowData(0)->sameRow(*tables.get_jineng_status_conf_CSVFile().getRowData(0)));
  EXPECT_TRUE(tables.getKapaiJiChuCSVFile().getRowData(0)->sameRow(
      *tables.get_monster_main_conf_CSVFile().getRowData(0)));
  // Four getters, but two files: the sheets are objects of their own over shared rows.
  EXPECT_EQ(reads, 2);
}

TEST_F(GameTablesTest, TheCommonHalfOfTheSkillsMayComeAsAFileOfItsOwn) {
  const auto bulletOf = [this](int id) {
    return GameTables(cache).get_jineng_skill_common_conf_CSVFile().getRowDataByKey(id).text(1);
  };
  // The joined sheet has "id" twice, and the common half begins at the second one, so its column 1
  // is "bullet". In the quoted cell two quotes stand for one and the comma is text.
  files["res/tables/jineng_mian_conf_skill_common_conf.csv"] =
      "id,cd,id,bullet\n7,1,7,\"a\"\"b,\"\n";
  EXPECT_EQ(bulletOf(7), "a\"b,");
  files["res/tables/jineng_skill_common_conf.csv"] = "id,bullet\n7,12\n";
  // A file of its own goes before the joined one, but is looked for only after the reset.
  cache.reset();
  EXPECT_EQ(bulletOf(7), "12");
}

TEST_F(GameTablesTest, AMissingOrBadFileIsTriedAgain) {
  GameTables tables(cache);
  EXPECT_THROW(tables.getTipsCSVFile(), ScriptError);
  // The quote is never closed, so parsing fails. Neither this nor the missing file before may be
  // remembered as the answer, or the good file below would not be seen.
  files["res/tables/tips_tips_main_conf.csv"] = "id\n\"1\n";
  EXPECT_THROW(tables.getTipsCSVFile(), ScriptError);
  files["res/tables/tips_tips_main_conf.csv"] = "id\n1\n";
  EXPECT_EQ(tables.getTipsCSVFile().getRows(), 1);
}

TEST_F(GameTablesTest, AnUpdatedFileIsSeenAfterAReset) {
  std::string& file = files["res/tables/zhujiaotianfushouyi_consume_conf.csv"];
  file = "id,value\n27,100\n";
  EXPECT_EQ(GameTables(cache).getCardSkillLvlLimit(), 100);
  file = "id,value\n27,120\n";
  // Even a new GameTables gets the old rows, since the cache still holds them.
  EXPECT_EQ(GameTables(cache).getCardSkillLvlLimit(), 100);
  cache.reset();
  EXPECT_EQ(GameTables(cache).getCardSkillLvlLimit(), 120);
  EXPECT_EQ(GameTables(cache).getActivityRankAwardDay(17), std::nullopt);
}

}  // namespace
}  // namespace plorx
