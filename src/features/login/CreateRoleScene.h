#pragma once

#include <string>

#include "widgets/Screen.h"

namespace plorx {

class SkillFigure;

// Where a player without a role on the chosen server makes one: sex, element and name. Entering
// registers it once; when the login after that fails, entering again only repeats the login.
class CreateRoleScene : public SceneScreen {
 public:
  CreateRoleScene();
  ~CreateRoleScene() override;

 private:
  void onEnter() override;
  void onExit() override;

  void bindName();
  void selectWuXing(int element);
  void selectSex(int sex);
  void updateHero();
  void clickSkillIcon(int slot);
  void drawName();
  void enter();
  void registerRole();
  void registered();

  Ref<SkillFigure> m_figure;
  std::string m_nameBefore;
  int m_sex, m_element;
  bool isRegister = false;
};

}  // namespace plorx
