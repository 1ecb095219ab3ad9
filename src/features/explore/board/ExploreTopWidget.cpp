/*
 * Shows the move points and the progress at the head of the board. The points are redrawn each
 * second from what ConvertData holds, without a request; getMovePower asks the server and redraws
 * after the answer. Callbacks that outlast a call are tied to the panel's node.
 */
#include "features/explore/board/ExploreTopWidget.h"

#include "features/income/ConvertData.h"
#include "features/income/Income.h"
#include "widgets/bar/CommonBar.h"
#include "widgets/popups/DetailInfoLayer.h"

namespace plorx {
namespace {

constexpr double kNoteSeconds = 1;
constexpr Color kEmpty = Color::rgb(0xFF0000), kFull = Color::rgb(0xD1DD22),
                kBetween = Color::rgb(0xFFFFFF);

}  // namespace

ExploreTopWidget::ExploreTopWidget(const View& panel) : ui(panel) {
  ui["Btn_Jia"].bindBTN("购买行动力", [this] { addMovePowerCB(); });
  ui["Img_TiLi"].bindHold(
      [this] { showNote(); },
      [this] { ui.after("note", kNoteSeconds, [this] { ui["note"]->removeAllChildren(); }); });
  showMovePower();
  ui.every("points", 1, [this] { showMovePower(); });  // they grow
}

void ExploreTopWidget::setJinDuData(int percent) const {
  ui["Prg_JinDu"].setProgress(percent);
  ui["Txt_JinDu"].setText(fill(txt("txt_wanchengdu_fmt"), percent));
}

void ExploreTopWidget::getMovePower() const {
  ConvertData::getInstance().reqIncome(ConvertData::GET_INFO,
                                       {&ui.node(), [this] { showMovePower(); }});
}

void ExploreTopWidget::addMovePowerCB() const {
  // The points are asked for twice: now, and again when the purchase calls back.
  buyMovePower({&ui.node(), [this] { getMovePower(); }});
  getMovePower();
}

void ExploreTopWidget::showMovePower() const {
  const auto [held, limit] = ConvertData::getInstance().movePoints();
  // Full is tested before empty, so 12 of 10 counts as full, and so does 0 of 0.
  ui["Txt_TiLi_1"].setText(held).setColor(held >= limit ? kFull : held == 0 ? kEmpty : kBetween);
  ui["Txt_TiLi_2"].setText(fill("/%d", limit));
}

void ExploreTopWidget::showNote() const {
  // Stops the timer of an earlier release, which would otherwise clear the new note while it is
  // still held.
  ui.stop("note");
  const Ref<DetailInfoLayer> note =
      DetailInfoLayer::create(BAR_XINGDONGLI, DetailInfoLayer::USE_VIEW);
  note->setDetailFramePosition({});
  ui["note"]->removeAllChildren();
  ui["note"]->addChild(note);
}

}  // namespace plorx
