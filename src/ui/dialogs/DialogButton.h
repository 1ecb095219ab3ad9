#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/controls/Button.h"

namespace plorx {

// Calls back, if there is a callback, and then removes the dialog: a failing callback does not
// leave it standing.
void answer(Node& dialog, const std::function<void()>& callback);

// Binds the dialog's button of that name to an answer.
Button& bindAnswer(Node& dialog, std::string_view button, std::string opname,
                   std::function<void()> callback);

}  // namespace plorx
