/*
 * Builds one reply out of two callbacks, choosing by the error code that the shared message holds
 * when the answer arrives, and repeats a question as the clock's hours pass.
 */
#include "widgets/Screen.h"

#include <any>

#include "net/Poll.h"
#include "net/QKMessage.h"
#include "tables/ServerClock.h"

namespace plorx {

Reply onAnswer(const Owner& owner, View::Call ok, Refused refused) {
  return {&owner, [ok = std::move(ok), refused = std::move(refused)] {
            const int code = QKMessage::sharedMessage().getErrorCode();
            if (code == 0 && ok) ok();
            if (code != 0 && refused) refused(code);
          }};
}

void listenForHours(Node& owner, Hours hours, View::Call ask) {
  owner.listen(kHourEvent,
               [hours, ask = pollingAgain(owner, std::move(ask))](const std::any& data) {
                 // EveryHour is tested first, so it never looks into the event's data.
                 if (hours == EveryHour || std::any_cast<const PassedHours&>(data).hasNewDay())
                   ask();
               });
}

}  // namespace plorx
