/*
 * Checks the event bus: who gets called, in what order, and when an entry ends. An entry is found
 * by its function or key, carries a number, and is dropped when its listener is destroyed. The
 * listeners write to one shared string, so a single comparison shows both the calls and their
 * order.
 */
#include "runtime/EventEmitter.h"

#include <gtest/gtest.h>

#include <memory>

#include "engine/base/Guard.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

struct Screen : Owner {
  explicit Screen(std::string& calls, std::string name) : m_calls(calls), m_name(name) {}
  void open() { m_calls += m_name + "open "; }
  void progress(const std::any& done) {
    m_calls += m_name + std::to_string(std::any_cast<int>(done)) + " ";
  }
  std::string& m_calls;
  std::string m_name;
};

class EventEmitterTest : public testing::Test {
 protected:
  std::string m_calls;
  EventEmitter m_bus{"bus"};
  Screen m_a{m_calls, "a"}, m_b{m_calls, "b"};
};

TEST_F(EventEmitterTest, OneFunctionHasOneEntry) {
  // The function alone identifies the entry. Registering open again, for another event or another
  // listener, returns the first number and changes nothing, so emitting "two" calls nobody and m_b
  // never gets its open. A different function gets the next number.
  const int first = m_bus.on<&Screen::open>("one", m_a);
  EXPECT_EQ(m_bus.on<&Screen::open>("two", m_a), first);
  EXPECT_EQ(m_bus.on<&Screen::open>("one", m_b), first);
  EXPECT_EQ(m_bus.on<&Screen::progress>("one", m_b), first + 1);
  EXPECT_TRUE(m_bus.emit("two"));
  EXPECT_EQ(m_calls, "");
  m_bus.emit("one", 7);
  EXPECT_EQ(m_calls, "aopen b7 ");
}

TEST_F(EventEmitterTest, AnEntryEndsWithItsListener) {
  auto screen = std::make_unique<Screen>(m_calls, "old");
  m_bus.on<&Screen::open>("one", *screen);
  screen.reset();
  m_bus.emit("one");
  EXPECT_EQ(m_calls, "");
  m_bus.on<&Screen::open>("one", m_b);  // the next screen of the kind gets its own entry
  m_bus.emit("one");
  EXPECT_EQ(m_calls, "bopen ");
}

TEST_F(EventEmitterTest, HandlersMayChangeTheBusWhileItCalls) {
  // The key is that of progress, so this handler does not collide with the open registered below.
  // While it runs it adds one handler and removes m_a: the new one waits for the next emit, and
  // m_a is skipped at once although its turn was still to come.
  const int open = m_bus.on("one", keyOf<&Screen::progress>(), [&](const std::any&) {
    m_calls += "first ";
    m_bus.on("one", &m_calls, [&](const std::any&) { m_calls += "late "; });
    m_bus.remove_by_listener(m_a);
  });
  m_bus.on<&Screen::open>("one", m_a);
  m_bus.emit("one");
  EXPECT_EQ(m_calls, "first ");
  EXPECT_TRUE(m_bus.remove_by_id(open));
  EXPECT_FALSE(m_bus.remove_by_id(open));
  m_bus.emit("one");
  EXPECT_EQ(m_calls, "first late ");
}

TEST_F(EventEmitterTest, IdsGrowUntilTheBusIsCleared) {
  // Number 1 is spent even though its entry is gone, so the next is 2. Only clear() starts again
  // at 1.
  m_bus.remove_by_id(m_bus.on<&Screen::open>("one", m_a));
  EXPECT_EQ(m_bus.on<&Screen::open>("one", m_a), 2);
  m_bus.clear();
  EXPECT_EQ(m_bus.on<&Screen::open>("one", m_a), 1);
}

TEST_F(EventEmitterTest, RefusesNothing) {
  // An empty handler and an empty event name are both refused with an exception.
  EXPECT_THROW(m_bus.on("one", &m_calls, nullptr), ScriptError);
  EXPECT_THROW(m_bus.emit(""), ScriptError);
}

TEST_F(EventEmitterTest, AResetSilencesTheOldBus) {
  ScriptMgr scripts;
  EventEmitter::getInstance().on<&Screen::open>("one", m_a);
  scripts.resetscript();
  EventEmitter::getInstance().emit("one");
  EXPECT_EQ(m_calls, "");
}

}  // namespace
}  // namespace plorx
