/*
 * Breaks the rings of references that handlers can build around a finished screen. release() walks
 * the tree from a node downwards and drops the handlers it finds. releaseNextFrame() puts that off
 * by a frame and skips a screen that is on the stage by then. releaseWithScene() lists a page with
 * the running scene, and the end of that list passes each page still alive to releaseNextFrame().
 */
#include "ui/Leftovers.h"

#include <algorithm>

#include "engine/controls/CheckBox.h"
#include "engine/controls/PageView.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Slider.h"
#include "engine/controls/TextInput.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "runtime/ScriptMgr.h"
#include "ui/QKUI.h"
#include "ui/ReturnKeys.h"

namespace plorx {
namespace {

void dropControlHandlers(Widget& widget) {
  widget.setTouchHandler({});
  widget.setClickHandler({});
  if (auto* box = dynamic_cast<CheckBox*>(&widget)) box->setChangeHandler({});
  if (auto* slider = dynamic_cast<Slider*>(&widget)) slider->setChangeHandler({});
  if (auto* input = dynamic_cast<TextInput*>(&widget)) input->setEventHandler({});
  if (auto* scroll = dynamic_cast<ScrollView*>(&widget)) scroll->setScrollHandler({});
  if (auto* pages = dynamic_cast<PageView*>(&widget)) pages->setTurnHandler({});
}

void release(Node& node) {
  // Holds the node through the walk, since a dropped handler may have had the last reference to
  // it.
  const Ref<Node> kept(&node);
  if (auto* widget = dynamic_cast<Widget*>(&node)) dropControlHandlers(*widget);
  dropViewHandlers(node);
  QKUI::unbindAll(node);
  Director::get().events().removeOwner(node);
  if (ReturnKeys* keys = ScriptMgr::current().find<ReturnKeys>()) keys->unbind(node);
  // A copy, since dropping handlers further down may change the list of children.
  const std::vector<Ref<Node>> children = node.children();
  for (const Ref<Node>& child : children) release(*child);
}

// Kept with a scene.
struct LeftPages {
  ~LeftPages() {
    for (const Weak<Node>& page : pages) {
      if (page) releaseNextFrame(*page.get());
    }
  }
  std::vector<Weak<Node>> pages;
};

}  // namespace

void releaseNextFrame(Node& screen) {
  Director* director = Director::living();
  if (!director) return;
  director->scheduler().addOnce(&screen, 0, [&screen] {
    if (!screen.onStage()) release(screen);
  });
}

void releaseWithScene(Node& page) {
  Scene* scene = Director::get().runningScene();
  if (!scene || !page.isBelow(*scene)) return;
  std::vector<Weak<Node>>& pages = scene->attach<LeftPages>().pages;
  // A page that leaves repeatedly is listed once, and dead entries go at the same time.
  std::erase_if(pages, [&](const Weak<Node>& known) { return !known || known.get() == &page; });
  pages.emplace_back(&page);
}

}  // namespace plorx
