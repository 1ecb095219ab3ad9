/*
 * Checks that an object which loses its last holder survives until the release pool drains, can be
 * held again before that, and ends exactly once.
 */
#include "engine/base/Ref.h"

#include <gtest/gtest.h>

#include <functional>

#include "engine/base/ReleasePool.h"

namespace plorx {
namespace {

struct Thing : Counted {
  explicit Thing(int& ended) : m_ended(ended) {}
  ~Thing() override {
    ++m_ended;
    if (upon) upon(*this);
  }
  int& m_ended;
  std::function<void(Thing&)> upon;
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

TEST(Ref, NobodyTakesUpAnObjectThatIsEnding) {
  int ended = 0;
  const auto drop = [&] {
    Ref<Thing> thing = make<Thing>(ended);
    thing->upon = [weak = Weak<Thing>(thing.get())](Thing& self) {
      // Weak holders must already be empty inside the destructor, and a new Ref must not end the
      // object again; a second end would show in the count.
      EXPECT_FALSE(weak);
      const Ref<Thing> late(&self);
    };
  };
  // With no pool the object ends at once.
  drop();
  EXPECT_EQ(ended, 1);
  ReleasePool pool;
  drop();
  pool.drain();
  EXPECT_EQ(ended, 2);
}

}  // namespace
}  // namespace plorx
