#include "platform/Heap.h"

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdlib>

namespace plorx {

void prepareHeap() {
  constexpr int kLargestPicture = 32 << 20, kRoom = 256 << 20;
  // With a heap of its own, each painter would keep room for all that he has ever held at once.
  ::mallopt(M_ARENA_MAX, 1);
  // What is freed serves the next picture: fresh memory costs more time than the painting.
  ::mallopt(M_MMAP_THRESHOLD, kLargestPicture);
  ::mallopt(M_TRIM_THRESHOLD, 2 * kRoom);

  // Room that takes memory only as it is used, and then in large pages.
  ::mallopt(M_TOP_PAD, kRoom);
  char* const end = static_cast<char*>(::sbrk(0));
  void* volatile beyond = std::malloc(kLargestPicture / 2);
  std::free(beyond);
  ::madvise(end, static_cast<size_t>(static_cast<char*>(::sbrk(0)) - end), MADV_HUGEPAGE);
}

}  // namespace plorx
