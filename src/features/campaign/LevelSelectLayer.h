#pragma once

#include <functional>

#include "features/campaign/ChapterLand.h"
#include "widgets/Screen.h"

class MsgChapterAward;

namespace plorx {

// The map of a chapter, story or elite, with its star boxes and the tabs to the other pages.
class LevelSelectLayer : public Screen {
 public:
  // Replaces the map by the page of a TYPE_LEVEL_*; false when there is none.
  using ShowPage = std::function<bool(int type)>;

  // `back` is the scene's way out.
  LevelSelectLayer(int kind, const View& back, ShowPage showPage);

 private:
  enum Tab { kStory = 1, kElite, kMoney, kChest, kGuild };

  void showStage(CampaignStage stage);
  void refresh();
  void turn(int by);
  void tapStage(CampaignStage stage);

  // From 1; null when the chapter has no such box.
  const MsgChapterAward* box(int number) const;
  void showBoxes();
  void showWaitingBoxes();
  void tapBox(int number);

  bool chooseTab(int tab);
  void askGuild();

  // --- the tutorial ---
  bool lead(int guide);
  void leadToHighest(int kind);
  void leadToSweep();
  void leadToStage(CampaignStage stage);
  void leadToBox();

  ShowPage m_showPage;
  ChapterLand m_land;
  int m_kind = plot_normal, m_chapter = 0;
};

}  // namespace plorx
