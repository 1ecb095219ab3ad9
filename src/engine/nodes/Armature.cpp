#include "engine/nodes/Armature.h"

#include "engine/art/Art.h"
#include "engine/base/Guard.h"
#include "engine/draw/Canvas.h"

namespace plorx {

namespace {

// Sixty steps of half a frame do not add up to exactly thirty.
constexpr double kSlack = 1e-6;

// Events stand on whole frames: just before one, it is still to come.
double justBefore(int frame) { return frame - 0.5; }

Color stoneOf(Color color) {
  const auto light = static_cast<uint8_t>(90 + (color.r * 3 + color.g * 6 + color.b) / 20);
  return {light, light, light, color.a};
}

}  // namespace

Armature::Armature(Ref<ArmatureData> data) : m_data(std::move(data)) {
  setContentSize(m_data->size());
  setAnchor({m_data->origin().x / contentSize().width, m_data->origin().y / contentSize().height});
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
  m_fired = justBefore(currentFrame());
  m_running = true;
  m_paused = false;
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
  while (target + kSlack >= length) {
    if (!fireEvents(length, m_movement->length)) return;
    if (!m_loops) {
      m_frame = length;
      m_running = false;
      return;
    }
    target = std::max(0.0, target - length);
    m_frame = 0;
    m_fired = justBefore(0);
  }
  if (fireEvents(target, static_cast<int>(target))) m_frame = target;
}

// False when a handler has ended this advance. The movement then stands on the event's frame, so
// that nothing is left out when it goes on.
bool Armature::fireEvents(double until, int reached) {
  const Ref<Armature> self(this);
  const unsigned starts = m_starts;
  for (const ArmatureData::Event& event : m_movement->events) {
    if (event.frame <= m_fired) continue;
    if (event.frame > until + kSlack) break;
    m_frame = m_fired = event.frame;
    const FrameEvent call = m_frameEvent;
    if (call) guarded([&] { call(event.bone, event.name, event.frame, reached); });
    if (m_paused || m_starts != starts || !onStage()) return false;
  }
  return true;
}

std::optional<Vec2> Armature::bonePosition(std::string_view bone) const {
  const int found = m_data->findBone(bone);
  if (found < 0) return std::nullopt;
  updatePose();
  const Transform& place = m_places[static_cast<size_t>(found)];
  return convertToWorldSpace({place.tx, place.ty});
}

std::optional<Size> Armature::boneSize(std::string_view bone) const {
  const int found = m_data->findBone(bone);
  if (found < 0) return std::nullopt;
  const auto& strokes = m_data->bones()[static_cast<size_t>(found)].strokes;
  if (strokes.empty()) return std::nullopt;
  Rect box = strokes.front().box;
  for (const ArmatureData::Stroke& stroke : strokes) box = box.unite(stroke.box);
  return Size{box.width, box.height};
}

void Armature::updatePose() const {
  if (m_posedFrame == m_frame && m_posedMovement == m_movement) return;
  m_data->pose(m_movement, m_frame, m_places, m_alphas);
  m_posedFrame = m_frame;
  m_posedMovement = m_movement;
}

void Armature::draw(Canvas& canvas) {
  updatePose();
  const Texture& strokes = m_data->strokes(canvas.pixelsPerPoint());
  for (const int i : m_data->drawOrder()) {
    const auto bone = static_cast<size_t>(i);
    canvas.moveItem(m_places[bone]);
    for (const ArmatureData::Stroke& stroke : m_data->bones()[bone].strokes) {
      Color color = stroke.own ? m_colors.*stroke.own : stroke.color;
      color.a = static_cast<uint8_t>(static_cast<float>(stroke.color.a) * m_alphas[bone]);
      canvas.drawTexture(strokes, stroke.box, stroke.source, m_stone ? stoneOf(color) : color);
    }
  }
}

}  // namespace plorx
