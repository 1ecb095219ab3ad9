/*
 * Holds the two conversion styles and what the single and the batch screen do alike. A style
 * supplies the request option, texts, pictures and effect, so the screens need no branches for the
 * money tree or the cauldron. refresh() asks for new data and then calls the virtual showOffer(),
 * which the derived screens extend with their prices. convert() sends one conversion and reports
 * it once it has succeeded.
 */
#include "features/income/ConvertScreen.h"

#include "features/tasks/Tasks.h"
#include "features/vip/VipData.h"
#include "names/audio_sys.h"
#include "player/SdkManager.h"
#include "tables/ModuleId.h"
#include "ui/QKUI.h"

namespace plorx {

// Screens keep a reference to a style and addIncome() keeps its address, so both styles must live
// as long as the program. The batch texts stand in the order of kBatches: 1, 3, 10.
const ConvertStyle kMoneyTree{
    .opt = ConvertData::CONVERT_MONEY,
    .module = MODULE_YQS,
    .batchModule = MODULE_MULTI_CONVERT_MONEY,
    .title = "txt_money_tree",
    .verb = "txt_yaoqian",
    .batchVerb = "txt_yaoqian_more",
    .gained = "txt_jinqian",
    .batches = {"txt_yaoqian_yici", "txt_yaoqian_sanci", "txt_yaoqian_shici"},
    .picture = "img_yaoqianshu.png",
    .icon = "ui/icon/itemIcon/ty_jinqian.png",
    .aura = "",
    .flash = "dj.png",
    .effect = {"yqst", 23, 1.3f},
    .sound = res::yaoqianshu_mp3,
    .retention = "gold tree1",
};

const ConvertStyle kCauldron{
    .opt = ConvertData::CONVERT_FAIRY,
    .module = MODULE_LYH,
    .batchModule = MODULE_MULTI_CONVERT_FAIRY,
    .title = "txt_spirit_cauldron",
    .verb = "txt_juling",
    .batchVerb = "txt_juling_more",
    .gained = "txt_lingli",
    .batches = {"txt_juling_yici", "txt_juling_sanci", "txt_juling_shici"},
    .picture = "img_julingding.png",
    .icon = "ui/icon/itemIcon/ty_linglitubiao.png",
    .aura = "1mainScene/julinding_effect",
    .flash = "",
    .effect = {"jld_sq", 11, 2},
    .sound = res::lianyaohu_mp3,
    .retention = "Spirits1",
};

ConvertScreen::ConvertScreen(std::string_view layout, const ConvertStyle& style)
    : Screen(layout), m_style(style) {
  ui["title"].setText(txt(style.title));
  ui["Image_69"].setPicture(style.picture);
  if (!style.aura.empty()) {
    ui["aura"]->addChild(QKUI::createEffectPathWithEvent(style.aura, {0, 20}, true));
  }
  // These handlers run after construction, so refresh() reaches the showOffer() of the derived
  // screen. Called right here, a virtual function would still be the base version.
  on(kRechargeEvent, [this] { refresh(); });
  onNewDay([this] { refresh(); });
}

void ConvertScreen::refresh() {
  ConvertData::getInstance().reqIncome(ConvertData::GET_INFO, {this, [this] { showOffer(); }});
}

void ConvertScreen::showOffer() {
  const ConvertData::Conversion today = ConvertData::getInstance().conversion(m_style.opt);
  ui["Text_47_0_0"].setText(today.left);
  ui["Text_47_0_1"].setText(today.limit);
}

// Checks neither price nor count, which is left to the caller. After a refusal, neither the
// caller's success callback nor the retention report runs.
void ConvertScreen::convert(View::Call converted, Refused refused) {
  const auto report = [this, converted = std::move(converted)] {
    converted();
    SdkManager::getInstance().analytics_retention(m_style.retention);
  };
  ConvertData::getInstance().reqIncome(m_style.opt, onAnswer(report, std::move(refused)));
}

void ConvertScreen::showMultiple(const View& place, int multiple) {
  // Both marks are set each time, because ConvertLayer uses one result view again and again: a
  // multiple of 1 after a 3 must hide the triple mark.
  place["Image_11"].setVisible(multiple == 2);
  place["Image_12"].setVisible(multiple == 3);
}

void ConvertScreen::onExit() {
  Screen::onExit();
  // Tasks are told once on leaving, not after each conversion.
  tellTasks();
}

}  // namespace plorx
