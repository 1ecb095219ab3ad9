#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Ref.h"

namespace plorx {

using TimerId = uint64_t;  // 0 is no timer

// The game's seconds follow the time scale and the fixed step of a battle; real ones never do.
enum class TimeBase { Game, Real };

// Timers of the whole client, called in the order in which they were made.
class Scheduler {
 public:
  // Gets the interval that has passed, or the frame's length for a timer of every frame.
  using Call = std::function<void(double seconds)>;

  Scheduler();
  ~Scheduler();

  // Without an end. Interval 0 is every frame; a long frame makes up for the calls it has missed.
  TimerId add(const Owner* owner, double interval, Call call, TimeBase base = TimeBase::Game);
  // One call in a later frame, after the delay.
  TimerId addOnce(const Owner* owner, double delay, std::function<void()> call,
                  TimeBase base = TimeBase::Game);
  void remove(TimerId id);

  // Only what exists at the start of a frame runs in it.
  void beginFrame(TimeBase base) { m_ready[static_cast<int>(base)] = m_lastId; }
  void step(TimeBase base, double delta);
  // Timers whose owner still lives.
  int count() const;

 private:
  struct Entry;
  Entry* find(TimerId id);
  void dropEnded();

  std::vector<std::unique_ptr<Entry>> m_timers;  // by id: made in order, called in order
  TimerId m_ready[2] = {};
  TimerId m_lastId = 0;
};

// A timer that ends with this handle: for managers, which have no scene to leave.
class [[nodiscard]] Timer {
 public:
  Timer() = default;
  Timer(double interval, Scheduler::Call call, TimeBase base = TimeBase::Game);
  Timer(Timer&& other) noexcept;
  Timer& operator=(Timer&& other) noexcept;
  ~Timer();

  void stop();
  explicit operator bool() const { return m_id != 0; }

 private:
  TimerId m_id = 0;
};

// One call in the next frame, or after a delay of the game's clock, unless the owner is gone by
// then.
void nexttick(const Owner& owner, std::function<void()> call);
void delay_call(const Owner& owner, std::function<void()> call, double seconds);

}  // namespace plorx
