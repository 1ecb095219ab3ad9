#pragma once

#include <functional>
#include <string>

#include "engine/controls/Widget.h"

namespace plorx {

// Shows developers which widgets react, when their settings ask for it.
void markBound(Node& widget);

// Takes the colours out of a widget and its direct children, or gives them back. A picture in the
// label of a button keeps its own.
void setWidgetGray(Node& widget, bool grey = true);

// Calls back when a touch ends on the widget, after the operation's name has gone into the
// operation log. Makes the widget touchable.
void setWdigetTouchEndCallback(Widget& widget, std::function<void(Widget&)> call,
                               std::string operation);
// The same, but calls back at every stage of a touch.
void setWidgetTouchCallback(Widget& widget, std::function<void(Widget&, Widget::TouchEvent)> call,
                            std::string operation);

// For layers that cover others: with true, no touch reaches what lies below.
void setSwallowTouches(Node& layer, bool swallow);

}  // namespace plorx
