#include "widgets/Screen.h"

#include "net/QKMessage.h"

namespace plorx {

Reply onAnswer(const Owner& owner, View::Call ok, Refused refused) {
  return {&owner, [ok = std::move(ok), refused = std::move(refused)] {
            const int code = QKMessage::sharedMessage().getErrorCode();
            if (code == 0 && ok) ok();
            if (code != 0 && refused) refused(code);
          }};
}

}  // namespace plorx
