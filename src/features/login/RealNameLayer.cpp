#include "features/login/RealNameLayer.h"

#include "platform/Platform.h"
#include "platform/Storage.h"
#include "runtime/Values.h"
#include "runtime/VerifyID.h"

namespace plorx {

RealNameLayer::RealNameLayer() : Screen("1login/shimingrenzheng") {
  ui["button_ok"].bindBTN("确定", [this] { okCallback(); });
  ui["button_cancle"].bindBTN("取消", [this] { close(); });
}

std::string_view RealNameLayer::faultOf(std::string_view name, std::string_view number) {
  const size_t letters = utfstrlen(name);
  if (letters < 2 || letters > 4) return "名字无效";
  return VerifyID(number) == IDCheck::err_success ? "" : "身份证无效";
}

void RealNameLayer::okCallback() {
  const std::string fault(faultOf(ui["input_name"].text(), ui["input_number"].text()));
  if (!fault.empty()) return TipsHelper::createPopTipsView(fault);
  Platform::current().storage->setInteger(kDone, 1);
  close();
}

}  // namespace plorx
