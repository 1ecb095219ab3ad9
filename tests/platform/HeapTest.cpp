/*
 * Puts the heap made by prepareHeap under load with large blocks and then checks that its room is
 * whole again. Pictures of random size replace one another in twenty places, each marked at both
 * ends, and are all released before the first large block is asked for once more.
 */
#include "platform/Heap.h"

#include <gtest/gtest.h>
#include <sys/mman.h>

#include <memory_resource>
#include <random>
#include <vector>

namespace plorx {
namespace {

TEST(Heap, PicturesHaveTheirRoomAloneAndLeaveAllOfItToOthers) {
  // prepareHeap replaces the default resource for the whole process, so the old one is put back at
  // the end.
  std::pmr::memory_resource* const before = std::pmr::get_default_resource();
  prepareHeap();
  std::pmr::memory_resource& heap = *std::pmr::get_default_resource();

  // More than the room holds at once: some stand elsewhere.
  constexpr size_t kLarge = 200 << 20, kLargest = 24 << 20;
  void* const first = heap.allocate(kLarge);
  heap.deallocate(first, kLarge);
  struct Picture {
    char* begin = nullptr;
    size_t size = 0;
  };
  std::vector<Picture> pictures(20);
  std::mt19937 random(1);
  const auto paint = [&](size_t place, size_t size) {
    auto& [begin, held] = pictures[place];
    const int sign = static_cast<int>(place) + 1;
    // Each place has its own mark, 1 to 20, so blocks that overlap would spoil each other's ends
    // before they are released.
    if (held > 0) {
      ASSERT_EQ(begin[0], sign);
      ASSERT_EQ(begin[held - 1], sign);
      heap.deallocate(begin, held);
    }
    held = size;
    if (size == 0) return;
    begin = static_cast<char*>(heap.allocate(size));
    begin[0] = begin[size - 1] = static_cast<char>(sign);
  };
  for (int i = 0; i < 300; ++i) paint(random() % pictures.size(), 1 + random() % kLargest);
  for (size_t place = 0; place < pictures.size(); ++place) paint(place, 0);

  void* const last = heap.allocate(kLarge);
  // The same address for 200 MiB shows that no gap or leftover of the pictures remains.
  EXPECT_EQ(last, first);
  constexpr size_t kPage = 4096;
  char* const rare = static_cast<char*>(last) + kLarge - kPage;
  *rare = 1;
  unsigned char present = 0;
  ASSERT_EQ(::mincore(rare, kPage, &present), 0);
  EXPECT_TRUE(present & 1);
  heap.deallocate(last, kLarge);
  // mincore still succeeds, so the addresses stay mapped; just the memory behind them is gone.
  ASSERT_EQ(::mincore(rare, kPage, &present), 0);
  EXPECT_FALSE(present & 1) << "the system has it back";
  std::pmr::set_default_resource(before);
}

}  // namespace
}  // namespace plorx
