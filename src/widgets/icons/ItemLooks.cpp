/*
 * Turns the numbers in the tables (quality, element, kind, rank) into picture paths, colours and
 * words for icons and names. Most functions are plain lookups without shared state. Where a frame
 * has no entry they return "", which callers test so as to keep the frame already shown. An item's
 * picture takes its folder from the kind and its file name from the row, so both columns must fit
 * together.
 */
#include "widgets/icons/ItemLooks.h"

#include "player/ItemTypes.h"
#include "runtime/Texts.h"
#include "tables/columns/Cards.h"
#include "tables/columns/Equipment.h"
#include "tables/columns/Items.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/Rows.h"

namespace plorx {
namespace {

// Kinds of items that have no name of their own.
constexpr int kCardPicture = 40, kMaterialFragment = 51;

std::string_view folderOf(int category) {
  switch (category) {
    case ITEM_TYPE_YUANSHEN:
    case ITEM_TYPE_CARD:
    case kCardPicture:
      return kHeadFolder;
    case ITEM_TYPE_TRUMP:
    case ITEM_TYPE_TRUMP_FRAGMENT:
      return "ui/icon/trumpIcon/";
    default:
      return kItemFolder;
  }
}

}  // namespace

Color qualityColor(int quality) {
  static constexpr std::array<Color, 7> ColorMappingName{
      Color::rgb(0xFFFFFF), Color::rgb(0xFFFFFF), Color::rgb(0x83C114), Color::rgb(0x60B6FF),
      Color::rgb(0xBA79FF), Color::rgb(0xF99B3B), Color::rgb(0xFF5A48)};
  // A negative quality becomes a huge unsigned number, so the one comparison below rejects both
  // ends: -1 and 7 both give the default Color.
  const auto place = static_cast<size_t>(quality);
  return place < ColorMappingName.size() ? ColorMappingName[place] : Color{};
}

std::string colorName(int quality) {
  static constexpr const char* kNames[] = {"txt_bai", "txt_lv",    "txt_lan",
                                           "txt_zi",  "txt_cheng", "txt_hong"};
  // Clamping comes before the shift to a 0-based index: 0 becomes 1 and reads the first name, 9
  // becomes 6 and reads the last.
  return txt(kNames[std::clamp(quality, 1, 6) - 1]);
}

std::string headPicture(int unitId) {
  return pathIn(kHeadFolder, unitRow(unitId).text(KPJC_TouXiang));
}

std::string rankFrame(int rank) {
  const Row row = GameData::getInstance().getJueSeXianJieCSVFile().getRowDataByKey(rank);
  // A missing row must give "" and not the bare folder, which callers would take for a picture.
  return row ? pathIn(kHeadFolder, row.text(JSXJ_BianKuang)) : "";
}

std::string pathIn(std::string_view folder, std::string_view picture) {
  return std::string(folder).append(picture);
}

bool isFragment(int category) {
  return category == ITEM_TYPE_YUANSHEN || category == ITEM_TYPE_TRUMP_FRAGMENT ||
         category == ITEM_TYPE_TRUMP_COMM_FRAGMENT || category == kMaterialFragment;
}

std::string itemPicture(const Row& item) {
  return pathIn(folderOf(item.whole(DAOJU_LeiBie)), item.text(DAOJU_TuBiaoMingZi));
}

std::string itemFrame(int quality, bool fragment) {
  // Fragment frames are named by number without a range check, so this branch never returns "":
  // quality 3 gives "ui/icon/itemIcon/ty_suipiankuang3.png".
  if (fragment) return pathIn(kItemFolder, "ty_suipiankuang" + std::to_string(quality) + ".png");
  const std::string_view frame = pictureOf(ItemColorMappingTable, quality);
  // Ordinary frames lie in the folder of the heads, not in that of the items.
  return frame.empty() ? "" : pathIn(kHeadFolder, frame);
}

std::string currencyPicture(int priceType) {
  std::string_view picture = "ty_jinqian.png";
  switch (priceType) {
    case ITEM_TYPE_HONOR:
      picture = "ty_jingjichangtubiao75.png";
      break;
    case ITEM_TYPE_GOLD_VALUE:
      picture = "ty_xianyutubiao75.png";
      break;
    case ITEM_TYPE_LI_LIAN:
      picture = "ing_ty_xianyuan.png";
      break;
    case ITEM_TYPE_FAIRYAU_DEVOTE_VALUE:
      picture = "xm_gonxian.png";
      break;
    case ITEM_TYPE_DUOBAOBI:
      picture = "img_db_jifen.png";
      break;
    case ITEM_TYPE_PIAOMIAOBI:
      picture = "ty_piaomiaobi75.png";
      break;
    default:
      break;
  }
  return pathIn(kItemFolder, picture);
}

bool isEquipment(int category) {
  // Relies on the equipment kinds being numbered without gaps from weapon to necklace.
  return category >= ITEM_TYPE_WEAPON && category <= ITEM_TYPE_NECKLACE;
}

std::string slotName(int category) {
  static constexpr const char* kNames[] = {"txt_weapon", "txt_hemet",  "txt_cloth",
                                           "txt_shoes",  "txt_jiezhi", "txt_necklace"};
  // The check keeps the index within kNames, whose order must follow the numbering of the kinds,
  // starting at the weapon.
  return isEquipment(category) ? txt(kNames[category - ITEM_TYPE_WEAPON]) : "";
}

std::vector<EquipStat> equipStats(int itemId) {
  static constexpr const char* kNames[] = {"txt_wu_li_gong_ji", "txt_fa_shu_gong_ji",
                                           "txt_wu_li_fang_yu", "txt_fa_shu_fang_yu"};
  const Row row = GameData::getInstance().getEquipCSVFile().getRowDataByKey(itemId);
  std::vector<EquipStat> stats;
  // Walks neighbouring columns of the table, with HP last. kNames covers the four before it, in
  // column order, so a column added between them needs a name at the same place.
  for (int column = EQUIP_WuLiGongJi; column <= EQUIP_HP; ++column) {
    // The number only decides whether the stat is listed; the value shown is the cell's own text.
    if (row.number(column, 0) <= 0) continue;
    stats.push_back(
        {column == EQUIP_HP ? "HP" : txt(kNames[column - EQUIP_WuLiGongJi]), row.text(column)});
  }
  return stats;
}

}  // namespace plorx
