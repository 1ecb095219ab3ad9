/*
 * Does a screen's work on one layout node through weak references to the node and to a listener.
 * Finding gives further views with the same listener, and the other operations test the node's
 * kind by casts; one that does not fit ends in isNo(). What must outlast a View (guests put into
 * the node, timers, the timeline and its events) is attached to the node, so all views of it share
 * that state. Handlers without arguments mostly pass through owned(), which silences them once the
 * listener has gone.
 */
#include "ui/View.h"

#include <algorithm>
#include <map>

#include "engine/art/Art.h"
#include "engine/base/Guard.h"
#include "engine/base/TypeName.h"
#include "engine/controls/Button.h"
#include "engine/controls/CheckBox.h"
#include "engine/controls/ListView.h"
#include "engine/controls/PageView.h"
#include "engine/controls/ProgressBar.h"
#include "engine/controls/Slider.h"
#include "engine/controls/Text.h"
#include "engine/controls/TextInput.h"
#include "engine/layout/LayoutLoader.h"
#include "engine/layout/Timeline.h"
#include "engine/nodes/BitmapLabel.h"
#include "engine/nodes/Label.h"
#include "runtime/Values.h"
#include "runtime/WidgetTools.h"
#include "tables/ServerClock.h"
#include "ui/Leftovers.h"
#include "ui/QKTool.h"
#include "ui/QKUI.h"
#include "ui/text/RichLabelHelper.h"

