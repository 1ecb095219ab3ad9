/*
 * Shows the price and yield of a single conversion, performs it at a tap and plays an effect that
 * ends in the result. The screen stays hidden until the first refresh has been answered. Each tap
 * passes through mayConvert() before convert() sends anything. On success the next offer is drawn
 * first, and then playEffect() leads to showResult().
 */
#include "features/income/ConvertLayer.h"

#include "engine/scene/Action.h"
#include "features/income/Income.h"
#include "player/ItemTypes.h"
#include "tables/SceneResources.h"
#include "ui/ModulesManager.h"
#include "ui/QKUI.h"
#include "ui/Tell.h"
#include "widgets/Price.h"
#include "widgets/Purchase.h"

namespace plorx {

ConvertLayer::ConvertLayer(const ConvertStyle& style) : ConvertScreen("1mainScene/convert", style) {
  loadResourceForScene(ui_resourceChange);
  ui["label_once"].setText(txt(style.verb) + txt("txt_julingding_desc_1"));
  ui["gain_icon"].setPicture(style.icon);
  ui["gain_name"].setText(txt(style.gained));
  ui["flash"].setPicture(style.flash);

  ui["Button_1"].setText(txt(style.batchVerb)).bindBTN("批量转换", [this] {
    // The batch screen replaces this one. kConvertClosedEvent is not sent on this way, only by the
    // back button below.
    if (mayConvert()) closeAfter([this] { openModule(m_style.batchModule); });
  });
  const auto once = [this] {
    if (!mayConvert()) return;
    convert([this] {
      showOffer();  // a quick second tap pays its price
      playEffect();
    });
  };
  ui["Button_1_0"].setText(txt(style.verb)).bindBTN("转换一次", once).setClickEffect(style.sound);
  bindBack("Button_2", "关闭", [this] {
    close();
    dispatchEvent(kConvertClosedEvent);
  });

  // Hidden until showOffer() runs, so that no layout placeholders or outdated prices are seen
  // while the server is asked.
  ui.setVisible(false);
  refresh();
}

void ConvertLayer::showOffer() {
  ConvertScreen::showOffer();
  const ConvertData::Conversion next = ConvertData::getInstance().conversion(m_style.opt);
  showPrice(ui["cost"], ITEM_TYPE_GOLD_VALUE, next.gold);
  ui["gain"].setText(next.gain);
  ui.setVisible(true);
}

bool ConvertLayer::mayConvert() const {
  using enum ConvertData::Obstacle;
  // Only noneLeft and tooLittleGold can come back for a conversion; full belongs to stamina and
  // energy.
  const auto obstacle = ConvertData::getInstance().whyNot(m_style.opt);
  if (obstacle == noneLeft) tell("txt_convert_time_less");
  if (obstacle == tooLittleGold) askToRecharge(txt("txt_xianyubuzuqwcz"));
  return obstacle == none;
}

void ConvertLayer::playEffect() {
  // A copy: other answers may come while the effect plays.
  const auto made = ConvertData::getInstance().lastConverted(m_style.opt);
  const auto& [name, lastFrame, scale] = m_style.effect;
  const Ref<Node> effect =
      QKUI::createOneTimesEffect(name, 0, lastFrame, true, [this, made](int, std::string_view) {
        // Without a log entry the effect still plays, but no result is shown.
        if (made) showResult(*made);
      });
  ui["effect"].put(effect).setScale(scale);
  // The flash takes a second, half in and half out. A conversion within that time would otherwise
  // run two fades on the same picture.
  ui["flash"]->stopAllActions();
  ui["flash"]->runAction(action::sequence({action::fadeIn(0.5), action::fadeOut(0.5)}));
}

void ConvertLayer::showResult(const ConvertData::Converted& made) {
  const View result = ui["result"];
  // The gain is shown as the log gives it and is not multiplied here; the multiple only selects a
  // mark.
  result["AtlasLabel_1"].setText(fill("+%d", made.gain));
  showMultiple(result, made.multiple);
  result.setVisible(true);
  ui.play("rise");
}

}  // namespace plorx
