/*
 * Offers the peach feast while there is something to claim. The state is asked for on opening and
 * again through onHour(), and showButton() sets the button from the red point. A successful claim
 * plays an effect in eat(), which ends by setting the button again.
 */
#include "features/welfare/PowerTaskWidget.h"

#include "features/welfare/OnlineData.h"
#include "ui/Tell.h"
#include "widgets/Outdated.h"

namespace plorx {

PowerTaskWidget::PowerTaskWidget(Callback<> tipsChanged)
    : WelfareTab("1welfare/pantaoshengyan", std::move(tipsChanged)) {
  const auto ask = [this] {
    OnlineData::getInstance().sendReq(OnlineData::GET_PEACH, 0, toShow([this] { showButton(); }));
  };
  ask();
  onHour(ask);  // it is served at certain hours
  ui["btn_eat"].bindBTN("领取", [this, ask] {
    OnlineData::getInstance().sendReq(OnlineData::CLAIM_PEACH, 0,
                                      onAnswer([this] { eat(); }, outdated(ask)));
  });
  refreshTips();
}

void PowerTaskWidget::showButton() {
  ui["btn_eat"].setVisible(OnlineData::getInstance().getPeachTips());
  refreshTips();
}

void PowerTaskWidget::eat() {
  constexpr int kLastFrame = 18;
  // Hidden before the effect starts, so that the meal cannot be claimed a second time while it
  // plays.
  ui["btn_eat"].setVisible(false);
  refreshTips();  // the player may leave before the effect ends
  const View effect = ui["node_effect_place"].addLayout("1welfare/paotao_effect");
  // The handler keeps its own handle to the effect, so it can remove the layout when the "end"
  // event comes.
  effect.play(0, kLastFrame).onFrameEvent("end", [this, effect] {
    effect->removeFromParent();
    tell("txt_lingqu_sucess");
    showButton();
  });
}

}  // namespace plorx
