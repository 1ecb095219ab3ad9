/*
 * Runs the screen of one lottery area, from its prices to the start of a draw. Every price shown
 * comes from BonusData::getOffer(), which updateLabel() asks anew each second, after a reload and
 * when a draw's popup calls back. cast() asks for the offer once more before it opens the award
 * popup, so what counts is the state at the tap and not the label. The layer keeps nothing but the
 * area's number.
 */
#include "features/lottery/BonusPlaceLayer.h"

#include "features/lottery/BonusAwardLayer.h"
#include "features/lottery/BonusDropItemLayer.h"
#include "features/vip/VipData.h"
#include "msglottery.pb.h"
#include "runtime/Bounded.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "widgets/guide/CPlotLayer.h"
#include "widgets/guide/Guidance.h"
#include "widgets/popups/InfoLayerManager.h"

namespace plorx {
namespace {

// Indexed by area - 1, so the entries must stay in the order of BonusData::Area.
constexpr struct {
  const char *layout, *name, *description;
} kPlaces[] = {{"1bonus/jiuwanhepan", "txt_yuchang_name1", "txt_yuchang_desc1"},
               {"1bonus/weishuidiaotai", "txt_yuchang_name2", "txt_yuchang_desc2"},
               {"1bonus/wulianchibian", "txt_yuchang_name3", "txt_yuchang_desc3"}};

}  // namespace

// The area must be 1 to 3: it picks the layout from kPlaces without a check, before anything else
// is built.
BonusPlaceLayer::BonusPlaceLayer(int area) : BonusLayer(kPlaces[area - 1].layout), m_area_id(area) {
  ui.addLayout("1bonus/angler").play(0, 90, true);
  ui["label_name"].setText(txt(kPlaces[area - 1].name));
  ui["label_desc"].setText(txt(kPlaces[area - 1].description));
  ui["btn_drop"].bindBTN("天机渔场掉落", [area] { popup<BonusDropItemLayer>(area); });
  ui["btn_ten"].bindBTN("天机渔场 十次垂钓", [this] { cast(10); });
  ui["btn_one"].bindBTN("天机渔场 单次垂钓", [this] { cast(1); });
  followGuide(ui, [this](int guide) { lead(guide); });
  // The labels are redrawn when the answer has come, not when it is asked for. A top-up and a new
  // day share this reload.
  const auto ask = [this] { BonusData::getInstance().load(toShow([this] { updateLabel(); })); };
  on(kRechargeEvent, ask);
  onNewDay(ask);
  // A draw may become free while the player looks on.
  ui.every("offers", 1, [this] { updateLabel(); });
  updateLabel();
}

void BonusPlaceLayer::updateLabel() {
  const BonusData& lottery = BonusData::getInstance();
  showOffer(ui["price_one"], lottery.getOffer(m_area_id, 1));
  showOffer(ui["price_ten"], lottery.getOffer(m_area_id, 10));
  if (m_area_id == BonusData::JIU_WAN_HE_PAN) {
    const MsgLotteryUnit& unit = lottery.getArea(m_area_id);
    // The draws left never show below zero: with a limit of 50 and 53 draws made the label reads
    // "0/50".
    ui["label_left"].setText(
        fill("%d/%d", std::max(0, boundedDifference(unit.times_limit(), unit.day_times())),
             unit.times_limit()));
  } else if (m_area_id == BonusData::WEI_SHUI_DIAO_TAI) {
    const int tickets = lottery.tickets(m_area_id);
    ui["tickets"].setVisible(tickets > 0)["label_tickets"].setText(tickets);
  }
}

void BonusPlaceLayer::cast(int count) {
  const BonusData::Offer offer = BonusData::getInstance().getOffer(m_area_id, count);
  // The order decides which single message appears: a closed area refuses without a word, used-up
  // draws come before a light purse, and the || stops at the first that applies.
  if (offer.closed || refuseUsedUp(offer) || refuseShortage(offer)) return;
  popup<BonusAwardLayer>(m_area_id, Callback<>{this, [this] { updateLabel(); }}).cast(count);
}

// A guide that has begun with a draw comes here when the results are closed.
void BonusPlaceLayer::lead(int guide) {
  // areaOfGuide() gives 0 for guides that ask for no draw, which matches no area. The second
  // branch is therefore reached for ForceType_BonusXianYu only in an area other than its own;
  // there the plot plays first and then the way out is shown.
  if (areaOfGuide(guide) == m_area_id) {
    pointAt(ui["btn_one"]);
  } else if (guide == ForceType_BonusXianYu) {
    CPlotLayer::createCPlotLayer(GuideManager::getInstance().getPlotId(guide),
                                 {this, [this] { pointAtQuit(); }});
  } else if (guide == ForceType_readyDengchanyu) {
    pointAtQuit();
  }
}

// The module's scene is the picker, so leaving an area leads back there and not to the city.
void BonusPlaceLayer::quit() { openModule(MODULE_TJYC); }

void BonusPlaceLayer::onExit() {
  InfoLayerManager::getInstance().removeLayer();
  BonusLayer::onExit();
}

}  // namespace plorx
