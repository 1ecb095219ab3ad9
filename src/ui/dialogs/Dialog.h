#pragma once

#include <string>
#include <string_view>

#include "ui/Callback.h"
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
};

}  // namespace plorx
