#pragma once

#include "features/vip/VipData.h"
#include "widgets/Screen.h"

namespace plorx {

class PrivilegeLayer;

// The recharge screen. Its other face, the privileges, takes its place on demand.
class VipLayer : public Screen {
 public:
  explicit VipLayer(bool onPrivileges = false);

 private:
  void onExit() override;

  void showRecharge();
  void showVipPrivilege();
  void refresh();
  void setItemData(const View& slot, const VipData::Tier& tier);
  void updateFirstRechargeState();
  void askToBuy(const VipData::Tier& tier);

  Weak<PrivilegeLayer> m_privileges;
};

}  // namespace plorx
