#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/scene/Node.h"
#include "ui/Bound.h"

namespace plorx {

class LoadingBar;
class ProgressBar;
class ScrollView;
class Widget;

// Loads layouts, finds what stands in them and binds the controls. Screens mostly do that through
// View.
class QKUI {
 public:
  // --- layouts ---
  // Throws ScriptError for a layout that is missing or wrong.
  static Ref<Node> getUI(std::string_view layout);
  // The first of that name below the parent: at every level the direct children first, then what is
  // below each of them. Null when there is none, or when it is no W.
  template <class W = Node>
  static W* getChildByName(const Node& parent, std::string_view name) {
    return dynamic_cast<W*>(find(parent, name));
  }
  // The older search: the node itself first, then each child with all that is below it.
  template <class W = Node>
  static W* getWidget(Node& node, std::string_view name) {
    return dynamic_cast<W*>(node.findByName(name));
  }
  // As getChildByName() for what must be there: a ScriptError names layout, node and kind.
  template <class W = Node>
  static W& need(const Node& parent, std::string_view name) {
    Node* found = find(parent, name);
    if (W* node = dynamic_cast<W*>(found)) return *node;
    missing(parent, name, found, typeid(W));
  }

  // --- controls ---
  // A second call gives what the first has made to the new listener. The listener, mostly the
  // screen, and the control live on until a click has been handled.
  //
  // A click within `interval` seconds of the last one is dropped. `useClick` leaves out the
  // shrinking of the whole button while it is held.
  static BoundButton& bindBTN(Button& button, const Counted& listener, std::string opname,
                              bool useClick = false, double interval = 0.4);
  // Grey and dead, or alive again, with its title.
  static void setState(Button& button, bool disabled);
  static Bound<Text>& bindTextView(Text& text, const Counted& listener, std::string opname);
  static Bound<Panel>& bindLayoutTouch(Panel& panel, const Counted& listener, std::string opname);
  static ImageTouch& bindImageTouch(Node& image, const Counted& listener, std::string opname);
  // For a panel or a picture that also takes part in a list's drag, and can be switched off.
  static Bound<Widget>& bindWidgetTouch(Widget& widget, const Counted& listener,
                                        std::string opname);
  // Lets go of the handlers below the screen that are its own, or whose listener is gone.
  static void unbindAll(Node& screen);

  // Tabs count from 1. The callback runs at once and may refuse: false keeps the old selection. The
  // selected tab stands `offset` back from its place.
  using TabCallback = std::function<bool(Button& tab, int position, std::span<Button* const> tabs)>;
  static void bindTabEx(TabCallback callback, int selected, Vec2 offset, std::string opname,
                        std::vector<Button*> tabs);
  // The simpler group: every click selects, and is told in the next frame.
  static void bindTab(const Counted& listener,
                      std::function<void(Button& tab, int position)> callback, std::string opname,
                      std::vector<Button*> tabs);
  static void selectBtn(Button& tab, bool selected, Vec2 offset);

  // --- effects: layouts that play themselves once they stand in the scene ---
  // Frames `start` to `end` of the layout "effects/<name>", or all of them. One that nobody has
  // drawn is a short pulse that tells the same events.
  struct Frames {
    int start = 0;
    std::optional<int> end;
  };
  static Ref<Node> createForeverEffect(std::string_view name, int start, int end);
  static Ref<Node> createForeverEffectWithName(std::string_view name);
  // Hears every event; with removeOnEvent the first one takes the effect away.
  static Ref<Node> createOneTimesEffect(
      std::string_view name, int start, int end, bool removeOnEvent = false,
      std::function<void(int frame, std::string_view event)> onEvent = {});
  using Events = std::vector<std::pair<std::string, std::function<void(int frame)>>>;
  static Ref<Node> createEffectWithEvent(std::string_view name, int start, int end, bool loop,
                                         Events events);
  // The same for a layout anywhere.
  static Ref<Node> createEffectPathWithEvent(std::string_view layout, Frames frames, bool loop,
                                             Events events = {});

  static LoadingBar& bindLoadingBar(ProgressBar& bar);
  // For a screen that handles the back key itself, beside the others: see ui/ReturnKeys.h.
  static void bindKeyboard(Node& layer, std::function<void()> callback);
  static void vibrate(double seconds = 0.5);

  // --- small chores ---
  // Wraps the text to the view and makes it all that the view holds.
  static void updateScrollViewText(ScrollView& view, Text& text);
  static void updateScrollViewNode(ScrollView& view, Node& node);
  // Above 999999 in ten thousands, cut to one decimal.
  static std::string semplifyNum(int64_t number);
  static void labelSemplifyNumSetString(Text& label, std::optional<int64_t> count);

 private:
  friend class View;

  static Node* find(const Node& parent, std::string_view name);
  [[noreturn]] static void missing(const Node& parent, std::string_view name, const Node* found,
                                   const std::type_info& wanted);
};

}  // namespace plorx
