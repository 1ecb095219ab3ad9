/*
 * Puts a campaign stage into the words and pictures that screens show.
 */
#include "features/campaign/StageLooks.h"

#include "runtime/Texts.h"
#include "ui/View.h"

namespace plorx {

std::string stageTitle(CampaignStage stage) {
  return fill("%d-%d %s", stage.chapter(), stage.id % kIdsOfChapter, stage.record().levelName);
}

std::string stagePicture(const std::string& file) { return "originalRes/levelIcon/" + file; }

std::string attemptsLeft(const LevelData& level) {
  // A limit of 0 or less stands for no limit.
  if (level.timesLimit <= 0) return txt("txt_stage_no_limit");
  return fill("%d/%d", level.lessTimes, level.timesLimit);
}

void showStars(const View& parent, int stars) {
  // For 2 stars, places 0 and 1 take the first picture and place 2 the second.
  for (int place = 0; const View& star : parent.all("star_")) {
    star.setPicture(place++ < stars ? "img_jb_xin_1.png" : "img_jb_xin_2.png");
  }
}

}  // namespace plorx
