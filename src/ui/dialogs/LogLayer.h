#pragma once

#include <string_view>

#include "ui/Callback.h"
#include "ui/dialogs/DayLog.h"
#include "ui/Window.h"

namespace plorx {

// A log by days, newest on top as its caller orders it. It may be filled after it is shown.
class LogLayer : public Window {
 public:
  explicit LogLayer(std::string closeOpname = "日志关闭按钮");
  static Ref<LogLayer> create() { return make<LogLayer>(); }

  void setTitle(std::string_view picture);
  // Without a day, the words for an empty log show and all else stays.
  void setLogData(const DayLog& log);
  // In place of going by itself when the player closes it.
  void setCloseCallback(Callback<> callback) { m_close = std::move(callback); }

 private:
  Callback<> m_close;
};

}  // namespace plorx
