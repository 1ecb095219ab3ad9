#pragma once

#include <string>

#include "ui/Callback.h"

namespace plorx {

class Node;

// What many screens do after a request or a change of strength.

// Tells why the server refused, and offers a way out where there is one: silver is short, or
// premium currency.
void dealErrorCode(int code);

// Cancel closes the dialog, OK does nothing before it has a callback. The caller shows it.
Ref<Node> createCommonDlg(const std::string& text = {});
// Runs before the dialog goes.
void setCommonDlgOkCallback(Node& dialog, Callback<> callback);

// A message on a ground as wide as its words. The caller places it.
Ref<Node> createErrorDlg(const std::string& message);
// Lets such a message fade for 2 seconds and go.
void popAndFadeOutWidget(Node& message);

// Counts the player's battle power up or down for a second. There is one such display at a time.
void playFightUpAni(int oldPower, int newPower);

}  // namespace plorx
