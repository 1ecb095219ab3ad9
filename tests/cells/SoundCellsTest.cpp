/*
 * Checks the sound rules against the tables of the source tree, not against made-up rows.
 * shipped() reads the files, the cache hands them to the tables, and the tables give both the rows
 * and the SoundCells under test. One test pins chosen skills to file names, one puts a written
 * cell into a row and expects it back, and the last compares the cells of the shipped rows with
 * what is computed for them.
 */
#include "cells/SoundCells.h"

#include <gtest/gtest.h>

#include <fstream>
#include <iterator>

#include "tables/columns/Skills.h"
#include "tables/columns/Units.h"
#include "tables/GameTables.h"
#include "tables/TableCache.h"

namespace plorx::cells {
namespace {

// An empty optional means that the file could not be opened; a file of no bytes gives an empty
// string instead.
std::optional<std::string> shipped(const std::string& path) {
  std::ifstream file(PLORX_SOURCE_DIR "/" + path, std::ios::binary);
  if (!file) return {};
  return std::string(std::istreambuf_iterator<char>(file), {});
}

struct SoundCellsTest : testing::Test {
  // Members are built in this order, and each one takes the one before it, so they must not change
  // places.
  TableCache cache{shipped};
  GameTables tables{cache};
  // A file that cannot be opened reaches SoundCells as an empty text, without an error.
  SoundCells sounds{tables, [](const std::string& path) { return shipped(path).value_or(""); }};

  Row skill(int id) { return tables.getJiNengCSVFile().getRowDataByKey(id); }
  Row unit(int id) { return tables.getKapaiJiChuCSVFile().getRowDataByKey(id); }
};

TEST_F(SoundCellsTest, ASkillSoundsLikeWhatItDoes) {
  struct Case {
    int skill;
    const char *cast, *hit;
  };
  const Case kCases[] = {
      {10060, "gongji.mp3", "shouji_blade.mp3"},        // a girl with a sword strikes
      {10040, "gongji_magic.mp3", "shouji_magic.mp3"},  // a ball of fire
      {90430, "gongji_arrow.mp3", "shouji_arrow.mp3"},  // an archer
      {90021, "skill_thunder.mp3", "shouji.mp3"},       // a bolt, and he has no blade
      {10031, "skill_water.mp3", "shouji_magic.mp3"},   // freezes all
      {10073, "skill_heal3.mp3", "shouji_heal.mp3"},    // the great one of a healer
      {2001, "skill_thunder.mp3", "0"},                 // a rune
      {30001, "skill_fire3.mp3", "0"},                  // two heroes wake nine dragons of fire
      {11, "0", "0"},                                   // nobody sees it either
  };
  for (const Case& c : kCases) {
    EXPECT_EQ(sounds.castOf(skill(c.skill)), c.cast) << c.skill;
    EXPECT_EQ(sounds.hitOf(skill(c.skill)), c.hit) << c.skill;
  }
}

TEST_F(SoundCellsTest, WhatWasWrittenOnPurposeStays) {
  // The test above gets skill_water.mp3 for 10031, so bell.wav can come only from the cell set
  // here.
  EXPECT_EQ(sounds.castOf(skill(10031).with(JNCSV_ShiFangMusic, "bell.wav")), "bell.wav");
  EXPECT_EQ(sounds.hitOf(skill(10031).with(JNCSV_JiZhongMusic, "bell.wav")), "bell.wav");
  EXPECT_EQ(sounds.deathOf(unit(1).with(KPJC_DeathMusic, "bell.wav")), "bell.wav");
}

// plorx-cells writes them.
TEST_F(SoundCellsTest, TheShippedTablesFollow) {
  const QKCSVFile &skills = tables.getJiNengCSVFile(), &units = tables.getKapaiJiChuCSVFile();
  for (int i = 0; i < skills.getRows(); ++i) {
    // Goes by position, where skill() and unit() go by key.
    const Row row = *skills.getRowData(i);
    EXPECT_EQ(row.text(JNCSV_ShiFangMusic), sounds.castOf(row)) << row.text(JNCSV_Id);
    EXPECT_EQ(row.text(JNCSV_JiZhongMusic), sounds.hitOf(row)) << row.text(JNCSV_Id);
  }
  for (int i = 0; i < units.getRows(); ++i) {
    const Row row = *units.getRowData(i);
    EXPECT_EQ(row.text(KPJC_DeathMusic), sounds.deathOf(row)) << row.text(KPJC_MingZi);
  }
}

}  // namespace
}  // namespace plorx::cells
