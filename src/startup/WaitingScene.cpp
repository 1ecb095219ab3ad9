/*
 * Builds the waiting screen from the layout "checkversion", makes it the running scene and hands
 * back the two controls that its caller goes on to change.
 */
#include "startup/WaitingScene.h"

#include "engine/nodes/Armature.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "ui/QKUI.h"
#include "ui/Waiting.h"

namespace plorx {

WaitingScene showWaitingScene(const std::string& hint) {
  const Ref<Scene> scene = make<Scene>();
  const Ref<Node> screen = QKUI::getUI("checkversion");
  scene->addChild(screen);
  const Ref<Armature> walker = Armature::create("wait");
  walker->play("move", Armature::Loop::Forever);
  QKUI::need(*screen, "node_effect_place").addChild(walker);
  spin(QKUI::need(QKUI::need(*screen, "loadingmovie"), "juhua"));
  // Both are set before the scene is replaced, so the hint and the hidden button are already in
  // place when it is shown.
  const WaitingScene parts{&QKUI::need<Text>(*screen, "hinttxt"),
                           &QKUI::need<Button>(*screen, "touchpad")};
  parts.hint->setText(hint);
  parts.ok->setVisible(false);
  Director::get().replaceScene(scene);
  Director::get().hurry();
  return parts;
}

}  // namespace plorx
