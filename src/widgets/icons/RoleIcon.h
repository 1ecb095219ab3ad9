#pragma once

#include <functional>
#include <string_view>

#include "engine/scene/Node.h"
#include "ui/View.h"

namespace plorx {

class Panel;

// The avatar of a player: head, a frame by VIP level, and the level, VIP number and title as far as
// a screen wants them.
class RoleIcon : public Node {
 public:
  // In place of a level.
  enum : int { NO_LEVEL = -1, OWN_LEVEL = -2 };

  enum Model { DEFAULT_HEAD, RANK_HEAD };

  RoleIcon();
  // A level also shows the VIP number. Head 0 is no head, title 0 no title.
  static Ref<RoleIcon> createRoleIcon(int headId, int vip = 1, int level = NO_LEVEL, int title = 0);
  void setRoleIcon(int headId, int vip = 1, int level = NO_LEVEL, int title = 0);

  // Another frame, as it is: of a ranking, or golden.
  void setIconWithModel(Model model);

  // On one side; the other one is hidden.
  void setLeftTxt(int level = OWN_LEVEL);
  void setRightTxt(int level = OWN_LEVEL);
  void setVip(int vip);
  void setVipVisible(bool visible);
  void setLvlVisible(bool visible);  // levels and VIP number

  void setClickCallback(std::function<void(RoleIcon&)> clicked);
  Panel& getRoot() const { return *m_root; }

 private:
  const View ui{*this};

  void showLevel(std::string_view label, std::string_view other, int level);

  Ref<Panel> m_root;
};

}  // namespace plorx
