#include "features/welfare/CDKeyConvertWidget.h"

#include "features/welfare/ExchangeData.h"

namespace plorx {

CDKeyConvertWidget::CDKeyConvertWidget(Callback<> tipsChanged)
    : WelfareTab("1welfare/CDK", std::move(tipsChanged)) {
  ui["btn_redeem"].bindBTN("领取", [this] { redeem(); });
}

void CDKeyConvertWidget::redeem() {
  const Reply reply = onAnswer([] { TipsHelper::createPopTipsView(txt("txt_duihuan_sucess")); });
  if (!ExchangeData::getInstance().redeem(ui["input_code"].text(), reply)) {
    TipsHelper::createPopTipsView(txt("txt_please_input_cdkey"));
  }
}

}  // namespace plorx
