#pragma once

#include <array>

#include "ui/TableView.h"
#include "widgets/Rewards.h"
#include "widgets/Screen.h"

class MsgDefendRank;

namespace plorx {

// The endless defence's rankings by kills and by income, as they were when it opened.
class EndlessDefenseRankLayer : public Screen {
 public:
  explicit EndlessDefenseRankLayer(const MsgDefendRank& rankings);

 private:
  struct Defender {
    int place, head, level, vip, gate;
    std::string name;
    int kind, score;
    Awards rewards;
  };
  struct Line : TableItem<Defender> {
    using TableItem::TableItem;
    void setData(const Defender& defender) override;
  };

  void show(int kind);

  std::array<std::vector<Defender>, 2> m_rankings;  // by kind, from 1
  Ref<TableView<Line>> m_list;
};

}  // namespace plorx
