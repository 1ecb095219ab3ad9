/*
 * Joins the dungeon's tables with the last answers into plain records for the screens. Names and
 * pictures come from the tables, status and progress of chapters and stages from FairyauCopyData,
 * stock and queues of the spoils from FairyauAuctionData. The records are copies that do not
 * follow later answers, so a screen has to fetch them again after each one.
 */
#include "features/fairyau/copy/CopyRecords.h"

#include "features/campaign/Campaign.h"
#include "features/fairyau/FairyauAuctionData.h"
#include "features/fairyau/FairyauCopyData.h"
#include "msgfairyau.pb.h"
#include "player/LevelDataManager.h"
#include "tables/columns/Fairyau.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"
#include "tables/Rows.h"

namespace plorx {
namespace {

// The division drops the remainder: a progress of 456 shows as 45, and 100 is reached only at
// 1000.
constexpr int kTenths = 10;  // of a percent, in the server's progress

}  // namespace

std::vector<CopyChapter> copyChapters() {
  const QKCSVFile& table = GameData::getInstance().getFairyauChapterCSVFile();
  std::vector<CopyChapter> chapters;
  for (int id = 1; id <= table.getRows(); ++id) {
    // The row is taken by position, so the table must list the chapters in the order of their ids,
    // without gaps.
    const Row row = *table.getRowData(id - 1);
    // Null means that the chapter is not open; it is still listed, with status and percent 0 and
    // the table's price for a reset.
    const MsgCopyData* told = FairyauCopyData::getInstance().openChapter(id);
    chapters.push_back({.id = id,
                        .name = row.text(FCHAPTER_NAME),
                        .icon = row.text(FCHAPTER_IMAGE),
                        .open = told != nullptr,
                        .status = told ? told->status() : 0,
                        .percent = told ? told->progress() / kTenths : 0,
                        .openLvl = row.whole(FCHAPTER_UNLOCKING),
                        .resetCost = told && told->has_reset_consume()
                                         ? told->reset_consume()
                                         : row.whole(FCHAPTER_RESET_CONSUME)});
  }
  return chapters;
}

std::vector<CopyStage> copyStages(int chapter) {
  const auto& chapters = GameData::getInstance().getChapterConfigMap(plot_fairyau);
  const auto ids = chapters.find(chapter);
  // A chapter without configured stages gives an empty list.
  if (ids == chapters.end()) return {};
  std::vector<CopyStage> stages;
  for (const int id : ids->second) {
    const LevelData* level = LevelDataManager::getInstance().getLevelDataByID(id, plot_fairyau);
    if (!level) continue;
    // A stage's id is its chapter times 100 plus its index: 203 is the third stage of chapter 2.
    const int index = id % 100;
    const MsgPartUnit* told = FairyauCopyData::getInstance().stage(chapter, index);
    stages.push_back({.id = id,
                      .chapterId = chapter,
                      .index = index,
                      .name = level->levelName,
                      .disc = level->levelDesc,
                      .picture = stagePicture(level->levelOpenedIcon),
                      .status = told ? told->status() : 0,
                      .percent = told ? told->part() / kTenths : 0});
  }
  return stages;
}

std::vector<int> spoilsOf(int chapter) {
  const Row row = GameData::getInstance().getFairyauChapterCSVFile().getRowDataByKey(chapter);
  std::vector<int> items;
  // The loop relies on the item columns lying side by side. A column that holds 0 is an empty
  // place and is skipped.
  for (int column = FCHAPTER_ITEM1; column <= FCHAPTER_ITEM15; ++column) {
    if (row.whole(column) > 0) items.push_back(row.whole(column));
  }
  return items;
}

std::vector<SpoilsRow> spoilsRows(int chapter) {
  const FairyauAuctionData& spoils = FairyauAuctionData::getInstance();
  std::vector<SpoilsRow> rows;
  for (const int id : spoilsOf(chapter)) {
    const Row item = itemRow(id);
    if (!item) continue;
    const MsgDetailData* queue = spoils.applications(id);
    const int rank = spoils.ownPlace(id);
    // The item that the player queues for goes to the front, the others to the end in the table's
    // order: 11, 12, 13 with a place in the queue of 12 become 12, 11, 13.
    rows.insert(rank > 0 ? rows.begin() : rows.end(),
                {id, item.text(DAOJU_MingZi), spoils.stock(id),
                 queue ? queue->member_list_size() : 0, rank});
  }
  return rows;
}

}  // namespace plorx
