#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/art/ArmatureCache.h"
#include "engine/art/ArmatureData.h"
#include "engine/draw/SpriteFrame.h"
#include "engine/scene/Node.h"

namespace plorx {

class Easel;

// A figure with bones that plays named movements and tells of the events on their frames. Without a
// renderer it counts frames only: a pose is worked out when somebody asks for a bone or the box.
class Armature : public Node {
 public:
  enum class Loop { Own = -1, Once = 0, Forever = 1 };
  // The bone, the event, the frame on which it stands, and the frame that the movement has reached.
  using FrameEvent = std::function<void(const std::string& bone, const std::string& event,
                                        int eventFrame, int currentFrame)>;

  explicit Armature(Ref<ArmatureData> data);
  // A figure without a file of its own is played by the stand-in.
  static Ref<Armature> create(std::string_view figure,
                              std::string_view standIn = ArmatureCache::kFigure);

  // From its first frame, whatever was playing or paused. Throws ScriptError for an unknown name.
  void play(std::string_view movement, Loop loop = Loop::Own);
  // Goes on with the movement from that frame; the frame's own events fire, too.
  void gotoAndPlay(int frame);
  void pause() { m_paused = true; }
  void resume() { m_paused = false; }
  // Ends the movement; the figure stays as it stands.
  void stop();

  // "" before the first movement, after stop() and once a single run has ended.
  const std::string& currentMovement() const;
  int currentFrame() const { return static_cast<int>(m_frame); }
  bool playing() const { return m_running && !m_paused; }
  double speedScale() const { return m_speedScale; }
  void setSpeedScale(double scale) { m_speedScale = scale; }
  void setFrameEvent(FrameEvent call) { m_frameEvent = std::move(call); }

  // Where a bone is, in world space; nothing when the figure has none of that name.
  std::optional<Vec2> bonePosition(std::string_view bone) const;
  // The size of what the bone shows; nothing when it shows nothing.
  std::optional<Size> boneSize(std::string_view bone) const;
  // The point of the node's own space on which the figure stands. The anchor lies there and is to
  // be left there: position() is then where the figure stands.
  Vec2 origin() const { return m_data->origin(); }
  // In world space, a point that is measured from the origin.
  Vec2 worldPoint(Vec2 fromOrigin = {}) const { return convertToWorldSpace(origin() + fromOrigin); }
  // Around all that the bones show in this pose; the figure's size when they show nothing.
  Rect contentBox() const override;
  const ArmatureData& data() const { return *m_data; }
  // Shown around the bone's point, over its strokes; a missing one clears it. Throws ScriptError
  // for an unknown bone.
  void setBonePicture(std::string_view bone, std::string_view picture);

  // Shifts what that bone shows, and only where it is drawn: the shadow of who is in the air stays
  // on the ground. Nothing happens when there is none of that name.
  void shiftBone(std::string_view bone, Vec2 offset);

  // What tells figures of one build apart.
  void setColors(const FigureColors& colors) { m_colors = colors; }
  void setStone(bool stone) { m_stone = stone; }

 protected:
  void tick(double delta) override;
  void draw(Canvas& canvas) override;
  bool hasPicture() const override { return true; }

 private:
  bool fireEvents(double until, int reached);
  void updatePose() const;
  std::optional<Rect> boxOf(size_t bone) const;
  const Texture& strokesFor(Easel& easel) const;

  Ref<ArmatureData> m_data;
  std::vector<Ref<SpriteFrame>> m_pictures;  // by bone
  const ArmatureData::Movement* m_movement = nullptr;
  bool m_running = false, m_paused = false, m_loops = false;
  double m_frame = 0;
  size_t m_nextEvent = 0;
  unsigned m_starts = 0;  // tells a handler's new start from the old run
  double m_speedScale = 1;
  FrameEvent m_frameEvent;
  FigureColors m_colors{Color::rgb(0x8A5A44), Color::rgb(0xF4EAD8), Color::rgb(0x232833)};
  bool m_stone = false;
  int m_shiftedBone = -1;
  Vec2 m_shift;

  mutable std::optional<double> m_posedFrame;
  mutable const ArmatureData::Movement* m_posedMovement = nullptr;
  mutable std::vector<Transform> m_places;
  mutable std::vector<float> m_alphas;
};

}  // namespace plorx
