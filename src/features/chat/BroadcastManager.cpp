#include "features/chat/BroadcastManager.h"

#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "player/AnsDataManager.h"
#include "player/MarqueeScenes.h"
#include "runtime/ScriptMgr.h"
#include "ui/ClearView.h"
#include "ui/ModulesManager.h"
#include "ui/text/RichLabelHelper.h"
#include "ui/WindowsManager.h"
#include "widgets/guide/Guidance.h"

namespace plorx {
namespace {

constexpr double s_broadcast_move_time = 7;
constexpr int kPatience = 20;   // seconds
constexpr float kStart = 0.9f;  // of the text area's width

std::string nextLine() {
  while (const auto line = AnsDataManager::getInstance().getFrontCanShowBroadcast()) {
    if (!line->empty()) return *line;
  }
  return {};
}

}  // namespace

BroadcastManager& BroadcastManager::getInstance() {
  return ScriptMgr::current().get<BroadcastManager>();
}

void BroadcastManager::startBroadcast() {
  if (std::exchange(m_is_start_update, true)) return;
  m_update = Timer(1, [this](double) { update(); });
}

bool BroadcastManager::isBehind(const Scene& scene) const {
  if (isKeptClear()) return true;
  if (m_chatBar && m_chatBar->onStage()) return isCovered(*m_chatBar.get());
  return !scene.children().empty() && isCovered(*scene.children().front());
}

// A notice belongs to what the scene itself shows, and waits behind a page that lies over that. But
// it may be urgent, and who sorts his cards stays there for long.
bool BroadcastManager::mustWait(const Scene& scene) const {
  return m_waited < kPatience && isBehind(scene);
}

void BroadcastManager::update() {
  Scene* scene = Director::get().runningScene();
  if (!scene || !sceneHasMarquee(scene->tag())) return;
  const bool standing = m_bar && m_bar->parent() == scene;
  const bool scrolls = standing && !m_bar["Image_1"]->children().empty();
  if (standing && !scrolls) {
    m_bar->removeFromParent();
    m_waited = 0;  // the next one has its own patience
  }
  const bool hasNews = scrolls || AnsDataManager::getInstance().hasBroadcastToShow();
  m_waited = hasNews && isBehind(*scene) ? m_waited + 1 : 0;
  if (scrolls && m_waited >= kPatience) WindowsManager::moveToFront(m_bar.node());
  if (scrolls || mustWait(*scene)) return;
  const std::string line = nextLine();
  if (!line.empty()) broadcast(*scene, line);
}

void BroadcastManager::broadcast(Scene& scene, const std::string& markup) {
  using namespace action;
  m_bar = View(scene).addLayout("1commonresource/paomadeng");
  m_bar->setLocalZ(MODULE_ZORDER_POP_LAYER);
  if (m_waited >= kPatience) WindowsManager::moveToFront(m_bar.node());
  const Ref<RichLabel> label = RichLabelHelper::createRichLabelByString(markup);
  Node& area = m_bar["Image_1"].node();
  const float middle = area.contentSize().height / 2;
  label->setAnchor({0, 0.5f});
  label->setPosition(kStart * area.contentSize().width, middle);
  area.addChild(label);
  label->runAction(sequence(
      {moveTo(s_broadcast_move_time, {-label->contentSize().width, middle}), removeSelf()}));
  m_bar.every("sight", 0, [this, &scene, bar = m_bar, label] {
    const bool waits = mustWait(scene);
    bar.setVisible(!waits);
    if (waits) {
      label->pauseActions();
    } else {
      label->resumeActions();
    }
  });
}

}  // namespace plorx
