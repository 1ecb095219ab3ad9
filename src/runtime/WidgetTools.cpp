/*
 * Gives widgets their touch callbacks, grey look and developer mark, and gives layers a listener
 * that can hold touches back. The end-of-touch setter is a filter on top of the general one, so
 * marking, enabling touches and logging happen in one place for both.
 */
#include "runtime/WidgetTools.h"

#include "engine/nodes/Sprite.h"
#include "engine/scene/Touch.h"
#include "runtime/AppConfig.h"
#include "runtime/AppReport.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

void markBound(Node& widget) {
  const char* const mark = "bindtag.png";
  // Either pointer may be null, and then the widget just stays unmarked.
  const AppConfig* config = ScriptMgr::living() ? ScriptMgr::living()->find<AppConfig>() : nullptr;
  if (!config || !config->gd_show_bindtag || config->gd_devmode != "dev") return;
  // The picture's file name is also the child's name, so setting another callback on the same
  // widget adds no second mark.
  if (widget.getChildByName(mark)) return;
  const Ref<Sprite> sprite = Sprite::create(mark);
  if (!sprite) return;
  sprite->setName(mark);
  sprite->setPosition(widget.contentSize().width / 2, widget.contentSize().height / 2);
  widget.addChild(sprite);
}

void setWidgetGray(Node& widget, bool grey) {
  widget.setGrey(grey);
  for (const Ref<Node>& child : widget.children()) child->setGrey(grey);
}

void setWdigetTouchEndCallback(Widget& widget, std::function<void(Widget&)> call,
                               std::string operation) {
  setWidgetTouchCallback(
      widget,
      [call = std::move(call)](Widget& touched, Widget::TouchEvent event) {
        // Other stages stop here; the operation has already been logged by the handler around this
        // one.
        if (event == Widget::TouchEvent::Ended) call(touched);
      },
      std::move(operation));
}

void setWidgetTouchCallback(Widget& widget, std::function<void(Widget&, Widget::TouchEvent)> call,
                            std::string operation) {
  markBound(widget);
  widget.setTouches(Widget::Touches::On);
  widget.setTouchHandler([&widget, call = std::move(call), operation = std::move(operation)](
                             Widget::TouchEvent event, Touch&) {
    // Logged before the callback runs, so the entry exists even if the callback throws. Other
    // stages leave no entry.
    if (event == Widget::TouchEvent::Ended) userop(operation);
    call(widget, event);
  });
}

void setSwallowTouches(Node& layer, bool swallow) {
  Ref<TouchListener> listener = make<TouchListener>();
  listener->swallow = swallow;
  listener->onBegan = [swallow](Touch&) { return swallow; };
  listener->wall = true;
  layer.addTouchListener(std::move(listener));
}

}  // namespace plorx
