/*
 * Shows the VIP levels as pages, each with its privileges, its gift and the state of that gift.
 * The pages begin as empty nodes and are filled when they are first needed: the one in view at
 * once, its neighbours shortly after by a timer. m_filled records which levels have content, and
 * the claim buttons are updated on those alone. show() is the entry for each opening; it updates
 * the progress and claims and then turns to the player's own level.
 */
#include "features/vip/PrivilegeLayer.h"

#include "engine/controls/PageView.h"
#include "features/vip/VipData.h"
#include "features/vip/VipProgress.h"
#include "features/vip/WeekGift.h"
#include "tables/columns/Vip.h"
#include "tables/GameData.h"
#include "widgets/Outdated.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

constexpr double kBesideSeconds = 0.05;

// The ids of a level start at level times 100 and run on until one is missing: level 3 reads 300,
// 301, 302 and so on. A gap in the ids would cut the list short, and a hundred lines would run on
// into the next level's.
std::string privilegesOf(int level) {
  constexpr int kIdsOfLevel = 100;
  const QKCSVFile& table = GameData::getInstance().getVipRightCSVFile();
  std::string lines;
  for (int id = level * kIdsOfLevel; const Row line = table.getRowDataByKey(id); ++id) {
    lines += fill(line.text(VIP_RIGHT_WORDS), line.text(VIP_RIGHT_VALUE)) + "<br>";
  }
  return lines;
}

Awards giftOf(int level) { return vipItems(level, VIP_ITEM_ID_1); }

}  // namespace

PrivilegeLayer::PrivilegeLayer(Callback<> toRecharge, Callback<> closeAll)
    : Screen("1VIP/privilege") {
  ui["btn_goto_charge"].bindBTN("前往充值按钮", std::move(toRecharge));
  ui["btn_close_brivilege"].bindBTN("特权关闭按钮", std::move(closeAll));
  ui["zhoulibao_btn"].bindBTN("周礼包", [this] { showWeekGifts(true); });
  ui["chaKanTeQuan_btn"].bindBTN("查看特权", [this] { showWeekGifts(false); });

  auto& pages = ui["pv_privilege"].as<PageView>();
  // One empty node for each level, so the page index is the level minus 1 before any content is
  // made.
  for (int level = 1; level <= MAX_VIP_LV; ++level) pages.addPage(make<Node>());
  pages.setTurnHandler([this](int) { pageTurned(); });
  ui["btn_pre_page"].bindBTN("上一页", [&pages] { pages.scrollToPage(pages.current() - 1); });
  ui["btn_next_page"].bindBTN("下一页", [&pages] { pages.scrollToPage(pages.current() + 1); });
}

void PrivilegeLayer::show() {
  setVisible(true);
  showVipProgress(ui["progress"]);
  showClaims();
  ui["pv_privilege"].as<PageView>().jumpToPage(VipData::getInstance().getVipLevel() - 1);
  // Called directly, so the arrows and the page are set up without relying on the jump to report a
  // turn.
  pageTurned();
}

View PrivilegeLayer::pageOf(int level) const {
  return {*ui["pv_privilege"].as<PageView>().page(level - 1), *this};
}

void PrivilegeLayer::pageTurned() {
  const int level = ui["pv_privilege"].as<PageView>().current() + 1;
  ui["previous"].setVisible(level > 1)["img_vip_blow"].setText(fill("VIP%d", level - 1));
  ui["following"].setVisible(level < MAX_VIP_LV)["img_vip_up"].setText(fill("VIP%d", level + 1));
  // insert() reports true only for a level not yet in the set, so a page is filled once however
  // often it is turned to.
  if (m_filled.insert(level).second) fillPage(level);
  // The neighbours wait a moment, so that their cost does not add to that of the page just opened.
  ui.after("beside", kBesideSeconds, [this] { fillBeside(); });
}

// One after the other: they come into sight only when a finger pulls them there.
void PrivilegeLayer::fillBeside() {
  // Read again at each run, so after a further turn the work goes on beside the new page.
  const int level = ui["pv_privilege"].as<PageView>().current() + 1;
  // The next level first, then the previous: on page 5 one run fills 6 and the following one 4;
  // the run after that finds nothing to do and ends the chain. The range is tested before
  // insert(), which keeps levels without a page out of m_filled.
  for (const int near : {level + 1, level - 1}) {
    if (near < 1 || near > MAX_VIP_LV || !m_filled.insert(near).second) continue;
    fillPage(near);
    return ui.after("beside", kBesideSeconds, [this] { fillBeside(); });
  }
}

// Expects an empty page, since the content is added as a child; the callers ensure this through
// m_filled. The claim state comes last because it works on the buttons added here.
void PrivilegeLayer::fillPage(int level) {
  const View page = pageOf(level).addItem(ui["page"]);
  page["teQuan_ldl"].setText(fill("VIP%d %s", level, txt("txt_zun_xiang_te_quan")));
  page["liBao_ldl"].setText(fill("VIP%d %s", level, txt("txt_hao_hua_li_bao")));
  page["wenzi_scroll"].setRichText(privilegesOf(level));
  RewardSlots{"node_gift_pack"}.show(page, giftOf(level));
  page["btn_no_reward"]["lingqu_ldl"].setText(fill(txt("txt_vip_d_ji_ke_ling_qu"), level));
  page["btn_get_reward"].bindBTN("领取礼包", [this, level] { claim(level); });
  showClaim(level);
}

void PrivilegeLayer::showClaims() {
  // Pages that are not filled have no buttons yet; they get their state when fillPage() makes
  // them.
  for (const int level : m_filled) showClaim(level);
}

void PrivilegeLayer::showClaim(int level) {
  const VipData& vip = VipData::getInstance();
  const bool claimed = vip.isLevelGiftClaimed(level), waits = vip.hasLevelGift(level);
  const View page = pageOf(level);
  page["btn_alread_get"].setVisible(claimed);
  page["btn_get_reward"].setVisible(waits).showEffect("lq_btn", waits);
  // The third state, shown when the gift is neither claimed nor waiting, names the level that is
  // needed.
  page["btn_no_reward"].setVisible(!claimed && !waits);
}

void PrivilegeLayer::claim(int level) {
  const auto claimed = [this, level] {
    showClaim(level);
    showAward(giftOf(level));
  };
  // For an answer showing that this page was out of date: the VIP info is requested again and then
  // the claims of the filled pages are redrawn.
  const auto askAgain = [this] {
    VipData::getInstance().reqVipOpt(VipData::GET_INFO, 0, toShow([this] { showClaims(); }));
  };
  VipData::getInstance().reqVipOpt(VipData::GET_TREASURE_BOX, level,
                                   onAnswer(claimed, outdated(askAgain)));
}

void PrivilegeLayer::showWeekGifts(bool shown) {
  // The gifts are made on the first call and kept, so later switches change visibility alone.
  if (!std::exchange(m_hasWeekGifts, true)) ui["WeekGiftPnl"]->addChild(make<WeekGift>());
  for (const auto name : {"WeekGiftPnl", "chaKanTeQuan_btn"}) ui[name].setVisible(shown);
  for (const auto name : {"panel_page_opt", "zhoulibao_btn"}) ui[name].setVisible(!shown);
}

}  // namespace plorx
