#pragma once

#include <array>
#include <optional>

namespace plorx {

class Random;

// Nine pieces, numbered from 1, go from the left slots to their own ones on the right.
class Jigsaw {
 public:
  static constexpr int kPieces = 9;
  // Slots count from 0, the left ones first. An empty one holds 0.
  using Slots = std::array<int, 2 * kPieces>;

  explicit Jigsaw(Random& random);

  void tap(int slot);
  const Slots& slots() const { return m_slots; }
  std::optional<int> selected() const { return m_selected; }
  bool solved() const;

 private:
  int& at(int slot) { return m_slots.at(static_cast<size_t>(slot)); }

  Slots m_slots{};
  std::optional<int> m_selected;
};

}  // namespace plorx
