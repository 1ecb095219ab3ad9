/*
 * Draws pictures named by the game tables in several sizes side by side, to compare them on
 * sheets. Each of the four draw functions walks the rows of a table, collects picture names with a
 * side length, has row() join them into one node and adds that to its own Sheets, which it saves
 * at the end. They share the tables and the target folder but no sheet, so their order in
 * drawSigns() decides only which files come first.
 */
#include "gallery/Signs.h"

#include <map>
#include <set>

#include "engine/art/Art.h"
#include "gallery/Sheets.h"
#include "tables/columns/Items.h"
#include "tables/columns/Skills.h"
#include "tables/columns/Treasures.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/SkillLook.h"

namespace plorx::gallery {
namespace {

struct Shown {
  std::string picture;
  float side;
};

// Side by side, on one foot.
Ref<Node> row(const std::vector<Shown>& pictures) {
  constexpr float kGap = 6;
  const Ref<Node> row = make<Node>();
  Size size;
  for (const Shown& shown : pictures) {
    const Ref<Sprite> sprite = fitted(shown.picture, shown.side);
    // A picture that can't be made leaves no hole, because the width grows only for sprites that
    // were added.
    if (!sprite) continue;
    sprite->setAnchor({0, 0});
    sprite->setPosition(size.width, 0);
    row->addChild(sprite);
    // A gap follows the last picture too: widths of 24 and 48 give 24 + 6 + 48 + 6 = 84.
    size.width += sprite->contentSize().width + kGap;
    size.height = std::max(size.height, sprite->contentSize().height);
  }
  row->setContentSize(size);
  return row;
}

void drawEachSign(Director& director, const std::string& folder) {
  GameTables& tables = GameData::getInstance();
  std::map<std::string, std::string> pictures;  // by sign
  for (int i = 0; i < tables.getJiNengCSVFile().getRows(); ++i) {
    const std::string picture = tables.getJiNengCSVFile().getRowData(i)->text(JNCSV_TuBiaoId);
    const std::string sign = Art::get().captionOf(picture);
    // The sign is the caption up to its first underscore, or the whole caption when it has none.
    // try_emplace keeps the first picture found for a sign, so skills that share one appear once,
    // sorted by sign.
    pictures.try_emplace(sign.substr(0, sign.find('_')), "ui/icon/skillIcon/" + picture);
  }
  Sheets sheets(director, folder, "signs");
  for (const auto& [sign, picture] : pictures) {
    sheets.add(row({{picture, 24}, {picture, 48}, {picture, 110}}), sign);
  }
  for (const char* picture :
       {"img_fabaobuff_1.png", "img_fabaobuff_2.png", "img_fabaobuff_3.png", "img_fabaobuff_4.png",
        "img_fabaobuff_5.png", "img_fb_shuxing_hit.png", "img_fb_shuxing_buff.png",
        "img_fb_shuxing_heal.png", "btn_zd_zuhejineng_3.png"}) {
    sheets.add(row({{picture, 24}, {picture, 88}}), picture);
  }
  sheets.save();
}

void drawCards(Director& director, const std::string& folder) {
  GameTables& tables = GameData::getInstance();
  const QKCSVFile& units = tables.getKapaiJiChuCSVFile();
  std::set<int> known;  // by their first skill
  Sheets sheets(director, folder, "cards");
  for (int i = 0; i < units.getRows(); ++i) {
    const Row card = *units.getRowData(i);
    // insert() reports false for a first skill that was seen before, so of several cards sharing
    // it the first row stands for the rest.
    if (!known.insert(card.whole(KPJC_JNId1)).second) continue;
    std::vector<Shown> shown{{card.text(KPJC_TouXiang), 48}};
    std::string names = card.text(KPJC_MingZi);
    // Counting from the first column to the last needs the four skill columns to have consecutive
    // numbers.
    for (int column = KPJC_JNId1; column <= KPJC_JNId4; ++column) {
      const SkillLook skill = readSkillLook(tables, card.whole(column));
      // A skill without an icon adds neither picture nor name, which keeps the caption in step
      // with the pictures asked for.
      if (skill.icon.empty()) continue;
      shown.push_back({skill.icon, 48});
      names += " " + skill.name;
    }
    sheets.add(row(shown), names);
  }
  sheets.save();
}

void drawTreasures(Director& director, const std::string& folder) {
  const QKCSVFile& treasures = GameData::getInstance().getFaBaoBiaoCSVFile();
  Sheets sheets(director, folder, "treasures");
  for (int i = 0; i < treasures.getRows(); ++i) {
    const Row treasure = *treasures.getRowData(i);
    const std::string id = std::to_string(treasure.whole(MKB_ID));
    sheets.add(row({{"ui/icon/itemIcon/fb" + id + ".png", 24},
                    {"ui/icon/itemIcon/fb" + id + ".png", 75},
                    {"fb_" + id + "_g.png", 150}}),
               treasure.text(MKB_MingZi));
  }
  sheets.save();
}

void drawRunes(Director& director, const std::string& folder) {
  const QKCSVFile& items = GameData::getInstance().getDaoJuCSVFile();
  Sheets sheets(director, folder, "runes");
  for (int i = 0; i < items.getRows(); ++i) {
    const Row item = *items.getRowData(i);
    const std::string picture = item.text(DAOJU_TuBiaoMingZi);
    // The prefix of the picture picks the runes out of the item table. The same file name serves
    // twice: under the icon folder for the small sizes, and bare for the large one.
    if (!picture.starts_with("ofuda_")) continue;
    const std::string icon = "ui/icon/itemIcon/" + picture;
    sheets.add(row({{icon, 24}, {icon, 75}, {picture, 120}}), item.text(DAOJU_MingZi));
  }
  sheets.save();
}

}  // namespace

void drawSigns(Director& director, const std::string& folder) {
  drawEachSign(director, folder);
  drawCards(director, folder);
  drawTreasures(director, folder);
  drawRunes(director, folder);
}

}  // namespace plorx::gallery
