#pragma once

#include <vector>

#include "features/campaign/CampaignStage.h"
#include "tables/Row.h"
#include "widgets/Screen.h"

namespace plorx {

class GuideFollower;

// Sweeps a stage of three stars, run after run, and sums up what the runs of a series gave.
class LevelCleanLayer : public Screen {
 public:
  enum class From { Detail, Outside };

  LevelCleanLayer(CampaignStage stage, From from);

 private:
  struct Series {
    int wanted = 0, done = 0;
    // Counted here: the bag is told of a run only after its answer.
    int tokens = 0;
    bool pays = false;  // the player has agreed to the price of a run without a token
    std::vector<ItemCount> items;
    std::vector<PrizeOffer> prizes;
    int experience = 0, silver = 0;
  };

  void onClose() override;
  int seriesLength() const;
  void begin(int runs);
  void next();
  void askToPay();
  void run();
  void takeGains();
  // What follows waits until a new level has been seen.
  void stop(const Callback<>& then = {});
  void showState();
  void showGains();

  CampaignStage m_stage;
  GuideFollower* m_guide = nullptr;
  Series m_series;
  bool m_running = false;
};

}  // namespace plorx
