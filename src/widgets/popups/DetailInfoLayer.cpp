#include "widgets/popups/DetailInfoLayer.h"

#include <fmt/format.h>

#include "engine/controls/Text.h"
#include "player/GameRole.h"
#include "runtime/Fill.h"
#include "runtime/Texts.h"
#include "ui/QKUI.h"
#include "widgets/bar/CommonBar.h"

namespace plorx {

namespace {

constexpr const char *kTitle = "Text_1", *kLine1 = "Text_1_0", *kLine2 = "Text_1_0_1",
                     *kLine3 = "Text_1_0_1_0";
constexpr int kWideFrom = 100'000'000;

std::string titleOf(int currency, const std::string& amount) {
  const std::string text = txt(CommonBar::get_barInfo(currency)->Use_way1);
  if (text.find("%s") != text.npos) return fill(text, amount);
  return text + (currency == BAR_JINQIAN ? "" : " ") + amount;
}

std::string restoreTime(const BarCount& count, int secondsEach) {
  const int64_t missing = count.cap.value_or(0) - count.amount;
  if (missing <= 0) return txt("txt_ExploreLayer_yhm");
  const int64_t minutes = missing * secondsEach / 60;
  return fmt::format("{:02}:{:02}", minutes / 60, minutes % 60);
}

}  // namespace

Ref<DetailInfoLayer> DetailInfoLayer::create(int currency, View view) {
  const Ref<DetailInfoLayer> layer = make<DetailInfoLayer>();
  layer->m_frame = QKUI::getUI("1commonresource/shangpaitanchuang");
  layer->m_frame->setAnchor({0.5f, 1});
  layer->addChild(layer->m_frame);
  const GameRole& role = GameRole::getRole();
  if (role.jinqian >= kWideFrom || role.xianyu >= kWideFrom) {
    layer->m_frame->setContentSize({210, 95});
  }
  if (!CommonBar::get_barInfo(currency)) return layer;
  view == USE_VIEW ? layer->fillUses(currency) : layer->fillSources(currency);
  return layer;
}

void DetailInfoLayer::fillUses(int currency) {
  const BarInfo& info = *CommonBar::get_barInfo(currency);
  const BarCount count = CommonBar::getInstance().valueOf(currency);
  setLine(kTitle, titleOf(currency, QKUI::semplifyNum(count.amount)));
  if (info.rest_time == 0) {
    setLine(kLine1, txt(info.Use_way2));
    setLine(kLine2, txt(info.Use_way3));
    setLine(kLine3, txt(info.Use_way4));
    return;
  }
  const bool full = count.amount >= count.cap.value_or(0);
  const int minutes = full ? 0 : info.rest_time / 60;
  setLine(kLine1, fill(txt(info.Use_way2), std::to_string(minutes) + txt("txt_ExploreLayer_fz")));
  setLine(kLine2, fill(txt(info.Use_way3), restoreTime(count, info.rest_time)));
  const auto& purchases = CommonBar::getInstance().source(currency).purchases;
  const auto [used, limit] = purchases ? purchases() : std::pair(0, 0);
  setLine(kLine3, fill(txt(info.Use_way4), used, limit));
}

void DetailInfoLayer::fillSources(int currency) {
  const BarInfo& info = *CommonBar::get_barInfo(currency);
  setLine(kTitle, txt(info.Get_way1));
  setLine(kLine1, txt(info.Get_way2));
  setLine(kLine2, info.Get_way3.empty() ? "" : txt(info.Get_way3));
  setLine(kLine3, "");
}

void DetailInfoLayer::setLine(const char* name, const std::string& text) {
  QKUI::need<Text>(*m_frame, name).setText(text);
}

}  // namespace plorx
