/*
 * Shows reactions that many screens share: answers to refusals, a plain confirm dialog, a fading
 * message and the count of battle power. Dialogs and messages are built here from layouts, and
 * helpers then bind or animate their parts by name. The power display is kept in the running scene
 * under a fixed name, by which a later call finds and reuses it.
 */
#include "widgets/Reactions.h"

#include <cmath>

#include "engine/controls/Button.h"
#include "engine/controls/Text.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "net/QKMessage.h"
#include "player/ItemTypes.h"
#include "runtime/Bounded.h"
#include "runtime/ErrorCodes.h"
#include "runtime/Texts.h"
#include "tables/columns/System.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "ui/QKUI.h"
#include "ui/ReturnKeys.h"
#include "ui/ScreenTools.h"
#include "ui/TipsHelper.h"
#include "ui/View.h"
#include "ui/WindowsManager.h"
#include "widgets/popups/PopupWindow.h"

namespace plorx {
namespace {

constexpr const char* kPowerLayout = "1commonresource/zhanDouLiTiSheng";
constexpr const char* kPowerName = "zhanDouLiTiSheng";
constexpr int kPowerSteps = 20;
constexpr const char* kMessageWords = "peiYang_lbl";
constexpr const char* kMessageGround = "peiYangDi_img";

Ref<Node> addPowerEffect(Scene& scene) {
  using namespace action;
  const Ref<Node> effect = QKUI::getUI(kPowerLayout);
  effect->setName(kPowerName);
  effect->setPosition(597, 537);
  scene.addChild(effect);

  // The number shrinks from three times its size for 0.15 seconds. Just then the flash appears at
  // once, and it is gone at 0.3 seconds, grown to double.
  Node& flash = QKUI::need(*effect, "img_zhanDouLiFade");
  flash.setOpacity(0);
  flash.runAction(sequence({delay(0.15), fadeIn(0), together({fadeOut(0.15), scaleTo(0.15, 2)})}));
  for (const char* part : {"img_zhanDouLi", "zhanLiZhi_AtlasLabel"}) {
    Node& node = QKUI::need(*effect, part);
    node.setScale(3);
    node.runAction(scaleTo(0.15, 1));
  }
  return effect;
}

// Unlike askToRecharge() it stays open under the recharge screen, so that the player finds back.
void offerRecharge() {
  const Ref<Node> dialog = createCommonDlg(txt("txt_gold_not_enough"));
  bindBtn(QKUI::need<Button>(*dialog, "confirm_btn"), [] { openModule(MODULE_CC); });
  // A plain pointer, so that this handler does not prolong the dialog's life.
  bindReturnKey(*dialog, [dialog = dialog.get()] { dialog->removeFromParent(); });
  WindowsManager::popup(dialog);
}

}  // namespace

void dealErrorCode(int code) {
  // Asked before the table, unlike in CCMessageBoxForErrno(), so a code without a row can still
  // lead to an offer.
  const QKMessage::Known known = QKMessage::sharedMessage().tellOf(code);
  if (known == QKMessage::Known::NoNews) return;
  const Row error = GameData::getInstance().getErrorCSVFile().getRowDataByKey(code);
  const std::string text = error.text(ERROR_Hint_Content);
  // No `else` follows: short silver opens its window and may show the table's tip as well, while
  // short gold brings only the offer.
  if (code == errorcodes::ERROR_SILVER_LESS) PopupWindow::open(ITEM_TYPE_SILVER_VALUE);
  if (code == errorcodes::ERROR_GOLD_LESS) {
    // A text of "0" in the table counts as none, like an empty one.
    offerRecharge();
  } else if (!text.empty() && text != "0" && known == QKMessage::Known::Nothing) {
    TipsHelper::createPopTipsView(text);
  }
}

Ref<Node> createCommonDlg(const std::string& text) {
  const Ref<Node> dialog = QKUI::getUI("1commonresource/common_dialog");
  const View ui(*dialog);
  bindBtn(ui["cancel_btn"].setText(txt("txt_qu_xiao")).as<Button>(),
          [ui] { ui->removeFromParent(); });
  ui["confirm_btn"].setText(txt("txt_que_ding"));
  // Without a text the layout's own words stay.
  if (!text.empty()) ui["Content_Txt"].setText(text);
  return dialog;
}

void setCommonDlgOkCallback(Node& dialog, Callback<> callback) {
  bindBtn(QKUI::need<Button>(dialog, "confirm_btn"), [&dialog, callback = std::move(callback)] {
    // The callback may itself take the dialog off the screen. This reference keeps it alive for
    // the removal below.
    const Ref<Node> living(&dialog);
    callback();
    dialog.removeFromParent();
  });
}

Ref<Node> createErrorDlg(const std::string& message) {
  Ref<Node> dialog = QKUI::getUI("texturePacker/develop");
  auto& words = QKUI::need<Text>(*dialog, kMessageWords);
  words.setText(message);
  Node& ground = QKUI::need(*dialog, kMessageGround);
  // Measured after the words are set: 200 wide words get a ground of 260, and its height stays.
  ground.setContentSize({words.contentSize().width + 60, ground.contentSize().height});
  return dialog;
}

void popAndFadeOutWidget(Node& message) {
  constexpr double kSeconds = 2;
  // The two parts fade, not the message itself, which only waits for the same time before it goes.
  // The names are those that createErrorDlg() uses.
  for (const char* part : {kMessageWords, kMessageGround}) {
    QKUI::need(message, part).runAction(action::fadeOut(kSeconds));
  }
  message.runAction(action::sequence({action::delay(kSeconds), action::removeSelf()}));
}

void playFightUpAni(int oldPower, int newPower) {
  Scene& scene = *Director::get().runningScene();
  Ref<Node> effect = scene.getChildByName(kPowerName);
  if (!effect) effect = addPowerEffect(scene);
  WindowsManager::moveToFront(*effect);  // pieces are forged in popups
  // A display from an earlier call may be in its closing fade. Stopping that also drops the
  // removal at its end, which would cut the new count short; the opacity then has to be restored.
  effect->stopAllActions();
  effect->setOpacity(255);
  auto& number = QKUI::need<Text>(*effect, "zhanLiZhi_AtlasLabel");
  number.setText(std::to_string(oldPower));

  effect->schedule(
      "count",
      [=, &number, node = effect.get(), ticks = 0](double) mutable {
        if (++ticks < kPowerSteps) {
          // From 100 to 150 the first tick adds 2.5, rounded up to 3, and shows 103; the
          // nineteenth shows 148. Downwards the share is negative and works alike. The factor 1.0
          // makes the difference a double, so it cannot overflow an int.
          const double gained = std::ceil((1.0 * newPower - oldPower) * ticks / kPowerSteps);
          return number.setText(std::to_string(boundedSum(oldPower, gained)));
        }
        // The twentieth tick, after one second, sets the exact target instead of a computed share.
        number.setText(std::to_string(newPower));
        node->runAction(action::sequence({action::fadeOut(0.5), action::removeSelf()}));
        // Comes last because it may destroy this function along with its captures.
        node->unschedule("count");
      },
      0.05);
}

}  // namespace plorx
