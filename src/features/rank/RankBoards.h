#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "net/Request.h"
#include "widgets/lists/PlayerInfoView.h"
#include "widgets/lists/RankTable.h"

namespace plorx {

// All that differs from one leaderboard to the next.
struct RankBoard {
  struct Own {
    int place;
    std::string name;
    int64_t value;
  };

  RankType type;
  const char *whoTitle, *valueTitle, *ownValueTitle;  // names of texts
  void (*ask)(const Reply& reply);
  // These read what the answers have left.
  std::vector<RankRow> (*rows)();
  Own (*own)();
  // The team to ask for before a row's details open.
  std::optional<CommonDefenseInfo> askedTeam;
  PlayerInfoView::Data (*details)(const RankRow& row);
};

// In the order of the tabs.
std::span<const RankBoard> rankBoards();

}  // namespace plorx
