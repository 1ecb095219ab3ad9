#pragma once

#include <functional>
#include <vector>

#include "features/campaign/CampaignStage.h"
#include "ui/View.h"

namespace plorx {

// The landscape of one chapter, which scrolls sideways: its stages and the path between them.
class ChapterLand {
 public:
  // `ui` is the map's layout.
  ChapterLand(const View& ui, std::function<void(CampaignStage)> tapped);

  // Before the chapter is shown.
  static void paintGround(int chapter);

  void build(int kind, int chapter);
  // Locks, stars and the marker anew; every node stays.
  void refresh() const;
  void scrollTo(int stageId) const;
  // What the player taps; empty for a stage of another chapter.
  View buttonOf(int stageId) const;

 private:
  struct Stop {
    CampaignStage stage;
    View ui;
    std::vector<View> steps;  // the path that leads here
  };

  void addGround(int kind, int chapter, float width) const;
  std::vector<View> addPath(Vec2 from, Vec2 to) const;
  View addStage(CampaignStage stage, Vec2 at) const;
  const Stop* find(int stageId) const;

  View m_ui;
  std::function<void(CampaignStage)> m_tapped;
  std::vector<Stop> m_stops;
};

}  // namespace plorx
