/*
 * Builds cards from two sides: init reads the fixed values from the unit table, then either
 * readOwned takes the growth from the table of owned cards or readCard takes it from a message.
 * Init has to run first, since the later step overwrites some of its values, such as the element
 * level of an active owned card. Levels go through boundedLevel on both ways, and attributes
 * through readAttribute, which fills the working and the read-only copy. zengJiaJingYan then
 * raises a finished card's level.
 */
#include "records/HeroData.h"

#include <algorithm>

#include "msgcomm.pb.h"
#include "runtime/Bounded.h"
#include "runtime/ScriptMgr.h"
#include "tables/columns/Cards.h"
#include "tables/columns/Stores.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/RoleState.h"

namespace plorx {

Ref<HeroData> HeroData::create(int cardId) {
  Ref<HeroData> card = make<HeroData>();
  if (!card->init(cardId)) return nullptr;
  card->readOwned(true);
  return card;
}

Ref<HeroData> HeroData::createForNotActive(int cardId) {
  Ref<HeroData> card = make<HeroData>();
  if (!card->init(cardId)) return nullptr;
  card->readOwned(false);
  return card;
}

// The result of init is ignored on purpose: an id without a unit row still gives a card, with the
// id, growth and attributes of the message.
Ref<HeroData> HeroData::createWithCard(const MsgCardUnit& message) {
  const Ref<HeroData> card = make<HeroData>();
  card->init(message.id());
  card->readCard(message);
  return card;
}

Ref<HeroData> HeroData::createFriendHeroData(const MsgCardUnit& message,
                                             const std::string& friendName) {
  const Ref<HeroData> card = createWithCard(message);
  card->isFriendKp = true;
  card->friendRoleName = friendName;
  return card;
}

bool HeroData::init(int cardId) {
  const Row unit = GameData::getInstance().getKapaiJiChuCSVFile().getRowDataByKey(cardId);
  // Without a row each factor is 1: a card from a message fights all the same.
  const auto factor = [&](int column) { return unit.number(column, 1000) / 1000; };
  // Cells hold thousandths, so 1000 gives a factor of 1. Elements and rows count from 1 and leave
  // slot 0 at zero, while sex counts from 0.
  for (int i = 0; i < 5; ++i) wuXingJianMian[1 + i] = factor(KPJC_JIN_JIAN_MIAN + i);
  xingBieJianMian = {factor(KPJC_NV_JIAN_MIAN), factor(KPJC_NAN_JIAN_MIAN)};
  for (int i = 0; i < 3; ++i) zhanWeiJianMian[1 + i] = factor(KPJC_QIAN_PAI_JIAN_MIAN + i);

  // The factors above are set before this test, so a card that fails it has them too.
  if (cardId <= 0 || !unit) return false;
  m_hero_id = cardId;
  readUnit(unit);
  return true;
}

void HeroData::readUnit(const Row& unit) {
  heroName = unit.text(KPJC_MingZi);
  m_armatureName = unit.text(KPJC_DongHuaZiYuan);
  duiHuaZiYuan = unit.text(KPJC_DuiHuaZiYuan);
  heroSexual = unit.whole(KPJC_Sexual);
  hd1_positon = unit.whole(KpJC_HD1ZhanWei);
  positionPriority = unit.whole(KPJC_ZhanWei);
  positionSequence = unit.whole(KPJC_ZhanWei_Sequence);
  gongJiLeiXing = unit.whole(KPJC_GongJiLeiXing);
  wuXing = unit.whole(KPJC_WuXing);
  wuXingDengJi = unit.whole(KPJC_WuXingDengJi);
  job_type = unit.whole(KPJC_ZhiYeLeiXing);
  job_locate = unit.whole(KPJC_ZhiYeDingWei);
  activate_num = unit.whole(KPJC_JiHuoSuoXu);
  boss_tag = unit.whole(KPJC_BossTag);
  m_deathVoice = "audio/effect/" + unit.text(KPJC_DeathMusic);
  death_hide = unit.whole(KPJC_DeathHide) == 1;
  m_size_type_ = unit.whole(KPJC_SIZE_TYPE);
  positionY_offset = unit.whole(KPJC_POSITION_Y_OFFSET);
}

void HeroData::readKapaiBao() { readOwned(true); }

void HeroData::readOwned(bool withSkills) {
  GameData& data = GameData::getInstance();
  const Row unit = data.getKapaiJiChuCSVFile().getRowDataByKey(m_hero_id);
  const Row owned = data.getKapaiBaoCSVFile().getRowDataByKey(m_hero_id);
  // The unit row decides which skills there are and in what order; the owned row only supplies
  // levels, matched by id. With unit skills 11 and 12 and an owned entry of 12 at level 3, the
  // list becomes 11 at level 0 and 12 at level 3. The first owned id of 0 ends the search.
  skills.clear();
  for (int i = 0; withSkills && i < kSkills; ++i) {
    const int id = unit.whole(KPJC_JNId1 + i);
    if (id <= 0) continue;
    int level = 0;
    for (int k = 0; k < kSkills && owned.whole(KPB_JNPGId + k) != 0; ++k) {
      if (owned.whole(KPB_JNPGId + k) != id) continue;
      level = boundedLevel(owned.whole(KPB_JNPGDengJi + k));
      break;
    }
    skills.push_back({id, level});
  }
  if (!owned) return;
  yuanShenShuMu = owned.whole(KPB_YuanShenSuiPianNum);
  isGetTag = owned.whole(KPB_KaPaiShiFouHuoDe);
  // The test reads isGetTag, so that must be set just before. A card that is not active gets its
  // soul shards and tag but no growth.
  if (getCardIsActivate()) readGrowth(owned);
}

void HeroData::readGrowth(const Row& owned) {
  gid = owned.whole(KPB_Gid);
  summoner_id = owned.whole(KPB_SUMMONER_ID);
  wuXingDengJi = boundedLevel(owned.whole(KPB_ELEMENT_LV));
  wuXingZiDengJi = boundedLevel(owned.whole(KPB_ELEMENT_SUB_LV));
  lucky_value = owned.whole(KPB_LUCKY_VALUE);
  for (size_t i = 0; i < sort_list.size(); ++i) {
    sort_list[i] = owned.whole(KPB_SORT1 + static_cast<int>(i));
  }
  role_name = owned.text(KPB_OwnerName);
  heroLevel = boundedLevel(owned.whole(KPB_DengJi));
  fight = owned.whole(KPB_Fighting);
  JingYan = std::max(0, owned.whole(KPB_DangQianJingYan));
  XianJie = std::max(1, boundedLevel(owned.whole(KPB_XianJieDengJi)));
  JingYanShenJi = owned.whole(KPB_Level_Exp);
  for (int slot = 0; slot < kEquipmentSlots; ++slot) {
    zhuangbeiKey[static_cast<size_t>(slot)] = owned.whole(KPB_ZhuangBei1 + slot);
  }
  // The attribute columns stand in the order of the ids, which start at 1, so attribute 1 sits in
  // KPB_ATTR_HP itself.
  for (int attribute = 1; attribute <= ENM_ATTR_ANGRY_RECOVER; ++attribute) {
    readAttribute(attribute, owned.whole(KPB_ATTR_HP + attribute - 1));
  }
}

void HeroData::readCard(const MsgCardUnit& card) {
  m_hero_id = card.id();
  JingYan = std::max(0, card.exp());
  heroLevel = boundedLevel(card.level());
  JingYanShenJi = card.level_exp();
  fight = card.fighting();
  yuanShenShuMu = card.soul();
  XianJie = std::max(1, boundedLevel(card.stage()));
  gid = card.role_gid();
  summoner_id = card.summoner_id();
  lucky_value = card.lucky_value();
  // Copies no more than fits. A shorter list leaves the remaining entries as they were, whereas
  // the equipment below is emptied first.
  std::copy_n(card.sorb_list().begin(),
              std::min<size_t>(sort_list.size(), static_cast<size_t>(card.sorb_list_size())),
              sort_list.begin());
  if (card.skill_list_size() > 0) m_boxType = card.skill_list(0).id();
  skills.clear();
  for (const MsgSkillUnit& skill : card.skill_list()) {
    skills.push_back({skill.id(), boundedLevel(skill.level())});
  }
  zhuangbeiKey = {};
  std::copy_n(card.equip_list().begin(), std::min(kEquipmentSlots, card.equip_list_size()),
              zhuangbeiKey.begin());
  for (const MsgAttrUnit& attribute : card.attr_list().key_value()) {
    readAttribute(attribute.attr_key(), attribute.attr_value());
  }
}

// Ids from a message may lie outside the arrays; those are dropped here, because the write itself
// has no bounds check.
void HeroData::readAttribute(int attribute, int value) {
  if (attribute < 1 || attribute > ENM_ATTR_NOW_MAX) return;
  m_attributes[index(attribute)] = m_readAttributes[index(attribute)] = value;
}

// Returns a reference to the holder's own Ref, so a caller can also set or clear the card through
// it.
Ref<HeroData>& HeroData::protagonist() {
  struct Protagonist {
    Ref<HeroData> card;
  };
  return ScriptMgr::current().get<Protagonist>().card;
}

std::string HeroData::getHeroName() const {
  return isProtagonist() ? RoleState::getInstance().nickName : heroName;
}

bool HeroData::zengJiaJingYan(int experience) {
  JingYan = boundedSum(JingYan, experience);
  // Reaching the need exactly passes this test but not the loop, which asks for more. With a need
  // of 100, a card at 90 that gains 10 stays on its level with a full bar, and 1 more point raises
  // it and leaves 1.
  if (JingYan < JingYanShenJi) return false;
  const RoleState& role = RoleState::getInstance();
  const Ref<HeroData>& leader = protagonist();
  const bool leads = leader == this;
  const int before = heroLevel;
  // One gain can raise several levels. With 240 points and needs of 100 and then 120, the card
  // rises twice and keeps 20. The protagonist is held by the team level, other cards also by the
  // protagonist's level, and without a protagonist they do not rise.
  while (JingYan > JingYanShenJi && heroLevel < KP_MAX_LEVEL && heroLevel < role.teamLevel &&
         (leads || (leader && heroLevel < leader->heroLevel))) {
    JingYan = boundedDifference(JingYan, JingYanShenJi);
    // At the highest level no further row is read, so the last need stays as the cap for the
    // experience.
    if (++heroLevel == KP_MAX_LEVEL) break;
    const Row row = GameData::getInstance().getJingYanBiaoCSVFile().getRowDataByKey(heroLevel);
    JingYanShenJi = row.whole(JYB_ShengJiJingYan);
  }
  // When a limit stops the rise, points above the need are lost.
  JingYan = std::min(JingYan, JingYanShenJi);
  return heroLevel > before;
}

}  // namespace plorx
