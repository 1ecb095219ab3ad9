/*
 * Two scenes on the same loading layout. The first queues the sheets as steps in its constructor,
 * runs one step per update, and once the queue is done stops updating and lets a timer call
 * replaceToOtherScene(). The second waits a moment, calls `start`, and if nothing started looks
 * again and again for a visible button, going to the city when there is none.
 */
#include "ui/LoadingBaseScene.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/controls/Button.h"
#include "runtime/QKAudioManager.h"
#include "runtime/Texts.h"
#include "tables/SceneResources.h"
#include "ui/ModulesManager.h"
#include "ui/Waiting.h"

namespace plorx {
namespace {

constexpr const char* kLayout = "loadingres";
constexpr int kMusic = 1011;
constexpr double kStopSeconds = 0.3;

bool asksSomething(const Node& node) {
  // A visible button at any depth counts as a question still open; a hidden node hides its whole
  // branch.
  return node.visible() && (dynamic_cast<const Button*>(&node) ||
                            std::ranges::any_of(node.children(), [](const Ref<Node>& child) {
                              return asksSomething(*child);
                            }));
}

}  // namespace

LoadingBaseScene::LoadingBaseScene(int sceneSequence, bool music) : WithLayout(kLayout) {
  for (const std::string_view sheet : sheetsOfScene(sceneSequence)) {
    addStep([sheet] { loadResource(sheet); });
  }
  if (music) QKAudioManager::sharedAudioManager().playeMusicByMusicId(kMusic);
  loadResourceForScene(ui_loadingScene);
  ui["hinttxt"].setText(txt("txt_mkjz_zzjjzy"));
  spin(ui["loadingmovie"]["juhua"].node());
}

void LoadingBaseScene::onEnter() {
  QKAudioManager::sharedAudioManager().unloadAllEffect();
  scheduleUpdate();
}

void LoadingBaseScene::update(double) {
  // The size is read anew each frame, so steps added by a step still run; the percentage may then
  // fall.
  if (m_loaded_res_count < m_steps.size()) {
    const size_t percent = 100 * m_loaded_res_count / m_steps.size();
    ui["hinttxt"].setText(fill(txt("txt_cshjs_zzjjzy_percent"), percent));
    // The count rises before the step runs, so a step that fails is not tried again.
    return callBack(m_steps[m_loaded_res_count++]);
  }
  unscheduleUpdate();
  ui["hinttxt"].setText(txt("txt_loading_desc_1"));
  ui.after("loaded", 0, [this] { replaceToOtherScene(); });
}

LoadingMidScene::LoadingMidScene(std::function<bool()> start) : WithLayout(kLayout) {
  loadResourceForScene(ui_loadingScene);
  ui["hinttxt"].setText(txt("txt_mkjz_zzjjzy"));
  ui.after("stop", kStopSeconds, [this, start = std::move(start)] {
    bool started = false;
    guarded([&] { started = start(); });
    if (started) return;
    ui.every("popups", kStopSeconds, [this] {
      if (!asksSomething(*this)) goToCity();
    });
  });
}

}  // namespace plorx
