#include "ui/dialogs/CommonRuleLayer.h"

#include "tables/GameData.h"

namespace plorx {

CommonRuleLayer::CommonRuleLayer(Rule rule) : Window("1arena/guiZe") {
  bindClose("Button_2", "点击关闭规则按钮");
  ui["ScrollView"].setRichText(getRuleText(GameData::getInstance(), rule));
}

}  // namespace plorx
