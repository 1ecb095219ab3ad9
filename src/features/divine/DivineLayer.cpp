/*
 * Shows the stored fortune and lets the player pay for another. The constructor listens for
 * kChanged before it asks for the current fortune, so showFortune runs for its own request and for
 * those sent elsewhere. Drawing anew sends a request as well; the new words arrive through the
 * same event, and the reply only adds the light effect.
 */
#include "features/divine/DivineLayer.h"

#include "features/divine/DivineData.h"
#include "msgdivine.pb.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

constexpr int kRows = 3;  // of bonuses, and of things to avoid

DivineData& divine() { return DivineData::getInstance(); }

}  // namespace

DivineLayer::DivineLayer() : Screen("1divination/divination") {
  bindClose("Button_2", "关闭按钮");
  ui["gaiming_btn"].bindBTN("购买", [this] { askToRedraw(); });
  // Whoever has asked: the city does at midnight.
  on(DivineData::kChanged, [this] { showFortune(); });
  // After a refusal, the fortune that the city has fetched is good enough.
  divine().sendDivineReq(DivineData::CURRENT,
                         toShow([this] { showFortune(); }, [this](int) { showFortune(); }));
}

void DivineLayer::showFortune() {
  const int guardian = divine().picture();
  for (const View& icon : ui.all("zhanbu_img_")) {
    icon.setPicture(guardian > 0 ? fill("btn_zj_zhanbu_%d.png", guardian) : "");
  }
  ui["ji_ldl_1"].setText(divine().leftPhrase());
  ui["ji_ldl_2"].setText(divine().rightPhrase());
  showBonuses();

  std::vector<std::string> avoid = divine().thingsToAvoid();
  // Cuts a longer list and pads a shorter one with empty strings, so that labels 4 to 6 are all
  // written and no words of the last fortune remain.
  avoid.resize(kRows);
  int label = kRows;  // they follow the bonuses' labels
  for (const std::string& words : avoid) ui.at("zengyi_lbl_2_", ++label).setText(words);
}

void DivineLayer::showBonuses() {
  const auto& bonuses = divine().getMsgAns().divine_info().divine_list();
  // When everything is favoured, the single line replaces the rows, which are blanked. That line's
  // label is number 4 of the same series as the rows 1 to 3, so a fourth row would collide with
  // it.
  const bool all = divine().favoursAll();
  ui["zengyi_lbl_4"].setText(all ? txt("txt_divine_all") : "");
  for (int row = 0; row < kRows; ++row) {
    const bool shown = !all && row < bonuses.size();
    ui.at("zengyi_lbl_", row + 1).setText(shown ? DivineData::moduleText(bonuses[row]) : "");
    ui.at("zengyi_lbl_2_", row + 1).setText(shown ? DivineData::effectText(bonuses[row]) : "");
  }
}

// Whether he can pay is the server's to say.
void DivineLayer::askToRedraw() {
  const auto redraw = [this] {
    // No redraw is needed here, since the kChanged listener does that.
    divine().sendDivineReq(DivineData::DIVINE_ANEW, onAnswer([this] { celebrate(); }));
  };
  askToSpend({.before = txt("txt_divine_nitian"),
              .price = divine().get_consume_gold(),
              .currency = txt("txt_20_xianyu"),
              .after = {plainWords(txt("txt_divine_ok"))}},
             {this, redraw});
}

void DivineLayer::celebrate() {
  for (const View& place : ui.all("node_effect_")) {
    const View light = place.addLayout("1divination/zhanbutexiao");
    // Each light removes itself at the end of its animation, so repeated draws do not pile up
    // layouts.
    light.play("flash").onFrameEvent("end", [light] { light->removeFromParent(); });
  }
}

}  // namespace plorx
