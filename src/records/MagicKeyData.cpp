/*
 * Builds a snapshot of one treasure in two layers: both constructors take the fixed facts from the
 * treasure table by id, then lay the owner's progress over them, from the player's own table row
 * or from a message. The colour index compares the growth of the second layer with the limit of
 * the first.
 */
#include "records/MagicKeyData.h"

#include "msgcomm.pb.h"
#include "tables/columns/Stores.h"
#include "tables/columns/Treasures.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

// Slot i pairs the columns ids + i and levels + i. Slots without a positive id are left out, so an
// index in the result need not be the slot's.
std::vector<MagicKeyData::Skill> readSkills(const Row& owned, int ids, int levels) {
  std::vector<MagicKeyData::Skill> skills;
  for (int i = 0; i < kTreasureSkills; ++i) {
    if (const int id = owned.whole(ids + i); id > 0) {
      skills.push_back({id, owned.whole(levels + i)});
    }
  }
  return skills;
}

}  // namespace

MagicKeyData::MagicKeyData(int treasureId) : m_id(treasureId) {
  GameData& data = GameData::getInstance();
  readTreasure(data.getFaBaoBiaoCSVFile().getRowDataByKey(m_id));
  // Without a row the header's values stand: not active, level 1, growth 0, no skills.
  if (const Row owned = data.getFaBaoBaoCSVFile().getRowDataByKey(m_id)) readOwned(owned);
}

MagicKeyData::MagicKeyData(const MsgTrumpUnit& trump) : m_id(trump.id()) {
  readTreasure(GameData::getInstance().getFaBaoBiaoCSVFile().getRowDataByKey(m_id));
  isActivate = trump.is_active() > 0;
  is_fight = trump.is_fight() > 0;
  mk_level = trump.level();
  mk_grow = trump.grow_up();
  mk_suiPianNum = trump.fragment();
  mk_fight = trump.fighting();
  for (const MsgSkillUnit& skill : trump.skill_list())
    skills.push_back({skill.id(), skill.level()});
  for (const MsgSkillUnit& skill : trump.attr_skill_list()) {
    attributeSkills.push_back({skill.id(), skill.level()});
  }
  for (const MsgAttrUnit& attribute : trump.attr_list().key_value()) {
    // The key becomes an array index, so keys outside the array, and 0, are dropped.
    if (attribute.attr_key() < 1 || attribute.attr_key() > ENM_ATTR_NOW_MAX) continue;
    m_attributes[static_cast<size_t>(attribute.attr_key())] = attribute.attr_value();
  }
}

void MagicKeyData::readTreasure(const Row& treasure) {
  mk_type = treasure.whole(MKB_LeiXing, mk_type);
  touXiangName = treasure.text(MKB_TuBiaoZiYuan);
  m_armatureName = treasure.text(MKB_ResourceName);
  initRotation = treasure.number(MKB_InitRotation, 0);
  mk_suiPianId = treasure.whole(MKB_JiHuoSuiPianId, mk_suiPianId);
  mk_activate_num = treasure.whole(MKB_JiHuoShuLiang);
  mk_level_limit = treasure.whole(MKB_DengJiShangXian);
  mk_grow_limit = treasure.whole(MKB_ChengZhangShangXian);
}

void MagicKeyData::readOwned(const Row& owned) {
  isActivate = owned.whole(FBB_JiHuoZhuangTai) > 0;
  mk_level = owned.whole(FBB_DengJi);
  mk_grow = owned.whole(FBB_DangQianChengZhang);
  mk_suiPianNum = owned.whole(FBB_SuiPianShuLiang);
  mk_fight = owned.whole(FBB_ZhanDouLi);
  skills = readSkills(owned, FBB_JN_Id_1, FBB_JN_1_DengJi);
  attributeSkills = readSkills(owned, FBB_attr_JN_Id_1, FBB_attr_JN_1_DengJi);
  // Attribute 1 reads FBB_ATTR_HP itself, attribute 3 the column two further on, so the columns
  // must keep the order of the attribute numbers.
  for (int attribute = 1; attribute <= ENM_ATTR_ANGRY_RECOVER; ++attribute) {
    m_attributes[static_cast<size_t>(attribute)] = owned.whole(FBB_ATTR_HP + attribute - 1);
  }
}

// Growth 0 or above the limit gives 1 without a lookup; a table colour of 2 gives 3.
int MagicKeyData::getTrumpColorIndex() const {
  if (mk_grow < 1 || mk_grow > mk_grow_limit) return 1;
  const Row color = GameData::getInstance().getFaBaoColorCSVFile().getRowDataByKey(mk_grow);
  return color.whole(FABAO_COLOR_COLOR) + 1;
}

}  // namespace plorx
