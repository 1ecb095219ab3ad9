#pragma once

#include <string>
#include <string_view>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace plorx {

class Label;

// One number that floats up. Its label is borrowed and goes back when it has arrived.
class PiaoZiBMFont : public Counted {
 public:
  PiaoZiBMFont(std::string_view colour, const std::string& text);
  ~PiaoZiBMFont() override;
  static Ref<PiaoZiBMFont> create(std::string_view colour, const std::string& text) {
    return make<PiaoZiBMFont>(colour, text);
  }
  // Flashes white first.
  static Ref<PiaoZiBMFont> createAddWhite(std::string_view colour, const std::string& text);

  void setText(const std::string& text);
  // The caller places it and adds it to a parent.
  Label& getLable() const { return *m_piaoziLable; }
  // Pops larger, settles and moves to the end point in a second.
  void show(float scale, Vec2 end);
  void showlifeLimitPiaoZi(Vec2 end);
  void removePiaoZi();

 private:
  std::string m_fntColor;
  Ref<Label> m_piaoziLable, m_WhitePiaoziLable;
};

}  // namespace plorx
