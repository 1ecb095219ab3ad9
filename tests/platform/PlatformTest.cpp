/*
 * Builds two Platforms inside one another and checks that Platform::current() is the newest one
 * alive, falls back to the older when that ends, and throws when there is none.
 */
#include "platform/Platform.h"

#include <gtest/gtest.h>

#include "engine/base/Guard.h"
#include "platform/Files.h"
#include "platform/Http.h"
#include "platform/Socket.h"
#include "platform/Storage.h"
#include "support/FakeHttp.h"
#include "support/FakeSocket.h"
#include "support/RecordingAnalytics.h"
#include "support/RecordingDevice.h"
#include "support/RecordingShareKit.h"
#include "support/RecordingSound.h"
#include "support/RecordingStore.h"
#include "support/TempDir.h"

namespace plorx {
namespace {

TEST(PlatformTest, TheNewestLivingOneIsCurrent) {
  const TempDir dir;
  EXPECT_THROW(Platform::current(), ScriptError);
  {
    Platform first({.installed = dir.path(), .writable = dir / "first"});
    {
      const Platform second({.installed = dir.path(), .writable = dir / "second"});
      // Goes to the second's own writable folder, so the first one's storage still answers 0 for
      // the same key.
      Platform::current().storage->setInteger("key", 2);
    }
    EXPECT_EQ(Platform::current().storage->getInteger("key"), 0);
    EXPECT_EQ(&Platform::current(), &first);
  }
  EXPECT_THROW(Platform::current(), ScriptError);
}

}  // namespace
}  // namespace plorx
