/*
 * Turns the table rows of an action sequence into actions for a picture. The constructor reads the
 * starting values and sorts the steps into four tracks, filling pauses as it goes.
 * getSkillAnimAction then only chains each track and joins the chains. Nothing changes after
 * construction, so one protocol can serve many effects.
 */
#include "battle/effects/SkillAnimActionProtocol.h"

#include <fmt/core.h>

#include "engine/base/Guard.h"
#include "tables/columns/Effects.h"
#include "tables/GameData.h"

namespace plorx {

SkillAnimActionProtocol::SkillAnimActionProtocol(int sequenceId) {
  GameData& tables = GameData::getInstance();
  const Row sequence = tables.getJiNengActionIdFile().getRowDataByKey(sequenceId);
  // Keeps the defaults: full size, opacity 255, no rotation and no steps.
  if (sequenceId <= 0 || !sequence) return;
  m_initScale_x = sequence.whole(JNActionSeq_scale_X);
  m_initScale_y = sequence.whole(JNActionSeq_scale_Y);
  m_initFade = sequence.whole(JNActionSeq_fade);
  m_initRotate = sequence.whole(JNActionSeq_RotateAngle);

  // The first 0 ends the list, so an id in a later column is not read.
  for (int col = JNActionSeq_id1; col <= JNActionSeq_id6 && sequence.whole(col) != 0; ++col) {
    const Row step = tables.getJiNengActionDescFile().getRowDataByKey(sequence.whole(col));
    // Types 1 to 4 become the tracks 0 to 3; any other type ends the reading, and the steps found
    // so far stay.
    const int track = step.whole(JNAction_type) - 1;
    if (track < 0 || track >= kTracks) break;
    // A scale step has one end value for both axes, so it could not keep two different starting
    // scales.
    if (track == kScale && m_initScale_x != m_initScale_y) {
      throw ScriptError(fmt::format(
          "animeffect_res_action_conf: {} scales, but begins with two scales", sequenceId));
    }
    append(static_cast<Track>(track),
           {step.whole(JNAction_begin_time), step.whole(JNAction_duration),
            step.whole(JNAction_end_parameter), step.whole(JNAction_end_parameter2)});
  }
}

// Steps must come in the order of their times within a track. If one ends at 200 and the next
// begins at 500, a pause of 300 is put between them. A step that begins before the last one's end
// gets no pause and plays after it.
void SkillAnimActionProtocol::append(Track track, const jiNengSpriteActionDesc& step) {
  std::vector<jiNengSpriteActionDesc>& steps = m_tracks[track];
  const int end = steps.empty() ? 0 : steps.back().action_begin_time + steps.back().action_duration;
  if (step.action_begin_time > end) {
    // Scale and opacity are told by their end values, so a pause repeats the last one.
    int held = 0;
    // Moves and turns are relative, so their pause is a step by 0. A fade that first begins at 500
    // is preceded by 500 milliseconds of fading to the starting opacity.
    if (track == kScale || track == kFade) {
      const int first = track == kScale ? m_initScale_x : m_initFade;
      held = steps.empty() ? first : steps.back().action_end_parameter;
    }
    steps.push_back({end, step.action_begin_time - end, held, 0});
  }
  steps.push_back(step);
}

ActionRef SkillAnimActionProtocol::build(Track track, const jiNengSpriteActionDesc& step,
                                         bool mirrored) {
  const double seconds = step.action_duration / 1000.0;
  const auto value = static_cast<float>(step.action_end_parameter);
  switch (track) {
    case kScale:
      // Per cent at twice the size, as at the placing in SkillAnim: 100 gives a scale of 2.
      return action::scaleTo(seconds, value * 2 / 100);
    case kFade:
      return action::fadeTo(seconds, step.action_end_parameter);
    case kMove:
      // Mirroring turns only the horizontal part round.
      return action::moveBy(
          seconds, {mirrored ? -value : value, static_cast<float>(step.action_end_parameter2)});
    default:
      return action::rotateBy(seconds, value);
  }
}

// The joined action lasts as long as its longest track, so a removal chained after it waits for
// all four. Tracks without steps are left out.
ActionRef SkillAnimActionProtocol::getSkillAnimAction(bool mirrored) const {
  std::vector<ActionRef> chains;
  for (const Track track : {kScale, kFade, kMove, kRotate}) {
    std::vector<ActionRef> chain;
    for (const auto& step : m_tracks[track]) chain.push_back(build(track, step, mirrored));
    if (!chain.empty()) chains.push_back(action::sequence(std::move(chain)));
  }
  return chains.empty() ? nullptr : action::together(std::move(chains));
}

}  // namespace plorx
