#pragma once

#include "widgets/Screen.h"

namespace plorx {

// For what another player may have changed since it was shown: tells why the server has refused,
// and asks anew for what is shown. Not where the server just could not do it.
//
//   mails.remove(mail, onAnswer([this] { show(); }, outdated([this] { askPage(); })));
Refused outdated(View::Call ask, Refused refused = CCMessageBoxForErrno);

}  // namespace plorx
