/*
 * Loads the pictures of a dialog or module and then calls ok, showing progress on a layer over the
 * running scene or on a scene of its own. Both ways look up the list, return early if there is
 * nothing to wait for, and otherwise hang a PictureLoading node on what shows the progress. That
 * node counts arrivals and, for a caller that builds bit by bit, goes on with one step a frame.
 * The paint functions use the same lists without showing anything.
 */
#include "startup/PictureLoading.h"

#include <algorithm>
#include <memory>

#include "engine/art/Art.h"
#include "engine/art/TextureCache.h"
#include "engine/base/Guard.h"
#include "engine/controls/Text.h"
#include "engine/draw/Easel.h"
#include "engine/scene/Director.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "runtime/Fill.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "startup/LoadingLayer.h"
#include "startup/LoadingLists.h"
#include "ui/ModulesManager.h"
#include "ui/QKUI.h"
#include "ui/Scenes.h"
#include "ui/Waiting.h"

namespace plorx {
namespace {

constexpr int kDialogSteps = 16;
constexpr int kModuleSteps = 10;

// Hangs on the node that shows the progress, and so ends with it.
class PictureLoading : public Node {
 public:
  // Without a step function m_steps is 0, so the last picture ends the loading. The list must not
  // be empty, since only an arrival can lead to m_finished; needsNoWait() sees to that.
  PictureLoading(std::vector<std::string> pictures, int steps, Ref<Text> hint, LoadingStep step,
                 std::function<void()> finished)
      : m_pictures(static_cast<int>(pictures.size())),
        m_steps(step ? steps : 0),
        m_hint(std::move(hint)),
        m_step(std::move(step)),
        m_finished(std::move(finished)) {
    for (const std::string& picture : pictures) {
      Art::get().textures().load(picture, *this, [this](Ref<Texture>) { arrived(); });
    }
  }

 private:
  // With 3 pictures and 16 steps, the first two arrivals tell 1 and 2, and the third starts the
  // schedule, which tells 3 to 15 and then finishes. With 20 pictures the arrivals tell 1 to 19,
  // and the last one finishes at once.
  void arrived() {
    ++m_index;
    if (m_index < m_pictures) return tell();
    if (m_index >= m_steps) return m_finished();
    schedule("step", [this](double) {
      if (m_index == m_steps) {
        unschedule("step");
        return m_finished();
      }
      tell();
      ++m_index;
    });
  }

  // The larger of the two numbers is the whole: index 3 of 3 pictures and 16 steps shows 18.
  void tell() {
    if (m_step) m_step(m_index);
    m_hint->setText(
        fill(txt("txt_mkjz_jzzy_percent"), 100 * m_index / std::max(m_pictures, m_steps)));
  }

  int m_pictures, m_steps, m_index = 0;
  Ref<Text> m_hint;
  LoadingStep m_step;
  std::function<void()> m_finished;
};

// A dialog or module without an entry gets an empty list, and so no wait.
template <class Map, class Key>
std::vector<std::string> picturesOf(const Map& lists, const Key& key) {
  const auto found = lists.find(key);
  return found == lists.end() ? std::vector<std::string>() : found->second;
}

// Held by the registry, so that the file is not read again for each dialog.
struct KnownLists {
  LoadingLists lists = LoadingLists::read();
};

const LoadingLists& lists() { return ScriptMgr::current().get<KnownLists>().lists; }

// Where nothing is drawn, having the texture is enough; an easel must have it ready, too.
bool isReady(const std::string& picture) {
  const Ref<Texture> texture = Art::get().textures().find(picture);
  const Easel* easel = Director::get().easel();
  return texture && (!easel || easel->isReady(*texture));
}

// With a step function only an empty list skips the wait: the caller needs its numbers even when
// all pictures are there.
bool needsNoWait(const std::vector<std::string>& pictures, const LoadingStep& step) {
  return step ? pictures.empty() : std::ranges::all_of(pictures, isReady);
}

}  // namespace

void load_dlg_res(const std::string& dialog, std::function<void()> ok, LoadingStep step) {
  const auto pictures = picturesOf(lists().dialogs, dialog);
  if (needsNoWait(pictures, step)) return ok();
  const LoadingLayer loading = showLoadingLayer(txt("txt_mkjz_zzjjzy"));
  // Weak, because the callback is held by a node below this layer; a Ref would make a circle that
  // keeps both alive.
  const Weak<Node> layer(loading.layer.get());
  loading.layer->addChild(make<PictureLoading>(pictures, kDialogSteps, loading.hint,
                                               std::move(step), [layer, ok = std::move(ok)] {
                                                 if (layer) layer->removeFromParent();
                                                 ok();
                                               }));
}

void load_module_res(int module_id, std::function<void()> ok, LoadingStep step) {
  const auto pictures = picturesOf(lists().modules, module_id);
  if (needsNoWait(pictures, step)) return ok();
  const Ref<Scene> scene = make<Scene>();
  const Ref<Node> screen = QKUI::getUI("loadingres");
  const Ref<Text> hint(&QKUI::need<Text>(*screen, "hinttxt"));
  hint->setText(txt("txt_cv_zzjz"));
  spin(QKUI::need(QKUI::need(*screen, "loadingmovie"), "juhua"));
  scene->addChild(screen);
  g_gotoScene(scene);
  screen->addChild(
      make<PictureLoading>(pictures, kModuleSteps, hint, std::move(step),
                           [hint, ok = std::move(ok), scene = Weak<Scene>(scene.get())] {
                             hint->setText(txt("txt_mkjz_jswc_qsh"));
                             if (!scene) return;
                             // The call to ok can replace this scene and so end it, hence the weak
                             // pointer and the second look at it afterwards.
                             nexttick(*scene.get(), [ok, scene] {
                               guarded(ok);
                               // A module that fails to open must not leave the player here.
                               if (scene && scene->onStage()) goToCity();
                             });
                           }));
}

void paintBackgrounds(int module_id) {
  std::ranges::for_each(picturesOf(lists().modules, module_id), paintBackground);
}

void paintDialog(const std::string& dialog) {
  std::ranges::for_each(picturesOf(lists().dialogs, dialog), paintBackground);
}

void paintBackground(const std::string& picture) {
  // Without an easel there is nothing to paint on, so the picture is not even asked for.
  if (!Director::get().easel()) return;
  if (const Ref<Texture> texture = Art::get().textures().get(picture)) paintAhead(*texture);
}

}  // namespace plorx
