/*
 * Names the sprite sheets a scene needs and adds them to the frames that Art holds. Only two
 * scenes have a list here; for any other, loading does nothing.
 */
#include "tables/SceneResources.h"

#include "engine/art/Art.h"
#include "names/texturePacker.h"

namespace plorx {

namespace {

constexpr std::string_view kField[] = {res::general_effects_frame1_plist};
constexpr std::string_view kFight[] = {res::general_effects_frame_plist,
                                       res::general_effects_frame2_plist,
                                       res::fulu_effect_plist,
                                       "texturePacker/ofuda_effect_frame.plist",
                                       "texturePacker/zdtx_da_zhao.plist",
                                       "res/layout/specialEffect/dh_jinengmingzi.plist"};

}  // namespace

// The span refers to constant arrays that live as long as the program, so callers may keep it.
std::span<const std::string_view> sheetsOfScene(int scene) {
  if (scene == ui_gamelayer) return kField;
  if (scene == ui_fight) return kFight;
  return {};
}

void loadResourceForScene(int scene) {
  for (const std::string_view sheet : sheetsOfScene(scene)) loadResource(sheet);
}

// Also usable by itself, for a sheet that belongs to no scene's list.
void loadResource(std::string_view plist) { Art::get().frames().addSheet(plist); }

}  // namespace plorx
