#include <algorithm>
#include <array>
#include <vector>

#include "cardmaker/CardMaker.h"
#include "msginstance.pb.h"
#include "tables/Attributes.h"
#include "tables/columns/Items.h"
#include "tables/columns/Stages.h"
#include "tables/columns/Units.h"
#include "tables/GameTables.h"
#include "tables/StageMaps.h"

namespace plorx {
namespace {

constexpr int kWaves[] = {CHAPTER_CC1GuaiWu1Id, CHAPTER_CC2GuaiWu1Id, CHAPTER_CC3GuaiWu1Id};
constexpr int kPlaces = 10;
constexpr int kExperienceItem = 7;  // its type has the same number
constexpr int kSilverItem = 17;
constexpr int kDropWeight = 100, kBossDropWeight = 300;
constexpr int kFirstStage = 101, kFirstHelper = 9004;
// From this chapter on, its last boss brings one of these treasures.
constexpr int kFirstArmedChapter = 5, kStoryStages = 15, kEliteStages = 5;
constexpr std::array kBossTreasures = {40001, 40003, 40007, 40018, 40015, 40020, 40032, 40010};

MsgCommTeam waveOf(GameTables& tables, const Row& stage, int first, int level) {
  MsgCommTeam team;
  for (int column = first; column < first + kPlaces; ++column) {
    const int unit = stage.whole(column);
    if (unit <= 0) continue;
    *team.add_card_list() = makeCard(tables, unit, level);
    const bool boss = tables.getKapaiJiChuCSVFile().getRowDataByKey(unit).whole(KPJC_BossTag) == 1;
    team.add_rate_list(boss ? kBossDropWeight : kDropWeight);
  }
  return team;
}

void armLastBoss(GameTables& tables, const Row& stage, int level, MsgCommTeam& lastWave) {
  const int chapter = stage.whole(CHAPTER_ChapterId), elite = stage.whole(CHAPTER_Elite_Flag);
  const int last = elite == 0 ? kStoryStages : kEliteStages;
  if (chapter < kFirstArmedChapter || elite > 1 || stage.whole(CHAPTER_LevelId) % 100 != last ||
      stage.whole(CHAPTER_GuanQiaLeiXing) != 2) {
    return;
  }
  const int id = kBossTreasures[static_cast<size_t>(chapter) % kBossTreasures.size()];
  (*lastWave.add_trump_list() = makeTreasure(tables, id, level, level / 5)).set_is_fight(1);
}

void addDrop(GameTables& tables, MsgSectionUnit& section, int item, int count) {
  MsgItemUnit& drop = *section.add_item_list();
  drop.set_item_id(item);
  drop.set_item_num(count);
  const Row row = tables.getDaoJuCSVFile().getRowDataByKey(item);
  drop.set_item_type(item == kExperienceItem ? kExperienceItem : row.whole(DAOJU_LeiBie));
}

MsgCommTeam lasting(GameTables& tables, std::span<const int> units, int level, int health) {
  MsgCommTeam team = makeTeam(tables, units, level);
  for (MsgCardUnit& card : *team.mutable_card_list()) {
    for (MsgAttrUnit& attribute : *card.mutable_attr_list()->mutable_key_value()) {
      if (attribute.attr_key() == ENM_ATTR_HP) attribute.set_attr_value(health);
    }
  }
  return team;
}

// Nobody falls before the script is through, but the bars follow its words: the giant heals, laughs
// and is nearly beaten, and the heroes have reason to fall back.
struct OpeningRound {
  std::vector<int> heroes;
  int heroHealth, giantHealth;
};

const OpeningRound& openingRound(int round) {
  static const OpeningRound rounds[kOpeningRounds] = {
      {{10014, 10022, 10023, 10033, 10012}, 30'000, 200'000},
      {{10027, 10021, 10019, 10036}, 32'000, 450'000},
      {{10035, 10015, 10055, 10013}, 50'000, 150'000}};
  return rounds[round];
}

}  // namespace

void describeStage(GameTables& tables, const Row& stage, MsgSectionUnit& section) {
  const int level = std::max(1, stage.whole(CHAPTER_ZhanChangDengJi));
  std::vector<MsgCommTeam> waves;
  for (const int first : kWaves) {
    MsgCommTeam wave = waveOf(tables, stage, first, level);
    if (wave.card_list_size() > 0) waves.push_back(std::move(wave));
  }
  if (!waves.empty()) armLastBoss(tables, stage, level, waves.back());
  *section.mutable_summon_card_info() = summonsOf(tables, {}, waves);
  section.clear_monster_list();
  for (MsgCommTeam& wave : waves) *section.add_monster_list() = std::move(wave);

  // Early stages pay for some steps of the forge, too. A prize stage is worth its fight: it pays
  // for several runs.
  const int type = stage.whole(CHAPTER_GuanQiaLeiXing);
  const int runs = type == plot_money ? 4 : type == plot_box ? 3 : 1;
  const int silver = runs * std::max(1500 + 75 * level, 100 * level);
  for (int column = CHAPTER_WuPin1Id; column <= CHAPTER_WuPin10Id; ++column) {
    const int item = stage.whole(column);
    // Prize stages name their silver among the drops, too.
    if (item > 0 && item != kSilverItem) addDrop(tables, section, item, 1);
  }
  if (const int experience = stage.whole(CHAPTER_BiaoZhunJingYan); experience > 0) {
    addDrop(tables, section, kExperienceItem, experience);
  }
  section.set_total_silver(silver);
  // The battle takes him only while the forced guides last.
  if (stage.whole(CHAPTER_LevelId) == kFirstStage && stage.whole(CHAPTER_Elite_Flag) == 0) {
    *section.add_aux_card_list() = makeCard(tables, kFirstHelper, 3);
  }
}

MsgCommTeam openingHeroes(GameTables& tables, int round) {
  return lasting(tables, openingRound(round).heroes, 100, openingRound(round).heroHealth);
}

std::vector<MsgCommTeam> openingEnemies(GameTables& tables) {
  constexpr int kGiant = 10061, kRoar = 90515, kDrinksBlood = 90516;
  std::vector<MsgCommTeam> teams;
  // He has one id in all rounds, and of those a battle takes the last one first.
  for (int round = kOpeningRounds - 1; round >= 0; --round) {
    teams.push_back(lasting(tables, std::array{kGiant}, 55, openingRound(round).giantHealth));
    for (MsgSkillUnit& skill : *teams.back().mutable_card_list(0)->mutable_skill_list()) {
      if (skill.id() == kRoar) skill.set_id(kDrinksBlood);
    }
  }
  return teams;
}

}  // namespace plorx
