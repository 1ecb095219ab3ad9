/*
 * Registers callbacks for message ids and operations, plays finished and failed answers to the
 * registry, and compares who was called and in which order. Each callback writes its name into
 * m_called, the log that all tests read. after() empties the log before its answer; tests that
 * report a failure directly must clear it themselves. Handlers hang on an Owner, which decides how
 * long they may be called.
 */
#include "net/CMessageHandlerManager.h"

#include <gmock/gmock.h>

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Guard.h"
#include "support/FreshClient.h"
#include "support/Stage.h"

namespace plorx {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class HandlersTest : public testing::Test {
 protected:
  void listen(const Owner& owner, std::string name, std::vector<Condition> conditions,
              bool forever = false) {
    // The name is copied into the callback, because the parameter is gone by the time an answer
    // comes.
    m_registry.addAnHandler(
        owner, [this, name] { m_called.push_back(name); }, std::move(conditions), forever);
  }
  std::vector<std::string> after(int id, int opt = 0) {
    m_called.clear();
    m_registry.dealFinishMsg(id, opt);
    return m_called;
  }

  // Members end in reverse order, so m_screen and what hangs on it go before the client and the
  // stage.
  Stage m_stage;
  FreshClient m_client;
  CMessageHandlerManager& m_registry = CMessageHandlerManager::getInstance();
  Owner m_screen;
  std::vector<std::string> m_called;
};

TEST_F(HandlersTest, WaitsForAllAnswersAndFailsWithAnyOfThem) {
  listen(m_screen, "both", {{1024}, {1007}});
  EXPECT_THAT(after(1024), IsEmpty());
  listen(m_screen, "card again", {{1024}});  // must not wipe what "both" has already got
  EXPECT_THAT(after(1007), ElementsAre("both"));
  EXPECT_THAT(after(1024), ElementsAre("card again"));

  listen(m_screen, "both", {{1024}, {1007}});
  m_called.clear();
  // One failure is enough: "both" is called without its 1024 and leaves the list, so the 1024 that
  // follows calls nobody.
  m_registry.dealFailedMsg(1007);
  EXPECT_THAT(m_called, ElementsAre("both"));
  EXPECT_THAT(after(1024), IsEmpty());
}

TEST_F(HandlersTest, ASecondWaitForTheSameOperationNeedsItsOwnAnswer) {
  listen(m_screen, "first", {{1012, 3}});
  EXPECT_THAT(after(1012, 4), IsEmpty());
  EXPECT_THAT(after(1012, 3), ElementsAre("first"));
  listen(m_screen, "second", {{1012, 3}});
  // An unrelated answer starts a round. If the earlier 1012 with operation 3 still counted,
  // "second" would be called here.
  EXPECT_THAT(after(1019), IsEmpty());
  EXPECT_THAT(after(1012, 3), ElementsAre("second"));
}

TEST_F(HandlersTest, NobodyIsCalledAfterHisEnd) {
  auto screen = std::make_unique<Owner>();
  // The first callback destroys the other screen in the middle of the round, while the handler of
  // that screen waits for the same answer. It must be skipped, since what it captured may be gone.
  m_registry.addAnHandler(m_screen, [&] { screen.reset(); }, {{1024}});
  listen(*screen, "gone", {{1024}});
  EXPECT_THAT(after(1024), IsEmpty());

  // One that is merely taken off the list in the same round still hears of it.
  Owner other;
  m_registry.addAnHandler(m_screen, [&] { m_registry.removeHandlerByListener(other); }, {{1024}});
  listen(other, "removed", {{1024}});
  EXPECT_THAT(after(1024), ElementsAre("removed"));
}

TEST_F(HandlersTest, PersistentOnesHearWhatNobodyElseTook) {
  listen(m_screen, "always", {{1053}}, true);
  const auto push = [this] {
    // A condition without an operation hears 1053 with any, so the callback asks isTold() which
    // one came. Plain rounds therefore leave "push" out of the log.
    if (m_registry.isTold({1053, 2})) m_called.push_back("push");
  };
  m_registry.addAnHandler(m_screen, push, {{1053}}, true);
  EXPECT_THAT(after(1053), ElementsAre("always"));
  EXPECT_THAT(after(1053), ElementsAre("always"));
  EXPECT_THAT(after(1024), IsEmpty());
  listen(m_screen, "once", {{1053}});
  // The handler that waits once takes this answer, and the persistent ones are passed over for
  // now.
  EXPECT_THAT(after(1053), ElementsAre("once"));
  EXPECT_THAT(after(1024), ElementsAre("always")) << "it catches up at the next answer";
  EXPECT_THAT(after(1053, 2), ElementsAre("always", "push"));
}

TEST_F(HandlersTest, ARefusalReachesWhoAskedAndWhoWaitsWithoutAsking) {
  const int payer =
      m_registry.addAsker(m_screen, [&] { m_called.push_back("payer"); }, {{1015, 5}});
  const int poll = m_registry.addAsker(m_screen, [&] { m_called.push_back("poll"); }, {{1015, 21}});
  const int card =
      m_registry.addAsker(m_screen, [&] { m_called.push_back("card"); }, {{1024, 5}, {1015}});
  listen(m_screen, "login", {{1024}, {1015}});
  // The refusal names the asker it belongs to. "payer" and "card" asked for themselves and go on
  // waiting, although card's second condition fits any operation of 1015; "login" never asked and
  // is called too.
  m_registry.dealFailedMsg(1015, 21, {poll});
  EXPECT_THAT(m_called, ElementsAre("poll", "login"));
  m_called.clear();
  m_registry.dealFailedMsg(1015);
  EXPECT_THAT(m_called, ElementsAre("payer", "card")) << "the server speaks unasked";
  EXPECT_NE(payer, card);
}

TEST_F(HandlersTest, AFaultyCallbackLeavesTheOthersTheirAnswer) {
  m_registry.addAnHandler(m_screen, [] { throw ScriptError("fault"); }, {{1024}});
  listen(m_screen, "next", {{1024}});
  EXPECT_THAT(after(1024), ElementsAre("next"));
  // The error ends up on the stage instead of leaving dealFinishMsg(), so the round goes on. An id
  // that is refused at registration does throw to the caller.
  EXPECT_THAT(m_stage.errors, ElementsAre("fault"));
  EXPECT_THROW(listen(m_screen, "", {{7002}}), ScriptError);
}

}  // namespace
}  // namespace plorx
