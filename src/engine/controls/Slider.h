#pragma once

#include "engine/controls/Widget.h"

namespace plorx {

// A value from 0 to 100 that the player sets by dragging a knob.
class Slider : public Widget {
 public:
  Slider();

  int percent() const { return m_percent; }
  void setPercent(int percent);
  // Hears what the player sets, not what the program does.
  void setChangeHandler(std::function<void(int percent)> handler) {
    m_onChange = std::move(handler);
  }

 protected:
  Ref<Node> newOfSameKind() const override { return make<Slider>(); }
  void copyLooks(const Node& from) override;
  void touched(TouchEvent event, Touch& touch) override;
  bool hasPicture() const override { return true; }
  void draw(Canvas& canvas) override;

 private:
  float knobSize() const;
  float path() const;  // of the knob's middle

  const Skin *m_fill, *m_knob;
  int m_percent = 0;
  std::function<void(int)> m_onChange;
};

}  // namespace plorx
