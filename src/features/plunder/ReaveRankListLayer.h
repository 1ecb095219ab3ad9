#pragma once

#include "widgets/Screen.h"

namespace plorx {

class ReaveRankTableItem;
template <class Item>
class RankTableView;

// The contest's ranking, with the player's own row below it.
class ReaveRankListLayer : public Screen {
 public:
  ReaveRankListLayer();
  ~ReaveRankListLayer() override;

 private:
  void showRanks();

  Ref<RankTableView<ReaveRankTableItem>> m_table;
};

}  // namespace plorx
