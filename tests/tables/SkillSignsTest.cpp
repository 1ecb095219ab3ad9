#include "tables/SkillSigns.h"

#include <gmock/gmock.h>

#include <fstream>
#include <iterator>
#include <set>

#include "ShippedTables.h"
#include "tables/columns/Skills.h"
#include "tables/columns/Units.h"

namespace plorx {
namespace {

struct SkillSignsTest : testing::Test, ShippedTables {};

TEST_F(SkillSignsTest, TellWhatTheSkillDoes) {
  const std::pair<const char*, const char*> kSigns[] = {
      {"skill10021.png", "rain_2"},    // heals all
      {"skill10031.png", "frost_3"},   // harms and freezes all
      {"skill10043.png", "stun_4"},    // a ball of fire that may stun
      {"skill10053.png", "drain_5"},   // takes what it harms
      {"skill90263.png", "banish_4"},  // the target vanishes
      {"skill90452.png", "summon_3"},  // calls one who helps
      {"skill90324.png", "rage_5"},    // no state: it grows with each wound
      {"skill1011.png", "calm_5"},     // a chest's: nothing but a time that runs out
      {"skill90094.png", "ward_5"},    // has its picture in common with skills of no card
      {"skill2001.png", "thunder_1"},  // a rune's: its hit tells the element
  };
  for (const auto& [picture, sign] : kSigns)
    EXPECT_EQ(signOfSkill(tables, picture), sign) << picture;
  EXPECT_EQ(signOfSkill(tables, "skill.png"), "");
}

TEST_F(SkillSignsTest, DifferOnOneCardAndAreDrawn) {
  std::ifstream file(PLORX_SOURCE_DIR "/res/drawings/skills.xml");
  const std::string sheet{std::istreambuf_iterator<char>(file), {}};
  const QKCSVFile &units = tables.getKapaiJiChuCSVFile(), &skills = tables.getJiNengCSVFile();
  for (int i = 0; i < units.getRows(); ++i) {
    const Row card = *units.getRowData(i);
    std::set<std::string> seen;
    for (int column = KPJC_JNId1; column <= KPJC_JNId4; ++column) {
      const Row skill = skills.getRowDataByKey(card.whole(column));
      if (!skill) continue;
      const std::string sign = signOfSkill(tables, skill.text(JNCSV_TuBiaoId));
      EXPECT_TRUE(seen.insert(sign).second) << card.text(KPJC_MingZi) << ": " << sign;
      EXPECT_NE(sheet.find("id=\"" + sign.substr(0, sign.find('_')) + '"'), sheet.npos) << sign;
    }
  }
}

}  // namespace
}  // namespace plorx
