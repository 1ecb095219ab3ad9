/*
 * Passes custom events to the director's dispatcher and takes a screen's handlers down when it
 * goes. A Window goes through closeAfter(), which runs the callbacks while the handlers still
 * stand, then drops them and leaves the parent. A cleanup from the engine goes through
 * onCleanup(), which drops them at once only if no scene is running.
 */
#include "ui/Window.h"

#include "engine/base/Guard.h"
#include "engine/scene/Director.h"
#include "runtime/ScriptMgr.h"
#include "ui/Leftovers.h"
#include "ui/QKUI.h"
#include "ui/ReturnKeys.h"

namespace plorx {

void dispatchEvent(std::string_view event, const std::any& data) {
  Director::get().events().dispatch(event, data);
}

template <class Base>
WithLayout<Base>::~WithLayout() {
  QKUI::unbindAll(*this);
}

template <class Base>
void WithLayout<Base>::bindBack(View::Call back) {
  bindReturnKey(*this, std::move(back));
}

template <class Base>
BoundButton& WithLayout<Base>::bindBack(std::string_view button, std::string opname,
                                        View::Call back) {
  // Copied here, because the next line moves the same callback into the button.
  bindBack(back);
  return ui[button].bindBTN(std::move(opname), std::move(back));
}

template <class Base>
void WithLayout<Base>::dropHandlers() {
  QKUI::unbindAll(*this);
  if (Director* director = Director::living()) director->events().removeOwner(*this);
  const ScriptMgr* scripts = ScriptMgr::living();
  if (ReturnKeys* keys = scripts ? scripts->find<ReturnKeys>() : nullptr) keys->unbind(*this);
}

// No scene runs while the old one is taken down, and none ever comes back.
template <class Base>
void WithLayout<Base>::onCleanup() {
  const Director* director = Director::living();
  if (!director) return;
  if (director->runningScene()) return releaseWithScene(*this);
  dropHandlers();
  releaseNextFrame(*this);
}

template class WithLayout<Layer>;
template class WithLayout<Scene>;

void Window::close() { closeAfter({}); }

void Window::closeAfter(const View::Call& last) {
  // The flag is set before any callback runs, so a close() from `last` or onClose() returns here
  // and nothing runs twice.
  if (std::exchange(m_closed, true)) return;
  // Keeps the window alive past removeFromParent(), which may drop the last other reference.
  const Ref<Node> kept(this);
  callBack(last);
  guarded([this] { onClose(); });
  dropHandlers();
  removeFromParent();
  releaseNextFrame(*this);
}

BoundButton& Window::bindClose(std::string_view button, std::string opname) {
  return bindBack(button, std::move(opname), [this] { close(); });
}

}  // namespace plorx
