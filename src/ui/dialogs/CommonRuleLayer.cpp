#include "ui/dialogs/CommonRuleLayer.h"

#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "tables/GameData.h"
#include "ui/QKUI.h"
#include "ui/ReturnKeys.h"
#include "ui/text/RichLabelHelper.h"

namespace plorx {

Ref<CommonRuleLayer> CommonRuleLayer::create(Rule rule) {
  auto layer = make<CommonRuleLayer>();
  layer->addChild(QKUI::getUI("1arena/guiZe"));
  CommonRuleLayer& self = *layer;
  bindReturnKey(self, [&self] { self.close(); });
  QKUI::bindBTN(QKUI::need<Button>(self, "Button_2"), self, "点击关闭规则按钮").cb_click =
      [&self](Button&) { self.close(); };

  auto& view = QKUI::need<ScrollView>(self, "ScrollView");
  const Ref<RichLabel> text = RichLabelHelper::createRichLabelByString(
      getRuleText(GameData::getInstance(), rule), view.contentSize().width);
  view.setInnerSize(text->contentSize());
  text->setPosition(0, view.inner().contentSize().height - text->contentSize().height);
  QKUI::need(view, "ruletext").addChild(text);
  view.jumpToTop();
  return layer;
}

void CommonRuleLayer::close() {
  removeReturnKeyBind(*this);
  removeFromParent();
}

}  // namespace plorx
