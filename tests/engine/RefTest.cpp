#include "engine/Ref.h"

#include <gtest/gtest.h>

#include "engine/ReleasePool.h"

namespace plorx {
namespace {

struct Thing : Counted {
  explicit Thing(int& ended) : m_ended(ended) {}
  ~Thing() override { ++m_ended; }
  int& m_ended;
};

TEST(Ref, AnObjectWithoutHoldersLivesToTheEndOfTheFrame) {
  int ended = 0;
  ReleasePool pool;
  Ref<Thing> thing = make<Thing>(ended);
  Thing* const bare = thing.get();
  const Weak<Thing> weak(bare);
  thing = nullptr;
  EXPECT_EQ(ended, 0);
  EXPECT_EQ(weak.get(), bare);

  thing = bare;  // taken up again before the frame ends
  pool.drain();
  EXPECT_EQ(ended, 0);

  thing = nullptr;
  pool.drain();
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(weak);
}

}  // namespace
}  // namespace plorx
