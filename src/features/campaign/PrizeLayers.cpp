/*
 * Lists the prize stages of one kind that the player may fight, and announces a single new one in
 * a layer of its own. Both draw a stage through showPrize(). The list is filled once, in the
 * constructor, and showOffers() must come before followGuide(), because it sets m_firstFight, on
 * which the guide's callback depends.
 */
#include "features/campaign/PrizeLayers.h"

#include <algorithm>

#include "features/campaign/StageFight.h"
#include "features/campaign/StageLooks.h"
#include "player/LevelDataManager.h"
#include "tables/columns/Stages.h"
#include "widgets/guide/Guidance.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

// Fills the layout "1level/jiangliguan_tu".
void showPrize(const View& ui, CampaignStage stage) {
  const LevelData& level = stage.record();
  ui["picture"].setPicture(stagePicture(level.levelCardIcon));
  // There are only two emblems: any kind but plot_money gets the chest.
  ui["emblem"].setPicture(stage.kind == plot_money ? "ui/icon/itemIcon/ty_pixiuguan.png"
                                                   : "ui/icon/itemIcon/ty_baoxiangguan.png");
  ui["label_name"].setText(level.levelName);
  ui["label_level"].setText(
      fill(txt("txt_prize_level_fmt"), stage.row().whole(CHAPTER_ZhanChangDengJi)));
}

}  // namespace

PrizeListLayer::PrizeListLayer(int kind, const View& back)
    : Screen("1level/jiangliguan"), m_kind(kind) {
  ui["label_title"].setText(txt(kind == plot_money ? "txt_prize_money" : "txt_prize_chest"));
  ui["label_about"].setText(
      txt(kind == plot_money ? "txt_prize_money_about" : "txt_prize_chest_about"));
  showOffers();
  const auto lead = [this](int guide) {
    // Who has been invited to a prize is not led away from it.
    if (!CampaignStage{m_kind}.playsGuide(guide)) return static_cast<bool>(m_firstFight);
    // With no offer there is no button to point at, so the guide is reported and does not hold the
    // player on an empty page.
    m_firstFight ? void(pointAt(m_firstFight)) : reportGuide(guide);
    return true;
  };
  followGuide(ui, lead, back);
}

void PrizeListLayer::showOffers() {
  const std::vector<PrizeOffer> offers = prizeOffers(m_kind);
  const View list = ui["offers"], sample = ui["offer"];
  ui["panel_empty"].setVisible(offers.empty());
  // A few cards stand in the middle.
  const Size room = list->contentSize();
  const float needed = sample->contentSize().width * static_cast<float>(offers.size());
  // Three cards of width 200 in a room of 900 shrink the list to 600, while six would need 1200
  // and leave it at 900.
  list->setContentSize({std::min(room.width, needed), room.height});

  for (const PrizeOffer& offer : offers) {
    const View card = list.addItem(sample);
    showPrize(card, offer.stage);
    card["label_count"].setText(fill(txt("txt_prize_count_fmt"), offer.count));
    RewardSlots{"drop_", 0.75f}.show(card, offer.stage.record().itemIDs);
    // The stage is copied into the handler, as offers is gone by the time of the tap.
    card["button_fight"].bindBTN("挑战",
                                 [this, stage = offer.stage] { startStageFight(stage, *this); });
    if (!m_firstFight) m_firstFight = card["button_fight"];
  }
}

NewPrizeLevelLayer::NewPrizeLevelLayer(CampaignStage stage, Callback<> onGo)
    : Screen("1level/xinjiangliguan") {
  showPrize(ui, stage);
  ui["label_desc"].setText(stage.record().levelDesc);
  bindClose("button_later", "稍后再去");
  ui["button_go"].bindBTN("立即前往", [this, stage, onGo = std::move(onGo)] {
    // Set ahead of onGo, so that what it opens finds the kind of this prize.
    LevelDataManager::getInstance().setPlotType(stage.kind);
    closeAfter(onGo);
  });
}

}  // namespace plorx
