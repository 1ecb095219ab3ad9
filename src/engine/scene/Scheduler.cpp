/*
 * Runs callbacks once their interval has gone by. Ids only grow and entries are appended, so the
 * list stays sorted by id, which is also the order of the calls. The header's beginFrame notes the
 * newest id for a time base; step then adds the frame's length to that base's timers and calls
 * those that are due. Removal only sets a flag, so a callback may add or stop timers during the
 * walk, and step erases the ended ones afterwards. Timer stops its entry when the handle dies;
 * nexttick and delay_call tie a single call to an owner's life.
 */
#include "engine/scene/Scheduler.h"

#include <algorithm>
#include <iterator>

#include "engine/base/Guard.h"
#include "engine/scene/Director.h"

namespace plorx {

namespace {
// Sixty frames of 1/60 s do not add up to exactly one second.
constexpr double kSlack = 1e-9;
}  // namespace

struct Scheduler::Entry {
  TimerId id;
  TimeBase base;
  double interval;
  Call call;
  // Needed beside `owner`: an empty weak pointer counts as expired, so without this flag a timer
  // made without an owner would end at once.
  bool owned;
  std::weak_ptr<const void> owner;
  double elapsed = 0;
  bool once = false;
  bool removed = false;

  bool ended() const { return removed || (owned && owner.expired()); }
};

Scheduler::Scheduler() = default;
Scheduler::~Scheduler() = default;

TimerId Scheduler::add(const Owner* owner, double interval, Call call, TimeBase base) {
  m_timers.push_back(
      std::make_unique<Entry>(Entry{++m_lastId, base, interval, std::move(call), owner != nullptr,
                                    owner ? owner->life() : std::weak_ptr<const void>()}));
  return m_lastId;
}

TimerId Scheduler::addOnce(const Owner* owner, double delay, std::function<void()> call,
                           TimeBase base) {
  const TimerId id = add(owner, delay, [call = std::move(call)](double) { call(); }, base);
  // add has just appended the entry, so the last one is the one to mark.
  m_timers.back()->once = true;
  return id;
}

Scheduler::Entry* Scheduler::find(TimerId id) {
  const auto it = std::lower_bound(m_timers.begin(), m_timers.end(), id,
                                   [](const auto& timer, TimerId key) { return timer->id < key; });
  return it != m_timers.end() && (*it)->id == id ? it->get() : nullptr;
}

void Scheduler::remove(TimerId id) {
  if (Entry* timer = find(id)) timer->removed = true;
}

void Scheduler::step(TimeBase base, double delta) {
  const TimerId last = m_ready[static_cast<int>(base)];
  // An index, because a call may append and move the vector's storage; the entry itself stays put
  // behind its pointer. Timers made during the walk have ids above `last` and wait for a later
  // frame.
  for (size_t i = 0; i < m_timers.size() && m_timers[i]->id <= last; ++i) {
    Entry& timer = *m_timers[i];
    if (timer.base != base || timer.ended()) continue;
    timer.elapsed += delta;
    // With interval 0.5 and 1.2 seconds elapsed it calls twice and keeps 0.2. The end is tested
    // before each round, since a call may remove its own timer.
    while (!timer.ended() && timer.elapsed + kSlack >= timer.interval) {
      const double passed = timer.interval > 0 ? timer.interval : timer.elapsed;
      timer.elapsed -= passed;
      // Marked before the call, so that a long frame cannot make it run twice.
      if (timer.once) timer.removed = true;
      guarded([&] { timer.call(passed); });
      // With interval 0 the condition would stay true for ever.
      if (timer.interval <= 0) break;
    }
  }
  dropEnded();
}

// The stable partition keeps the survivors in id order, which the binary search in find and the
// early stop in step rely on.
void Scheduler::dropEnded() {
  const auto runs = [](const auto& timer) { return !timer->ended(); };
  if (std::ranges::all_of(m_timers, runs)) return;
  // They end after they have left the list: what their calls hold may stop other timers.
  const auto ended = std::stable_partition(m_timers.begin(), m_timers.end(), runs);
  const std::vector<std::unique_ptr<Entry>> dropped(std::make_move_iterator(ended),
                                                    std::make_move_iterator(m_timers.end()));
  m_timers.erase(ended, m_timers.end());
}

int Scheduler::count() const {
  return static_cast<int>(
      std::count_if(m_timers.begin(), m_timers.end(), [](const auto& t) { return !t->ended(); }));
}

Timer::Timer(double interval, Scheduler::Call call, TimeBase base)
    : m_id(Director::get().scheduler().add(nullptr, interval, std::move(call), base)) {}

Timer::Timer(Timer&& other) noexcept : m_id(std::exchange(other.m_id, 0)) {}

Timer& Timer::operator=(Timer&& other) noexcept {
  // The timer held so far moves to `other` and runs until that handle stops or dies.
  std::swap(m_id, other.m_id);
  return *this;
}

Timer::~Timer() { stop(); }

void Timer::stop() {
  const TimerId id = std::exchange(m_id, 0);
  if (Director* director = Director::living(); director && id != 0)
    director->scheduler().remove(id);
}

void nexttick(const Owner& owner, std::function<void()> call) {
  delay_call(owner, std::move(call), 0);
}

void delay_call(const Owner& owner, std::function<void()> call, double seconds) {
  Director::get().scheduler().addOnce(&owner, seconds, std::move(call));
}

}  // namespace plorx
