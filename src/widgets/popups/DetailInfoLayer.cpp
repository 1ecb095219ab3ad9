/*
 * Fills a small note on one currency, either with its uses or with its sources. The texts come by
 * key from the currency's bar entry. For a currency that restores itself they are formats, filled
 * with times and purchase counts from CommonBar.
 */
#include "widgets/popups/DetailInfoLayer.h"

#include <fmt/format.h>

#include "player/GameRole.h"
#include "ui/QKUI.h"
#include "widgets/bar/CommonBar.h"

namespace plorx {

namespace {

constexpr const char *kTitle = "Text_1", *kLine1 = "Text_1_0", *kLine2 = "Text_1_0_1",
                     *kLine3 = "Text_1_0_1_0";
constexpr int kWideFrom = 100'000'000;

std::string titleOf(int currency, const std::string& amount) {
  const std::string text = txt(CommonBar::get_barInfo(currency)->Use_way1);
  // A text with "%s" takes the amount at that place. To others it is appended, after a space
  // except for BAR_JINQIAN.
  if (text.find("%s") != text.npos) return fill(text, amount);
  return text + (currency == BAR_JINQIAN ? "" : " ") + amount;
}

std::string restoreTime(const BarCount& count, int secondsEach) {
  // Without a cap the limit counts as 0, so nothing is missing and the text for a full store is
  // returned.
  const int64_t missing = count.cap.value_or(0) - count.amount;
  if (missing <= 0) return txt("txt_ExploreLayer_yhm");
  // Ten missing points at 360 s each make 60 minutes, shown as "01:00". The product is taken in 64
  // bits.
  const int64_t minutes = missing * secondsEach / 60;
  return fmt::format("{:02}:{:02}", minutes / 60, minutes % 60);
}

}  // namespace

DetailInfoLayer::DetailInfoLayer(int currency, Kind kind)
    : Screen("1commonresource/shangpaitanchuang") {
  // The anchor at the middle of the upper edge is what setDetailFramePosition() relies on.
  ui->setAnchor({0.5f, 1});
  const GameRole& role = GameRole::getRole();
  // Either of the two balances widens the frame, whichever currency the note is on.
  if (role.jinqian >= kWideFrom || role.xianyu >= kWideFrom) ui->setContentSize({210, 95});
  // Both fill methods dereference this entry unchecked, so an unknown currency must stop here; its
  // note keeps the layout's texts.
  if (CommonBar::get_barInfo(currency))
    kind == USE_VIEW ? fillUses(currency) : fillSources(currency);
}

void DetailInfoLayer::fillUses(int currency) {
  const BarInfo& info = *CommonBar::get_barInfo(currency);
  const BarCount count = CommonBar::getInstance().valueOf(currency);
  ui[kTitle].setText(titleOf(currency, QKUI::semplifyNum(count.amount)));
  // Zero means that the currency doesn't restore with time, so its three texts are shown as they
  // are.
  if (info.rest_time == 0) {
    ui[kLine1].setText(txt(info.Use_way2));
    ui[kLine2].setText(txt(info.Use_way3));
    ui[kLine3].setText(txt(info.Use_way4));
    return;
  }
  const bool full = count.amount >= count.cap.value_or(0);
  // A rest_time of 300 s reads as 5 minutes, a full store as 0.
  const int minutes = full ? 0 : info.rest_time / 60;
  ui[kLine1].setText(
      fill(txt(info.Use_way2), std::to_string(minutes) + txt("txt_ExploreLayer_fz")));
  ui[kLine2].setText(fill(txt(info.Use_way3), restoreTime(count, info.rest_time)));
  const auto& purchases = CommonBar::getInstance().source(currency).purchases;
  // A currency without a purchase counter shows 0 for both numbers.
  const auto [used, limit] = purchases ? purchases() : std::pair(0, 0);
  ui[kLine3].setText(fill(txt(info.Use_way4), used, limit));
}

void DetailInfoLayer::fillSources(int currency) {
  const BarInfo& info = *CommonBar::get_barInfo(currency);
  ui[kTitle].setText(txt(info.Get_way1));
  ui[kLine1].setText(txt(info.Get_way2));
  ui[kLine2].setText(info.Get_way3.empty() ? "" : txt(info.Get_way3));
  ui[kLine3].setText("");
}

}  // namespace plorx
