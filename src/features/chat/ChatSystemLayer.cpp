/*
 * Fills the panel from the chat settings when it is made and writes them back in onExit. In
 * between, the display and the filter live in members, while the sliders keep their own values
 * until they are read at the end. Box names and filter share one index, so their order must stay
 * the same.
 */
#include "features/chat/ChatSystemLayer.h"

#include "engine/controls/Slider.h"
#include "ui/ClearView.h"

namespace plorx {
namespace {

// In the order of the filter.
constexpr const char* kBoxes[] = {"checkbox_top_dan", "checkbox_roll_dan", "checkbox_world",
                                  "checkbox_xianmeng"};

}  // namespace

ChatSystemLayer::ChatSystemLayer(Callback<> ended)
    : Screen("1chat/sj_danmu_2"),
      m_ended(std::move(ended)),
      filterList(ChatScriptData::getInstance().getDanMuFilter()) {
  keepClear(*this);
  const ChatScriptData& chat = ChatScriptData::getInstance();
  bindClose("button_close", "关闭界面");
  ui["slider_font_size"].setProgress(chat.getDanMuFontSize().percent);
  ui["slider_font_opacity"].setProgress(chat.getDanMuFontOpacity());
  ui["image_top_click"].bindTouch("顶部弹幕", [this] { choose(ChatScriptData::TOP); });
  ui["image_roll_click"].bindTouch("滚动弹幕", [this] { choose(ChatScriptData::SCROLLING); });
  // Takes the same way as a tap, so that sendType and the two marks agree from the start.
  choose(chat.getDanMuSendType());
  for (size_t i = 0; i < filterList.size(); ++i) {
    ui[kBoxes[i]].setChecked(filterList[i]).bindCheck([this, i](bool on) { filterList[i] = on; });
  }
}

void ChatSystemLayer::choose(ChatScriptData::Display display) {
  sendType = display;
  ui["image_top_tip"].setVisible(display == ChatScriptData::TOP);
  ui["image_roll_tip"].setVisible(display != ChatScriptData::TOP);
}

void ChatSystemLayer::onExit() {
  Screen::onExit();
  // Runs before the settings are stored, so a callback that reads them still finds the old ones.
  m_ended();
  ChatScriptData& chat = ChatScriptData::getInstance();
  chat.setDanMuFontSize(ui["slider_font_size"].as<Slider>().percent());
  chat.setDanMuFontOpacity(ui["slider_font_opacity"].as<Slider>().percent());
  chat.setDanMuSendType(sendType);
  chat.setDanMuFilter(filterList);
}

}  // namespace plorx
