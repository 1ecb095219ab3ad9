/*
 * Works out the file names for the sounds of a skill's cast and hit and of a unit's death from
 * other cells of the tables and from the armature files. castOf, hitOf and deathOf first look at
 * the present cell and hand it back unchanged unless isDerived says that it may be replaced. Casts
 * and deaths then go through the family lists with familyOf, while hits depend on damage, missile
 * and the weapon that hasSteel finds through wornBy. The tables are only read here; the caller
 * puts the returned text into them.
 */
#include "cells/SoundCells.h"

#include <fmt/format.h>

#include <algorithm>
#include <nlohmann/json.hpp>
#include <span>

#include "tables/columns/Skills.h"
#include "tables/columns/Units.h"
#include "tables/GameTables.h"
#include "tables/GuideTables.h"
#include "tables/SkillSigns.h"

namespace plorx::cells {
namespace {

constexpr const char* kNone = "0";
constexpr int kArrow = 400300;            // a missile
constexpr int kPhysical = 1, kMagic = 2;  // kinds of damage

struct Family {
  std::string_view sound;
  std::vector<std::string_view> members;
};

// By the sign on the skill's picture.
const Family kCasts[] = {
    {"blade", {"cut", "blades", "spear", "crit"}},
    {"arrow", {"arrow"}},
    {"fist", {"fist", "stun", "taunt"}},
    {"fire", {"flame", "comet", "blaze"}},
    {"water", {"frost", "icicle", "wave"}},
    {"thunder", {"thunder"}},
    {"wind", {"wind", "shove", "slow", "speed", "feather"}},
    {"earth", {"boulder", "quake", "petrify"}},
    {"wood", {"thorn", "leaves", "root"}},
    {"heal", {"heal", "rain", "life", "sprout", "revive"}},
    {"chain", {"chain"}},
    {"summon", {"summon", "twin"}},
    {"curse",
     {"poison", "sleep", "silence", "banish", "charm", "chaos", "drain", "blunt", "crack",
      "blind"}},
};

// By the element of a skill that two heroes cast together: it fills the screen.
const Family kElements[] = {
    {"blade", {"1"}}, {"wood", {"2"}}, {"water", {"3"}}, {"fire", {"4"}}, {"earth", {"5"}},
};

// By what a figure is.
const Family kDeaths[] = {
    {"woman", {"woman"}},
    {"beast",
     {"beast", "creature", "bear", "oxhead", "bird", "bat", "wasp", "spider", "crab", "prawnhead",
      "serpent"}},
    {"spirit", {"spirit", "flower"}},
    {"stone", {"lump", "visor", "skull", "tree", "chest"}},
};

// The first family that lists the member wins, so the order of an array would matter if a word
// stood in two of them. The result is a view of the lists' text or of `otherwise`, which must
// therefore outlive its use.
std::string_view familyOf(std::span<const Family> families, std::string_view member,
                          std::string_view otherwise) {
  const auto has = [member](const Family& family) {
    return std::ranges::find(family.members, member) != family.members.end();
  };
  const auto found = std::ranges::find_if(families, has);
  return found == families.end() ? otherwise : found->sound;
}

// Goes by the beginning of the cell: "skill_fire3.mp3" counts as derived and is worked out anew. A
// new kind of name returned below needs its beginning in this list, or the next run would take it
// for one written on purpose and keep it for good.
bool isDerived(std::string_view cell) {
  constexpr std::string_view kOurs[] = {kNone, "skill", "gongji", "shouji", "siwang"};
  return cell.empty() || std::ranges::any_of(kOurs, [cell](std::string_view start) {
           return cell.starts_with(start);
         });
}

}  // namespace

SoundCells::SoundCells(GameTables& tables, ReadFile readFile)
    : m_tables(tables),
      m_readFile(std::move(readFile)),
      m_combined(GuideTables(tables).getAllCommbineSkillId()) {}

std::string SoundCells::castOf(const Row& skill) {
  std::string cell = skill.text(JNCSV_ShiFangMusic);
  const std::string movement = skill.text(JNCSV_JiNengDongZuoMing);
  // A skill with a row in the ofuda table gets a cast sound even when its movement is "0".
  const bool isRunes =
      m_tables.getOfudaSkillCSVFile().findColsData(OFUDA_SkillId, skill.whole(JNCSV_Id)) >= 0;
  if (!isDerived(cell)) return cell;
  if (movement == "attack") {
    // The missile is asked before the kind of damage, so an arrow that does magic damage still
    // sounds like an arrow.
    if (skill.whole(JNCSV_BULLET_ID) == kArrow) return "gongji_arrow.mp3";
    return skill.whole(JNCSV_JiNengBiaoShi) == kPhysical ? "gongji.mp3" : "gongji_magic.mp3";
  }
  const bool isCombined = std::ranges::find(m_combined, skill.text(JNCSV_Id)) != m_combined.end();
  if (movement == kNone && !isRunes && !isCombined) return kNone;
  // The views below point into this string, so it has to stay a named variable.
  const std::string picture = signOfSkill(m_tables, skill.text(JNCSV_TuBiaoId));
  const std::string_view sign = std::string_view(picture).substr(0, picture.find('_'));
  // A picture "flame_4" gives the sign "flame" and the element "4". Without an underscore both are
  // the whole name, since npos + 1 wraps round to 0.
  const std::string_view element = std::string_view(picture).substr(picture.find('_') + 1);
  if (isCombined) return fmt::format("skill_{}3.mp3", familyOf(kElements, element, "thunder"));
  // The later skills of a hero are his great ones.
  const bool isGreat = movement == "skill3" || movement == "skill4";
  // The sign "frost" gives "skill_water3.mp3" for the movement "skill3" and "skill_water.mp3" for
  // "skill1". A sign in no family falls to "bless".
  return fmt::format("skill_{}{}.mp3", familyOf(kCasts, sign, "bless"), isGreat ? "3" : "");
}

std::string SoundCells::hitOf(const Row& skill) {
  std::string cell = skill.text(JNCSV_JiZhongMusic);
  const auto has = [&skill](int column) { return skill.whole(column) != 0; };
  if (!isDerived(cell)) return cell;
  // Healing counts only when both damage columns are 0, so a skill that does both sounds like a
  // blow.
  if (!has(JNCSV_DamageCoefficient) && !has(JNCSV_BaseDamage)) {
    const bool heals = has(JNCSV_TreatmentCoefficient) || has(JNCSV_BaseTreatment);
    return heals ? "shouji_heal.mp3" : kNone;
  }
  if (skill.whole(JNCSV_BULLET_ID) == kArrow) return "shouji_arrow.mp3";
  if (skill.whole(JNCSV_JiNengBiaoShi) == kMagic) return "shouji_magic.mp3";
  // Asked last, because it searches the units and may read a file.
  return hasSteel(skill.whole(JNCSV_Id)) ? "shouji_blade.mp3" : "shouji.mp3";
}

std::string SoundCells::deathOf(const Row& unit) {
  std::string cell = unit.text(KPJC_DeathMusic);
  if (!isDerived(cell)) return cell;
  const std::vector<std::string> worn = wornBy(unit);
  // Only the first thing worn decides: "bear" gives "siwang_beast.mp3". A figure that wears
  // nothing, or something in no family, gets "siwang1.mp3".
  const std::string_view family = familyOf(kDeaths, worn.empty() ? "" : worn.front(), "");
  return family.empty() ? "siwang1.mp3" : fmt::format("siwang_{}.mp3", family);
}

bool SoundCells::hasSteel(int skill) {
  const QKCSVFile& units = m_tables.getKapaiJiChuCSVFile();
  // Relies on the skill columns of a unit lying side by side, from KPJC_JNId1 to KPJC_PuGongID.
  // The first column in which the skill is found settles the answer, even if a unit found in a
  // later one carries steel.
  for (int column = KPJC_JNId1; column <= KPJC_PuGongID; ++column) {
    const int row = units.findColsData(column, skill);
    if (row < 0) continue;
    return std::ranges::any_of(wornBy(*units.getRowData(row)), [](const std::string& part) {
      return part == "sword" || part == "spear" || part == "axe";
    });
  }
  return false;
}

// An empty text from m_readFile and a file without "wears" both give an empty list, but text that
// is not JSON throws. Nothing is remembered, so each call reads the file again.
std::vector<std::string> SoundCells::wornBy(const Row& unit) {
  const std::string name = unit.text(KPJC_DongHuaZiYuan);
  const std::string text = m_readFile("res/armature/" + name + ".json");
  return text.empty() ? std::vector<std::string>()
                      : nlohmann::json::parse(text).value("wears", std::vector<std::string>());
}

}  // namespace plorx::cells
