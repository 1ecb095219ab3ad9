/*
 * Checks the shipped tables against each other, against the column constants in src/tables/columns
 * and against the drawing of the lands. sheets() loads the tables once, and the tests only read
 * them, so their order does not matter. The first tests look at the form of files, rows and ids.
 * Then kReferences says which columns name rows of which sheet: matches() picks the columns and
 * idsIn() takes the ids out of the cells. named() gathers ids in the same way for the later tests,
 * which ask whether a player can obtain what he needs. at() puts the file and line in front of a
 * message.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iterator>
#include <map>
#include <set>

#include "engine/base/Guard.h"
#include "ShippedTables.h"
#include "support/SourceFiles.h"
#include "tables/columns/Items.h"
#include "tables/columns/Stages.h"
#include "tables/columns/Units.h"
#include "tables/ModuleId.h"
#include "tables/TableList.h"

namespace plorx {
namespace {

namespace fs = std::filesystem;

const fs::path kSource = PLORX_SOURCE_DIR;

std::string readFile(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

// Every sheet by its name, aliases left out.
const std::map<std::string, std::shared_ptr<const TableData>>& sheets() {
  // Filled at the first call and kept for the whole run. The reader and the cache end with the
  // lambda, while the shared pointers keep the tables.
  static const auto all = [] {
    const SourceFiles source;
    TableCache files([&](const std::string& path) { return source.read(path); });
    std::map<std::string, std::shared_ptr<const TableData>> result;
// Leaves of each entry in QK_TABLES only the sheet and a comma. That is why the names written out
// by hand follow the list without a comma between.
#define QK_SHEET(getter, sheet) sheet,
    for (const char* name :
         {QK_TABLES(QK_SHEET) "instance_main_conf", "zhujiaotianfushouyi_consume_conf",
          // These ship with the others, though the client has no use for them.
          "act_dial_conf", "activity_", "card_groupskill_conf", "card_groupskill_up",
          "card_recover_conf", "daysign_", "equip_suit_conf", "explore_dialog_conf",
          "explore_event15_conf", "fairyau_copy_conf", "goddess_main_conf", "item_gift_conf",
          "lottery_main_conf", "lottery_soul_conf", "shop_charm_conf", "task_team_conf",
          "tower_award_conf", "tower_element_conf", "tower_element_tip_conf",
          "tower_monster_conf"}) {
#undef QK_SHEET
      // The key is the name of the file behind the sheet, so two names that lead to one file fall
      // together in one entry.
      result[fs::path(TableCache::path(name)).stem()] = files.get(name);
    }
    return result;
  }();
  return all;
}

std::string at(const std::string& sheet, int row) {
  // Gives "path:line: ". line() is asked because the row number counts from 0 below the header and
  // is not the line in the file.
  return TableCache::path(sheet) + ":" + std::to_string(sheets().at(sheet)->line(row)) + ": ";
}

TEST(Lint, EveryFileIsAKnownSheet) {
  for (const auto& file : fs::directory_iterator(kSource / "res/tables")) {
    // A new file in res/tables fails here until it is in QK_TABLES or in the list within sheets().
    EXPECT_TRUE(sheets().contains(file.path().stem())) << file.path();
  }
}

// The loader fills up a row that is too short, with cells that stand nowhere in the row.
TEST(Lint, RowsAreWhole) {
  for (const auto& [name, table] : sheets()) {
    for (int row = 0; row < table->rows(); ++row) {
      // Cells are views, so their addresses tell where they stand: in a whole row the last cannot
      // begin before the first. In a sheet with one column both are the same cell, hence GE.
      const char* const last = table->cell(row, table->cols() - 1).data();
      EXPECT_GE(last, table->cell(row, 0).data()) << at(name, row) << "has too few cells";
    }
  }
}

// Of two rows with one id, readers find only one.
TEST(Lint, Ids) {
  // Sheets in which an id may stand in more than one row. They still have to pass the check that
  // each id can be read.
  const std::set<std::string> kRepeat = {"card_groupskill_up", "card_name_book_conf",
                                         "equip_equip_jilian_rule", "guide_event_conf",
                                         "instance_main_conf"};
  for (const auto& [name, table] : sheets()) {
    std::set<int64_t> seen;
    for (int row = 0; row < table->rows(); ++row) {
      const std::string_view cell = table->cell(row, 0);
      if (cell.empty()) continue;
      const std::optional<int64_t> id = cellId(cell);
      EXPECT_TRUE(id) << at(name, row) << "\"" << cell << "\" is no id";
      // The id is tested first, because a failed EXPECT_TRUE does not end the test and an
      // unreadable cell has nothing to insert.
      if (id && !seen.insert(*id).second) {
        EXPECT_TRUE(kRepeat.contains(name)) << at(name, row) << *id << " stands there twice";
      }
    }
  }
}

// Only the long descriptions of skills are filled in; all else is shown as it stands here.
TEST(Lint, OnlyFormatsDoubleThePercentSign) {
  for (const auto& [name, table] : sheets()) {
    for (int col = 0; col < table->cols(); ++col) {
      if (table->columns()[col] == "skills_desc") continue;
      for (int row = 0; row < table->rows(); ++row) {
        EXPECT_EQ(table->cell(row, col).find("%%"), std::string_view::npos)
            << at(name, row) << table->columns()[col];
      }
    }
  }
}

std::vector<std::string> wordsOf(std::string line) {
  // Commas, equals signs and slashes become blanks, so "A_Id = 3,  // id" falls into "A_Id", "3"
  // and "id": the constant, its number and the column's own name.
  std::ranges::replace_if(
      line, [](unsigned char c) { return c == ',' || c == '=' || c == '/'; }, ' ');
  std::istringstream words(line);
  return {std::istream_iterator<std::string>(words), {}};
}

bool endsLike(const std::string& constant, const std::string& column) {
  const auto same = [](unsigned char a, unsigned char b) {
    return std::tolower(a) == std::tolower(b);
  };
  // The constant may carry a prefix and other capitals: "X_Item_Id" ends like "item_id". The sizes
  // are compared first, since std::equal would run past the beginning of a constant shorter than
  // the column.
  return constant.size() >= column.size() &&
         std::equal(column.rbegin(), column.rend(), constant.rbegin(), same);
}

// tables/columns/*.h: below "// sheet" an enum lists the columns that readers name, with the
// column's own name behind those that differ.
TEST(Lint, ColumnConstantsMatchTheHeaders) {
  int constants = 0;
  for (const auto& file : fs::directory_iterator(kSource / "src/tables/columns")) {
    std::istringstream lines(readFile(file.path()));
    const TableData* table = nullptr;
    size_t next = 0;
    for (std::string line; std::getline(lines, line);) {
      std::vector<std::string> words = wordsOf(line);
      // A comment at the left edge either names a sheet, which starts the count at column 0, or it
      // does not, and then the lines below are passed over until the next such comment.
      if (line.starts_with("// ")) {
        const auto sheet = sheets().find(line.substr(3));
        table = sheet == sheets().end() ? nullptr : sheet->second.get();
        next = 0;
      }
      if (!table || !line.starts_with("  ")) continue;
      // A number moves the count on as in an enum: after column 4 an entry "= 9" is compared with
      // column 9, and the one below it with column 10. A value that is no number, or lies below
      // the column expected next, is skipped and leaves the count alone.
      if (line.find('=') != line.npos) {
        // Lengths and distances are no columns.
        if (!std::isdigit(static_cast<unsigned char>(words[1][0])) || std::stoul(words[1]) < next)
          continue;
        next = std::stoul(words[1]);
        // With the number gone, the second word, if there is one, is the column's name from the
        // comment, just as on lines without a number.
        words.erase(words.begin() + 1);
      }
      // An entry behind the last column, as a closing count would be, has no header to be compared
      // with.
      if (next < table->columns().size()) {
        const std::string& column = table->columns()[next];
        EXPECT_TRUE(words.size() > 1 ? words[1] == column : endsLike(words[0], column))
            << file.path().filename() << ": " << words[0] << " is column " << next << ", "
            << column;
        ++constants;
      }
      ++next;
    }
  }
  // Keeps the test from passing when the headers were not found or their form has changed so that
  // no line is understood.
  EXPECT_GT(constants, 1000);
}

// --- what cells name ----------------------------------------------------------------------------

enum Form {
  // The whole cell is a single id.
  one,
  list,   // "23101;23301"
  pairs,  // "17|3500;22100|2": id and count
  link,   // a module, or 10000 (20000 for elite) and a stage
};

// One rule: in the sheets that fit the first pattern, the columns that fit the second name rows of
// the target. The target is a plain name and must be a key of sheets().
struct Reference {
  const char* sheets;  // # stands for any number, * for any name
  const char* columns;
  const char* target;
  Form form = one;
};

constexpr char kSkill[] = "jineng_mian_conf_skill_common_conf", kWords[] = "jineng_desc_conf",
               kState[] = "jineng_status_conf", kAbnormal[] = "jineng_abnormal_state_conf",
               kEffects[] = "animeffect_main_conf", kBullet[] = "animeffect_bullet_conf",
               kAction[] = "animeffect_res_action_conf", kItem[] = "item_main_conf",
               kUnit[] = "monster_main_conf_comm_conf", kEquip[] = "equip_equip_create",
               kTreasure[] = "trump_main_conf", kPlot[] = "instance_juqing_conf",
               kStage[] = "instance_main_conf", kModule[] = "item_ui_num";

// A column may stand here more than once when several sheets must know its ids: what "skills_#_id"
// names needs both a skill and a description. Patterns may overlap too, and a cell is then checked
// under each rule that fits.
constexpr Reference kReferences[] = {
    {kSkill, "child_skill_id", kSkill},
    {kSkill, "skill_common_id", kSkill},
    {kSkill, "summon_kapai_id_#", kUnit},
    {"jineng_*", "state_#_id", kState},
    {"jineng_*", "bullet_id", kBullet},
    {"jineng_*", "attack_effect_id", kEffects},
    {"jineng_*", "hurt_effect_id", kEffects},
    {kWords, "id", kSkill},
    {"jineng_ofuda_conf", "id", kItem},
    {"jineng_ofuda_conf", "skill_id", kSkill},
    {kState, "abnormal_state_id", kAbnormal},
    {kState, "immune_yc_state_type_#", kAbnormal},
    {kState, "child_state_id", kState},
    {kState, "child_state_id_2", kState},
    {kState, "state_*effect_id", kEffects},
    {kAbnormal, "yczt_effect_id", kEffects},
    {kEffects, "attack_effect_id_#", "animeffect_shouji_effect_conf"},
    {"animeffect_shouji_effect_conf", "bullet_id", kBullet},
    {"animeffect_*", "action_seq_id", kAction},
    {kBullet, "attack_effect_id", kEffects},
    {kBullet, "bullet_hurt_effect_id", kEffects},
    {kAction, "action_id_#", "animeffect_action_desc_conf"},

    {kUnit, "skills_#_id", kSkill},
    {kUnit, "skills_#_id", kWords},
    {kUnit, "general_attack_id", kSkill},
    {kUnit, "soul_item_id", kItem},
    {kUnit, "default_equip_id", kEquip, list},
    {kUnit, "stage_level_#", kItem, list},
    {kStage, "scene_#_plot_id", kPlot},
    {kStage, "scene_#_mon_id_#", kUnit},
    {kPlot, "dialogue_#_role_id", kUnit},
    {"item_obtain_way", "itemid", kItem},
    {"item_obtain_way", "uifunc#", kModule, link},
    {"item_c*_conf", "id", kItem},
    {"item_gift_conf", "id", kItem},
    {"shop_charm_conf", "item_id", kItem},
    {"lottery_main_conf", "item_id", kUnit},
    {kEquip, "id", kItem},
    {kEquip, "next_color_id", kEquip},
    {kEquip, "material_*", kItem, pairs},
    {"equip_equip_jilian_rule", "consume_#", kItem, pairs},
    {"equip_equip_compose_method", "id", kEquip},
    {"equip_equip_compose_method", "hccl_id#", kItem},
    {kTreasure, "id", kItem},
    {kTreasure, "fragment_id", kItem},
    {kTreasure, "group_id_#", kTreasure},
    {kTreasure, "*skill*_#_id", kSkill},
    {kTreasure, "*skill*_#_id", kWords},
    {"card_*", "card_id_#", kUnit},
    {"card_name_book_conf", "*_item_id_#", kItem},

    {"a*", "item_id_#", kItem},
    {"vip_level_conf", "*item_id_#", kItem},
    {"acttwo_card_conf", "id#", kUnit},
    {"acttwo_card_conf", "reward_id#", kItem},
    {"acttwo_fight_rank", "id#", kItem},
    {"shop_discount_conf", "*item_id", kItem},
    {"activity_difficult_conf", "item_id", kItem},
    {"activity_difficult_conf", "enemy_#", kUnit},
    {"explore_*", "reward_id_#", kItem},
    {"explore_*", "*card_id", kUnit},
    {"explore_*", "ex_item_id", kItem},
    {"cave_risk_conf", "item_id_#", kItem},
    {"cave_risk_conf", "enemy_id", kUnit},
    {"fairyau_*", "*item_id_#", kItem},
    {"fairyau_chapter_conf", "item#", kItem},
    {"fairyau_castle_conf", "resource", kItem},
    {"fairyau_castle_conf", "*mon_id*", kUnit},
    {"fairyau_castle_conf", "privilege_#", "fairyau_castle_right"},

    {"task_*", "item_id_#", kItem},
    {"task_*", "state#", "task_task_content_conf"},
    {"task_*", "task_goto", kModule, link},
    {"guide_main_conf", "plot#_id", kPlot},
    {"guide_main_conf", "level_id", kStage},
    {"guide_main_conf", "trigger_soul_id", kItem},
    {"guide_main_conf", "trigger_card_id", kUnit},
    {"guide_prompt_conf", "id", kModule},
    {"guide_guide_data_conf", "cardconfig_*", kUnit},
    {"guide_guide_data_conf", "config_system_module_id", kModule},
    {"guide_event_conf", "dialog_id", kPlot},
    {"guide_event_conf", "card_id", kUnit},
};

// The pattern has to cover the whole text, not a part of it: "id" does not fit "item_id". A star
// tries to stand for nothing first and then takes one character at a time, going back to the rest
// of the pattern after each.
bool matches(std::string_view text, const char* pattern) {
  if (*pattern == 0) return text.empty();
  if (*pattern == '*') {
    return matches(text, pattern + 1) || (!text.empty() && matches(text.substr(1), pattern));
  }
  if (*pattern == '#') {
    // The sign takes the whole run of digits and needs at least one, so "item_id_#" fits
    // "item_id_12" but not "item_id_". When only digits are left, the search finds no end, and the
    // size of the text is taken.
    const size_t digits = std::min(text.find_first_not_of("0123456789"), text.size());
    return digits > 0 && matches(text.substr(digits), pattern + 1);
  }
  return !text.empty() && text[0] == *pattern && matches(text.substr(1), pattern + 1);
}

std::vector<int64_t> idsIn(std::string_view cell, Form form) {
  // A cell that cannot be read becomes -2, which no caller takes for "none": the reference test
  // reports it as an id that is lacking, and named() drops it.
  if (form == one || form == link) return {cellId(cell).value_or(-2)};
  std::string text(cell);
  std::ranges::replace_if(text, [](unsigned char c) { return !std::isdigit(c); }, ' ');
  std::istringstream numbers(text);
  std::vector<int64_t> ids;
  // The id is stored in the loop's last part, after the count behind it has been read away. So
  // "17|3500;22100|2" gives 17 and 22100 as pairs, but all four numbers as a list.
  for (int64_t id, count; numbers >> id; ids.push_back(id)) {
    if (form == pairs) numbers >> count;
  }
  return ids;
}

// tests/tables/to-come.txt: a line is a sheet whose rows are still being written, or a sheet and an
// id.
struct ToCome {
  std::map<std::string, bool> lines;  // and whether somebody needs them

  ToCome() {
    std::istringstream text(readFile(kSource / "tests/tables/to-come.txt"));
    // Each line starts as not needed; has() sets it to true when a cell asks for it.
    for (std::string line; std::getline(text, line);) lines[line] = false;
  }
  bool has(const std::string& sheet, int64_t id) {
    // The line for the whole sheet is tried first and ends the search. A line with an id of the
    // same sheet is then not reached, stays unneeded and is reported at the end of the test.
    for (const std::string& line : {sheet, sheet + " " + std::to_string(id)}) {
      // The single equals sign is meant: it marks the line as needed and returns true in one go.
      if (const auto found = lines.find(line); found != lines.end()) return found->second = true;
    }
    return false;
  }
};

TEST(Lint, WhatACellNamesExists) {
  ToCome toCome;
  for (const Reference& reference : kReferences) {
    // Tells whether the rule found a column at all. Without it, a renamed column would quietly end
    // the check.
    bool used = false;
    for (const auto& [name, table] : sheets()) {
      if (!matches(name, reference.sheets)) continue;
      for (int col = 0; col < table->cols(); ++col) {
        if (!matches(table->columns()[col], reference.columns)) continue;
        used = true;
        for (int row = 0; row < table->rows(); ++row) {
          const std::string_view cell = table->cell(row, col);
          if (cell.empty()) continue;
          for (int64_t id : idsIn(cell, reference.form)) {
            std::string target = reference.target;
            // A stage is written as 10000 or 20000 and its id: both 10007 and 20007 become row 7
            // of the stages. 10000 itself and numbers from 30000 up stay modules and are looked up
            // in that sheet. Only the id is checked here, not whether the stage is an elite one.
            if (reference.form == link && id > 10000 && id < 30000) {
              target = kStage;
              id %= 10000;
            }
            if (id == 0 || id == -1 || (target == kAbnormal && id == 99)) continue;  // none; any
            // The table is asked before the list. The other way round, a line in to-come.txt would
            // count as needed even after its row had been written, and the check below could not
            // tell that it has to go.
            if (sheets().at(target)->rowOfId(id) >= 0 || toCome.has(target, id)) continue;
            ADD_FAILURE() << at(name, row) << table->columns()[col] << " names " << id << ", which "
                          << target << " lacks: write it or note it in tests/tables/to-come.txt";
          }
        }
      }
    }
    EXPECT_TRUE(used) << "no column is " << reference.sheets << " " << reference.columns;
  }
  for (const auto& [line, needed] : toCome.lines) {
    EXPECT_TRUE(needed) << "to-come.txt: " << line << " has come, take it out";
  }
}

// --- growth is no dead end ----------------------------------------------------------------------

// All ids that these columns name, in the rows that `counts` says yes to.
std::set<int64_t> named(const char* sheet, const char* columns, Form form,
                        const std::function<bool(int row)>& counts = {}) {
  // The sheet is named exactly, and at() throws if there is none; only the columns are a pattern.
  const TableData& table = *sheets().at(sheet);
  std::set<int64_t> ids;
  for (int col = 0; col < table.cols(); ++col) {
    if (!matches(table.columns()[col], columns)) continue;
    for (int row = 0; row < table.rows(); ++row) {
      // An empty function counts as yes to all rows. It is tested first, since calling an empty
      // std::function throws.
      if (counts && !counts(row)) continue;
      for (const int64_t id : idsIn(table.cell(row, col), form)) {
        // Leaves out 0, -1 and the -2 of cells that cannot be read, so callers get real ids only.
        if (id > 0) ids.insert(id);
      }
    }
  }
  return ids;
}

TEST(Lint, ObtainWaysLeadToTheItem) {
  constexpr int kSilver = 17;  // every stage pays it
  // What ordinary stages drop, those with the flag "0"; elite drops are looked at stage by stage
  // further down.
  const std::set<int64_t> dropped = named(kStage, "item_id_#", one, [](int row) {
    return sheets().at(kStage)->cell(row, CHAPTER_Elite_Flag) == "0";
  });
  const TableData& ways = *sheets().at("item_obtain_way");
  for (int row = 0; row < ways.rows(); ++row) {
    // The star takes it for granted that the first cell of each row holds an id.
    const int64_t item = *cellId(ways.cell(row, 0));
    // The filter lets only this one row through, so the set holds its own links and no others.
    const auto targets =
        named("item_obtain_way", "uifunc#", link, [row](int each) { return each == row; });
    // The number 10000 points to the stages as a whole, so any ordinary stage that drops the item
    // will do.
    EXPECT_TRUE(!targets.contains(10000) || item == kSilver || dropped.contains(item))
        << at("item_obtain_way", row) << "no stage drops it";
    EXPECT_TRUE(!targets.contains(MODULE_ZL_HC) ||
                sheets().at("item_compose_conf")->rowOfId(item) >= 0)
        << at("item_obtain_way", row) << "no recipe makes it";
    for (const int64_t stage : targets) {
      // Only numbers strictly between the two constants are single elite stages; the constants
      // themselves and the other modules have no stage to look at.
      if (stage <= MODULE_QXZL_JY || stage >= MODULE_QXZL_SD) continue;
      const auto itsRow = [stage](int each) {
        return cellId(sheets().at(kStage)->cell(each, CHAPTER_LevelId)) == stage % 10000 &&
               sheets().at(kStage)->cell(each, CHAPTER_Elite_Flag) == "1";
      };
      // The stage with this id and the flag "1" must itself drop the item. An ordinary stage may
      // have the same id, so both are compared: 20007 looks for level 7 among the elite rows.
      EXPECT_TRUE(named(kStage, "item_id_#", one, itsRow).contains(item))
          << at("item_obtain_way", row) << "elite stage " << stage % 10000 << " does not drop it";
    }
  }
}

TEST(Lint, ThreeChaptersDropWhatTheFirstStepsNeed) {
  const TableData &stages = *sheets().at(kStage), &pieces = *sheets().at(kEquip);
  const std::set<int64_t> dropped = named(kStage, "item_id_#", one, [&](int row) {
    return stages.cell(row, CHAPTER_Elite_Flag) == "0" &&
           cellId(stages.cell(row, CHAPTER_ChapterId)) <= 3;
  });
  const std::set<int64_t> firstPieces = named(kUnit, "default_equip_id", list);
  // Narrows the materials to those for the equipment that units wear from the start; later grades
  // may ask for things from later chapters.
  const auto isFirst = [&](int row) { return firstPieces.contains(*cellId(pieces.cell(row, 0))); };
  // The four sets are the first equipment, what improves it, and the items for the first two stage
  // levels. The loop stops at none of them, so one run lists all that is lacking.
  for (const auto& items :
       {firstPieces, named(kEquip, "material_adv", pairs, isFirst),
        named(kUnit, "stage_level_1", list), named(kUnit, "stage_level_2", list)}) {
    for (const int64_t item : items) EXPECT_TRUE(dropped.contains(item)) << item;
  }
}

// A grade of equipment drops for two chapters. Whoever finds no weapon there keeps his old one.
TEST(Lint, TwoChaptersDropAllGearOfEachElement) {
  constexpr int kKinds = 8;  // six places, and two kinds of weapon and ring
  const TableData &stages = *sheets().at(kStage), &items = *sheets().at(kItem);
  // Chapters go in pairs: 1 and 2 both give (c + 1) / 2 = 1, 3 and 4 give 2. The last round, 27,
  // also takes in 28.
  for (int chapter = 1; chapter <= 27; chapter += 2) {
    std::map<int64_t, int> pieces;  // by element
    for (const int64_t item : named(kStage, "item_id_#", one, [&](int row) {
           return stages.cell(row, CHAPTER_Elite_Flag) == "0" &&
                  (*cellId(stages.cell(row, CHAPTER_ChapterId)) + 1) / 2 == (chapter + 1) / 2;
         })) {
      // Drops that are not equipment have no row in that sheet and are not counted.
      if (sheets().at(kEquip)->rowOfId(item) < 0) continue;
      // The element stands in the item sheet, so the piece needs a row there as well; the first
      // reference of the equipment sheet's ids demands that.
      ++pieces[*cellId(items.cell(items.rowOfId(item), DAOJU_WuXing))];
    }
    for (int element = 1; element <= 5; ++element) {
      // An element with no piece at all is made by the brackets with 0 and fails like one with too
      // few. As named() gives a set, a piece dropped by several stages counts once.
      EXPECT_EQ(pieces[element], kKinds) << "element " << element << " from chapter " << chapter;
    }
  }
}

TEST(Lint, StagesDropNoForgingMaterialThatNothingNeeds) {
  std::set<int64_t> needed{21211, 21311, 21411, 21511};  // scales are for enchanting
  // merge() moves the ids over from a temporary set; those already there are simply not taken
  // twice.
  needed.merge(named(kEquip, "material_adv", pairs));
  needed.merge(named("item_compose_conf", "item_id_#", one));
  for (const int64_t item : named(kStage, "item_id_#", one)) {
    // Whole division keeps 21000 to 21999, so 21211 is looked at and 22100 is not. Elite stages
    // count here too, as no filter is given.
    if (item / 1000 == 21) EXPECT_TRUE(needed.contains(item)) << item;
  }
}

TEST(Lint, WhatGrowthCostsCanBeObtained) {
  for (const auto& items : {named(kEquip, "material_*", pairs), named(kUnit, "stage_level_#", list),
                            named(kUnit, "default_equip_id", list),
                            named("equip_equip_jilian_rule", "consume_#", pairs),
                            named("item_compose_conf", "item_id_#", one)}) {
    // The loop would pass on an empty set, so a pattern that no longer fits its columns has to
    // fail here.
    EXPECT_FALSE(items.empty());
    for (const int64_t item : items) {
      EXPECT_GE(sheets().at("item_obtain_way")->rowOfId(item), 0) << item << " has no obtain way";
    }
  }
}

// Without these he fights, but can be neither given nor looked for, and is no player's head.
TEST(Lint, AHeroStandsInAllTablesThatHeNeeds) {
  constexpr int64_t kFirstHero = 9001;
  const TableData& units = *sheets().at(kUnit);
  int heroes = 0;
  for (int row = 0; row < units.rows(); ++row) {
    const int64_t unit = *cellId(units.cell(row, KPJC_Id));
    const int64_t souls = cellId(units.cell(row, KPJC_LingHunShiDaoJuId)).value_or(0);
    // A hero has an id from 9001 on and names a soul item. An empty cell there reads as 0, so such
    // a unit is passed over, and so are enemies that leave no souls.
    if (unit < kFirstHero || souls <= 0) continue;
    ++heroes;
    // The first two sheets are asked for the hero himself, the third for his soul item, since that
    // is what a player looks for.
    for (const auto& [sheet, id] :
         {std::pair{kItem, unit}, {"head_main_conf", unit}, {"item_obtain_way", souls}}) {
      EXPECT_GE(sheets().at(sheet)->rowOfId(id), 0)
          << at(kUnit, row) << "a hero, whose " << id << " " << sheet << " lacks";
    }
  }
  // Fails if the conditions above let no unit through, in which case nothing would have been
  // checked.
  EXPECT_GT(heroes, 0);
}

// --- a player sees where he is ------------------------------------------------------------------

TEST(Lint, EachChapterHasItsLandAndEachStageAnotherPlaceThanTheLast) {
  const std::string lands = readFile(kSource / "res/drawings/lands.xml");
  const TableData& stages = *sheets().at(kStage);
  std::string last;
  for (int row = 0; row < stages.rows(); ++row) {
    // "gqxz_bridge_004.png" is a bridge by the light of the fourth map.
    const std::string icon(stages.cell(row, CHAPTER_GuanQiaJieSuoIcon));
    EXPECT_EQ(icon, stages.cell(row, CHAPTER_level_card)) << at(kStage, row) << "on its page";
    // Prize entries show no place. They are left out before last is set, so the stages before and
    // after one are still compared with each other.
    if (icon.starts_with("gqxz_prize")) continue;
    const std::string chapter(stages.cell(row, CHAPTER_ChapterId)),
        kind(stages.cell(row, CHAPTER_Elite_Flag));
    // Rows of kind "2" need no land of their own. The quotes around the name keep chapter 1 from
    // being found in "qx_ditu_12".
    if (kind != "2") {
      EXPECT_NE(lands.find("\"qx_ditu_" + chapter + '"'), lands.npos) << at(kStage, row) << chapter;
    }
    // Cutting at the last underscore takes the light away: "gqxz_bridge_004.png" and
    // "gqxz_bridge_005.png" are the same place. Kind and chapter stand in front, so a bridge may
    // follow a bridge when a new chapter begins.
    const std::string place = kind + " " + chapter + icon.substr(0, icon.rfind('_'));
    EXPECT_NE(place, last) << at(kStage, row);
    last = place;
  }
}

TEST(Lint, EveryEnemyOfTheChaptersStandsInAStage) {
  constexpr int64_t kFirst = 1'100'000, kEnd = 1'110'000;
  const std::set<int64_t> met = named(kStage, "scene_#_mon_id_#", one);
  // The pattern has no signs in it and so fits only the column called "id". Units from 1100000 up
  // to but not including 1110000 have to be met in a scene; the others are let through.
  for (const int64_t unit : named(kUnit, "id", one)) {
    const bool ofAChapter = unit >= kFirst && unit < kEnd;
    EXPECT_TRUE(!ofAChapter || met.contains(unit)) << "nobody meets " << unit;
  }
}

}  // namespace
}  // namespace plorx
