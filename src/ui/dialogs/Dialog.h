#pragma once

#include <string>
#include <string_view>

#include "ui/Callback.h"
#include "ui/Tell.h"
#include "ui/Window.h"

namespace plorx {

// A window that answers once: its callback runs, if its owner still lives, and then it goes.
class Dialog : public Window {
 protected:
  using Window::Window;

  BoundButton& bindAnswer(std::string_view button, std::string opname, View::Call answer) {
    return ui[button].bindBTN(std::move(opname), [=, this] { closeAfter(answer); });
  }
  void bindBackAnswer(View::Call answer) {
    bindBack([=, this] { closeAfter(answer); });
  }
  // The yes to a question. Whoever asked may be gone, as when midnight has closed his page: then
  // the player is told that nothing comes of it.
  template <class... Args>
  static void agree(const Callback<Args...>& onOk, Args... args) {
    onOk.lapsed() ? tell("txt_question_lapsed") : onOk(args...);
  }
};

}  // namespace plorx
