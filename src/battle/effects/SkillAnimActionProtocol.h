#pragma once

#include <array>
#include <vector>

#include "engine/scene/Action.h"

namespace plorx {

// One step of an effect's action sequence. Times are in milliseconds.
struct jiNengSpriteActionDesc {
  int action_begin_time = 0, action_duration = 0;
  int action_end_parameter = 0, action_end_parameter2 = 0;
};

// How an effect or a bullet begins, and how it then grows, fades, moves and turns: four tracks that
// run side by side, each without a gap.
class SkillAnimActionProtocol {
 public:
  // An id that the table lacks leaves it as it is drawn, and at rest.
  explicit SkillAnimActionProtocol(int sequenceId);

  // A new one at each call; null without steps.
  ActionRef getSkillAnimAction(bool mirrored) const;

  // As factors. Pictures are shown at twice these, armatures are not.
  float initScaleX() const { return static_cast<float>(m_initScale_x) / 100; }
  float initScaleY() const { return static_cast<float>(m_initScale_y) / 100; }
  int initFade() const { return m_initFade; }
  float initRotate() const { return static_cast<float>(m_initRotate); }

 private:
  enum Track { kScale, kFade, kMove, kRotate, kTracks };

  void append(Track track, const jiNengSpriteActionDesc& step);
  static ActionRef build(Track track, const jiNengSpriteActionDesc& step, bool mirrored);

  int m_initScale_x = 100, m_initScale_y = 100, m_initFade = 255, m_initRotate = 0;
  std::array<std::vector<jiNengSpriteActionDesc>, kTracks> m_tracks;
};

}  // namespace plorx
