#pragma once

#include <string>

#include "tables/columns/System.h"
#include "tables/Row.h"

namespace plorx {

// One forced guide: a step that the player cannot pass by, with its row of guide_main_conf.
class GuideObject {
 public:
  enum State { guideState_Wait = 2, guideState_Active, guideState_Finish };

  explicit GuideObject(Row row) : m_row(std::move(row)) {}

  int getGuideId() const { return m_row.whole(ForceGuide_id); }
  // 0 plays no story.
  int getPlotId() const { return m_row.whole(ForceGuide_plot1_id); }
  // The stage that the chapter map opens; below 0 the highest open one, 0 none.
  int getLeadLevel() const { return m_row.whole(ForceGuide_level_id); }
  std::string getGuideContent() const { return m_row.text(ForceGuide_tip_words); }

  // Whether the player's team level is high enough for it.
  bool levelReached() const;
  // The card that the guide teaches to activate is active already.
  bool isDoneByItself() const;
  // What the player must hold before the guide can start.
  bool hasSouls() const;

  State state = guideState_Wait;

 private:
  Row m_row;
};

}  // namespace plorx
