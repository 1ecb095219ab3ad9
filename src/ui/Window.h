#pragma once

#include <any>
#include <functional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/scene/Scene.h"
#include "ui/View.h"

namespace plorx {

// Tells the screens that listen with on().
void dispatchEvent(std::string_view event, const std::any& data = {});

// What a layer and a scene that show a layout have in common. Features derive from Screen and
// SceneScreen in widgets/Screen.h, which also hear the server.
template <class Base>
class WithLayout : public Base {
 public:
  // The layout's root.
  const View ui;

 protected:
  template <class... Args>
  explicit WithLayout(std::string_view layout, Args... args)
      : Base(args...), ui(View(*this).addLayout(layout)) {}
  ~WithLayout() override;

  // A custom event, for as long as the screen is open.
  void on(std::string_view event, View::Call call) {
    this->listen(event, [call = std::move(call)](const std::any&) { call(); });
  }
  // The same with what it carries; one that carries something else is not heard.
  template <class Data>
  void on(std::string_view event, std::function<void(const Data&)> call) {
    this->listen(event, [call = std::move(call)](const std::any& data) {
      if (const Data* carried = std::any_cast<Data>(&data)) call(*carried);
    });
  }
  // The phone's back key, while the screen is shown.
  void bindBack(View::Call back);
  // A button and the back key.
  BoundButton& bindBack(std::string_view button, std::string opname, View::Call back);

  // Ends its clicks, its events and its back key, with all that their handlers hold.
  void dropHandlers();
  void onCleanup() override;
};

extern template class WithLayout<Layer>;
extern template class WithLayout<Scene>;

// A layer that shows a layout and can be closed.
class Window : public WithLayout<Layer> {
 public:
  // For good, and once: it leaves its parent, and no click, event or key reaches it any more. A
  // page that is to come back leaves with removeFromParent().
  void close();
  bool closed() const { return m_closed; }

 protected:
  explicit Window(std::string_view layout) : WithLayout(layout) {}

  // The button and the back key close it.
  BoundButton& bindClose(std::string_view button, std::string opname);
  // Runs `last` and then closes, even if that fails; nothing when it is closed already.
  void closeAfter(const View::Call& last);
  // From close(), while it still stands.
  virtual void onClose() {}

 private:
  bool m_closed = false;
};

}  // namespace plorx
