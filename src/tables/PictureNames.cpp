#include "tables/PictureNames.h"

#include "tables/columns/Items.h"
#include "tables/columns/Skills.h"
#include "tables/columns/Stages.h"
#include "tables/columns/Treasures.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

struct Source {
  const char* start;  // of the picture's name
  const QKCSVFile& (GameTables::*table)();
  int picture, name;
};

constexpr Source kSources[] = {
    {"kpjm_", &GameTables::getKapaiJiChuCSVFile, KPJC_DuiHuaZiYuan, KPJC_MingZi},
    {"kp", &GameTables::getKapaiJiChuCSVFile, KPJC_TouXiang, KPJC_MingZi},
    {"kp", &GameTables::getKapaiJiChuCSVFile, KPJC_WholeBody, KPJC_MingZi},
    {"fb", &GameTables::getFaBaoBiaoCSVFile, MKB_TuBiaoZiYuan, MKB_MingZi},
    {"", &GameTables::getDaoJuCSVFile, DAOJU_TuBiaoMingZi, DAOJU_MingZi},
    {"", &GameTables::getDaoJuCSVFile, DAOJU_WuDiTuBiaoMingZi, DAOJU_MingZi},
};

std::string nameOfSkill(GameTables& tables, const std::string& file) {
  const QKCSVFile& skills = tables.getJiNengCSVFile();
  const auto skill = skills.getRowData(skills.findColsData(JNCSV_TuBiaoId, file));
  if (!skill) return {};
  return tables.getJiNengMiaoShuCSVFile().getRowDataByKey(skill->whole(0)).text(JNMS_MingZi);
}

std::string nameOfChapter(const GameData& data, const std::string& file) {
  const StageMaps::StageMap* stages = data.getLevelConfigMap(plot_normal);
  for (const auto& [id, stage] : stages ? *stages : StageMaps::StageMap()) {
    if (stage.cell(CHAPTER_ICON) == file || stage.cell(CHAPTER_NAME_PIC) == file) {
      return stage.text(CHAPTER_ZhangJieMing);
    }
  }
  return {};
}

}  // namespace

std::string nameOfPicture(GameData& data, const std::string& picture) {
  const std::string file = picture.substr(picture.rfind('/') + 1);
  if (file.starts_with("skill")) return nameOfSkill(data, file);
  if (file.starts_with("img_zhangjie")) return nameOfChapter(data, file);
  for (const Source& source : kSources) {
    if (!file.starts_with(source.start)) continue;
    const QKCSVFile& table = (data.*source.table)();
    const int row = table.findColsData(source.picture, file);
    if (row >= 0) return std::string(table.getData(row, source.name).value_or(""));
  }
  return {};
}

}  // namespace plorx
