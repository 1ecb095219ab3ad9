/*
 * Wraps a refusal handler so that codes with an entry in the map run their own call, while the
 * others go on to the general handler.
 */
#include "widgets/Answering.h"

#include "net/QKMessage.h"

namespace plorx {

Refused answering(std::map<int, View::Call> own, Refused others) {
  return [own = std::move(own), others = std::move(others)](int code) {
    const auto found = own.find(code);
    if (found == own.end()) return others(code);
    const bool isNews = QKMessage::sharedMessage().tellOf(code) != QKMessage::Known::NoNews;
    // An empty call in the map silences its code.
    if (isNews && found->second) found->second();
  };
}

}  // namespace plorx
