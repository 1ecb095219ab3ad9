/*
 * Finds a name for a picture from its file name alone. The start of the file name selects a
 * special lookup, and names that fit none of these are searched for in the picture columns of the
 * tables listed in kSources. captionStandIns hands this search to Art as a callback, so it runs
 * whenever Art asks for a caption.
 */
#include "tables/PictureNames.h"

#include "engine/art/Art.h"
#include "engine/base/Utf8.h"
#include "runtime/Texts.h"
#include "tables/columns/Items.h"
#include "tables/columns/Stages.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/SkillSigns.h"

namespace plorx {
namespace {

// One place to search: files with this start are looked up in the picture column, and the name
// column of the same row is the answer.
struct Source {
  const char* start;  // of the picture's name
  const QKCSVFile& (GameTables::*table)();
  int picture, name;
};

// Tried from top to bottom, and the first row found wins. A "kpjm_" file also starts with "kp", so
// after a miss it is tried there too, and the empty start lets every file reach the item table.
constexpr Source kSources[] = {
    {"kpjm_", &GameTables::getKapaiJiChuCSVFile, KPJC_DuiHuaZiYuan, KPJC_MingZi},
    {"kp", &GameTables::getKapaiJiChuCSVFile, KPJC_TouXiang, KPJC_MingZi},
    {"kp", &GameTables::getKapaiJiChuCSVFile, KPJC_WholeBody, KPJC_MingZi},
    {"", &GameTables::getDaoJuCSVFile, DAOJU_TuBiaoMingZi, DAOJU_MingZi},
    {"", &GameTables::getDaoJuCSVFile, DAOJU_WuDiTuBiaoMingZi, DAOJU_MingZi},
};

// "fb40001.png", "fb_40001_g.png"
std::string treasureOn(GameTables& tables, const std::string& file) {
  const size_t start = file.find_first_of("0123456789");
  // Reading stops at the first character that is no digit, so both forms above give 40001 and, if
  // the table has that row, "fb40001".
  const int id = start == file.npos ? 0 : std::atoi(file.c_str() + start);
  return tables.getFaBaoBiaoCSVFile().getRowDataByKey(id) ? "fb" + std::to_string(id) : "";
}

// "ofuda_cs_shang.png": its kind and quality, "cs3".
std::string runeOn(GameTables& tables, const std::string& file) {
  const QKCSVFile& items = tables.getDaoJuCSVFile();
  const auto item = items.getRowData(items.findColsData(DAOJU_TuBiaoMingZi, file));
  // The kind lies between the first and the last underscore: in "ofuda_cs_shang.png" it starts at
  // 6 and ends before 8, which leaves "cs".
  const size_t kind = file.find('_') + 1;
  return item ? file.substr(kind, file.rfind('_') - kind) + item->text(DAOJU_PinZhi) : "";
}

std::string nameOfChapter(const GameData& data, const std::string& file) {
  const StageMaps::StageMap* stages = data.getLevelConfigMap(plot_normal);
  // Without a stage map the loop runs over an empty one and the name stays empty.
  for (const auto& [id, stage] : stages ? *stages : StageMaps::StageMap()) {
    if (stage.cell(CHAPTER_ICON) == file || stage.cell(CHAPTER_NAME_PIC) == file) {
      return stage.text(CHAPTER_ZhangJieMing);
    }
  }
  return {};
}

// "img_ch_chenghao_<index>.png"
std::string nameOfTitle(GameTables& tables, const std::string& file) {
  constexpr int kName = 1;
  const int index = std::atoi(file.c_str() + file.rfind('_') + 1);
  return tables.getTitleconfCSVFile().getRowDataByKey(index).text(kName);
}

// "qxzl_<content><side>.png"
std::string wordsOfCaption(const std::string& file) {
  // For "qxzl_ablan.png" the content runs from 5 up to 7, so the text asked for is
  // "txt_caption_ab". The side is searched from the end, as the content might hold the same
  // letters.
  const size_t start = file.find('_') + 1,
               end = file.rfind(file.ends_with("lan.png") ? "lan" : "hong");
  return findText("txt_caption_" + file.substr(start, end - start)).value_or("");
}

// "dh_破.png" shows the letter in its name; one that is spelt in Latin has a label in the theme.
std::string letterOf(const std::string& file) {
  const std::string letter = file.substr(3, file.rfind('.') - 3);
  // Counts characters, not bytes: "破" takes three bytes in UTF-8 but is one letter.
  return decodeUtf8(letter).size() == 1 ? letter : "";
}

}  // namespace

std::string nameOfPicture(GameData& data, const std::string& picture) {
  // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole string is the file
  // name.
  const std::string file = picture.substr(picture.rfind('/') + 1);
  // Each of these starts settles the answer: if its lookup finds nothing, the general search below
  // is not tried.
  if (file.starts_with("skill")) return signOfSkill(data, file);
  if (file.starts_with("fb")) return treasureOn(data, file);
  if (file.starts_with("ofuda_")) return runeOn(data, file);
  if (file.starts_with("img_zhangjie")) return nameOfChapter(data, file);
  if (file.starts_with("img_ch_chenghao_")) return nameOfTitle(data, file);
  if (file.starts_with("qxzl_")) return wordsOfCaption(file);
  if (file.starts_with("dh_")) return letterOf(file);
  for (const Source& source : kSources) {
    if (!file.starts_with(source.start)) continue;
    const QKCSVFile& table = (data.*source.table)();
    const int row = table.findColsData(source.picture, file);
    if (row >= 0) return std::string(table.getData(row, source.name).value_or(""));
  }
  return {};
}

void captionStandIns() {
  // The instance is fetched at each call, not kept from the time of registration.
  Art::get().setCaptions(
      [](const std::string& picture) { return nameOfPicture(GameData::getInstance(), picture); });
}

}  // namespace plorx
