#include "records/HeroData.h"

#include <algorithm>

#include "msgcomm.pb.h"
#include "runtime/ScriptMgr.h"
#include "tables/columns/Cards.h"
#include "tables/columns/Stores.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/RoleState.h"

namespace plorx {
namespace {

int whole(const Row& row, int column) { return static_cast<int>(row.number(column, 0)); }
std::string text(const Row& row, int column) { return std::string(row.cell(column).value_or("")); }

}  // namespace

Ref<HeroData> HeroData::create(int cardId) {
  const Ref<HeroData> card = make<HeroData>();
  if (!card->init(cardId)) return nullptr;
  card->readOwned(true);
  return card;
}

Ref<HeroData> HeroData::createForNotActive(int cardId) {
  const Ref<HeroData> card = make<HeroData>();
  if (!card->init(cardId)) return nullptr;
  card->readOwned(false);
  return card;
}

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
  if (cardId <= 0 || !unit) return false;
  m_hero_id = cardId;
  readUnit(unit);
  return true;
}

void HeroData::readUnit(const Row& unit) {
  heroName = text(unit, KPJC_MingZi);
  m_armatureName = text(unit, KPJC_DongHuaZiYuan);
  duiHuaZiYuan = text(unit, KPJC_DuiHuaZiYuan);
  heroSexual = whole(unit, KPJC_Sexual);
  hd1_positon = whole(unit, KpJC_HD1ZhanWei);
  positionPriority = whole(unit, KPJC_ZhanWei);
  positionSequence = whole(unit, KPJC_ZhanWei_Sequence);
  gongJiLeiXing = whole(unit, KPJC_GongJiLeiXing);
  wuXing = whole(unit, KPJC_WuXing);
  wuXingDengJi = whole(unit, KPJC_WuXingDengJi);
  job_type = whole(unit, KPJC_ZhiYeLeiXing);
  job_locate = whole(unit, KPJC_ZhiYeDingWei);
  activate_num = whole(unit, KPJC_JiHuoSuoXu);
  boss_tag = whole(unit, KPJC_BossTag);
  m_deathVoice = "audio/effect/" + text(unit, KPJC_DeathMusic);
  death_hide = whole(unit, KPJC_DeathHide) == 1;
  m_size_type_ = whole(unit, KPJC_SIZE_TYPE);
  positionY_offset = whole(unit, KPJC_POSITION_Y_OFFSET);

  const auto factor = [&](int column) { return unit.number(column, 1000) / 1000; };
  for (int i = 0; i < 5; ++i) wuXingJianMian[1 + i] = factor(KPJC_JIN_JIAN_MIAN + i);
  xingBieJianMian = {factor(KPJC_NV_JIAN_MIAN), factor(KPJC_NAN_JIAN_MIAN)};
  for (int i = 0; i < 3; ++i) zhanWeiJianMian[1 + i] = factor(KPJC_QIAN_PAI_JIAN_MIAN + i);
}

void HeroData::readKapaiBao() { readOwned(true); }

void HeroData::readOwned(bool withSkills) {
  GameData& data = GameData::getInstance();
  const Row unit = data.getKapaiJiChuCSVFile().getRowDataByKey(m_hero_id);
  const Row owned = data.getKapaiBaoCSVFile().getRowDataByKey(m_hero_id);
  skills.clear();
  for (int i = 0; withSkills && i < kSkills; ++i) {
    const int id = whole(unit, KPJC_JNId1 + i);
    if (id <= 0) continue;
    int level = 0;
    for (int k = 0; k < kSkills && whole(owned, KPB_JNPGId + k) != 0; ++k) {
      if (whole(owned, KPB_JNPGId + k) != id) continue;
      level = whole(owned, KPB_JNPGDengJi + k);
      break;
    }
    skills.push_back({id, level});
  }
  if (!owned) return;
  yuanShenShuMu = whole(owned, KPB_YuanShenSuiPianNum);
  isGetTag = whole(owned, KPB_KaPaiShiFouHuoDe);
  if (getCardIsActivate()) readGrowth(owned);
}

