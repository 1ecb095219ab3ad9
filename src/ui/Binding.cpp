// The conduct that all bound controls share: an entry in the operation log, the click sound, the
// press, the guard against double clicks, and the handler in the next frame.
#include "engine/base/Guard.h"
#include "engine/controls/Button.h"
#include "engine/controls/CellTable.h"
#include "engine/controls/Panel.h"
#include "engine/controls/ProgressBar.h"
#include "engine/controls/Text.h"
#include "engine/scene/Director.h"
#include "engine/scene/Touch.h"
#include "names/audio_sys.h"
#include "platform/Clocks.h"
#include "platform/Platform.h"
#include "runtime/AppReport.h"
#include "runtime/QKAudioManager.h"
#include "runtime/WidgetTools.h"
#include "ui/LoadingBar.h"
#include "ui/QKUI.h"

namespace plorx {
namespace {

// The zoom is handed to the button itself, the scale is applied by the touch handler in bindBTN: a
// button bound at scale 0.5 shrinks to 0.46 while it is held.
constexpr float kPressedZoom = -0.1f, kPressedScale = 0.92f;

void check(bool condition, const char* message) {
  if (!condition) throw ScriptError(message);
}

// Marks the control as bound; false when it was before.
template <class W>
bool begin(Bound<W>& bound, const Counted& listener, std::string& opname) {
  // The stored name doubles as the mark of a bound control, so an empty one would make the next
  // binding look like the first.
  check(!opname.empty(), "缺少操作名");
  // Binding again still replaces listener and name. The handlers read the name from bound when
  // they run, so they log the new one.
  bound.qk_listener = &listener;
  return std::exchange(bound.qk_opname, std::move(opname)).empty();
}

template <class... Kinds>
void unbind(const Node& control, const Node& screen) {
  const auto drop = [&](auto* bound) {
    if (!bound || !bound->cb_click) return;
    const Counted* listener = bound->qk_listener.get();
    // A list listens for its rows, but their handlers are the screen's, too.
    const auto* part = dynamic_cast<const Node*>(listener);
    // A control below the screen that listens for somebody outside it keeps its handler. One whose
    // listener is gone loses it.
    if (!listener || listener == &screen || (part && part->isBelow(screen)))
      bound->cb_click = [](auto&) {};
  };
  (drop(control.attached<Kinds>()), ...);
  // The whole tree is walked, as a control may hang at any depth.
  for (const Ref<Node>& child : control.children()) unbind<Kinds...>(*child, screen);
}

// In the next frame, outside the handling of touches: the handler may remove anything, and what it
// works on lives until it is done. A click on a row is not for the row that its cell shows next,
// and a control that has been hidden meanwhile offers nothing any more.
template <class W>
void clickLater(W& control, const Bound<W>& bound) {
  // The listener is held from the press until the handler has run. Without one there is nobody to
  // call, and the click is dropped.
  const Ref<const Counted> listener = bound.qk_listener.get();
  if (!listener) return;
  nexttick(control, [kept = Ref<W>(&control), listener, &bound, row = CellTable::rowOf(control),
                     clicked = LastTap::Control(&control)] {
    // A cell tapped as row 3 that shows row 7 one frame later drops the click.
    if (CellTable::rowOf(*kept) != row || !kept->shown()) return;
    if (kept->onStage() && !clicked.isNow(kept.get())) return;
    // Read only now, so that an unbinding since the press counts. The copy keeps the function
    // alive if the handler replaces cb_click while it runs.
    const auto call = bound.cb_click;
    if (call) call(*kept);
  });
}

// What a button remembers of its presses.
struct Press {
  float scaleX = 1, scaleY = 1;
  double interval = 0;
  // Empty until the first press that gets through, which therefore never counts as too early.
  std::optional<double> lastClick;
};

void release(Button& button) {
  const auto& bound = button.attach<BoundButton>();
  auto& press = button.attach<Press>();
  // Log, sound and scale come before the guard: a press that is dropped as a double click still
  // shows, sounds and is logged.
  userop(bound.qk_opname);
  if (bound.qk_effect_enable) {
    QKAudioManager::sharedAudioManager().playeEffect(bound.qk_clickEffect);
  }
  button.setScale(press.scaleX, press.scaleY);
  const double now = Platform::current().clocks->monotonic();
  // With an interval of 0.5 and the last click at 10.0, a press at 10.5 is dropped and one at 10.6
  // passes this test. A dropped press leaves lastClick alone, so hammering does not prolong the
  // wait.
  if (press.lastClick && now - *press.lastClick <= press.interval) return;
  // Also when the first half was handled long ago, in a slow frame, or by the button that a refresh
  // has replaced with this one.
  if (press.interval > 0 && Director::get().touches().repeats()) return;
  press.lastClick = now;
  clickLater<Button>(button, bound);
}

// Starts from the present style, so whatever is not set here, such as the font, stays.
void setTitle(Text& title, Color color, Color outline, float width = 2) {
  TextStyle style = title.style();
  style.color = color;
  style.stroke = outline;
  style.strokeWidth = width;
  title.setStyle(std::move(style));
}

}  // namespace

BoundButton& QKUI::bindBTN(Button& button, const Counted& listener, std::string opname,
                           bool useClick, double interval) {
  auto& bound = button.attach<BoundButton>();
  // A second binding ends here and keeps the scale, interval and handler of the first.
  if (!begin(bound, listener, opname)) return bound;
  markBound(button);
  bound.qk_clickEffect = res::Click_mp3;
  button.setPressedZoom(kPressedZoom);
  // The scale is taken at binding; a button resized later returns to this one at its next release.
  button.attach<Press>() = {button.scaleX(), button.scaleY(), interval, {}};
  if (useClick) {
    button.setClickHandler([&] {
      // Checked at the press and not at binding, because the caller sets cb_click on the returned
      // reference afterwards.
      check(static_cast<bool>(bound.cb_click), "缺少监听回调");
      release(button);
    });
    return bound;
  }
  button.setTouchHandler([&](Widget::TouchEvent event, Touch&) {
    check(static_cast<bool>(bound.cb_click), "缺少监听回调");
    const auto& press = button.attach<Press>();
    if (event == Widget::TouchEvent::Began) {
      button.setScale(press.scaleX * kPressedScale, press.scaleY * kPressedScale);
    } else if (event == Widget::TouchEvent::Cancelled) {
      // A cancelled touch only gets its size back: no log, no sound, no click.
      button.setScale(press.scaleX, press.scaleY);
    } else if (event == Widget::TouchEvent::Ended) {
      release(button);
    }
  });
  return bound;
}

void QKUI::setState(Button& button, bool disabled) {
  struct Title {
    std::optional<TextStyle> normal;  // while the button is disabled
  };
  auto& saved = button.attach<Title>();
  if (auto* title = button.getChildByName<Text>("label_title")) {
    // Saved only on the first of several disabling calls; a second would otherwise keep the
    // disabled colours as the normal ones.
    if (disabled && !saved.normal) {
      saved.normal = title->style();
      setTitle(*title, Color::rgb(0xFFFFFF), Color::rgb(0x5D5D5D));
    } else if (!disabled && saved.normal) {
      setTitle(*title, saved.normal->color, saved.normal->stroke);
      saved.normal.reset();
    }
  }
  button.setEnabled(!disabled);
  button.setGrey(disabled);
}

// Unlike a button, a text has no click sound and no interval against double clicks.
Bound<Text>& QKUI::bindTextView(Text& text, const Counted& listener, std::string opname) {
  auto& bound = text.attach<Bound<Text>>();
  if (!begin(bound, listener, opname)) return bound;
  markBound(text);
  text.setTouches(Widget::Touches::On);
  text.setClickHandler([&] {
    check(static_cast<bool>(bound.cb_click), "缺少监听回调");
    userop(bound.qk_opname);
    clickLater(text, bound);
  });
  return bound;
}

// A missing callback does not throw here: clickLater passes over an empty one.
Bound<Panel>& QKUI::bindLayoutTouch(Panel& panel, const Counted& listener, std::string opname) {
  auto& bound = panel.attach<Bound<Panel>>();
  if (!begin(bound, listener, opname)) return bound;
  panel.setClickHandler([&] {
    userop("面板" + bound.qk_opname);
    clickLater(panel, bound);
  });
  return bound;
}

ImageTouch& QKUI::bindImageTouch(Node& image, const Counted& listener, std::string opname) {
  auto& bound = image.attach<ImageTouch>();
  if (!begin(bound, listener, opname)) return bound;
  markBound(image);
  const auto touches = make<TouchListener>();
  // Asked anew for each touch, so a change of qk_enable counts from the next touch on.
  touches->takes = [&](Vec2 at) { return bound.qk_enable && image.hits(at); };
  // The test is copied into the closure, since the local variable touches is gone by the time a
  // touch comes.
  touches->onBegan = [&, takes = touches->takes](Touch& touch) {
    if (!takes(touch.at())) return false;
    if (const auto began = bound.onBegan) began(image);
    return true;
  };
  touches->onEnded = [&](Touch&) {
    userop("图片" + bound.qk_opname);
    // onEnded takes the place of cb_click and runs at once, not in the next frame.
    if (const auto ended = bound.onEnded) {
      ended(image);
    } else {
      clickLater<Node>(image, bound);
    }
  };
  touches->onCancelled = [&](Touch&) {
    // Cancelling also calls onEnded, so that what onBegan started gets its end; cb_click is not
    // called.
    if (const auto ended = bound.onEnded) ended(image);
  };
  image.addTouchListener(touches);
  return bound;
}

Bound<Widget>& QKUI::bindWidgetTouch(Widget& widget, const Counted& listener, std::string opname) {
  auto& bound = widget.attach<Bound<Widget>>();
  if (!begin(bound, listener, opname)) return bound;
  // Only Off is changed; another mode chosen beforehand stays.
  if (widget.touches() == Widget::Touches::Off) widget.setTouches(Widget::Touches::On);
  widget.setClickHandler([&] {
    userop((dynamic_cast<Panel*>(&widget) ? "面板" : "图片") + bound.qk_opname);
    clickLater(widget, bound);
  });
  return bound;
}

void QKUI::unbindAll(Node& screen) {
  // A new kind of bound control has to join this list, or its handlers survive the unbinding.
  unbind<BoundButton, Bound<Text>, Bound<Panel>, Bound<Widget>, ImageTouch>(screen, screen);
}

void QKUI::bindTabEx(TabCallback callback, int selected, Vec2 offset, std::string opname,
                     std::vector<Button*> tabs) {
  check(static_cast<bool>(callback), "缺少监听回调");
  check(!opname.empty(), "缺少操作名");
  for (int position = 1; position <= static_cast<int>(tabs.size()); ++position) {
    Button& tab = *tabs[static_cast<size_t>(position - 1)];
    markBound(tab);
    tab.setPressedZoom(kPressedZoom);
    tab.setBright(position != selected);
    selectBtn(tab, position == selected, offset);
    const std::string operation = "标签" + opname + std::to_string(position);
    tab.attach<BoundButton>().qk_opname = operation;
    // The callback sits in the click handler and not in cb_click, so unbindAll does not reach it.
    // The closure keeps plain pointers: all tabs of the group must live as long as one can be
    // pressed.
    tab.setClickHandler([=, &tab] {
      const std::vector<Ref<Button>> living(tabs.begin(),
                                            tabs.end());  // whatever the callback does
      // Called at once, with positions counted from 1. False refuses the change, and the old tab
      // stays selected.
      if (callback(tab, position, tabs)) {
        for (Button* other : tabs) {
          other->setBright(other != &tab);
          selectBtn(*other, other == &tab, offset);
        }
      }
      userop(operation);
    });
  }
}

void QKUI::bindTab(const Counted& listener, std::function<void(Button&, int)> callback,
                   std::string opname, std::vector<Button*> tabs) {
  check(static_cast<bool>(callback), "缺少监听回调");
  for (int position = 1; position <= static_cast<int>(tabs.size()); ++position) {
    Button& tab = *tabs[static_cast<size_t>(position - 1)];
    auto& bound = tab.attach<BoundButton>();
    // begin moves its string away, so each tab gets a copy and opname stays whole for the next
    // one.
    std::string operation = opname;
    // The answer is ignored on purpose of the code below: binding again installs the new callback
    // and handler.
    begin(bound, listener, operation);
    markBound(tab);
    tab.setPressedZoom(kPressedZoom);
    bound.cb_click = [callback, position](Button& clicked) { callback(clicked, position); };
    tab.setClickHandler([=, &tab, &bound] {
      // The tabs switch at once and the callback follows in the next frame, so here it cannot
      // refuse the change as in bindTabEx.
      for (Button* other : tabs) other->setBright(other != &tab);
      userop("标签" + opname + std::to_string(position));
      clickLater<Button>(tab, bound);
    });
  }
}

LoadingBar& QKUI::bindLoadingBar(ProgressBar& bar) {
  auto& loading = bar.attach<LoadingBar>();
  loading.begin(bar);
  return loading;
}

void QKUI::bindKeyboard(Node& layer, std::function<void()> callback) {
  layer.listen(kBackKeyEvent, [&layer, callback = std::move(callback)](const std::any&) {
    // The back key does nothing for a layer that is off the stage.
    if (layer.onStage() && callback) callback();
  });
}

void QKUI::selectBtn(Button& tab, bool selected, Vec2 offset) {
  struct Mark {
    bool selected = false;
  };
  bool& sel = tab.attach<Mark>().selected;
  // Moves only when the state changes. With an offset of (0, 10), a tab at (50, 100) goes to (50,
  // 90) when selected and back when deselected, however often either is repeated. Both calls need
  // the same offset, or the tab drifts.
  if (sel && !selected) tab.setPosition(tab.position() + offset);
  if (!sel && selected) tab.setPosition(tab.position() - offset);
  sel = selected;
  if (auto* title = tab.getChildByName<Text>("Text_Title")) {
    setTitle(*title, selected ? Color::rgb(0xFFFFFF) : Color::rgb(0xD1A393),
             selected ? Color::rgb(0x043E65) : Color::rgb(0x4C1F0E));
  }
}

}  // namespace plorx