namespace plorx {
namespace {

// The countdown is an ordinary entry among the node's named timers. An every() under this same
// name would replace it, and setText() would stop that timer too.
constexpr const char* kCountdown = "countdown";

// What a view keeps with its node.
struct Guests {
  // Weak, because the parent's list of children keeps them alive. The two are apart, so putting a
  // widget leaves rich text standing and the other way round.
  Weak<Node> put, richText;
};
struct Timers {
  // Erasing or overwriting an entry is how a timer ends. The transparent comparison lets stop()
  // search by string_view without building a string.
  std::map<std::string, Timer, std::less<>> byName;
};
struct Motion {
  // Set by addLayout(); while it is empty, timeline() looks for its data under the node's own
  // name.
  std::string layout;
  Ref<Timeline> timeline;
  // Looked up when an event arrives, so handlers may be added before or after the timeline is
  // made.
  std::map<std::string, View::Call, std::less<>> events;
};

// Takes the guest out only while it still hangs below the host; one that was moved elsewhere stays
// there. It is forgotten in both cases.
void dismiss(Weak<Node>& guest, const Node& host) {
  if (guest && guest->isBelow(host)) guest->removeFromParent();
  guest = nullptr;
}

// Shifts the child by the gap between its box's centre and the middle, so its anchor does not
// matter. In a place of 100 by 60, a child at (0, 0) with its box centred on (10, 10) moves to
// (40, 20).
void addInMiddle(Node& place, const Ref<Node>& child) {
  const Size room = place.contentSize();
  const Vec2 middle{room.width / 2, room.height / 2};
  child->setPosition(child->position() + middle - child->getBoundingBox().center());
  place.addChild(child);
}

std::string wordsOf(const FillValue& value) {
  if (const auto* whole = std::get_if<int64_t>(&value.get())) return std::to_string(*whole);
  if (const auto* real = std::get_if<double>(&value.get())) return numberText(*real);
  return std::string(std::get<std::string_view>(value.get()));
}

// The first direct Text child of a button is its caption. A button without one comes back itself,
// which makes write() report it.
Node& captionOf(Node& node) {
  if (!dynamic_cast<Button*>(&node)) return node;
  for (const Ref<Node>& child : node.children()) {
    if (dynamic_cast<Text*>(child.get())) return *child;
  }
  return node;
}

// Tries the kinds in order and stops at the first that fits; false means that nothing was written.
template <class... Kinds>
bool write(Node& node, const std::string& words) {
  const auto into = [&](auto* kind) {
    if (kind) kind->setText(words);
    return kind != nullptr;
  };
  return (into(dynamic_cast<Kinds*>(&node)) || ...);
}

void write(const View& view, const std::string& words) {
  // as<Text>() is called for its error alone: here the node is no Text, so it ends in isNo().
  if (!write<Text, TextInput, Label, BitmapLabel>(captionOf(view.node()), words)) view.as<Text>();
}

}  // namespace

// Drops the handlers but keeps the timeline itself, which can go on moving without calling
// anybody.
void dropViewHandlers(Node& node) {
  if (auto* timers = node.attached<Timers>()) timers->byName.clear();
  if (auto* motion = node.attached<Motion>()) motion->events.clear();
}

// Null means just that the node has gone. A node of another kind is an error, raised by as().
template <class W>
W* View::living() const {
  return m_node ? &as<W>() : nullptr;
}

// --- finding ---

View View::of(Node* node) const {
  // Copies this view so that the listener goes along to whatever is found.
  View view = *this;
  view.m_node = node;
  return view;
}

View View::operator[](std::string_view name) const {
  // A missing name is an error only while the node is there; a view without a node finds an empty
  // view.
  return of(m_node ? &QKUI::need(node(), name) : nullptr);
}

View View::at(std::string_view prefix, int number) const {
  return (*this)[std::string(prefix) + std::to_string(number)];
}

std::vector<View> View::all(std::string_view prefix, size_t least) const {
  std::vector<View> found;
  while (const View next = find(std::string(prefix) + std::to_string(found.size() + 1))) {
    found.push_back(next);
  }
  while (found.size() < least) found.push_back(at(prefix, static_cast<int>(found.size()) + 1));
  return found;
}

View View::find(std::string_view name) const {
  return of(m_node ? QKUI::getChildByName(node(), name) : nullptr);
}

Node& View::node() const {
  if (!m_node) throw ScriptError("a view's node is gone");
  return *m_node.get();
}

void View::isNo(const std::type_info& wanted) const {
  const Node& found = node();
  QKUI::missing(found.parent() ? *found.parent() : found, found.name(), &found, wanted);
}

// --- words ---

const View& View::setText(FillValue value) const {
  if (!m_node) return *this;
  // The countdown has to stop first, or its next change would write over the new words. It writes
  // its own words with write(), as setText() would end it.
  stop(kCountdown);
  if (auto* guests = node().attached<Guests>()) dismiss(guests->richText, node());
  write(*this, wordsOf(value));
  return *this;
}

std::string View::text() const {
  if (!m_node) return {};
  if (const auto* input = dynamic_cast<const TextInput*>(&node())) return input->text();
  return captionOf(node()).shownText();
}

// Plain words for a Text go the ordinary way through setText(). Everything else becomes a
// RichLabel child that is remembered as a guest, and a Text is emptied first so that both do not
// show at once.
const View& View::setRichText(std::string_view markup) const {
  if (!m_node) return *this;
  auto* text = dynamic_cast<Text*>(&node());
  const bool plain = markup.find('<') == markup.npos;
  if (text) setText(plain ? markup : "");
  if (text && plain) return *this;
  Guests& guests = node().attach<Guests>();
  // For a Text, setText() has done this already; other kinds still hold their former label here.
  dismiss(guests.richText, node());

  const Size room = node().contentSize();
  const Vec2 align = text ? text->align() : Vec2{0, 1};
  const std::vector<RichRun> runs =
      plain ? std::vector<RichRun>{{std::string(markup), Art::get().theme().text()}}
            : RichLabelHelper::parse(markup);
  const auto label = make<RichLabel>(runs, room.width, align.x == 0.5f);
  guests.richText = label.get();
  if (auto* scroll = dynamic_cast<ScrollView*>(&node())) {
    scroll->setInnerSize({room.width, label->contentSize().height});
    label->setAnchor(align);
    // The height is read back after setInnerSize(), so the label's top sits at the top of the
    // inner area as it really came out.
    label->setPosition(0, scroll->inner().contentSize().height);
    scroll->inner().addChild(label);
    scroll->jumpToTop();
    return *this;
  }
  // Where the node has no size of its own, the words grow away from its anchor.
  const Vec2 anchor = text ? text->anchor() : align;
  // Each axis is decided by itself. A centred Text 200 wide with no area height and anchor (0,
  // 0.5) gets x 0.5 and y 0.5, so the label stands at 100 across and half the node's height.
  const Vec2 at{room.width > 0 ? align.x : anchor.x,
                text && text->area().height > 0 ? align.y : anchor.y};
  label->setAnchor(at);
  label->setPosition(room.width * at.x, room.height * at.y);
  node().addChild(label);
  return *this;
}

const View& View::setColourLine(const std::vector<ColourText>& pieces) const {
  if (Text* text = living<Text>()) {
    // Comes before the new line is made: it empties the text, ends a countdown and removes the old
    // guest. Being remembered as richText, the new line goes with the next setText().
    setText("");
    text->attach<Guests>().richText = &writeColourLine(*text, pieces);
  }
  return *this;
}

// --- looks ---

const View& View::setVisible(bool visible) const {
  if (m_node) m_node->setVisible(visible);
  return *this;
}

const View& View::setPicture(std::string_view file) const {
  // A Sprite is tried first because living<Widget>() raises an error for a node that is no Widget.
  // A node that has gone fails both without one.
  if (auto* sprite = dynamic_cast<Sprite*>(m_node.get())) {
    sprite->showPicture(file);
  } else if (Widget* widget = living<Widget>()) {
    widget->showPicture(file);
  }
  return *this;
}

const View& View::setSkin(std::string_view skin) const {
  if (Widget* widget = living<Widget>()) widget->setSkin(skin);
  return *this;
}

const View& View::setColor(Color color) const {
  if (m_node) m_node->setColor(color);
  return *this;
}

const View& View::setOutline(Color color, float width) const {
  if (Text* text = living<Text>()) text->setOutline(color, width);
  return *this;
}

const View& View::setGrey(bool grey) const {
  if (m_node) setWidgetGray(node(), grey);
  return *this;
}

const View& View::setBright(bool bright) const {
  if (Widget* widget = living<Widget>()) widget->setBright(bright);
  return *this;
}

const View& View::setEnabled(bool enabled) const {
  if (auto* button = dynamic_cast<Button*>(m_node.get())) {
    // setState() takes the opposite sense, true for disabled.
    QKUI::setState(*button, !enabled);
    return *this;
  }
  return setTouchable(enabled).setGrey(!enabled);
}

const View& View::setTouchable(bool touchable) const {
  if (Widget* widget = living<Widget>()) widget->setEnabled(touchable);
  return *this;
}

const View& View::setProgress(double value, double maximum) const {
  // 30 of 40 gives 75, and values beyond either end are held at 0 or 100. A slider takes whole
  // numbers, so 1 of 3 becomes 33 there.
  const auto percent =
      static_cast<float>(maximum > 0 ? std::clamp(value / maximum, 0.0, 1.0) * 100 : 0);
  if (auto* slider = dynamic_cast<Slider*>(m_node.get())) {
    slider->setPercent(static_cast<int>(percent));
  } else if (ProgressBar* bar = living<ProgressBar>()) {
    bar->setPercent(percent);
  }
  return *this;
}

const View& View::setChecked(bool checked) const {
  if (CheckBox* box = living<CheckBox>()) box->setSelected(checked);
  return *this;
}

// --- places ---

void View::putNode(const Ref<Node>& widget) const {
  if (!m_node) return;
  if (!widget) throw ScriptError("nothing to put into '" + node().name() + "'");
  Guests& guests = node().attach<Guests>();
  // The old guest leaves before the new one is added. The same widget may be put again: its Ref
  // keeps it alive in between, and it is centred anew.
  dismiss(guests.put, node());
  guests.put = widget.get();
  addInMiddle(node(), widget);
}

// Rich text stays, and so do children added to a plain node by addLayout() or addItem().
const View& View::clear() const {
  if (!m_node) return *this;
  if (auto* list = dynamic_cast<ListView*>(&node())) list->removeAllItems();
  if (auto* pages = dynamic_cast<PageView*>(&node())) pages->removeAllPages();
  if (auto* guests = node().attached<Guests>()) dismiss(guests->put, node());
  return *this;
}

View View::addLayout(std::string_view layout) const {
  if (!m_node) return *this;
  const Ref<Node> root = QKUI::getUI(layout);
  // timeline() needs this name later to find the layout's data, as the root's own name may differ.
  root->attach<Motion>().layout = layout;
  node().addChild(root);
  return of(root.get());
}

View View::addItem(const View& sample) const {
  if (!m_node) return *this;
  const Ref<Node> item = sample->clone();
  // The sample may be hidden in the layout, and the copy would be hidden with it.
  item->setVisible(true);
  if (auto* list = dynamic_cast<ListView*>(&node())) {
    list->addItem(item);
  } else if (auto* pages = dynamic_cast<PageView*>(&node())) {
    pages->addPage(item);
  } else if (auto* scroll = dynamic_cast<ScrollView*>(&node())) {
    scroll->inner().addChild(item);
  } else {
    node().addChild(item);
  }
  return of(item.get());
}

const View& View::showEffect(std::string_view name, bool shown) const {
  if (!m_node) return *this;
  // The child's name is the only record that an effect runs, so showing "glow" twice adds one
  // "effect glow". Effects of different names can play together.
  const std::string key = "effect " + std::string(name);
  Node* playing = node().getChildByName(key);
  if (playing && !shown) playing->removeFromParent();
  if (!playing && shown) {
    const Ref<Node> effect = QKUI::createForeverEffectWithName(name);
    effect->setName(key);
    addInMiddle(node(), effect);
  }
  return *this;
}

// --- controls ---

View::Call View::owned(Call call) const {
  // The listener is held weakly and checked at each call, so the handler does not keep it alive.
  // An empty call is allowed and does nothing.
  return [listener = m_listener, call = std::move(call)] {
    if (listener && call) call();
  };
}

BoundButton& View::bindBTN(std::string opname, Call click) const {
  // A reference to a binding must be returned, so a node that has gone is an error here. Without a
  // listener the button stands in for it in the binding, but owned() still keeps the click silent.
  Button& button = as<Button>();
  BoundButton& bound =
      QKUI::bindBTN(button, m_listener ? *m_listener.get() : button, std::move(opname));
  bound.cb_click = [click = owned(std::move(click))](Button&) { click(); };
  return bound;
}

const View& View::bindTouch(std::string opname, Call tap) const {
  if (!m_node || !m_listener) return *this;
  const Counted& listener = *m_listener.get();
  // `tap` does not pass through owned() and is called unchecked, so it must not be empty.
  const auto click = [tap = std::move(tap)](Node&) { tap(); };
  if (auto* text = dynamic_cast<Text*>(&node())) {
    QKUI::bindTextView(*text, listener, std::move(opname)).cb_click = click;
  } else if (auto* widget = dynamic_cast<Widget*>(&node())) {
    QKUI::bindWidgetTouch(*widget, listener, std::move(opname)).cb_click = click;
  } else {
    QKUI::bindImageTouch(node(), listener, std::move(opname)).cb_click = click;
  }
  return *this;
}

const View& View::bindHold(Call began, Call ended) const {
  Widget* widget = living<Widget>();
  if (!widget) return *this;
  // Only Off is changed, so another touch mode that was set before is kept.
  if (widget->touches() == Widget::Touches::Off) widget->setTouches(Widget::Touches::On);
  widget->setTouchHandler([began = owned(std::move(began)), ended = owned(std::move(ended))](
                              Widget::TouchEvent event, Touch&) {
    if (event == Widget::TouchEvent::Began) return began();
    // Every event other than Began and Moved ends the hold, so `began` gets its counterpart
    // however the touch finishes.
    if (event != Widget::TouchEvent::Moved) ended();
  });
  return *this;
}

const View& View::bindCheck(std::function<void(bool)> toggled) const {
  if (CheckBox* box = living<CheckBox>()) {
    // Checks the listener itself, since owned() takes only calls without arguments.
    box->setChangeHandler([listener = m_listener, toggled = std::move(toggled)](bool checked) {
      if (listener) toggled(checked);
    });
  }
  return *this;
}

const View& View::bindInput(std::function<void(const std::string&)> ended) const {
  if (TextInput* input = living<TextInput>()) {
    // The input is held by plain pointer, as the handler is the input's own. Its text is read when
    // the event comes.
    const Call tell =
        owned([input, ended = std::move(ended)] { ended(std::string(input->text())); });
    input->setEventHandler([tell](TextInput::Event event) {
      if (event == TextInput::Event::Ended) tell();
    });
  }
  return *this;
}

void View::bindTabs(const std::vector<std::string>& names, int selected, std::string opname,
                    std::function<bool(int)> choose) const {
  if (!m_node) return;
  std::vector<Button*> tabs;
  // All buttons are found before any is bound, so a wrong name leaves the tabs as they were.
  for (const std::string& name : names) tabs.push_back(&(*this)[name].as<Button>());
  QKUI::bindTabEx([listener = m_listener, choose = std::move(choose)](
                      Button&, int position, auto) { return listener && choose(position); },
                  selected, {}, std::move(opname), std::move(tabs));
}

void View::selectTab(const std::vector<std::string>& names, int selected) const {
  if (!m_node) return;
  int position = 0;
  for (const std::string& name : names) {
    // With `selected` 2 of three, the second is chosen and not bright, the others the reverse. A
    // number outside the names chooses none.
    const bool chosen = ++position == selected;
    QKUI::selectBtn((*this)[name].setBright(!chosen).as<Button>(), chosen, {});
  }
}

// --- time ---

void View::countdown(int64_t endTime, Call ended, std::function<std::string(int64_t)> words) const {
  if (!m_node) return;
  if (!words) words = [](int64_t left) { return QKTool::sToTMS(static_cast<double>(left), true); };
  const auto leftNow = [endTime] {
    return std::max<int64_t>(0, endTime - ServerClock::getInstance().getNowTime());
  };
  setText(words(leftNow()));
  // Runs each frame but writes only when the seconds left have changed. A moment already past
  // shows 0 at once, and `ended` comes with the first tick.
  every(kCountdown, 0, [=, view = *this, shown = leftNow()]() mutable {
    const int64_t left = leftNow();
    if (left != std::exchange(shown, left)) write(view, words(left));
    if (left > 0) return;
    // Stopping comes before `ended`, so a new countdown that it starts on this node is not
    // removed.
    view.stop(kCountdown);
    if (ended) ended();
  });
}

void View::every(std::string_view timer, double seconds, Call call) const {
  if (!m_node) return;
  node().attach<Timers>().byName[std::string(timer)] =
      Timer(seconds, [node = m_node, call = owned(std::move(call))](double) {
        // A tick off stage is dropped, not saved up.
        if (node && node->onStage()) call();
      });
}

void View::after(std::string_view timer, double seconds, Call call) const {
  // A repeating timer that removes itself at its first call. A tick dropped off stage does not use
  // it up, and stopping first lets `call` set a timer of the same name.
  every(timer, seconds, [view = *this, name = std::string(timer), call = std::move(call)] {
    view.stop(name);
    call();
  });
}

void View::stop(std::string_view timer) const {
  Timers* timers = m_node ? node().attached<Timers>() : nullptr;
  if (!timers) return;
  if (const auto found = timers->byName.find(timer); found != timers->byName.end()) {
    timers->byName.erase(found);
  }
}

// --- timeline ---

Timeline& View::timeline() const {
  Motion& motion = node().attach<Motion>();
  // The same timeline is reused until it has stopped; then a new one is made, with the handlers in
  // `events` still valid.
  if (motion.timeline && !motion.timeline->stopped()) return *motion.timeline;
  const std::string layout = motion.layout.empty() ? node().name() : motion.layout;
  const auto data = LayoutLoader::get().timeline(layout);
  if (!data) throw ScriptError(layout + " has no timeline");
  motion.timeline = make<Timeline>(data);
  // Paused so that running it as an action moves nothing before play() is called.
  motion.timeline->pause();
  motion.timeline->setEventHandler([&motion](const std::string& event, int) {
    if (const auto found = motion.events.find(event); found != motion.events.end()) {
      callBack(found->second);
    }
  });
  node().runAction(motion.timeline);
  return *motion.timeline;
}

const View& View::play(std::string_view part, bool loop) const {
  if (m_node) timeline().play(part, loop);
  return *this;
}

const View& View::play(int from, int to, bool loop) const {
  if (m_node) timeline().play(from, to, loop);
  return *this;
}

const View& View::onFrameEvent(std::string_view event, Call call) const {
  // One handler for each event name; a later one replaces it. This needs no timeline yet.
  if (m_node) node().attach<Motion>().events[std::string(event)] = owned(std::move(call));
  return *this;
}

}  // namespace plorx
