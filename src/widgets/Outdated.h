#pragma once

#include "widgets/Screen.h"

namespace plorx {

// For what others, or another device of his, may have changed since it was shown: tells why the
// server has refused, and asks anew for what is shown. Not where it was just too busy.
//
//   mails.remove(mail, onAnswer([this] { show(); }, outdated([this] { askPage(); })));
Refused outdated(View::Call ask, Refused refused = CCMessageBoxForErrno);

}  // namespace plorx
