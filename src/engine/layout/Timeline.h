#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Action.h"

namespace plorx {

class TimelineData;

// Moves nodes that were built from a layout as its file says. Lasts as long as its node: a single
// run holds its last frame, and another one may follow.
class Timeline : public Action {
 public:
  using EventHandler = std::function<void(const std::string& name, int frame)>;

  explicit Timeline(std::shared_ptr<const TimelineData> data);

  void play(int from, int to, bool loop = false);
  // A named part; throws ScriptError when there is none.
  void play(std::string_view part, bool loop = false);
  void pause() { m_playing = false; }
  bool playing() const { return m_playing; }
  float frame() const { return m_frame; }
  void setSpeed(float speed) { m_speed = speed; }
  // Hears every event that the run passes, once in each pass. It may remove the node, or play
  // something else: then nothing more of the old run is heard.
  void setEventHandler(EventHandler handler) { m_onEvent = std::move(handler); }

  void start(Node& node) override;
  std::optional<double> step(Node& node, double delta) override;

 private:
  struct Actor {
    Weak<Node> node;
    Vec2 place;
  };
  void show();
  void collectEvents(float after, float upTo, std::vector<int>& found) const;

  std::shared_ptr<const TimelineData> m_data;
  std::vector<Actor> m_actors;  // one for each track
  EventHandler m_onEvent;
  int m_from = 0, m_to = 0, m_run = 0;
  float m_frame = 0, m_speed = 1;
  bool m_playing = false, m_loop = false, m_atStart = false;
};

}  // namespace plorx
