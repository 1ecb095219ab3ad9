#include "ui/TipsHelper.h"

#include "engine/controls/Text.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "ui/QKUI.h"
#include "ui/ScreenTools.h"
#include "ui/WindowsManager.h"

namespace plorx {
namespace {

constexpr float kLine = 62;  // from one tip to the next above it

struct Said {
  std::string words;
};

// The same words again take the place of the old ones.
void makeRoom(const Scene& scene, const std::string& words) {
  for (const Ref<Node>& node : std::vector(scene.children())) {
    const Said* said = node->attached<Said>();
    if (!said) continue;
    if (said->words == words) {
      node->removeFromParent();
    } else {
      node->setPosition(node->position() + Vec2{0, kLine});
    }
  }
}

}  // namespace

void TipsHelper::createPopTipsView(const std::string& content, double seconds) {
  Scene* scene = Director::get().runningScene();
  if (!scene) return;
  makeRoom(*scene, content);
  const Ref<Node> tip = QKUI::getUI("1commonresource/tipsviewlayer");
  tip->attach<Said>().words = content;
  QKUI::need<Text>(*tip, "Text_1").setText(content);
  scene->addChild(tip);
  WindowsManager::moveToFront(*tip);  // also over a refusal, which waits until it is read
  tip->runAction(inRealTime(
      action::sequence({action::delay(seconds), action::fadeOut(0.5), action::removeSelf()})));
}

}  // namespace plorx
