#pragma once

#include <vector>

#include "features/fairyau/copy/CopyRecords.h"
#include "widgets/Screen.h"

namespace plorx {

// A popup with a tab for each chapter and beside them a list, in place of "ScrollView_Content".
// The first tab is chosen; the screen shows that chapter itself once it is built.
class ChapterTabs : public Screen {
 protected:
  ChapterTabs(const std::string& title, const std::vector<CopyChapter>& chapters);

  // The tab of an open chapter has been tapped. False keeps the old one.
  virtual bool choose(const CopyChapter& chapter) = 0;
};

}  // namespace plorx
