#include "ui/dialogs/CommonRuleLayer.h"

#include "tables/GameData.h"

namespace plorx {
namespace {

// The rules of the table are one line each. Here they stand a little apart.
std::string spaced(std::string rules) {
  constexpr std::string_view kEnd = "<br>", kGap = "<size=8,content= ><br>";
  for (size_t at = rules.find(kEnd); at != std::string::npos; at = rules.find(kEnd, at)) {
    rules.insert(at += kEnd.size(), kGap);
    at += kGap.size();
  }
  return rules;
}

}  // namespace

CommonRuleLayer::CommonRuleLayer(Rule rule) : Window("1arena/guiZe") {
  bindClose("Button_2", "点击关闭规则按钮");
  ui["ScrollView"].setRichText(spaced(getRuleText(GameData::getInstance(), rule)));
}

}  // namespace plorx
