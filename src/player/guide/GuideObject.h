#pragma once

#include <map>
#include <string>

#include "tables/columns/System.h"
#include "tables/Row.h"

namespace plorx {

// Marks by which a screen shows a hint only once in a guide. One that was never set is 0.
using FirstTimeTags = std::map<int, int>;

// One forced guide: a step that the player cannot pass by, with its row of guide_main_conf.
class GuideObject {
 public:
  enum State { guideState_Wait = 2, guideState_Active, guideState_Finish };

  explicit GuideObject(Row row) : m_row(std::move(row)) {}

  int getGuideId() const { return m_row.whole(ForceGuide_id); }
  // 0 plays no story.
  int getPlotId(int index = 0) const {
    return index >= 0 && index < 3 ? m_row.whole(ForceGuide_plot1_id + index) : 0;
  }
  // The card or item that its prize is about; 0 for none.
  int getPrizeId() const { return m_row.whole(ForceGuide_item_id_1); }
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
  FirstTimeTags firstTimeTag;

 private:
  Row m_row;
};

}  // namespace plorx
