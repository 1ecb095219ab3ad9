/*
 * Changes scenes and manages the picture sheets and textures behind them. The sheet functions go
 * through sheets(), which rejects an empty name before the shared frame cache is touched.
 */
#include "ui/Scenes.h"

#include "engine/art/Art.h"
#include "engine/base/Guard.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

namespace plorx {
namespace {

SpriteFrameCache& sheets(std::string_view sheet) {
  if (sheet.empty()) throw ScriptError("plist名字不能为空");
  return Art::get().frames();
}

void sweepPictures() { Art::get().sweep(); }

}  // namespace

void g_gotoScene(Ref<Scene> scene, std::function<void()> afterwards) {
  Director::get().replaceScene(std::move(scene));
  // The caller's work takes the place of the sweep, so such a caller has to drop unused pictures
  // himself.
  Director::get().scheduler().addOnce(nullptr, 0,
                                      afterwards ? std::move(afterwards) : sweepPictures);
}

void g_addAndRetainPlist(std::string_view sheet) {
  // The sheet is added before it is retained; each call here is to be matched by one
  // g_releasePlist().
  sheets(sheet).addSheet(sheet);
  sheets(sheet).retainSheet(sheet);
}

// Destructors call this, some after the director and its sheets have ended.
void g_releasePlist(std::string_view sheet) {
  if (Director::living()) sheets(sheet).releaseSheet(sheet);
}
void g_removeSpriteFramesFromPlist(std::string_view sheet) { sheets(sheet).removeSheet(sheet); }
void g_removeUnusedPngs(std::span<const std::string> files) { Art::get().textures().sweep(files); }

}  // namespace plorx
