#pragma once

#include <string>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace plorx {

class Node;
class Skill;

inline constexpr int XINGKONGBEIJINGTAG = 700001;

// The rune that the player has taken into a battle. The driver allows and counts its casts.
class Ofuda : public Counted {
 public:
  explicit Ofuda(int itemId, int owned = 0);
  ~Ofuda() override;

  // Stops the battle for its show, in the middle of which its skill goes off.
  void shiFangJiNengAnim();

  const int o_id;
  const int o_type = 10;
  int o_num;         // owned
  int useCount = 0;  // cast in this battle
  int o_pinZhi = 0;
  std::string touxiangName;  // its icon, below ui/icon/itemIcon/

 private:
  enum class Show { Shatter, Burst, Linger };

  void shiFangJiNeng();
  void showPicture();
  void animInGameLayerStep1();
  void animInGameLayerStep2();
  void removeOfuda();
  void removeOfudaAnim();

  Ref<Skill> m_skill;  // null for an item without a row
  int m_level = 0;
  std::string m_resources;
  Show m_show = Show::Linger;
  Vec2 m_position;
  double m_glowDelay = 0;
  int m_hue = 0;
  Ref<Node> m_overlay, m_picture;
};

}  // namespace plorx
