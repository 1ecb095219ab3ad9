#pragma once

#include <string>
#include <vector>

#include "engine/base/Geometry.h"

namespace pugi {
class xml_node;
}

namespace plorx {

class XmlFile;

// How the nodes of a layout move: keys between which their looks change evenly, and events.
class TimelineData {
 public:
  // X and Y are offsets from the place that the layout gives the node.
  enum class Property { X, Y, Scale, ScaleX, ScaleY, Rotation, Opacity, Visible };
  struct Key {
    float frame, value;
  };
  struct Track {
    std::string node;  // empty: the layout's root
    Property property;
    std::vector<Key> keys;
    float at(float frame) const;
  };
  struct Event {
    int frame;
    std::string name;
  };
  struct Part {
    std::string name;
    int from, to;
  };

  TimelineData() = default;
  TimelineData(const XmlFile& file, const pugi::xml_node& timeline);

  float fps = 30;
  int frames = 0;  // the last one
  std::vector<Track> tracks;
  std::vector<Event> events;  // by frame
  std::vector<Part> parts;
};

}  // namespace plorx
