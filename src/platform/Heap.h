#pragma once

namespace plorx {

// Sets the allocator up for a program whose threads paint large pictures. First thing in main().
void prepareHeap();

}  // namespace plorx
