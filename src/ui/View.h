#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/scene/Node.h"
#include "runtime/Fill.h"
#include "ui/Bound.h"
#include "ui/text/ColourLine.h"

namespace plorx {

class Timeline;

// A node of a layout, and all that a screen does with one:
//
//   ui["price"].setText(price).setColor(enough ? kWhite : kRed);
//   ui.at("tab_", 2)["red_point"].setVisible(waiting);
//   ui["buy"].setEnabled(enough).bindBTN("购买", [this] { buy(); });
//
// It holds nothing, so a handler may capture it; once its node is gone, it does nothing. A name
// that is missing, or an operation that the node's kind does not have, is a ScriptError.
class View {
 public:
  using Call = std::function<void()>;

  View() = default;
  // Handlers that are bound through it, or through what it finds, end with the listener.
  View(Node& node, const Counted& listener) : m_node(&node), m_listener(&listener) {}
  explicit View(Node& node) : View(node, node) {}

  // --- finding ---
  View operator[](std::string_view name) const;
  View at(std::string_view prefix, int number) const;  // "btn_" and 3
  // "btn_1", "btn_2" and so on. With fewer than `least` the first that is missing is told.
  std::vector<View> all(std::string_view prefix, size_t least = 0) const;
  // Empty when there is none.
  View find(std::string_view name) const;
  explicit operator bool() const { return m_node.get() != nullptr; }
  Node& node() const;
  Node* operator->() const { return &node(); }
  template <class W>
  W& as() const {
    if (W* kind = dynamic_cast<W*>(&node())) return *kind;
    isNo(typeid(W));
  }

  // --- words ---
  // Text or number, of a text, an input or a button's caption. Ends a countdown and rich text.
  const View& setText(FillValue value) const;
  std::string text() const;
  // Markup, wrapped to the node's width and standing where its text would; in a scroll view as all
  // that it holds.
  const View& setRichText(std::string_view markup) const;
  const View& setColourLine(const std::vector<ColourText>& pieces) const;

  // --- looks ---
  const View& setVisible(bool visible) const;
  // A missing picture, or "", clears it.
  const View& setPicture(std::string_view file) const;
  const View& setSkin(std::string_view skin) const;
  const View& setColor(Color color) const;
  const View& setOutline(Color color, float width = 2) const;
  // With its direct children.
  const View& setGrey(bool grey) const;
  // What is not bright has its skin's other look, as the chosen tab has; it still takes taps.
  const View& setBright(bool bright) const;
  // Grey and dead, or alive again.
  const View& setEnabled(bool enabled) const;
  // Dead or alive, looking the same.
  const View& setTouchable(bool touchable) const;
  // Of a bar or a slider; empty for a maximum of 0.
  const View& setProgress(double value, double maximum = 100) const;
  const View& setChecked(bool checked) const;

  // --- places ---
  // Sets the widget into the node's middle, in place of what was put there before.
  template <class W>
  W& put(const Ref<W>& widget) const {
    putNode(widget);
    return *widget;
  }
  // Takes out what was put there; of a list all items, of a page view all pages.
  const View& clear() const;
  // Builds a layout as a child, where its file says.
  View addLayout(std::string_view layout) const;
  // A shown copy of the sample: the next item of a list, the next page, or else a child.
  View addItem(const View& sample) const;
  // The layout "effects/<name>" plays in the node's middle for ever, or no longer.
  const View& showEffect(std::string_view name, bool shown = true) const;

  // --- controls: binding again replaces the handler, which runs in the frame after the click ---
  BoundButton& bindBTN(std::string opname, Call click) const;
  // A tap on a text, a panel or a picture.
  const View& bindTouch(std::string opname, Call tap) const;
  // Both at once: the finger comes down on it; it is lifted, or a list takes it over.
  const View& bindHold(Call began, Call ended) const;
  const View& bindCheck(std::function<void(bool checked)> toggled) const;
  // The player has left the input.
  const View& bindInput(std::function<void(const std::string& text)> ended) const;
  // The buttons of these names below it, counted from 1. False from `choose` keeps the old tab.
  void bindTabs(const std::vector<std::string>& names, int selected, std::string opname,
                std::function<bool(int position)> choose) const;
  // Shows another of those tabs as the chosen one, and calls nobody.
  void selectTab(const std::vector<std::string>& names, int selected) const;

  // --- time: these wait while the node is off stage, and go on when it is back ---
  // Shows what is left until a moment of the server's clock, as 01:02:03 or by `words`. `ended`
  // runs once, in a later frame.
  void countdown(int64_t endTime, Call ended = {},
                 std::function<std::string(int64_t left)> words = {}) const;
  // Interval 0 is every frame. A timer replaces the node's one of the same name.
  void every(std::string_view timer, double seconds, Call call) const;
  void after(std::string_view timer, double seconds, Call call) const;
  void stop(std::string_view timer) const;

  // --- the timeline of a layout, asked of its root: `ui`, or what addLayout() gave ---
  const View& play(std::string_view part, bool loop = false) const;
  const View& play(int from, int to, bool loop = false) const;
  const View& onFrameEvent(std::string_view event, Call call) const;
  Timeline& timeline() const;

 private:
  template <class W>
  W* living() const;
  View of(Node* node) const;
  Call owned(Call call) const;
  void putNode(const Ref<Node>& widget) const;
  [[noreturn]] void isNo(const std::type_info& wanted) const;

  Weak<Node> m_node;
  Weak<const Counted> m_listener;
};

}  // namespace plorx
