#pragma once

#include <functional>

#include "engine/art/Skin.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Node.h"

namespace plorx {

class Touch;

// A node that a player can touch. While it is hidden, disabled or clipped away it takes no touch,
// and neither does a widget below a disabled one.
class Widget : public Node {
 public:
  enum class Touches { Off, On, Through };  // Through: the nodes under it are asked, too
  enum class TouchEvent { Began, Moved, Ended, Cancelled };
  using TouchHandler = std::function<void(TouchEvent event, Touch& touch)>;

  Widget();
  ~Widget() override;

  void setTouches(Touches touches);
  Touches touches() const { return m_touches; }
  void setEnabled(bool enabled);
  bool enabled() const { return m_enabled; }
  // Looks only: what is not bright is drawn in its off state.
  void setBright(bool bright);
  bool bright() const { return m_bright; }
  // Held, with the finger on it.
  bool pressed() const { return m_pressed; }

  // A new handler replaces the old one. "Ended" is a release on the widget; a touch that ends
  // elsewhere, is taken over by a list, or finds the widget hidden or disabled by then, is
  // "cancelled".
  void setTouchHandler(TouchHandler handler) { m_onTouch = std::move(handler); }
  // Runs after the touch handler when a touch has ended on the widget.
  void setClickHandler(std::function<void()> handler) { m_onClick = std::move(handler); }

  // What the widget stands on: a skin of the theme or a picture. The newer replaces the older, and
  // a widget whose size nobody has set takes theirs.
  void setSkin(const Skin* skin);
  void setSkin(std::string_view id);
  const Skin* skin() const { return m_skin; }
  // False, and nothing changes, when there is no such picture.
  [[nodiscard]] bool setPicture(std::string_view picture);
  // Shows nothing when there is no such picture.
  void showPicture(std::string_view picture);
  void setPicture(Ref<SpriteFrame> picture);
  const Ref<SpriteFrame>& picture() const { return m_picture; }
  void setCaps(Caps caps) { m_caps = caps; }
  void setContentSize(Size size) override;

 protected:
  void onExit() override { m_pressed = false; }
  Ref<Node> newOfSameKind() const override { return make<Widget>(); }
  void copyLooks(const Node& from) override;
  // What the kind itself does with a touch, before its handlers hear of it.
  virtual void touched(TouchEvent /*event*/, Touch& /*touch*/) {}
  virtual SkinState look() const { return grey() ? SkinState::Grey : SkinState::Normal; }
  bool hasPicture() const override { return m_skin || m_picture; }
  void draw(Canvas& canvas) override;
  // As large as what it shows, until somebody sets a size.
  void fitTo(Size size);

 private:
  bool canBeUsed() const;
  bool begin(Touch& touch);
  void end(Touch& touch);
  void tell(TouchEvent event, Touch& touch);

  const Skin* m_skin = nullptr;
  Ref<SpriteFrame> m_picture;
  Caps m_caps;
  bool m_sizeIsSet = false;

  Ref<TouchListener> m_listener;  // made when the widget first takes touches
  TouchHandler m_onTouch;
  std::function<void()> m_onClick;
  Touches m_touches = Touches::Off;
  bool m_enabled = true, m_bright = true, m_pressed = false;
};

}  // namespace plorx
