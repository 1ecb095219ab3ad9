/*
 * Shows the guild's walls, lets the player leaf through the castles that have some, and spends
 * items to upgrade or repair them. askWalls() fetches the data, refresh() fills the common figures
 * and returns to the first castle, and showCastle() fills the page of one castle. m_castle is the
 * castle on show and the target of spend(), with 0 for none. The stock of items is redrawn
 * whenever the bag changes.
 */
#include "features/fairyau/territory/WallLayer.h"

#include <algorithm>

#include "features/fairyau/territory/Castle.h"
#include "msgcastle.pb.h"
#include "player/Holdings.h"
#include "player/ItemData.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/Outdated.h"
#include "widgets/Price.h"

namespace plorx {
namespace {

using Castles = FairyauCastleData;

constexpr double kTurnSeconds = 0.8;  // until he has seen that another castle shows

// Numbers from 1 to 5 have a word, so 3 gives the text txt_m_3; others, such as 0 or 7, come out
// as digits.
std::string numeral(int number) {
  constexpr const char* kWords[] = {"txt_m_1", "txt_m_2", "txt_m_3", "txt_m_4", "txt_m_5"};
  const bool worded = number >= 1 && number <= std::ssize(kWords);
  return worded ? txt(kWords[number - 1]) : std::to_string(number);
}

// Leaves out castles without walls, which is why the callers may read wall_list(0) unchecked. The
// pointers lead into the current answer, so the list is built anew for each use and must not be
// kept.
std::vector<const MsgCastleWallInfo*> walledCastles() {
  std::vector<const MsgCastleWallInfo*> walled;
  for (const MsgCastleWallInfo& castle : Castles::getInstance().getMsgCastleAns().wall_info()) {
    if (!castle.wall_list().empty()) walled.push_back(&castle);
  }
  return walled;
}

}  // namespace

// Item, cost and operation, in the order of the panels: the constructor and showStock() pair them
// by index.
const std::array<WallLayer::Use, 4> WallLayer::kUses{{{36301, 20, Castles::UpgradeWall},
                                                      {36302, 10, Castles::UpgradeWall},
                                                      {36301, 10, Castles::RepairWall},
                                                      {36302, 20, Castles::RepairWall}}};

WallLayer::WallLayer() : CastlePopup("1fairyauTerritory/chengqiangxinxi") {
  const std::vector<View> rows = ui.all("Panel_item_", kUses.size());
  for (size_t i = 0; i < kUses.size(); ++i) bindUse(rows[i], kUses[i]);
  on(kBagChangedEvent, [this] { showStock(); });
  // The stock comes from the bag and can be shown at once, while the walls have to wait for the
  // answer.
  showStock();
  ui["Button_Limit_Left"].bindBTN("上一领地", [this] { showCastle(m_position - 1); });
  ui["Button_Limit_Right"].bindBTN("下一领地", [this] { showCastle(m_position + 1); });
  ui["Button_1"].bindBTN("刷新", [this] { askWalls(); });
  askWalls();
}

void WallLayer::bindUse(const View& row, const Use& use) {
  const bool raises = use.opt == Castles::UpgradeWall;
  row["Text_25_1"].setText(txt(raises ? "txt_xm_jingyan" : "txt_naijiu"));
  row["Text_25_1_0"].setText(raises ? "+1000" : "+10" + txt("txt_defendview_wan"));
  showPrice(row["Text_25_1_0_0"], use.item, use.cost);
  row["Text_Title"].setText(txt(raises ? "txt_shengji" : "txt_xiuli"));
  // The use is copied into the callback, so the button carries its own item, cost and operation.
  row["Btn_use"].bindBTN(raises ? "升级城墙" : "修理城墙", [this, use] { spend(use); });
}

void WallLayer::showStock() const {
  const std::vector<View> rows = ui.all("Panel_item_", kUses.size());
  for (size_t i = 0; i < kUses.size(); ++i) {
    ItemIcon& icon = rows[i]["Node_1"].put(ItemIcon::create(kUses[i].item));
    icon.setCount(ownedAmount(kUses[i].item));
    icon.setScale(0.9f);
    rows[i]["Text_ningzi"].setText(icon.getItemName());
  }
}

void WallLayer::askWalls() {
  castles().reqCastle(Castles::GetDefence, toShow([this] { refresh(); }));
}

void WallLayer::refresh() {
  const auto walled = walledCastles();
  // Without walls an empty message stands in, so that the reads below stay valid; show() then
  // blanks the labels instead of printing zeros. Otherwise the first castle's first wall supplies
  // level, experience and defence for all.
  const MsgCastleWallUnit wall = walled.empty() ? MsgCastleWallUnit() : walled[0]->wall_list(0);
  const auto show = [&](const char* label, const std::string& value) {
    ui[label].setText(walled.empty() ? "" : value);
  };
  show("Text_dengji_val", std::to_string(wall.level()));
  show("Text_jingyan_val", wallExperience(wall.exp(), wall.level_exp()));
  show("Text_shuliang_val", std::to_string(castles().openWalls()));
  show("Text_hp_val", inTenThousands(wall.acc_hp(), Wan::OneDecimal));
  show("Text_wufang_val", std::to_string(wall.phy_def()));
  show("Text_fafang_val", std::to_string(wall.mag_def()));
  // Goes back to the first castle, as the new answer may hold others than the one that was open.
  showCastle(0);
  showStock();
}

void WallLayer::showCastle(int position) {
  ui.stop("turned");  // who turns the page himself has seen it
  const auto walled = walledCastles();
  ui["Panel_Castle"].setVisible(!walled.empty());
  // Cleared before the early return, so that without walls spend() finds 0 and sends nothing.
  m_castle = 0;
  if (walled.empty()) return;
  // The arrows stop at the ends. With three castles, left from 0 asks for -1 and stays at 0, and
  // right from 2 asks for 3 and stays at 2.
  m_position = std::clamp(position, 0, static_cast<int>(walled.size()) - 1);
  const MsgCastleWallInfo& castle = *walled[static_cast<size_t>(m_position)];
  const MsgCastleWallUnit& wall = castle.wall_list(0);
  m_castle = castle.castle_id();
  ui["Text_ld_name"].setText(Castle::nameOf(m_castle));
  ui["Text_cur_progress"].setText(fill("%s%s(%s)", txt("txt_changqiang_name"), numeral(wall.id()),
                                       percentLeft(wall.process())));
  ui["Text_cur_hp"].setText(inTenThousands(wall.now_hp(), Wan::OneDecimal));
}

void WallLayer::spend(const Use& use) {
  if (m_castle == 0) return;
  // Checked on the client first, so a player who has too few gets a message and no request goes
  // out.
  if (ownedAmount(use.item) < use.cost) return tell("txt_daojunbuzu");
  if (m_spending) return;
  // The castle paid for is remembered, because refresh() changes m_castle. After a repair on the
  // second castle the first one shows, the ids differ, and the timer holds the ticket for another
  // 0.8 seconds; taps in that time end at the check above. Turning the page stops the timer and
  // lets the ticket go early.
  const auto used = [this, castle = m_castle, ticket = m_spending.begin()] {
    refresh();
    // A finger that goes on tapping does not mean the castle that shows now.
    if (m_castle != castle) ui.after("turned", kTurnSeconds, [ticket] {});
  };
  // If the request turns out to be outdated, the walls are asked for again instead of being
  // redrawn from old data.
  castles().useOnWall(use.opt, m_castle, use.item, use.cost,
                      onAnswer(used, outdated([this] { askWalls(); })));
}

}  // namespace plorx
