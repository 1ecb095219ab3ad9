#pragma once

namespace plorx {

// Identity of "the same function", for registers that take each function once. Closures have none,
// so the caller names the operation behind them: keyOf<&MailView::refresh>().
using HandlerKey = const void*;

// Read-only data of equal content may share one address, so the tag is writable data.
template <auto Operation>
inline char handlerTag = 0;

template <auto Operation>
HandlerKey keyOf() {
  return &handlerTag<Operation>;
}

}  // namespace plorx
