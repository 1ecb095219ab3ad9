/*
 * Reads a timeline element into tracks, events and parts, and works out a track's value at a
 * frame. The constructor takes the element's own attributes first, because the number of frames is
 * the default end of a part, and then goes through the children in the order of the file.
 * readTrack() refuses a track whose keys are absent or out of order, and Track::at() relies on
 * both.
 */
#include "engine/layout/TimelineData.h"

#include <algorithm>
#include <map>

#include "engine/base/XmlFile.h"

namespace plorx {
namespace {

using Property = TimelineData::Property;

const std::map<std::string, Property> kProperties{{"x", Property::X},
                                                  {"y", Property::Y},
                                                  {"scale", Property::Scale},
                                                  {"scalex", Property::ScaleX},
                                                  {"scaley", Property::ScaleY},
                                                  {"rotation", Property::Rotation},
                                                  {"opacity", Property::Opacity},
                                                  {"visible", Property::Visible}};

constexpr Bounds kFrames{0, 100'000};

TimelineData::Track readTrack(Attributes& from) {
  const auto property = kProperties.find(from.text("prop"));
  if (property == kProperties.end()) from.fail("has an unknown prop '" + from.text("prop") + "'");
  TimelineData::Track track{from.text("node"), property->second, {}};
  for (const std::string& word : from.words("v")) {
    const size_t colon = word.find(':');
    if (colon == word.npos) from.fail("wants frame:value, not '" + word + "'");
    const std::string_view key = word;
    // The word 10:50 becomes a key on frame 10 with the value 50.
    track.keys.push_back(
        {from.toNumber(key.substr(0, colon)), from.toNumber(key.substr(colon + 1))});
  }
  // Two keys on the same frame pass, which makes a jump: with 10:0 and 10:5 the value on frame 10
  // is already 5.
  if (track.keys.empty() || !std::ranges::is_sorted(track.keys, {}, &TimelineData::Key::frame)) {
    from.fail("wants its keys in the order of their frames");
  }
  return track;
}

}  // namespace

TimelineData::TimelineData(const XmlFile& file, const pugi::xml_node& timeline) {
  Attributes own(file, timeline);
  fps = own.number("fps", fps, {1, 1000});
  frames = own.integer("frames", 0, kFrames);
  own.finish();
  for (const pugi::xml_node& node : timeline.children()) {
    Attributes from(file, node);
    const std::string_view word = node.name();
    if (word == "keys") {
      tracks.push_back(readTrack(from));
    } else if (word == "event") {
      events.push_back({from.integer("at", 0, kFrames), from.text("name")});
    } else if (word == "part") {
      parts.push_back({from.text("name"), from.integer("from", 0, kFrames),
                       from.integer("to", frames, kFrames)});
    } else {
      from.fail("is no element of a timeline");
    }
    from.finish();
  }
  // Stable, so that events on the same frame stay in the order of the file and are heard in it.
  std::ranges::stable_sort(events, {}, &Event::frame);
}

float TimelineData::Track::at(float frame) const {
  // The first key after the frame. A key exactly on the frame thus counts as the one before, and
  // a.frame <= frame < b.frame keeps the divisor below above zero.
  const auto next = std::ranges::upper_bound(keys, frame, {}, &Key::frame);
  if (next == keys.begin()) return keys.front().value;
  // The last value holds after the last key. Visible is not blended: between 0:0 and 10:1 a blend
  // would give 0.1 on frame 1, which already counts as visible.
  if (next == keys.end() || property == Property::Visible) return (next - 1)->value;
  const Key &a = *(next - 1), &b = *next;
  // Keys 10:0 and 20:50 give 0 + 50 * 5 / 10 = 25 on frame 15.
  return a.value + (b.value - a.value) * (frame - a.frame) / (b.frame - a.frame);
}

}  // namespace plorx
