#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Scene.h"

namespace plorx {

class ScrollView;

// A log by days, newest on top as its caller orders it. It may be filled after it is shown.
class LogLayer : public Layer {
 public:
  struct Entry {
    std::string logString;  // plain, or in rich-text markup
    std::string time;
  };
  struct Day {
    std::string day;
    std::vector<Entry> entries;
  };

  LogLayer();
  static Ref<LogLayer> create() { return make<LogLayer>(); }

  void setTitle(std::string_view picture);
  // Without a day, the words for an empty log show and all else stays.
  void setLogData(const std::vector<Day>& days);
  // In place of going by itself when the player closes it.
  void setCloseCallback(std::function<void()> callback) { m_close = std::move(callback); }

 private:
  void close();
  Ref<Node> line(const Entry& entry) const;

  std::function<void()> m_close;
};

}  // namespace plorx
