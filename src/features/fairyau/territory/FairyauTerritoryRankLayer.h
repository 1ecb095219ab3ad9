#pragma once

#include "features/fairyau/territory/CastlePopup.h"
#include "ui/TableView.h"

namespace plorx {

// The guilds by their damage, and beside them to whom castles and tokens fall. It keeps asking.
class FairyauTerritoryRankLayer : public CastlePopup {
 public:
  FairyauTerritoryRankLayer();
  ~FairyauTerritoryRankLayer() override;

 private:
  struct GuildRow;

  void ask();
  void show();
  void showGuilds();
  void showSlots();

  Ref<TableView<GuildRow>> m_list;
};

}  // namespace plorx
