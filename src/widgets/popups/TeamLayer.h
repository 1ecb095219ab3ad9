#pragma once

#include <vector>

#include "tables/ModuleTable.h"
#include "ui/dialogs/Dialog.h"

namespace plorx {

// Celebrates the team level, if it is another than the one that the player has last seen; true
// then. `then` runs when the popup closes, or at once without one.
bool showLevelUp(Callback<> then = {});
// While this screen is there, a new level waits: for the end of its series, or until its prizes
// have been seen. Null ends that.
void delayLevelUp(Node* screen);
// The level counts as seen without a popup, and what it opens is fetched. False if it was seen, or
// waits.
bool acceptLevel();

// Old and new level, stamina and its limit, and what the level opens.
class TeamLayer : public Dialog {
 public:
  TeamLayer(const std::vector<ModuleNews>& news, Callback<> then);

  // 1 when a module has been announced, 0 when the player has been there.
  static void saveTip(int module_id, int status);

 private:
  void showNews(const std::vector<ModuleNews>& news);
  void showRow(int row, const char* title, int before, int now);
  void addSparks();
};

}  // namespace plorx
