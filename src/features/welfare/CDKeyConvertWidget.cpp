/*
 * Passes the typed gift code to ExchangeData and reports success; a false from its redeem() means
 * that the field was empty, so the player is asked for a code.
 */
#include "features/welfare/CDKeyConvertWidget.h"

#include "features/welfare/ExchangeData.h"
#include "ui/Tell.h"

namespace plorx {

CDKeyConvertWidget::CDKeyConvertWidget(Callback<> tipsChanged)
    : WelfareTab("1welfare/CDK", std::move(tipsChanged)) {
  ui["btn_redeem"].bindBTN("领取", [this] { redeem(); });
}

void CDKeyConvertWidget::redeem() {
  const Reply reply = onAnswer([] { tell("txt_duihuan_sucess"); });
  if (!ExchangeData::getInstance().redeem(ui["input_code"].text(), reply)) {
    tell("txt_please_input_cdkey");
  }
}

}  // namespace plorx
