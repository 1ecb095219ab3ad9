#pragma once

#include "engine/controls/Widget.h"

namespace plorx {

// Shows a share by how much of it is filled, from the left.
class ProgressBar : public Widget {
 public:
  ProgressBar();

  float percent() const { return m_percent; }
  void setPercent(float percent);
  // The filled part; a picture takes the place of the skin.
  void setFill(std::string_view skin);
  bool setFillPicture(std::string_view picture);

 protected:
  Ref<Node> newOfSameKind() const override { return make<ProgressBar>(); }
  void copyLooks(const Node& from) override;
  bool hasPicture() const override { return true; }
  void draw(Canvas& canvas) override;

 private:
  const Skin* m_fill;
  Ref<SpriteFrame> m_fillPicture;
  float m_percent = 100;
};

}  // namespace plorx
