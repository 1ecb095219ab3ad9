#pragma once

namespace plorx {

// What a refused request calls for besides its text, which the connection shows: an offer to buy
// what was short, the ways to obtain it, or a tip. Nothing for most codes. Checks of the client's
// own call it as well when a purse is too light.
void CCMessageBoxForErrno(int code);

}  // namespace plorx
