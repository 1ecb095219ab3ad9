#pragma once

#include <set>

#include "widgets/lists/RankTable.h"
#include "widgets/Screen.h"

namespace plorx {

class FairyauTableItem;

// For a player without a guild: those that he can search and join, and the way to found one.
class FairyauApplyLayer : public Screen {
 public:
  FairyauApplyLayer();
  ~FairyauApplyLayer() override;

 private:
  void showGuilds();
  void find();
  void askToJoin();
  void join(int guild, bool byApplication);

  Ref<RankTableView<FairyauTableItem>> m_list;
  int m_selected = -1;
  std::set<int> m_applied;  // guilds, until the list is built anew
};

class CreateFairyauLayer : public Screen {
 public:
  CreateFairyauLayer();

 private:
  void setFairyauHead(int emblem);
  void create();

  int m_emblem = 0;
};

}  // namespace plorx
