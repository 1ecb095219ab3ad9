/*
 * Lists the weekly packs by VIP level and lets the player buy them. load() asks for the VIP state,
 * and its answer calls setUiData(), which adds the rows that are lacking and sets their buttons.
 * reqBuy() sends a purchase; success sets the buttons again and shows the pack's items, while
 * failure goes to a handler made of load() and refused().
 */
#include "features/vip/WeekGift.h"

#include "features/vip/VipData.h"
#include "player/ItemTypes.h"
#include "runtime/ErrorCodes.h"
#include "tables/columns/Vip.h"
#include "tables/GameData.h"
#include "ui/Tell.h"
#include "widgets/Answering.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/Outdated.h"
#include "widgets/Price.h"
#include "widgets/Reactions.h"

namespace plorx {
namespace {

// Too little premium currency gets a message of its own; other codes are left to dealErrorCode.
void refused(int code) {
  const auto jadeShort = [] { tell("txt_xianyu_less"); };
  answering({{errorcodes::ERROR_GOLD_LESS, jadeShort}}, dealErrorCode)(code);
}

Awards packOf(int level) { return vipItems(level, VIP_week_item_id_1); }

}  // namespace

Awards vipItems(int level, int firstColumn) {
  const Row row = GameData::getInstance().getVipCSVFile().getRowDataByKey(level);
  Awards items;
  for (const ItemCount& item : row.items(firstColumn, 5)) items.push_back({item.id, item.count});
  return items;
}

WeekGift::WeekGift() : Screen("1VIP/zhoujiangli") {
  askDaily([this] { load(); });
}

void WeekGift::load() {
  VipData::getInstance().reqVipOpt(VipData::GET_INFO, 0, toShow([this] { setUiData(); }, refused));
}

void WeekGift::setUiData() {
  const QKCSVFile& table = GameData::getInstance().getVipCSVFile();
  // Starts at 1, so the table's first row gets no pack. The level is read from the row and not
  // taken from the index.
  for (int index = 1; index < table.getRows(); ++index) {
    const Row row = *table.getRowData(index);
    const int level = row.whole(VIP_ID);
    // A row is added once per level; adding it on later calls would list the pack twice.
    if (!m_rows.contains(level)) addRow(level, row.whole(VIP_week_gold));
    // This reads the last VIP answer, so setUiData() belongs right after one, as in both of its
    // callers.
    const bool bought = VipData::getInstance().isWeekGiftBought(level);
    const View button = m_rows[level]["button_lingqu"].setEnabled(!bought);
    button["lingqu_lbl"].setVisible(!bought);
    button["label_noGet"].setVisible(bought);
  }
}

void WeekGift::addRow(int level, int price) {
  const View row = m_rows[level] = ui["WeekGiftList"].addItem(ui["Panel_zhoujiangli"]);
  row["AtlasLabel_1"].setText(fill("VIP%d", level));
  showPrice(row["shuliang_lbl"], ITEM_TYPE_GOLD_VALUE, price);
  RewardSlots{"Panel_jiangli_"}.show(row, packOf(level));
  row["button_lingqu"].bindBTN("button_lingqu", [this, level] { reqBuy(level); });
}

void WeekGift::reqBuy(int level) {
  const auto bought = [this, level] {
    setUiData();
    showAward(packOf(level));
  };
  VipData::getInstance().reqVipOpt(VipData::BUY_WEEK_GIFT, level,
                                   onAnswer(bought, outdated([this] { load(); }, refused)));
}

}  // namespace plorx
