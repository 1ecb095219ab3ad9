#pragma once

#include <array>

namespace plorx {

// Which of the mountain's stages are in sight, from the lowest up.
struct MountainStrip {
  static constexpr int kStages = 15;
  static constexpr int kStagesPerBox = 3;

  enum State { FINISHED, CURRENT, LOCKED, BEYOND_THE_TOP };
  struct Ledge {
    int stage;
    State state;
    int box() const { return stage % kStagesPerBox == 0 ? stage / kStagesPerBox : 0; }  // from 1
  };

  // The current stage is 16 when all are won.
  explicit constexpr MountainStrip(int current)
      : lowered(current % 2 == 0 && current < kLastFirst) {
    int stage = lowered ? current - 1 : current < kLastFirst ? current : kLastFirst;
    for (Ledge& ledge : ledges) {
      const State state = stage < current ? FINISHED : stage == current ? CURRENT : LOCKED;
      ledge = {stage, stage > kStages ? BEYOND_THE_TOP : state};
      ++stage;
    }
  }

  bool lowered;  // the view has followed the player up to the second ledge
  std::array<Ledge, 4> ledges{};

 private:
  static constexpr int kLastFirst = 13;
};

}  // namespace plorx
