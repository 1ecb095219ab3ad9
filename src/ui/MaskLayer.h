#pragma once

#include <functional>
#include <optional>

#include "engine/controls/Widget.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Touch.h"

namespace plorx {

// Lies unseen over the whole screen and holds touches back from what is under it: those outside its
// rectangle, or those inside. The rectangle is in world space.
class MaskLayer : public Layer {
 public:
  using TouchCallback = std::function<void(Touch& touch, Widget::TouchEvent event)>;

  explicit MaskLayer(const Rect& rect);
  // The rectangle is the node's, wherever that is shown when a touch begins.
  static Ref<MaskLayer> around(const Node& node);

  // True holds back the touches inside, false, as at first, those outside.
  void setRectSwallowTouch(bool inside) { m_swallowsInside = inside; }
  // Hears of every touch that begins while the mask is shown, held back or not.
  void setSwallowTouchCallback(TouchCallback callback) { m_callback = std::move(callback); }
  void setTouchEnabled(bool enabled) { m_listener->enabled = enabled; }
  bool isTouchEnabled() const { return m_listener->enabled; }
  // Shows the rectangle.
  void drawRect(Color fill) { m_fill = fill; }

 protected:
  bool hasPicture() const override { return m_fill.has_value(); }
  void draw(Canvas& canvas) override;

 private:
  Rect rect() const;
  void tell(Touch& touch, Widget::TouchEvent event);

  Rect m_rect;
  Weak<const Node> m_around;
  bool m_swallowsInside = false;
  TouchCallback m_callback;
  std::optional<Color> m_fill;
  Ref<TouchListener> m_listener = make<TouchListener>();
};

}  // namespace plorx
