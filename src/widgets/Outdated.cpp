/*
 * Wraps a refusal handler so that a new request follows it, except after codes that may pass later
 * or mean being offline.
 */
#include "widgets/Outdated.h"

#include "runtime/ErrorCodes.h"

namespace plorx {

Refused outdated(View::Call ask, Refused refused) {
  return [ask = std::move(ask), refused = std::move(refused)](int code) {
    refused(code);
    if (!mayPassLater(code) && !isOffline(code)) ask();
  };
}

}  // namespace plorx