void HeroData::readGrowth(const Row& owned) {
  gid = whole(owned, KPB_Gid);
  summoner_id = whole(owned, KPB_SUMMONER_ID);
  element_level = wuXingDengJi = whole(owned, KPB_ELEMENT_LV);
  wuXingZiDengJi = whole(owned, KPB_ELEMENT_SUB_LV);
  lucky_value = whole(owned, KPB_LUCKY_VALUE);
  for (size_t i = 0; i < sort_list.size(); ++i) {
    sort_list[i] = whole(owned, KPB_SORT1 + static_cast<int>(i));
  }
  role_name = text(owned, KPB_OwnerName);
  heroLevel = whole(owned, KPB_DengJi);
  fight = whole(owned, KPB_Fighting);
  JingYan = whole(owned, KPB_DangQianJingYan);
  XianJie = std::max(1, whole(owned, KPB_XianJieDengJi));
  JingYanShenJi = whole(owned, KPB_Level_Exp);
  for (int slot = 0; slot < kEquipmentSlots; ++slot) {
    zhuangbeiKey[static_cast<size_t>(slot)] = whole(owned, KPB_ZhuangBei1 + slot);
  }
  for (int attribute = 1; attribute <= ENM_ATTR_ANGRY_RECOVER; ++attribute) {
    readAttribute(attribute, whole(owned, KPB_ATTR_HP + attribute - 1));
  }
}

void HeroData::readCard(const MsgCardUnit& card) {
  m_hero_id = card.id();
  JingYan = card.exp();
  heroLevel = card.level();
  JingYanShenJi = card.level_exp();
  fight = card.fighting();
  yuanShenShuMu = card.soul();
  XianJie = std::max(1, card.stage());
  gid = card.role_gid();
  summoner_id = card.summoner_id();
  element_level = card.element_level();
  lucky_value = card.lucky_value();
  std::copy_n(card.sorb_list().begin(),
              std::min<size_t>(sort_list.size(), static_cast<size_t>(card.sorb_list_size())),
              sort_list.begin());
  if (card.skill_list_size() > 0) m_boxType = card.skill_list(0).id();
  skills.clear();
  for (const MsgSkillUnit& skill : card.skill_list()) skills.push_back({skill.id(), skill.level()});
  zhuangbeiKey = {};
  std::copy_n(card.equip_list().begin(), std::min(kEquipmentSlots, card.equip_list_size()),
              zhuangbeiKey.begin());
  for (const MsgAttrUnit& attribute : card.attr_list().key_value()) {
    readAttribute(attribute.attr_key(), attribute.attr_value());
  }
}

void HeroData::readAttribute(int attribute, int value) {
  if (attribute < 1 || attribute > ENM_ATTR_NOW_MAX) return;
  m_attributes[index(attribute)] = m_readAttributes[index(attribute)] = value;
}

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
  JingYan += experience;
  if (JingYan < JingYanShenJi) return false;
  const RoleState& role = RoleState::getInstance();
  const Ref<HeroData>& leader = protagonist();
  const bool leads = leader == this;
  const int before = heroLevel;
  while (JingYan > JingYanShenJi && heroLevel < KP_MAX_LEVEL && heroLevel < role.teamLevel &&
         (leads || (leader && heroLevel < leader->heroLevel))) {
    JingYan -= JingYanShenJi;
    if (++heroLevel == KP_MAX_LEVEL) break;
    const Row row = GameData::getInstance().getJingYanBiaoCSVFile().getRowDataByKey(heroLevel);
    JingYanShenJi = whole(row, JYB_ShengJiJingYan);
  }
  JingYan = std::min(JingYan, JingYanShenJi);
  return heroLevel > before;
}

}  // namespace plorx
