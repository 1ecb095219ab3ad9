/*
 * Checks a name and an identity number on the device and, when both pass, stores the mark that
 * stops LoginScene from asking again.
 */
#include "features/login/RealNameLayer.h"

#include "platform/Platform.h"
#include "platform/Storage.h"
#include "runtime/Values.h"
#include "runtime/VerifyID.h"
#include "ui/Tell.h"

namespace plorx {

RealNameLayer::RealNameLayer() : Screen("1login/shimingrenzheng") {
  ui["button_ok"].bindBTN("确定", [this] { okCallback(); });
  ui["button_cancle"].bindBTN("取消", [this] { close(); });
}

std::string_view RealNameLayer::faultOf(std::string_view name, std::string_view number) {
  const size_t letters = utfstrlen(name);
  // The name is judged first, so with two faults only the name's is told.
  if (letters < 2 || letters > 4) return "txt_real_name_invalid";
  return VerifyID(number) == IDCheck::err_success ? "" : "txt_id_number_invalid";
}

void RealNameLayer::okCallback() {
  const std::string_view fault = faultOf(ui["input_name"].text(), ui["input_number"].text());
  if (!fault.empty()) return tell(fault);
  // Cancelling skips this, so the question stays open.
  Platform::current().storage->setInteger(kDone, 1);
  close();
}

}  // namespace plorx
