#pragma once

#include "widgets/Screen.h"

namespace plorx {

// The campaign: one of its pages below the resource bar. Types are the TYPE_LEVEL_* of Campaign.h.
class LevelSelectScene : public SceneScreen {
 public:
  explicit LevelSelectScene(int type);

 private:
  // False when there is no such page; the one that is shown stays then.
  bool show(int type);
  Ref<Node> makePage(int type);
  void openDetail();
  void showMapOf(int kind);
  void back();

  View m_bar, m_back;
  Ref<Node> m_page;
  int m_type = 0;
};

}  // namespace plorx
