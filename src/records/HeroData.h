#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "tables/Attributes.h"

class MsgCardUnit;

namespace plorx {

class Row;

inline constexpr int KP_MAX_LEVEL = 100;
inline constexpr int kLastProtagonist = 10;   // unit ids: protagonists up to here, then heroes
inline constexpr int ENEMY_TYPE_MIN = 10000;  // monsters from here

// One card: who it is, how far it has grown, its skills, equipment and attributes. Its fixed side
// comes from the unit table; what has grown comes from the table of owned cards or from a message.
class HeroData : public Counted {
 public:
  struct Skill {
    int id, level;
  };
  static constexpr int kSkills = 5;  // the last is the normal attack
  static constexpr int kEquipmentSlots = 6;

  // Null for an id that the unit table lacks.
  static Ref<HeroData> create(int cardId);
  static Ref<HeroData> createForNotActive(int cardId);
  // From a message alone: monsters, opponents, summons, friends' cards.
  static Ref<HeroData> createWithCard(const MsgCardUnit& card);
  static Ref<HeroData> createFriendHeroData(const MsgCardUnit& card, const std::string& friendName);

  // Reads the card's row among the owned ones again.
  void readKapaiBao();

  int getObjectId() const { return m_hero_id; }
  bool isProtagonist() const { return m_hero_id <= kLastProtagonist; }
  // The card of the player's own role, null before the cards have come.
  static Ref<HeroData>& protagonist();
  bool getCardIsActivate() const { return isGetTag == 0 || isGetTag == 1; }
  // The protagonist carries the player's name.
  std::string getHeroName() const;
  void setHeroName(const std::string& name) { heroName = name; }

  // By attribute id. The second form keeps the last read, whatever is done to the first.
  int getObjectAttr(int attribute) const { return m_attributes.at(index(attribute)); }
  void setObjectAttr(int attribute, int value) { m_attributes.at(index(attribute)) = value; }
  int getObjectAttrReadOnly(int attribute) const { return m_readAttributes.at(index(attribute)); }
  int getAttrAttackRange() const { return getObjectAttr(ENM_ATTR_ATTACK_RANGE); }

  // Adds experience and raises the level as far as the protagonist's and the team's allow. True
  // when the level rose.
  bool zengJiaJingYan(int experience);

  // --- whose ---
  int64_t gid = 0;
  std::string role_name;
  std::optional<std::string> friendRoleName;  // who lends it
  bool isFriendKp = false;
  int summoner_id = 0;
  int isGetTag = -1;  // 0 normal, 1 new, 2 can be activated, 3 not activated, -1 not owned

  // --- growth ---
  int heroLevel = 0;
  int JingYan = 0, JingYanShenJi = 0;  // experience, and what the next level needs
  int XianJie = 0;                     // stage, 1 to 24
  int yuanShenShuMu = 0;               // soul shards
  int fight = 0;
  int wuXingZiDengJi = 0, lucky_value = 0;  // step within its element's level; luck in training
  std::array<int, 4> sort_list{};           // materials absorbed at this stage
  std::array<int, kEquipmentSlots> zhuangbeiKey{};
  std::vector<Skill> skills;

  // --- the unit table's side ---
  std::string heroName, m_armatureName, duiHuaZiYuan;
  int heroSexual = 0;                              // 0 female, 1 male, 2 other
  int positionPriority = 0, positionSequence = 0;  // row, and order in it
  int hd1_positon = 0;
  int gongJiLeiXing = 0;
  int wuXing = 0, wuXingDengJi = 0;  // element, and its level: the trained one of an owned card
  int job_type = 0, job_locate = 0;
  int activate_num = 0;  // soul shards that activate it
  int boss_tag = 0;
  int m_size_type_ = 0, positionY_offset = 0;
  bool death_hide = false;
  std::string m_deathVoice;
  // What is left of damage by the attacker's element (1 to 5), sex and row (1 to 3); 1 is all of
  // it.
  std::array<double, 6> wuXingJianMian{};
  std::array<double, 2> xingBieJianMian{};
  std::array<double, 4> zhanWeiJianMian{};

  // --- marks of single modes ---
  bool m_mountain_state = false;  // fallen in the mountain
  int m_caveIndex = 0;            // the cave that it guards
  int m_boxType = 1010;           // the kind of a chest

 private:
  static size_t index(int attribute) { return static_cast<size_t>(attribute); }
  bool init(int cardId);
  void readUnit(const Row& unit);
  void readOwned(bool withSkills);
  void readGrowth(const Row& owned);
  void readCard(const MsgCardUnit& card);
  void readAttribute(int attribute, int value);

  int m_hero_id = 0;
  std::array<int, ENM_ATTR_NOW_MAX + 1> m_attributes{}, m_readAttributes{};
};

}  // namespace plorx
