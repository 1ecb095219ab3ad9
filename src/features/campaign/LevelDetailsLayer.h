#pragma once

#include "features/campaign/CampaignStage.h"
#include "widgets/Screen.h"

namespace plorx {

// What a story or elite stage holds, and the ways into it: fight and sweep.
class LevelDetailsLayer : public Screen {
 public:
  explicit LevelDetailsLayer(CampaignStage stage);

 private:
  void showProgress();
  void fight();
  void sweep();

  CampaignStage m_stage;
};

}  // namespace plorx
