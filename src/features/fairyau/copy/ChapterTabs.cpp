/*
 * Builds the popup with the chapter tabs: the layout's buttons are named after the chapters in
 * order, and those left over are hidden. A tap on an open chapter goes to the subclass's choose(),
 * whose result decides whether the tab changes.
 */
#include "features/fairyau/copy/ChapterTabs.h"
#include "features/fairyau/FairyauNetData.h"
#include "ui/Tell.h"

namespace plorx {

ChapterTabs::ChapterTabs(const std::string& title, const std::vector<CopyChapter>& chapters)
    : Screen("1fairyauCopy/zhanlipin") {
  ui["Text_Heading"].setText(title);
  bindClose("Button_Close", "BTNCLOSE");
  on(kLeftGuildEvent, [this] { close(); });
  std::vector<std::string> tabs;
  for (const View& tab : ui.all("Button_")) {
    // The number of tabs so far is also the index of the next chapter; with 3 chapters, the fourth
    // button and those after it are hidden.
    tab.setVisible(tabs.size() < chapters.size());
    if (!tab->visible()) continue;
    tab["Text_Title"].setText(chapters[tabs.size()].name);
    tabs.push_back(tab->name());
  }
  // The handler holds its own copy of the chapters, since it outlives the constructor's argument.
  // Tabs count from 1, the vector from 0.
  ui.bindTabs(tabs, 1, "左侧tableBtn页面", [this, chapters](int tab) {
    const CopyChapter& chapter = chapters[static_cast<size_t>(tab - 1)];
    if (!chapter.open) tell("txt_capture_zwkf");
    return chapter.open && choose(chapter);
  });
}

}  // namespace plorx
