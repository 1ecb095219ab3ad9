#pragma once

namespace plorx {

// The tag of a dialog that has to be read first: a window that opens by itself meanwhile comes
// below it.
inline constexpr int kNewsTag = 1058689;

}  // namespace plorx
