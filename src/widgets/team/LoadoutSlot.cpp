/*
 * Turns a treasure or rune id into a Loadout, and draws a Loadout into the views of one slot. The
 * two factories join the player's own record with a table row; show() then needs nothing but the
 * finished struct. An id of 0 stands for an empty slot throughout, which is why a default Loadout
 * can be shown as it is.
 */
#include "widgets/team/LoadoutSlot.h"

#include "player/TreasureData.h"
#include "records/MagicKeyData.h"
#include "runtime/Texts.h"
#include "tables/columns/Items.h"
#include "tables/columns/Treasures.h"
#include "tables/GameData.h"
#include "tables/SkillLook.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

constexpr const char* kBullet = "<color=F0C568,size=20,content=◆>";

}  // namespace

Loadout Loadout::ofTreasure(int treasureId) {
  const MagicKeyData* treasure = TreasureData::getInstance().getMagicKeyById(treasureId);
  if (!treasure) return {};
  GameData& tables = GameData::getInstance();
  const Row row = tables.getFaBaoBiaoCSVFile().getRowDataByKey(treasureId);
  std::string skills;
  for (const MagicKeyData::Skill& skill : treasure->skills) {
    if (skill.level <= 0) continue;  // not learnt yet
    const std::string words = getJiNengMiaoShu(tables, skill.id, skill.level);
    // The parentheses build a std::string from kBullet and the words first. A break goes in only
    // when something is there already, so two skills give one <br> and no stray one at either end.
    if (!words.empty()) skills += (skills.empty() ? "" : "<br>") + (kBullet + words);
  }
  return {.id = treasureId,
          .quality = treasure->getTrumpColorIndex(),
          .name = row.text(MKB_MingZi),
          .picture = pathIn("ui/icon/trumpIcon/", treasure->touXiangName),
          .corner = fill(txt("txt_team_level_fmt"), treasure->mk_level),
          .facts = fill(txt("txt_team_treasure_fmt"), treasure->mk_level, treasure->mk_fight),
          .description = skills.empty() ? row.text(MKB_ShuoMing) : skills};
}

Loadout Loadout::ofRune(int itemId) {
  GameData& tables = GameData::getInstance();
  const Row item = tables.getDaoJuCSVFile().getRowDataByKey(itemId);
  if (itemId <= 0 || !item) return {};
  const Ref<Rune> rune = tables.getOfudaById(itemId);
  // A rune without a record counts as 0 held: it keeps its name and picture, but comes out usedUp
  // and is drawn grey.
  const int held = rune ? rune->o_num : 0;
  return {.id = itemId,
          .quality = item.whole(DAOJU_PinZhi),
          .name = item.text(DAOJU_MingZi),
          .picture = itemPicture(item),
          .corner = std::to_string(held),
          .facts = fill(txt("txt_team_held_fmt"), held),
          .description = item.text(DAOJU_XiaoGuoShuoMing),
          .usedUp = held <= 0};
}

void LoadoutSlot::show(const Loadout& thing, const std::string& caption) const {
  const bool filled = thing.id != 0;
  const std::string_view frame = pictureOf(ItemColorMappingTable, thing.quality);
  ui["slot_picture"].setPicture(thing.picture).setGrey(thing.usedUp).setVisible(filled);
  // The frame follows the quality and not `filled`, so a quality without a picture hides it.
  ui["slot_frame"].setPicture(frame).setGrey(thing.usedUp).setVisible(!frame.empty());
  ui["slot_corner"].setText(thing.corner);
  ui["slot_name"].setText(filled ? thing.name : caption).setColor(qualityColor(thing.quality));
  ui["slot_cave"].setPicture(caveBadge(thing.cave)).setVisible(thing.cave > 0);
  ui["slot_plus"].setVisible(!filled);
  ui["slot_lock"].setVisible(false);
}

void LoadoutSlot::showLocked(const std::string& caption) const {
  // show() has to run first: for an empty Loadout it turns the plus on and the lock off, and the
  // next two lines reverse both.
  show({}, caption);
  ui["slot_plus"].setVisible(false);
  ui["slot_lock"].setVisible(true);
}

void LoadoutSlot::setChosen(bool chosen) const { ui["slot_chosen"].setVisible(chosen); }

std::string caveBadge(int cave) {
  return cave >= 1 && cave <= 6 ? fill("dtfd_xuhao%d.png", cave) : "";
}

}  // namespace plorx
