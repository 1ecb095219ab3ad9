#pragma once

namespace plorx {

// The way out of a refusal: an offer to buy what was short, the ways to obtain it, or a tip. For
// most codes just the table's text, unless the connection has shown it already. Checks of the
// client's own call it as well, as when a purse is too light.
void CCMessageBoxForErrno(int code);

}  // namespace plorx
