#pragma once

#include <cstddef>

// The address sanitizer, with which all tests are built, tells of every allocation.
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*onMalloc)(const volatile void*,
                                                                          size_t),
                                                         void (*onFree)(const volatile void*));

namespace plorx {

// Counts what the whole program allocates from its first call on.
inline int allocationsSoFar() {
  static int count = 0;
  static const int installed = __sanitizer_install_malloc_and_free_hooks(
      [](const volatile void*, size_t) { ++count; }, [](const volatile void*) {});
  return installed > 0 ? count : -1;
}

}  // namespace plorx
