/*
 * Sends each press of the back key to one handler. Nodes enter a list in the order of binding, and
 * a press searches it from the newest end for a node that is on stage and shown, with news ahead
 * of the rest. Unless news is on top, isContinue() first gets its say: it closes an open quit
 * dialog, or offers one while a GuideMark lives, and either way the press ends there.
 */
#include "ui/ReturnKeys.h"

#include <algorithm>
#include <ranges>

#include "engine/base/Guard.h"
#include "engine/controls/Button.h"
#include "engine/controls/Text.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Touch.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "ui/News.h"
#include "ui/QKUI.h"
#include "ui/WindowsManager.h"

namespace plorx {

ReturnKeys& ReturnKeys::getInstance() { return ScriptMgr::current().get<ReturnKeys>(); }

ReturnKeys::ReturnKeys() {
  Director& director = Director::get();
  director.resetOverlay();
  director.events().listen(kBackKeyEvent, *this, [this](const std::any&) { excuteReturn(); });
}

// Binding again drops the old entry and appends a new one, so the node also becomes the newest.
void ReturnKeys::bind(Node& node, std::function<void()> handler) {
  unbind(node);
  returnEventList.push_back({&node, &node, std::move(handler)});
}

void ReturnKeys::unbind(const Node& node) {
  // Compares the plain address, which still matches when the weak reference is already empty. The
  // address is never followed.
  std::erase_if(returnEventList, [&](const Entry& entry) { return entry.identity == &node; });
}

void ReturnKeys::excuteReturn() {
  if (isContinueDealEvent && !isContinueDealEvent()) return;
  // Entries of dead nodes have to go first, since the steps below follow entry.node without a
  // test.
  std::erase_if(returnEventList, [](const Entry& entry) { return !entry.node; });
  const auto isNews = [](const Entry& entry) { return entry.node->tag() == kNewsTag; };
  // News lies over whatever has opened since, and over the tutorial.
  std::ranges::stable_partition(returnEventList, std::not_fn(isNews));
  const auto newestFirst = returnEventList | std::views::reverse;
  const auto top = std::ranges::find_if(
      newestFirst, [](const Entry& entry) { return entry.node->onStage() && entry.node->shown(); });
  const bool found = top != newestFirst.end();
  // isContinue() acts as well as answers, so it must not run when news is on top. It does run when
  // no node was found, which lets the key offer to quit in a tutorial without bound screens.
  if (!(found && isNews(*top)) && !isContinue()) return;
  if (found && withinReach(Director::get().roots(), top->node.get())) callBack(top->handler);
}

bool ReturnKeys::isContinue() {
  // A dialog can outlive its removal from the scene, so only one that still has a parent counts as
  // open.
  if (Node* dialog = m_quitDialog.get(); dialog && dialog->parent()) {
    dialog->removeFromParent();
    return false;
  }
  if (ForceGuideTipCount == 0) return true;
  if (withinReach(Director::get().roots())) openQuitDialog();
  return false;
}

void ReturnKeys::openQuitDialog() {
  const Ref<Node> dialog = QKUI::getUI("1commonresource/common_dialog");
  QKUI::need<Text>(*dialog, "Content_Txt").setText(txt("txt_quite_game_tip"));
  const auto bind = [&](const char* name, const char* caption, const char* operation,
                        std::function<void(Button&)> click) {
    Button& button = QKUI::need<Button>(*dialog, name);
    QKUI::need<Text>(button, "Text_1_1").setText(txt(caption));
    QKUI::bindBTN(button, *dialog, operation).cb_click = std::move(click);
  };
  bind("confirm_btn", "txt_confirm", "退出游戏 确定", [](Button&) { Director::get().end(); });
  // Holds a plain pointer because the dialog owns the button and the button its handler; a Ref
  // here would keep the dialog alive through itself.
  bind("cancel_btn", "txt_cancel", "退出游戏 取消",
       [screen = dialog.get()](Button&) { screen->removeFromParent(); });
  m_quitDialog = dialog.get();
  WindowsManager::popup(dialog);
}

void bindReturnKey(Node& node, std::function<void()> handler) {
  ReturnKeys::getInstance().bind(node, std::move(handler));
}

void removeReturnKeyBind(const Node& node) { ReturnKeys::getInstance().unbind(node); }

// Marks are counted, so with two alive the key is freed only when both have gone.
GuideMark::GuideMark() : m_keys(&ReturnKeys::getInstance()) { ++m_keys->ForceGuideTipCount; }

GuideMark::~GuideMark() {
  // The weak reference covers a mark that outlives the ReturnKeys it counted in.
  if (m_keys) --m_keys->ForceGuideTipCount;
}

}  // namespace plorx
