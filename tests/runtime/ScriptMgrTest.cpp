/*
 * Checks the registry that creates objects on demand, destroys them at a script reset or a new
 * login, and runs named modules once. The sample types note their destruction in g_ended, so a
 * test can compare the order. They find the registry through ScriptMgr::current(), which is the
 * fixture's own unless a test creates another.
 */
#include "runtime/ScriptMgr.h"

#include <gtest/gtest.h>

#include "engine/base/Guard.h"

namespace plorx {
namespace {

std::string g_ended;

struct Purse : Owner {
  static Purse& getInstance() { return ScriptMgr::current().get<Purse>(); }
  ~Purse() override { g_ended += "purse "; }
  int coins = 0;
};

// Fetches its purse while being built, so the purse is complete before the shop is and must
// outlive it.
struct Shop : Counted {
  static Shop& getInstance() { return ScriptMgr::current().get<Shop>(); }
  ~Shop() override { g_ended += "shop "; }
  Purse& purse = Purse::getInstance();
};

struct Settings {
  explicit Settings(int value) : volume(value) {}
  int volume;
};

// Asks for itself during its own construction. The registry has to notice this and throw, or the
// calls would never end.
struct Loop {
  Loop() { ScriptMgr::current().get<Loop>(); }
};

class ScriptMgrTest : public testing::Test {
 protected:
  // The registry of the test before may still have added to the text while it was destroyed.
  void SetUp() override { g_ended.clear(); }
  ScriptMgr m_scripts;
};

TEST_F(ScriptMgrTest, AResetForgetsWhatGetMadeAndKeepsTheRest) {
  m_scripts.keep<Settings>(7);
  Shop::getInstance().purse.coins = 5;
  EXPECT_EQ(Purse::getInstance().coins, 5);
  m_scripts.resetscript();
  EXPECT_EQ(g_ended, "shop purse ");  // newest first: a shop may still use its purse
  EXPECT_EQ(m_scripts.find<Shop>(), nullptr);
  EXPECT_EQ(Purse::getInstance().coins, 0);
  EXPECT_EQ(m_scripts.kept<Settings>().volume, 7);
}

TEST_F(ScriptMgrTest, ALoginForgetsTheOneBefore) {
  Purse::getInstance().coins = 5;
  m_scripts.beginLogin();
  Shop::getInstance();
  // Only what was made since beginLogin() ends: the shop goes, the older purse keeps its 5 coins.
  // The call also closes the login, so the second one below does nothing.
  m_scripts.forgetLogin();
  EXPECT_EQ(g_ended, "shop ");
  EXPECT_EQ(Purse::getInstance().coins, 5) << "the login had it before it began";
  Shop::getInstance();
  m_scripts.forgetLogin();
  EXPECT_NE(m_scripts.find<Shop>(), nullptr) << "no login had begun";
}

TEST_F(ScriptMgrTest, ReleaseEndsOneObject) {
  Shop::getInstance();
  // The purse stays, although it was created on behalf of the shop.
  m_scripts.release<Shop>();
  EXPECT_EQ(g_ended, "shop ");
  EXPECT_NE(m_scripts.find<Purse>(), nullptr);
}

TEST_F(ScriptMgrTest, EachRegistryIsAWorldOfItsOwn) {
  Purse::getInstance().coins = 1;
  {
    // Becomes the current registry when built and hands back to the outer one at the end of the
    // block, where the coin is found again.
    const ScriptMgr inner;
    EXPECT_EQ(Purse::getInstance().coins, 0);
  }
  EXPECT_EQ(Purse::getInstance().coins, 1);
}

TEST_F(ScriptMgrTest, NamesWhatIsMissingOrAsksForItself) {
  EXPECT_THROW(m_scripts.kept<Settings>(), ScriptError);
  EXPECT_THROW(m_scripts.get<Loop>(), ScriptError);
}

TEST_F(ScriptMgrTest, ModulesRunOnceUntilAReset) {
  int runs = 0;
  m_scripts.define("src.gamemgr.preloading", [&] { ++runs; });
  m_scripts.define("src.other", [&] { runs += 10; });
  // The second pass runs nothing again, so the sum is 1 + 10. An unknown name is passed over
  // without an exception.
  for (int i = 0; i < 2; ++i) {
    m_scripts.qk_require("src.gamemgr.preloading");
    m_scripts.qk_require("src.other");
    m_scripts.qk_require("src.unknown");
  }
  EXPECT_EQ(runs, 11);
  m_scripts.resetscript();  // does the start modules itself
  EXPECT_EQ(runs, 12);
  // The reset has already run preloading, which made 12, so this adds nothing. The other module
  // was only forgotten and runs now, giving 22.
  m_scripts.qk_require("src.gamemgr.preloading");
  m_scripts.qk_require("src.other");
  EXPECT_EQ(runs, 22);
}

TEST_F(ScriptMgrTest, AFailedModuleIsTriedAgain) {
  int runs = 0;
  m_scripts.define("src.module", [&] {
    // A module that throws must not count as done, so the second request runs it again and
    // succeeds.
    if (++runs == 1) throw ScriptError("first");
  });
  EXPECT_THROW(m_scripts.qk_require("src.module"), ScriptError);
  m_scripts.qk_require("src.module");
  EXPECT_EQ(runs, 2);
}

}  // namespace
}  // namespace plorx
