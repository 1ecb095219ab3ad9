#pragma once

#include "features/fairyau/territory/Castle.h"
#include "features/fairyau/territory/CastlePopup.h"
#include "widgets/lists/RankTable.h"

namespace plorx {

// All castles with their owners, and beside them what one produces; an own one's can be claimed.
class FairyauTerritoryInfoLayer : public CastlePopup {
 public:
  FairyauTerritoryInfoLayer();
  ~FairyauTerritoryInfoLayer() override;

  // From the last castle answer, showing the first castle.
  void refill();

 private:
  struct CastleRow;

  void showDetail(const Castle& castle);
  void claim(int castle);

  Ref<RankTableView<CastleRow>> m_list;
};

}  // namespace plorx
