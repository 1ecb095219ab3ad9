#include "ui/dialogs/LogLayer.h"

#include "engine/controls/Button.h"
#include "engine/controls/Image.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Text.h"
#include "ui/QKUI.h"
#include "ui/ReturnKeys.h"
#include "ui/text/RichLabelHelper.h"

namespace plorx {

LogLayer::LogLayer() {
  addChild(QKUI::getUI("1fairyau/riZhi"));
  bindReturnKey(*this, [this] { close(); });
  QKUI::bindBTN(QKUI::need<Button>(*this, "Button_2"), *this, "日志关闭按钮").cb_click =
      [this](Button&) { close(); };
}

void LogLayer::setTitle(std::string_view picture) {
  QKUI::need<Image>(*this, "Image_Title").showPicture(picture);
}

void LogLayer::setLogData(const std::vector<Day>& days) {
  QKUI::need(*this, "Text_47_0_4_0").setVisible(days.empty());
  if (days.empty()) return;
  std::vector<Ref<Node>> lines;
  float height = 0;
  const auto add = [&](const Ref<Node>& node) {
    node->setVisible(true);
    node->setAnchor({0, 0});
    height += node->contentSize().height;
    lines.push_back(node);
  };
  for (const Day& day : days) {
    add(QKUI::need(*this, "day_lbl").clone());
    QKUI::need<Text>(*lines.back(), "day_txt").setText(day.day);
    for (const Entry& entry : day.entries) add(line(entry));
  }

  auto& view = QKUI::need<ScrollView>(*this, "ScrollView_1");
  view.inner().removeAllChildren();
  view.setInnerSize({view.contentSize().width, height});
  float y = view.inner().contentSize().height;
  for (const Ref<Node>& node : lines) {
    y -= node->contentSize().height;
    node->setPosition(0, y);
    view.inner().addChild(node);
  }
  view.jumpToTop();
}

Ref<Node> LogLayer::line(const Entry& entry) const {
  Ref<Node> line = QKUI::need(*this, "logcontent_panel").clone();
  QKUI::need<Text>(*line, "time_lbl").setText(entry.time);
  Text& content = QKUI::need<Text>(*line, "content_lbl");
  if (entry.logString.find('<') == std::string::npos) {
    content.setText(entry.logString);
    return line;
  }
  const Size room = content.contentSize();
  const auto text = RichLabelHelper::createRichLabelByString(entry.logString, room.width);
  text->setAnchor({0, 0.5f});
  text->setPosition(0, room.height / 2);
  content.addChild(text);
  return line;
}

void LogLayer::close() {
  if (const auto callback = m_close) return callback();
  removeReturnKeyBind(*this);
  removeFromParent();
}

}  // namespace plorx
