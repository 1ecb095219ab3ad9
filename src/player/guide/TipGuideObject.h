#pragma once

#include <string>

#include "player/guide/GuideObject.h"
#include "tables/columns/System.h"
#include "tables/Row.h"

namespace plorx {

// One tip guide: it shows a function that the team level has opened, and gives an award for trying
// it. Its id is the function's module.
class TipGuideObject {
 public:
  enum State { tipGuide_Frozen = 10, tipGuide_Open, tipGuide_Finish, tipGuide_GetAward };
  using Items = std::vector<ItemCount>;

  explicit TipGuideObject(Row row);

  int getGuideId() const { return m_row.whole(Prompt_id); }
  int getLeadLevel() const { return m_row.whole(Prompt_lead_level_id); }
  int getActiveLevel() const { return m_activeLevel; }
  const std::string& getTipName() const { return m_tipName; }
  bool isOpenOrFrozen() const { return state == tipGuide_Frozen || state == tipGuide_Open; }
  // Some guides ask for nothing once their function is open, and some not even for a claim.
  bool finishesAtOnce() const { return m_row.whole(Prompt_finish_tag) == 1; }
  bool claimsAtOnce() const { return m_row.whole(Prompt_get_prize_tag) == 1; }
  // The frame in the main screen's corner demands a tap.
  bool isShowRightUpGuide() const {
    return m_row.whole(Prompt_force_click) > 0 && state != tipGuide_Frozen;
  }

  State state = tipGuide_Frozen;
  bool forced = false;  // the player has chosen to follow it
  FirstTimeTags firstTimeTag;
  // What its award popup shows.
  Items next_item_list, next_aux_item_list;

 private:
  Row m_row;
  int m_activeLevel;
  std::string m_tipName;
};

}  // namespace plorx
