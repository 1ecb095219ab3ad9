/*
 * Plays the movements of a figure made of bones and draws its strokes and pictures. play() chooses
 * a movement and gotoAndPlay() sets the frame and the next event; tick() then advances m_frame and
 * lets fireEvents() call the handler for the events on the way. Poses are kept apart from time:
 * updatePose() fills m_places and m_alphas when drawing, or a question about a bone's position or
 * the box, needs them. m_starts grows with each start and stop, which is how fireEvents() notices
 * that a handler has changed the run.
 */
#include "engine/nodes/Armature.h"

#include "engine/art/Art.h"
#include "engine/base/Guard.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Easel.h"
#include "engine/draw/Pixels.h"
#include "engine/nodes/Sprite.h"

namespace plorx {

namespace {

// Sixty steps of half a frame do not add up to exactly thirty.
constexpr double kSlack = 1e-6;

// Centred on the bone's point: a picture of 40 by 20 reaches from -20 to 20 across and from -10 to
// 10 in height.
Rect placeOf(const SpriteFrame& picture) {
  return {-picture.size.width / 2, -picture.size.height / 2, picture.size.width,
          picture.size.height};
}

Color stoneOf(Color color) {
  // The weights 3, 6 and 1 add up to at most 2550, and a twentieth of that is 127, so the grey
  // lies between 90 for black and 217 for white.
  const auto light = static_cast<uint8_t>(90 + (color.r * 3 + color.g * 6 + color.b) / 20);
  return {light, light, light, color.a};
}

}  // namespace

Armature::Armature(Ref<ArmatureData> data)
    : m_data(std::move(data)), m_pictures(m_data->bones().size()) {
  setContentSize(m_data->size());
  // The anchor is a share of the content size, which therefore has to be set first.
  setAnchor({m_data->origin().x / contentSize().width, m_data->origin().y / contentSize().height});
  for (const ArmatureData::Bone& bone : m_data->bones()) {
    if (!bone.picture.empty()) setBonePicture(bone.name, bone.picture);
  }
  paintAhead(m_data->strokes());
  startClock();
}

Ref<Armature> Armature::create(std::string_view figure, std::string_view standIn) {
  Ref<Armature> armature = make<Armature>(Art::get().armatures().get(figure, standIn));
  armature->setName(figure);
  if (standIn == ArmatureCache::kFigure) armature->setColors(figureColors(figure));
  return armature;
}

void Armature::play(std::string_view movement, Loop loop) {
  const ArmatureData::Movement* found = m_data->findMovement(movement);
  if (!found) throw ScriptError(name() + ": no movement '" + std::string(movement) + "'");
  m_movement = found;
  m_loops = loop == Loop::Own ? found->loop : loop == Loop::Forever;
  gotoAndPlay(0);
}

void Armature::gotoAndPlay(int frame) {
  if (!m_movement) return;
  m_frame = std::clamp(frame, 0, m_movement->length);
  const auto& events = m_movement->events;
  // The first event on or after the frame, so that the frame's own events still fire. With events
  // on 5, 10 and 10, a start on 10 gives index 1. The search needs the events in the order of
  // their frames.
  const auto next =
      std::ranges::lower_bound(events, currentFrame(), {}, &ArmatureData::Event::frame);
  m_nextEvent = static_cast<size_t>(next - events.begin());
  m_running = true;
  m_paused = false;
  // Counted even when the same movement starts again on the same frame, or fireEvents() would take
  // a handler's restart for the old run.
  ++m_starts;
}

void Armature::stop() {
  m_running = false;
  ++m_starts;
}

const std::string& Armature::currentMovement() const {
  static const std::string none;
  return m_running ? m_movement->name : none;
}

void Armature::tick(double delta) {
  if (!playing()) return;
  double target = m_frame + delta * m_data->framesPerSecond() * m_movement->speed * m_speedScale;
  const double length = m_movement->length;
  // The slack lets a sum just below the length count as the end. What is left of the events fires
  // first; then a single run ends on its last frame, and a loop goes on with the rest: a length of
  // 30 and a target of 34 leave 4.
  while (target + kSlack >= length) {
    if (!fireEvents(length, m_movement->length)) return;
    if (!m_loops) {
      m_frame = length;
      m_running = false;
      return;
    }
    // With the slack, target may be a trifle less than length, and the frame must not fall below
    // zero.
    target = std::max(0.0, target - length);
    m_frame = 0;
    m_nextEvent = 0;
  }
  // After false, m_frame is left alone, or it would overwrite the frame on which a handler has
  // paused or started anew.
  if (fireEvents(target, static_cast<int>(target))) m_frame = target;
}

// False when a handler has ended this advance. The movement then stands on the event's frame, so
// that nothing is left out when it goes on.
bool Armature::fireEvents(double until, int reached) {
  // Keeps the figure alive during the calls, since a handler may let go of the last other
  // reference.
  const Ref<Armature> self(this);
  const unsigned starts = m_starts;
  while (m_nextEvent < m_movement->events.size()) {
    const ArmatureData::Event& event = m_movement->events[m_nextEvent];
    if (event.frame > until + kSlack) break;
    // Moved on before the call, so that a run which the handler pauses goes on with the next event
    // and does not repeat this one.
    ++m_nextEvent;
    m_frame = event.frame;
    // A copy, since the handler may set another one while it runs.
    const FrameEvent call = m_frameEvent;
    if (call) guarded([&] { call(event.bone, event.name, event.frame, reached); });
    if (m_paused || m_starts != starts || !clockRuns()) return false;
  }
  return true;
}

std::optional<Vec2> Armature::bonePosition(std::string_view bone) const {
  const int found = m_data->findBone(bone);
  if (found < 0) return std::nullopt;
  // m_places is empty until the first pose is worked out, so this has to come before the index is
  // used.
  updatePose();
  const Transform& place = m_places[static_cast<size_t>(found)];
  return convertToWorldSpace({place.tx, place.ty});
}

std::optional<Size> Armature::boneSize(std::string_view bone) const {
  const int found = m_data->findBone(bone);
  const std::optional<Rect> box = found < 0 ? std::nullopt : boxOf(static_cast<size_t>(found));
  if (!box) return std::nullopt;
  return Size{box->width, box->height};
}

std::optional<Rect> Armature::boxOf(size_t bone) const {
  const std::optional<Rect>& strokes = m_data->bones()[bone].box;
  // A picture counts towards the box only on a bone that measures; the box of the strokes counts
  // either way.
  if (!m_pictures[bone] || !m_data->bones()[bone].measures) return strokes;
  const Rect picture = placeOf(*m_pictures[bone]);
  return strokes ? strokes->unite(picture) : picture;
}

Rect Armature::contentBox() const {
  updatePose();
  std::optional<Rect> all;
  for (size_t bone = 0; bone < m_places.size(); ++bone) {
    const std::optional<Rect> box = boxOf(bone);
    // A bone that is wholly faded out in this pose does not stretch the box.
    if (!box || m_alphas[bone] <= 0) continue;
    const Rect posed = m_places[bone].apply(*box);
    all = all ? all->unite(posed) : posed;
  }
  return all.value_or(Node::contentBox());
}

void Armature::setBonePicture(std::string_view bone, std::string_view picture) {
  const int found = m_data->findBone(bone);
  if (found < 0) throw ScriptError(name() + ": no bone '" + std::string(bone) + "'");
  const Ref<SpriteFrame> frame = Art::get().frames().get(picture);
  if (frame) paintAhead(*frame->texture);  // it may show for a moment only
  m_pictures[static_cast<size_t>(found)] = frame;
}

void Armature::shiftBone(std::string_view bone, Vec2 offset) {
  // There is one shifted bone at a time: another call replaces it, and the negative index of an
  // unknown name matches nothing in draw(), which ends the shift.
  m_shiftedBone = m_data->findBone(bone);
  m_shift = offset;
}

void Armature::updatePose() const {
  // The kept pose holds for this frame of this movement. m_posedFrame starts empty, which equals
  // no frame, so the first call works out a pose even before any movement was played.
  if (m_posedFrame == m_frame && m_posedMovement == m_movement) return;
  m_data->pose(m_movement, m_frame, m_places, m_alphas);
  m_posedFrame = m_frame;
  m_posedMovement = m_movement;
}

// Until the finer ones are painted, he is shown with the others.
const Texture& Armature::strokesFor(Easel& easel) const {
  constexpr float kCloseUp = 1.25f;
  const Transform shown = toWorld();
  // The length of the transformed x axis is the scale in world space, however the figure is
  // turned: 0.9 and 0.9 give about 1.27 and count as close, though neither part alone would.
  if (std::hypot(shown.a, shown.b) < kCloseUp) return m_data->strokes();
  easel.prepare(m_data->strokes(true));
  return m_data->strokes(easel.isReady(m_data->strokes(true)));
}

void Armature::draw(Canvas& canvas) {
  updatePose();
  const Texture& strokes = strokesFor(canvas.easel());
  for (const int i : m_data->drawOrder()) {
    const auto bone = static_cast<size_t>(i);
    Transform place = m_places[bone];
    // Only the copy is shifted; m_places stays as bonePosition() and contentBox() read it.
    if (i == m_shiftedBone) place = Transform{1, 0, 0, 1, m_shift.x, m_shift.y} * place;
    canvas.moveItem(place);
    for (const ArmatureData::Stroke& stroke : m_data->bones()[bone].strokes) {
      Color color = stroke.own ? m_colors.*stroke.own : stroke.color;
      // The alpha comes from the stroke even where the colour is the figure's own, and the bone
      // fades it further: 200 at 0.5 gives 100.
      color.a = static_cast<uint8_t>(static_cast<float>(stroke.color.a) * m_alphas[bone]);
      canvas.drawTexture(strokes, stroke.box, stroke.source, m_stone ? stoneOf(color) : color);
    }
    if (const Ref<SpriteFrame>& picture = m_pictures[bone]) {
      drawFrame(canvas, *picture, placeOf(*picture), {}, faded({}, m_alphas[bone]));
    }
  }
}

}  // namespace plorx
