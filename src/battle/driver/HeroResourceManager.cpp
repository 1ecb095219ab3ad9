/*
 * Loads figures and effect sheets by key: a card id leads to its unit's key, and the key to its
 * sheets and further figures. m_keys remembers what was asked for until purge().
 */
#include "battle/driver/HeroResourceManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/art/Art.h"
#include "engine/base/FileSource.h"
#include "tables/AnimPositions.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"

namespace plorx {

bool HeroResourceManager::LoadArmatureWithName(std::string_view key) {
  if (key.empty() || std::ranges::find(m_keys, key) != m_keys.end()) return false;
  // Noted even when no file is found, so a missing figure is looked up once.
  m_keys.emplace_back(key);
  // Whoever makes a figure chooses its stand-in, so only one with a file is read in advance.
  const FileSource* files = Art::get().files();
  if (files && !files->fullPath(fmt::format("res/armature/{}.json", key)).empty()) {
    Art::get().armatures().get(key);
  }
  return true;
}

void HeroResourceManager::LoadHeroArmatureAndEffectWithName(std::string_view key) {
  // The key is noted before its subKey list is walked, so figures that name each other do not
  // recurse for ever.
  if (!LoadArmatureWithName(key)) return;
  const AnimPosition& figure = AnimPositions::getInstance().of(key);
  // Without a name of its own, key "abc" with 2 sheets reads abcframes_0 and abcframes_1.
  LoadFightEffectResource(
      figure.eff_resources_name.empty() ? fmt::format("{}frames_", key) : figure.eff_resources_name,
      figure.eff_resources_num);
  for (const std::string& sub : figure.subKey) LoadHeroArmatureAndEffectWithName(sub);
}

void HeroResourceManager::LoadHeroArmatureAndEffectWithId(int cardId) {
  const Row unit = GameData::getInstance().getKapaiJiChuCSVFile().getRowDataByKey(cardId);
  LoadHeroArmatureAndEffectWithName(unit.text(KPJC_DongHuaZiYuan));
}

void HeroResourceManager::purge() {
  m_keys.clear();
  Art::get().armatures().clear();
}

void LoadFightEffectResource(std::string_view name, int count) {
  for (int i = 0; i < count; ++i) {
    Art::get().frames().addSheet(fmt::format("res/texturePacker/{}{}.plist", name, i));
  }
}

}  // namespace plorx
