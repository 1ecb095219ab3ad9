#pragma once

#include "engine/controls/Widget.h"

namespace plorx {

// Takes touches and shows that it is held. Its caption is a child.
class Button : public Widget {
 public:
  Button();

  // How much larger the button is drawn while it is held, as a share; below 0 it shrinks.
  void setPressedZoom(float zoom) { m_zoom = zoom; }
  // The return key presses it from the last text field of its form.
  void setAnswersEnter(bool answers) { m_answersEnter = answers; }
  bool answersEnter() const { return m_answersEnter; }

 protected:
  Ref<Node> newOfSameKind() const override { return make<Button>(); }
  void copyLooks(const Node& from) override;
  SkinState look() const override;
  void draw(Canvas& canvas) override;

 private:
  float m_zoom = 0;
  bool m_answersEnter = false;
};

}  // namespace plorx
