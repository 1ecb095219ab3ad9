/*
 * Holds one stage for display and battle, built either from a row of the stage table or from a
 * castle. setSectionUnit later lays the player's state from a message over it: tries, score, loot,
 * monsters and helper cards. The getters take a wave or place counted from 0 and answer with a
 * fixed value when it lies outside the lists. takeExpItem moves experience out of the loot into
 * its own field, so it belongs after the item list has been filled.
 */
#include "records/LevelData.h"

#include <algorithm>
#include <iterator>

#include "msginstance.pb.h"
#include "tables/columns/Stages.h"
#include "tables/Row.h"

namespace plorx {
namespace {

constexpr int kExperienceItem = 7;  // an item type
constexpr int kCellsOfList = 10;

// Empty cells are skipped, so an id's place in the list says nothing about its column.
void appendIds(std::vector<int>& ids, const Row& stage, int first) {
  for (int i = 0; i < kCellsOfList; ++i) {
    if (const int id = stage.whole(first + i); id != 0) ids.push_back(id);
  }
}

// The range test comes before the cast, since a negative place would turn into a huge index.
template <class List, class Value>
Value at(const List& list, int place, Value outside) {
  return place >= 0 && place < std::ssize(list) ? list[static_cast<size_t>(place)] : outside;
}

template <class T, class Repeated>
void copy(std::vector<T>& to, const Repeated& from) {
  to.assign(from.begin(), from.end());
}

}  // namespace

LevelData::LevelData() = default;
LevelData::LevelData(const LevelData&) = default;
LevelData& LevelData::operator=(const LevelData&) = default;
LevelData::~LevelData() = default;

LevelData::LevelData(const Row& stage) {
  chapterID = stage.whole(CHAPTER_ChapterId);
  levelID = stage.whole(CHAPTER_LevelId);
  levelType = stage.whole(CHAPTER_GuanQiaLeiXing);
  totalRound = stage.whole(CHAPTER_ChangCiShuLiang);
  chapterName = stage.text(CHAPTER_ZhangJieMing);
  chapterNamePic = stage.text(CHAPTER_NAME_PIC);
  chapterIcon = stage.text(CHAPTER_ICON);
  levelMap = mapPath(stage.text(CHAPTER_ChangJingMingCheng));
  levelName = stage.text(CHAPTER_XiaoJieMing);
  levelOpenedIcon = stage.text(CHAPTER_GuanQiaJieSuoIcon);
  levelLockedIcon = stage.text(CHAPTER_GuanQiaMeiJieSuoIcon);
  levelDesc = stage.text(CHAPTER_GuanQiaMiaoShu);
  experience = stage.whole(CHAPTER_BiaoZhunJingYan);
  power = stage.whole(CHAPTER_XiaoHaoTiLi);
  levelCardIcon = stage.text(CHAPTER_level_card);
  levelMusic = stage.text(CHAPTER_level_music);
  levelIconArea = stage.text(CHAPTER_GuanQiaZuoBiao);
  recommondFightValue = stage.whole(CHAPTER_RecommondFightValue);
  // The enemies of all three waves end up in one list, wave after wave, with no mark between them.
  for (const int first : {CHAPTER_CC1GuaiWu1Id, CHAPTER_CC2GuaiWu1Id, CHAPTER_CC3GuaiWu1Id}) {
    appendIds(enemyIDs, stage, first);
  }
  appendIds(itemIDs, stage, CHAPTER_WuPin1Id);
  // A blank cell adds no entry. A stage with only the first cell filled has a limit for wave 0,
  // and getTimeLimit gives 0 for the later ones.
  for (int wave = 0; wave < kMostWaves; ++wave) {
    const int column = CHAPTER_CC1SHIJIANSHANGXIAN + wave;
    if (!stage.text(column).empty() && stage.number(column))
      timeLimits.push_back(stage.whole(column));
  }
  // Zeros are kept here, unlike in the id lists, so that the place in plots is the wave.
  for (const int column : {CHAPTER_CC1JuQingId, CHAPTER_CC2JuQingId, CHAPTER_CC3JuQingId}) {
    plots.push_back(stage.whole(column));
  }
}

// A castle has a single enemy and fills neither timeLimits nor plots; its limit is in
// castleTimeLimit.
LevelData::LevelData(const Castle& castle) {
  levelID = castle.id;
  castleTimeLimit = castle.time_limit;
  levelMap = mapPath(castle.castle_fight_img);
  levelName = castle.castle_name;
  enemyIDs = {castle.mon_id_1};
  itemIDs = castle.item_ids;
  std::erase(itemIDs, 0);
}

std::string LevelData::mapPath(std::string_view file) {
  return "res/layout/originalRes/background/" + std::string(file);
}

void LevelData::setSectionUnit(const MsgSectionUnit& section) {
  lessTimes = section.less_times();
  timesLimit = section.times_limit();
  status = section.status();
  score = section.score();
  buyTimesCost = section.consume_gold();
  lessBuyTimes = section.less_buy_times();
  buyTimesLimit = section.buy_times_limit();
  // A message without items keeps the known loot, while an empty monster list does replace the old
  // one.
  if (!section.item_list().empty()) copy(item_list_, section.item_list());
  copy(monster_list_, section.monster_list());
  setSummonInfo(section.summon_card_info());
  copy(aux_card_list, section.aux_card_list());
  baseGold = section.base_silver();
  rightGold = section.right_ratio();
  attrGold = section.attr_silver();
  attrExp = section.attr_exp();
  trumpGold = section.trump_ratio();
  trumpExp = section.trump_exp_ratio();
  goldItemCount = section.total_silver();
}

void LevelData::setSummonInfo(const MsgCommSummon& summons) {
  copy(mine_card_list, summons.mine_card_list());
  copy(enemy_card_list, summons.enemy_card_list());
}

int LevelData::getTimeLimit(int wave) const { return at(timeLimits, wave, 0); }
int LevelData::getPlotID(int wave) const { return at(plots, wave, -1); }

std::optional<LevelData::EnemyStart> LevelData::getEnemyStart(int wave, int place) const {
  if (wave < 0 || wave >= kMostWaves) return {};
  // The fallback is an empty optional, which also makes the result type optional, so a place
  // beyond the list differs from a real start.
  return at(enemyStarts[static_cast<size_t>(wave)], place, std::optional<EnemyStart>());
}

// Counts the cards of the first teams only: teams of 3, 4 and 5 with waves 2 give 7. Zero or less
// gives 0.
int LevelData::getMonsterCount(int waves) const {
  int count = 0;
  for (const MsgCommTeam& team : monster_list_) {
    if (waves-- > 0) count += team.card_list_size();
  }
  return count;
}

// The last experience item counts, and only if its id is above 0: amounts of 50 and then 80 set
// experience to 80. All experience items are then removed, so a second call changes nothing. The
// search must come before the removal.
void LevelData::takeExpItem() {
  const auto isExperience = [](const auto& item) { return item.item_type() == kExperienceItem; };
  const auto last = std::find_if(item_list_.rbegin(), item_list_.rend(), isExperience);
  if (last != item_list_.rend() && last->item_id() > 0) experience = last->item_num();
  std::erase_if(item_list_, isExperience);
}

}  // namespace plorx
