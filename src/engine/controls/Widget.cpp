/*
 * Turns the touches of a listener into presses, releases and clicks, and draws the skin or picture
 * that the widget shows. setTouches() makes the listener on first need; its callbacks keep
 * m_pressed up to date and report through tell(), which lets the kind react before the outside
 * handler. canBeUsed() is asked when a touch begins and again when it ends, so a widget hidden or
 * disabled in between gets a cancel and no click. Skin and picture replace each other, and either
 * may set the size until somebody else does.
 */
#include "engine/controls/Widget.h"

#include "engine/art/Art.h"
#include "engine/base/Guard.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Touch.h"

namespace plorx {
namespace {

// What the finger has come down on.
struct Press {
  std::optional<LastTap::Control> control;
};

}  // namespace

Widget::Widget() = default;
Widget::~Widget() = default;

void Widget::setTouches(Touches touches) {
  m_touches = touches;
  if (!m_listener) {
    if (touches == Touches::Off) return;
    m_listener = make<TouchListener>();
    m_listener->onBegan = [this](Touch& touch) { return begin(touch); };
    m_listener->onMoved = [this](Touch& touch) {
      m_pressed = hits(touch.at());
      tell(TouchEvent::Moved, touch);
    };
    m_listener->onEnded = [this](Touch& touch) { end(touch); };
    m_listener->onCancelled = [this](Touch& touch) {
      m_pressed = false;
      tell(TouchEvent::Cancelled, touch);
    };
    m_listener->takes = [this](Vec2 at) {
      return m_touches == Touches::On && hits(at) && canBeUsed();
    };
    addTouchListener(m_listener);
  }
  // Worked out anew on each call, which is why setEnabled() comes through here after changing
  // m_enabled.
  m_listener->enabled = touches != Touches::Off && m_enabled;
  m_listener->swallow = touches == Touches::On;
}

void Widget::setEnabled(bool enabled) {
  m_enabled = enabled;
  setTouches(m_touches);
}

void Widget::setBright(bool bright) {
  m_bright = bright;
  // A skin with an off state shows it in draw(); grey is the fallback for pictures and for skins
  // without one.
  setGrey(!bright && !(m_skin && !m_skin->off.empty()));
}

bool Widget::canBeUsed() const {
  if (m_touches == Touches::Off || !shown()) return false;
  // Starts at the widget itself; ancestors that are plain nodes have no such switch and are passed
  // over.
  for (const Node* node = this; node; node = node->parent()) {
    const auto* widget = dynamic_cast<const Widget*>(node);
    if (widget && !widget->m_enabled) return false;
  }
  return true;
}

bool Widget::begin(Touch& touch) {
  if (!hits(touch.at()) || !canBeUsed()) return false;
  m_pressed = true;
  attach<Press>().control.emplace(this);
  tell(TouchEvent::Began, touch);
  return true;
}

void Widget::end(Touch& touch) {
  // Cleared first, so that the handlers called below already find pressed() false.
  m_pressed = false;
  const bool same = attach<Press>().control->isNow(this);
  if (!same || !hits(touch.at()) || !canBeUsed()) return tell(TouchEvent::Cancelled, touch);
  tell(TouchEvent::Ended, touch);
  callBack(m_onClick);
}

void Widget::tell(TouchEvent event, Touch& touch) {
  guarded([&] { touched(event, touch); });
  callBack(m_onTouch, event, touch);
}

void Widget::setSkin(const Skin* skin) {
  m_skin = skin;
  m_picture = nullptr;
  if (skin) fitTo(skin->size);
}

void Widget::setSkin(std::string_view id) {
  setSkin(id.empty() ? nullptr : &Art::get().theme().skin(id));
}

bool Widget::setPicture(std::string_view picture) {
  Ref<SpriteFrame> frame = Art::get().frames().get(picture);
  if (!frame) return false;
  setPicture(std::move(frame));
  return true;
}

void Widget::showPicture(std::string_view picture) {
  if (picture.empty() || !setPicture(picture)) setPicture(Ref<SpriteFrame>());
}

void Widget::setPicture(Ref<SpriteFrame> picture) {
  m_skin = nullptr;
  m_picture = std::move(picture);
  if (m_picture) fitTo(m_picture->size);
}

void Widget::setContentSize(Size size) {
  Node::setContentSize(size);
  m_sizeIsSet = true;
}

void Widget::fitTo(Size size) {
  if (m_sizeIsSet || size == Size{}) return;
  // This marks the size as set by somebody, so the mark is taken off again; otherwise the next
  // skin or picture could no longer resize the widget.
  setContentSize(size);
  m_sizeIsSet = false;
}

void Widget::draw(Canvas& canvas) {
  if (m_skin) {
    const bool off = !m_bright && !m_skin->off.empty();
    const Theme& theme = Art::get().theme();
    Art::get().skins().draw(canvas, off ? theme.skin(m_skin->off) : *m_skin, contentSize(), look());
  } else if (m_picture) {
    drawFrame(canvas, *m_picture, {0, 0, contentSize().width, contentSize().height}, m_caps);
  }
}

void Widget::copyLooks(const Node& from) {
  Node::copyLooks(from);
  const auto& widget = static_cast<const Widget&>(from);
  m_skin = widget.m_skin;
  m_picture = widget.m_picture;
  m_caps = widget.m_caps;
  m_sizeIsSet = widget.m_sizeIsSet;
  m_enabled = widget.m_enabled;
  m_bright = widget.m_bright;
  // Comes last, because it derives the listener's state from the m_enabled copied above.
  setTouches(widget.m_touches);
}

}  // namespace plorx
