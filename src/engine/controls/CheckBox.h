#pragma once

#include "engine/controls/Widget.h"

namespace plorx {

// A box that a tap ticks and unticks.
class CheckBox : public Widget {
 public:
  CheckBox();

  bool selected() const { return m_selected; }
  void setSelected(bool selected) { m_selected = selected; }
  // Hears what the player does, not what the program does.
  void setChangeHandler(std::function<void(bool selected)> handler) {
    m_onChange = std::move(handler);
  }

 protected:
  Ref<Node> newOfSameKind() const override { return make<CheckBox>(); }
  void copyLooks(const Node& from) override;
  void touched(TouchEvent event, Touch& touch) override;
  SkinState look() const override;
  void draw(Canvas& canvas) override;

 private:
  const Skin* m_mark;  // drawn over the box
  bool m_selected = false;
  std::function<void(bool)> m_onChange;
};

}  // namespace plorx
