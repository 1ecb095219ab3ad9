#pragma once

#include <optional>
#include <vector>

#include "net/Request.h"
#include "player/InstanceData.h"
#include "records/LevelData.h"
#include "tables/StageMaps.h"

namespace plorx {

inline constexpr int kIdsOfChapter = 100;  // a stage's id is chapter x 100 + its number

// The stage family's opts differ by the map; prize stages take the story's.
struct StageOpts {
  InstanceData::Opt start, sweep, buy, box;

  static StageOpts of(int kind);
};

void requestStage(InstanceData::Opt opt, int stageId, const Reply& reply);
void requestStarBox(int kind, int chapter, int box, const Reply& reply);  // boxes count from 1

// Names one stage: the kinds share their ids.
struct CampaignStage {
  static constexpr int kStars = 3;
  enum class Lack { Nothing, Stamina, Attempts };

  int kind = plot_normal;
  int id = 0;

  // The stage that a map opens on: the current one if it is open there, else the highest open one.
  static CampaignStage toShow(int kind);
  static CampaignStage highest(int kind);
  // The highest of the story with all its stars.
  static std::optional<CampaignStage> toSweep();

  // Throws for a stage that the table lacks.
  LevelData& record() const;
  Row row() const;
  int chapter() const { return id / kIdsOfChapter; }
  bool isOpen() const;
  bool isPrize() const { return kind == plot_money || kind == plot_box; }
  bool hasAllStars() const { return record().score >= kStars; }
  // The boss, then the others from the last wave backwards, each once.
  std::vector<int> enemies() const;
  // What keeps the player from one more fight or sweep.
  Lack lack() const;
  // Whether that forced guide can be played on this stage.
  bool playsGuide(int guide) const;
  // Sets the plot type and `curlevelId`.
  void makeCurrent() const;
  // The last one of the story or the elite maps that was current; id 0 for none yet.
  static CampaignStage lastOnMap();

  friend bool operator==(const CampaignStage&, const CampaignStage&) = default;
};

struct PrizeOffer {
  CampaignStage stage;
  int count;
};
// Equal stages once, the highest and so the richest first.
std::vector<PrizeOffer> prizeOffers(int kind);
// The offer that the last stage answer names in its `section_info`.
std::optional<CampaignStage> foundPrize();

}  // namespace plorx
