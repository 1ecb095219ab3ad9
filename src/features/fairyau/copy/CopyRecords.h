#pragma once

#include <string>
#include <vector>

// What the dungeon's screens show: the tables joined with the last answers.
namespace plorx {

struct CopyChapter {
  int id = 0;
  std::string name, icon;
  bool open = false;
  int status = 0;  // FairyauCopyData::Status
  int percent = 0;
  int openLvl = 0;  // of the guild
  int resetCost = 0;
};
std::vector<CopyChapter> copyChapters();

struct CopyStage {
  int id = 0, chapterId = 0;
  int index = 0;  // in its chapter, from 1
  std::string name, disc, picture;
  int status = 0, percent = 0;
};
std::vector<CopyStage> copyStages(int chapter);

// The items that a chapter can yield.
std::vector<int> spoilsOf(int chapter);

struct SpoilsRow {
  int itemId = 0;
  std::string name;
  int itemCount = 0;  // in stock
  int applyNum = 0;
  int rank = 0;  // the player's place in the queue; 0 for none
};
// What he queues for comes first.
std::vector<SpoilsRow> spoilsRows(int chapter);

}  // namespace plorx
