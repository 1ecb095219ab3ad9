#include "platform/Heap.h"

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <memory_resource>
#include <mutex>

namespace plorx {
namespace {

constexpr size_t kRoom = 256 << 20;
// Of it, for most of the time.
constexpr size_t kUsual = 16 << 20;

// Room for the pixels of all threads, which takes memory only as it is used, and then in large
// pages. What one picture leaves serves the next: fresh memory costs more time than the painting.
class PictureRoom : public std::pmr::memory_resource {
 public:
  PictureRoom() {
    void* const room = ::mmap(nullptr, kRoom, PROT_READ | PROT_WRITE,
                              MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
    if (room == MAP_FAILED) return;
    ::madvise(room, kRoom, MADV_HUGEPAGE);
    m_begin = static_cast<char*>(room);
    m_gaps[m_begin] = kRoom;
  }

 private:
  static size_t wholePages(size_t bytes) {
    constexpr size_t kPage = 4096;
    return (bytes + kPage - 1) / kPage * kPage;
  }

  void* do_allocate(size_t bytes, size_t alignment) override {
    constexpr size_t kSmall = 64 << 10;
    if (bytes > kSmall) {
      const size_t size = wholePages(bytes);
      const std::lock_guard lock(m_lock);
      // The first that is large enough, so that little more is ever touched than is in use.
      for (auto gap = m_gaps.begin(); gap != m_gaps.end(); ++gap) {
        const auto [place, free] = *gap;
        if (free < size) continue;
        m_gaps.erase(gap);
        if (free > size) m_gaps[place + size] = free - size;
        m_touched = std::max(m_touched, place + size);
        return place;
      }
    }
    return m_others.allocate(bytes, alignment);
  }

  void do_deallocate(void* memory, size_t bytes, size_t alignment) override {
    char* const place = static_cast<char*>(memory);
    if (!m_begin || place < m_begin || place >= m_begin + kRoom) {
      return m_others.deallocate(memory, bytes, alignment);
    }
    const std::lock_guard lock(m_lock);
    auto gap = m_gaps.emplace(place, wholePages(bytes)).first;
    const auto joinNext = [this](auto at) {
      const auto next = std::next(at);
      if (next == m_gaps.end() || at->first + at->second != next->first) return;
      at->second += next->second;
      m_gaps.erase(next);
    };
    joinNext(gap);
    if (gap != m_gaps.begin()) joinNext(std::prev(gap));
    leaveRare();
  }

  // What only a rare moment has needed goes back to the system.
  void leaveRare() {
    char* const usual = m_begin + kUsual;
    const auto [place, free] = *m_gaps.rbegin();
    if (m_touched <= usual || place > usual || place + free < m_touched) return;
    ::madvise(usual, static_cast<size_t>(m_touched - usual), MADV_DONTNEED);
    m_touched = usual;
  }

  bool do_is_equal(const memory_resource& other) const noexcept override { return this == &other; }

  std::pmr::memory_resource& m_others = *std::pmr::new_delete_resource();
  std::mutex m_lock;
  char* m_begin = nullptr;
  char* m_touched = nullptr;       // no further than here is memory taken up
  std::map<char*, size_t> m_gaps;  // what is free, by its place
};

}  // namespace

void prepareHeap() {
  static PictureRoom pictures;
  std::pmr::set_default_resource(&pictures);

  // Room for all else of the game's thread, in large pages, too. The other threads have heaps of
  // their own: with a single one, the longest frames would wait for the painters' many small
  // things.
  constexpr int kLargest = 32 << 20;
  ::mallopt(M_MMAP_THRESHOLD, kLargest);
  ::mallopt(M_TRIM_THRESHOLD, 2 * kRoom);
  ::mallopt(M_TOP_PAD, kRoom);
  char* const end = static_cast<char*>(::sbrk(0));
  void* volatile beyond = std::malloc(kLargest / 2);
  std::free(beyond);
  ::madvise(end, static_cast<size_t>(static_cast<char*>(::sbrk(0)) - end), MADV_HUGEPAGE);
}

}  // namespace plorx
