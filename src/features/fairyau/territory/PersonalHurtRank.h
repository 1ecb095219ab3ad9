#pragma once

#include "features/fairyau/territory/CastlePopup.h"
#include "ui/TableView.h"

namespace plorx {

// The players by their damage on one castle, with the own row below them.
class PersonalHurtRank : public CastlePopup {
 public:
  explicit PersonalHurtRank(int castle);
  ~PersonalHurtRank() override;

 private:
  struct PlayerRow;

  void onClose() override;
  void show();

  Ref<TableView<PlayerRow>> m_list;
  Weak<Window> m_card;
};

}  // namespace plorx
