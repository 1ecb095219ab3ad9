#pragma once

#include <span>
#include <string_view>

namespace plorx {

// The client's scenes and large popups, as far as they have pictures of their own to load.
enum SceneId {
  ui_loadingScene = 1,
  ui_loginScene,
  ui_createrole,
  ui_mainscen,
  ui_trump,
  ui_friend,
  ui_wuxing,
  ui_task,
  ui_zhulian,
  ui_bag,
  ui_card,
  ui_chat,
  ui_sign,
  ui_charge,
  ui_resourceChange,
  ui_rank,
  ui_level,
  ui_mail,
  ui_arena,
  ui_bonus,
  ui_magicKeyhouse,
  ui_shop,
  ui_huodong1,
  ui_huodong2,
  ui_reave,
  ui_gamelayer,
  ui_fight,
  ui_bonusEffect,
  ui_teamLevel,
  ui_huoQutishi,
  ui_juQing,
  ui_victory,
  ui_fail,
  ui_honorHall,
  ui_explore,
  ui_cave,
  ui_fairyau,
  ui_fairyauCopy,
  ui_mountain,
  ui_welfare,
  ui_levelClean,
  ui_levelready,
  ui_guide,
  ui_guide_startFight,
  ui_equip_strength_effct,
  ui_scene_total,
};

std::span<const std::string_view> sheetsOfScene(int scene);
// The sheets of a scene stay loaded for the rest of the run.
void loadResourceForScene(int scene);
// One sheet, by its description file.
void loadResource(std::string_view plist);

}  // namespace plorx
