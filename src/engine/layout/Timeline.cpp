/*
 * Plays the tracks of a TimelineData on nodes. start() binds each track to its node and remembers
 * where that node stood; step() then advances m_frame, gathers the events it passes, lets show()
 * write the values to the nodes, and calls the handler last. play() only sets the range and the
 * flags, so the nodes change with the next step.
 */
#include "engine/layout/Timeline.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/layout/TimelineData.h"
#include "engine/scene/Node.h"

namespace plorx {
Timeline::Timeline(std::shared_ptr<const TimelineData> data) : m_data(std::move(data)) {
  play(0, m_data->frames);
}

void Timeline::play(int from, int to, bool loop) {
  ++m_run;
  m_from = from;
  // A range that runs backwards shrinks to the single frame `from`.
  m_to = std::max(from, to);
  m_frame = static_cast<float>(from);
  m_loop = loop;
  m_playing = m_atStart = true;
}

void Timeline::play(std::string_view part, bool loop) {
  const auto found = std::ranges::find(m_data->parts, part, &TimelineData::Part::name);
  if (found == m_data->parts.end()) {
    throw ScriptError("the timeline has no part '" + std::string(part) + "'");
  }
  play(found->from, found->to, loop);
}

void Timeline::start(Node& node) {
  // X and Y offsets count from the places recorded below, so a second start must not record places
  // that the tracks have already moved.
  if (!m_actors.empty()) return;
  for (const TimelineData::Track& track : m_data->tracks) {
    Node* actor = track.node.empty() ? &node : node.findByName(track.node);
    if (!actor) throw ScriptError("the timeline moves '" + track.node + "', which is not there");
    m_actors.push_back({actor, actor->position()});
  }
  show();
}

void Timeline::show() {
  for (size_t i = 0; i < m_actors.size(); ++i) {
    const TimelineData::Track& track = m_data->tracks[i];
    const Vec2 place = m_actors[i].place;
    Node* node = m_actors[i].node.get();
    // A node that is gone is skipped but keeps its slot, because actors and tracks share an index.
    if (!node) continue;
    const float value = track.at(m_frame);
    switch (track.property) {
      using enum TimelineData::Property;
      case X:
        // The other coordinate is read back from the node, so that an X and a Y track can move the
        // same one.
        node->setPosition(place.x + value, node->position().y);
        break;
      case Y:
        node->setPosition(node->position().x, place.y + value);
        break;
      case Scale:
        node->setScale(value);
        break;
      case ScaleX:
        node->setScale(value, node->scaleY());
        break;
      case ScaleY:
        node->setScale(node->scaleX(), value);
        break;
      case Rotation:
        node->setRotation(value);
        break;
      case Opacity:
        node->setOpacity(static_cast<int>(value));
        break;
      case Visible:
        node->setVisible(value != 0);
        break;
    }
  }
}

void Timeline::collectEvents(float after, float upTo, std::vector<int>& found) const {
  for (size_t i = 0; i < m_data->events.size(); ++i) {
    const auto frame = static_cast<float>(m_data->events[i].frame);
    // Open below and closed above, so that steps which follow each other neither repeat an event
    // nor lose one.
    if (frame > after && frame <= upTo) found.push_back(static_cast<int>(i));
  }
}

std::optional<double> Timeline::step(Node&, double delta) {
  if (!m_playing) return {};
  const auto from = static_cast<float>(m_from), to = static_cast<float>(m_to);
  float next = m_frame + static_cast<float>(delta) * m_data->fps * m_speed;
  std::vector<int> events;
  // The first step listens from one frame earlier, or an event on the start frame would be missed:
  // a run from 10 hears what comes after 9.
  float heard = std::exchange(m_atStart, false) ? from - 1 : m_frame;
  if (m_loop && m_to > m_from) {
    // A step may pass the end more than once. In a run from 0 to 30, a next of 65 collects up to
    // 30 twice and leaves 5, whose events are collected below.
    for (; next >= to; next -= to - from) {
      collectEvents(heard, to, events);
      heard = from - 1;
    }
  } else if (next >= to) {
    next = to;
    m_playing = m_loop;
  }
  collectEvents(heard, next, events);
  m_frame = next;
  show();

  const int run = m_run;
  for (const int index : events) {
    // A copy, since the handler may replace m_onEvent while it runs.
    const EventHandler handler = m_onEvent;
    if (!handler) break;
    const TimelineData::Event& event = m_data->events[static_cast<size_t>(index)];
    guarded([&] { handler(event.name, event.frame); });
    // m_run changes with every play(), even one of the same range; the events still waiting belong
    // to the old run and are dropped.
    if (stopped() || m_run != run) break;
  }
  return {};
}

}  // namespace plorx
