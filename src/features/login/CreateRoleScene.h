#pragma once

#include <string>

#include "engine/scene/Scene.h"

namespace plorx {

class HeroData;
class SkillFigure;
class TextInput;

// Where a player without a role on the chosen server makes one: sex, element and name. Entering
// registers it once; when the login after that fails, entering again only repeats the login.
class CreateRoleScene : public Layer {
 public:
  static Ref<Scene> scene();
  CreateRoleScene();

 private:
  void onEnter() override;
  void onExit() override;

  void bindControls();
  void selectWuXing(int element);
  void selectSex(int sex);
  void updateHero();
  void clickSkillIcon(int slot);

  TextInput& nameInput() const;
  void drawName();

  void enter();
  void registerRole();
  void registerRoleCallback();
  void leave();

  Ref<Node> m_ui;
  Ref<SkillFigure> m_figure;
  std::string m_nameBefore;
  int m_sex, m_element;
  bool isRegister = false;
};

}  // namespace plorx
