// Effects of the interface: layouts that play themselves.
#include <algorithm>
#include <functional>
#include <set>
#include <string>

#include "engine/layout/LayoutLoader.h"
#include "engine/layout/Timeline.h"
#include "engine/layout/TimelineData.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"
#include "ui/QKUI.h"

namespace plorx {
namespace {

constexpr const char* kPulse = "effects/pulse";
// The pulse runs 15 frames past its start when no end is given, and at most 90.
constexpr int kPulseFrames = 15, kLongestPulse = 90;

std::string pathOf(std::string_view name) { return "effects/" + std::string(name); }

// In place of an effect that nobody has drawn: lasts about as long and tells the same events, the
// last one at its end, so that no screen waits for ever.
std::shared_ptr<const TimelineData> makePulse(int start, int end,
                                              const std::vector<std::string>& events) {
  using Property = TimelineData::Property;
  const auto first = static_cast<float>(start), last = static_cast<float>(end);
  auto data = std::make_shared<TimelineData>();
  // Frames count from 0, not from `start`, so the length is the end frame itself.
  data->frames = end;
  data->tracks = {{"ring", Property::Scale, {{first, 0.3f}, {last, 1}}},
                  {"ring", Property::Opacity, {{first, 220}, {last, 0}}}};
  const int count = static_cast<int>(events.size());
  for (int i = 0; i < count; ++i) {
    // Event i falls (i + 1) / count of the way along: from 10 to 40 with three events they come at
    // 20, 30 and 40. Dividing last puts the final one exactly on the end.
    data->events.push_back({start + (end - start) * (i + 1) / count, events[i]});
  }
  return data;
}

// Those that the log has named.
struct MissingEffects {
  std::set<std::string, std::less<>> names;
};

using OnEvent = std::function<void(Node& effect, const std::string& event, int frame)>;

// Builds the layout, or the pulse in its place, and runs one timeline on it. `events` matters only
// to the pulse; a drawn layout tells the events of its own timeline.
Ref<Node> play(std::string_view layout, QKUI::Frames frames, bool loop,
               const std::vector<std::string>& events = {}, OnEvent onEvent = {}) {
  LayoutLoader& layouts = LayoutLoader::get();
  const bool drawn = layouts.exists(layout);
  const Ref<Node> effect = layouts.build(drawn ? layout : kPulse);
  std::shared_ptr<const TimelineData> data;
  if (drawn) {
    data = layouts.timeline(layout);
  } else {
    // emplace() says whether the name is new, so a missing effect that is built again and again
    // takes one line of the log.
    if (ScriptMgr::current().get<MissingEffects>().names.emplace(layout).second) {
      cclog("no effect", layout);
    }
    // From frame 10 without an end the pulse stops at 25; an end of 500 is cut to 100. The result
    // is stored in `frames`, so play() below uses the same end as the data.
    frames.end =
        std::min(frames.end.value_or(frames.start + kPulseFrames), frames.start + kLongestPulse);
    data = makePulse(frames.start, *frames.end, events);
  }
  // Without timeline data the node is returned as it stands, and `onEvent` is never called.
  if (!data) return effect;
  const auto timeline = make<Timeline>(data);
  timeline->play(frames.start, frames.end.value_or(data->frames), loop);
  if (onEvent) {
    // A plain pointer, since the timeline runs on this very node: a Ref would close a ring from
    // node to timeline to handler and back.
    timeline->setEventHandler(
        [node = effect.get(), onEvent = std::move(onEvent)](const std::string& event, int frame) {
          onEvent(*node, event, frame);
        });
  }
  effect->runAction(timeline);
  return effect;
}

}  // namespace

Ref<Node> QKUI::createForeverEffect(std::string_view name, int start, int end) {
  return play(pathOf(name), {start, end}, true);
}

Ref<Node> QKUI::createForeverEffectWithName(std::string_view name) {
  // No range is given, so play() falls back on the length of the timeline data, or on kPulseFrames
  // for the pulse.
  return play(pathOf(name), {}, true);
}

Ref<Node> QKUI::createOneTimesEffect(
    std::string_view name, int start, int end, bool removeOnEvent,
    std::function<void(int frame, std::string_view event)> onEvent) {
  return play(pathOf(name), {start, end}, false, {"end"},
              [removeOnEvent, onEvent = std::move(onEvent)](Node& effect, const std::string& event,
                                                            int frame) {
                if (removeOnEvent) effect.removeFromParent();
                if (onEvent) onEvent(frame, event);
              });
}

Ref<Node> QKUI::createEffectWithEvent(std::string_view name, int start, int end, bool loop,
                                      Events events) {
  return createEffectPathWithEvent(pathOf(name), {start, end}, loop, std::move(events));
}

Ref<Node> QKUI::createEffectPathWithEvent(std::string_view layout, Frames frames, bool loop,
                                          Events events) {
  std::vector<std::string> names;
  // Collected before `events` moves into the handler. The pulse spreads them in this order.
  for (const auto& [name, handler] : events) names.push_back(name);
  return play(layout, frames, loop, names,
              [events = std::move(events)](Node&, const std::string& event, int frame) {
                // An event without an entry, or with an empty handler, is passed over.
                const auto known = std::ranges::find(events, event, &Events::value_type::first);
                if (known != events.end() && known->second) known->second(frame);
              });
}

}  // namespace plorx
