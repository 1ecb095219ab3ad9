/*
 * Shows the three lottery areas side by side and leads into the one that is tapped. The
 * constructor binds the bars and schedules askDaily() with load(); both callbacks of the request
 * end in showAreas(), which lifts the mask and fills the bars from BonusData. When a countdown to
 * a free draw runs out, load() is asked again, so the screen keeps itself up to date. m_loading
 * stops a second request while one is under way.
 */
#include "features/lottery/BonusPlaceSelectLayer.h"

#include "features/lottery/BonusPlaceLayer.h"
#include "features/vip/VipData.h"
#include "msglottery.pb.h"
#include "net/Poll.h"
#include "tables/ServerClock.h"
#include "ui/dialogs/CommonRuleLayer.h"
#include "ui/ModulesManager.h"
#include "ui/QKTool.h"
#include "ui/Scenes.h"
#include "widgets/guide/Guidance.h"

namespace plorx {
namespace {

constexpr int kAreas = 3, kFreeDrawsADay = 5;

}  // namespace

BonusPlaceSelectLayer::BonusPlaceSelectLayer() : BonusLayer("1bonus/bonus") {
  ui.play(0, 10, true);
  ui["btn_rule"].bindBTN("规则", [] { popup<CommonRuleLayer>(rule_yuchang); });
  for (int area = 1; area <= kAreas; ++area) {
    ui.at("area_", area).bindTouch("天机渔场类型" + std::to_string(area), [area] {
      // Checked at the tap and not at binding, as the areas' data arrives later and a top-up may
      // change the answer.
      if (!BonusData::getInstance().isOpen(area)) return;
      g_gotoScene(make<BonusScene>(make<BonusPlaceLayer>(area)));
    });
  }
  // A top-up from the bar may open the pond.
  on(kRechargeEvent, [this] { showAreas(); });
  // It waits for the mask to go.
  followGuide(ui["areas"], [this](int guide) { lead(guide); });
  ui.after("load", 0, [this] { askDaily([this] { load(); }); });
}

void BonusPlaceSelectLayer::load() {
  // exchange() sets the flag and tells its former value in one step; showAreas() clears it again,
  // after a refusal too, or no later load would get through.
  if (std::exchange(m_loading, true)) return;
  BonusData::getInstance().load(toShow([this] { showAreas(); }, [this](int) { showAreas(); }));
}

void BonusPlaceSelectLayer::showAreas() {
  m_loading = false;
  ui["mask"].setVisible(false);
  const BonusData& lottery = BonusData::getInstance();
  // Bars for which the server has sent no unit stay as the layout has them; with an empty list the
  // loop does nothing.
  for (int area = 1; area <= std::min(kAreas, lottery.getMsgAns().lottery_info_list_size());
       ++area) {
    const View bar = ui.at("area_", area);
    const bool open = lottery.isOpen(area);
    // The offer is filled in even while the price is hidden, so opening the area only has to make
    // it visible.
    showOffer(bar["price"].setVisible(open), lottery.getOffer(area, 1));
    bar["locked"].setVisible(!open);
    bar["vip_level"].setPicture(fill("img_ty_VIP%d.png", lottery.getArea(area).vip_limit()));
    if (area == BonusData::WU_LIAN_CHI_BIAN) {
      bar["note"].setText(txt("txt_yuchang_sure_catch")).setVisible(open);
    } else {
      showFreeDraws(bar, area);
    }
  }
}

void BonusPlaceSelectLayer::showFreeDraws(const View& bar, int area) {
  const BonusData& lottery = BonusData::getInstance();
  const MsgLotteryUnit& unit = lottery.getArea(area);
  const bool free = lottery.getOffer(area, 1).payment == BonusData::Offer::Free;
  const bool daily = area == BonusData::JIU_WAN_HE_PAN;
  // In the daily area a countdown makes sense only while free draws are left: with free_num 0 and
  // time_next still ahead, the note says that today's are used up. The other area waits by the
  // clock alone.
  const bool waiting =
      unit.time_next() > ServerClock::getInstance().getNowTime() && (unit.free_num() > 0 || !daily);
  bar.at("free_", area).setVisible(free);
  const View note = bar["note"];
  if (waiting) {
    // Exactly one of four notes applies, tested in this order: waiting, no free draw, the daily
    // count such as "3/5", or ready.
    note.countdown(unit.time_next(), polling([this] { load(); }), [](int64_t left) {
      return QKTool::sToTMS(static_cast<double>(left), true) + txt("txt_free_zhihou");
    });
  } else if (!free) {
    note.setText(txt("txt_jinrimianfeicishuyongwan"));
  } else if (daily) {
    note.setText(txt("txt_today_left_time") + fill("%d/%d", unit.free_num(), kFreeDrawsADay));
  } else {
    note.setText(txt("txt_yuchang_free_ready"));
  }
}

void BonusPlaceSelectLayer::lead(int guide) {
  // This guide has no area, so it must be handled before the lookup, whose 0 ends the method.
  if (guide == ForceType_readyDengchanyu) return pointAtQuit();
  const int area = areaOfGuide(guide);
  if (area == 0 || !BonusData::getInstance().isOpen(area)) return;
  const View bar = ui.at("area_", area);
  pointAt(bar).aimAt(bar["fish"]);
}

void BonusPlaceSelectLayer::quit() { goToCity(); }

}  // namespace plorx
