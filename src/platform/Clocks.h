#pragma once

#include <cstdint>

namespace plorx {

// The device's clocks. Code never asks the system for the time itself, so that a test can turn
// them.
class Clocks {
 public:
  virtual ~Clocks() = default;

  // Seconds since some moment; never goes back.
  virtual double monotonic() const;
  // Whole seconds since 1970 (UTC), as the player's device believes.
  virtual int64_t wall() const;
};

// Stands still until somebody turns it.
class HandClocks : public Clocks {
 public:
  explicit HandClocks(int64_t wall = 1'700'000'000) : m_wall(wall) {}

  double monotonic() const override { return m_passed; }
  int64_t wall() const override { return m_wall + static_cast<int64_t>(m_passed); }
  void advance(double seconds) { m_passed += seconds; }
  // The player sets the device's clock, which no other one follows.
  void turn(int64_t seconds) { m_wall += seconds; }

 private:
  int64_t m_wall;
  double m_passed = 0;
};

}  // namespace plorx
