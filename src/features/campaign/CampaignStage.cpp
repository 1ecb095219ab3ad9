/*
 * Gives a stage, which is just a kind and an id, its behaviour. A stage holds no state of its own:
 * records, table rows and the current stage are looked up in the shared managers on each call, so
 * copies stay cheap and do not go stale. The same file sends the stage requests and reads the
 * prize stages out of the last instance answer.
 */
#include "features/campaign/CampaignStage.h"

#include <algorithm>
#include <ranges>

#include "engine/base/Guard.h"
#include "msginstance.pb.h"
#include "net/MsgType.h"
#include "player/LevelDataManager.h"
#include "player/RoleRequest.h"
#include "runtime/Fill.h"
#include "runtime/ScriptMgr.h"
#include "tables/ForceType.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

// Kept by the current ScriptMgr; makeCurrent writes it and lastOnMap reads it.
struct LastOnMap {
  CampaignStage stage;
};

MsgReqInstance stageRequest(InstanceData::Opt opt, int sectionId) {
  auto message = roleRequest<MsgReqInstance>(opt);
  message.set_section_id(sectionId);
  return message;
}

void send(const MsgReqInstance& message, const Reply& reply) {
  request(msgType_Instance, message, reply);
}

}  // namespace

StageOpts StageOpts::of(int kind) {
  using enum InstanceData::Opt;
  return kind == plot_elite ? StageOpts{START_ELITE, SWEEP_ELITE, BUY_ELITE, STAR_BOX_ELITE}
                            : StageOpts{START, SWEEP, BUY, STAR_BOX};
}

void requestStage(InstanceData::Opt opt, int stageId, const Reply& reply) {
  send(stageRequest(opt, stageId), reply);
}

void requestStarBox(int kind, int chapter, int box, const Reply& reply) {
  // For a star box the section id carries the chapter, not a stage.
  MsgReqInstance message = stageRequest(StageOpts::of(kind).box, chapter);
  message.set_obj_index(box);
  send(message, reply);
}

CampaignStage CampaignStage::toShow(int kind) {
  const CampaignStage current{kind, GameData::getInstance().curlevelId};
  // Kinds share their ids, so `curlevelId` may stem from another map. If 307 is current in the
  // story but locked in elite, the elite map opens on its highest stage instead.
  return current.isOpen() ? current : highest(kind);
}

CampaignStage CampaignStage::highest(int kind) {
  return {kind, LevelDataManager::getInstance().getMaxOpenedLevel(kind)};
}

std::optional<CampaignStage> CampaignStage::toSweep() {
  const auto& chapters = GameData::getInstance().getChapterConfigMap(plot_normal);
  // Chapters and their stages are both walked from the top, so the first match is the highest.
  // isOpen is asked first because hasAllStars throws without a record.
  for (const std::set<int>& stages : chapters | std::views::values | std::views::reverse) {
    for (const int id : stages | std::views::reverse) {
      const CampaignStage stage{plot_normal, id};
      if (stage.isOpen() && stage.hasAllStars()) return stage;
    }
  }
  return {};
}

LevelData& CampaignStage::record() const {
  LevelData* level = LevelDataManager::getInstance().getLevelDataByID(id, kind);
  if (!level) throw ScriptError(fill("no stage %d of kind %d", id, kind));
  return *level;
}

Row CampaignStage::row() const {
  // Unlike record, this answers an unknown stage with an empty row, which callers can test.
  return GameData::getInstance().getLevelConfigByID(id, kind).value_or(Row());
}

bool CampaignStage::isOpen() const {
  const LevelData* level = LevelDataManager::getInstance().getLevelDataByID(id, kind);
  // A stage without a record counts as closed, so this check may safely precede record.
  return level && level->status != LevelData::STATUS_LOCKED;
}

std::vector<int> CampaignStage::enemies() const {
  const std::vector<int>& all = record().enemyIDs;
  std::vector<int> shown;
  // Walking from the back puts the last unit first and keeps its first sighting: 5, 7, 5, 9
  // becomes 9, 5, 7.
  for (auto unit = all.rbegin(); unit != all.rend(); ++unit) {
    if (std::ranges::find(shown, *unit) == shown.end()) shown.push_back(*unit);
  }
  return shown;
}

CampaignStage::Lack CampaignStage::lack() const {
  const LevelData& level = record();
  // Stamina is tested first, so a player short of both is told of stamina.
  if (GameRole::getRole().tili < level.power) return Lack::Stamina;
  // A limit of 0 means that attempts are not counted.
  return level.timesLimit > 0 && level.lessTimes <= 0 ? Lack::Attempts : Lack::Nothing;
}

bool CampaignStage::playsGuide(int guide) const {
  switch (guide) {
    case ForceType_fightJiangZiYa:
    case ForceType_readyDengchanyu:
    case ForceType_autoFight:
    case ForceType_selectRune:
    case ForceType_fuluClick:
    case ForceType_fightSpeed:
    case ForceType_afterJiangziya:
    case ForceType_trumpWear:
      return !isPrize();
    case ForceType_plotRuiShou:
      return kind == plot_money;
    case ForceType_elite:
      return kind == plot_elite;
    default:
      return false;
  }
}

void CampaignStage::makeCurrent() const {
  LevelDataManager::getInstance().setPlotType(kind);
  GameData::getInstance().curlevelId = id;
  // Prize stages are not remembered, so a trip to one keeps the player's place on the story or
  // elite map.
  if (!isPrize()) ScriptMgr::current().get<LastOnMap>().stage = *this;
}

CampaignStage CampaignStage::lastOnMap() { return ScriptMgr::current().get<LastOnMap>().stage; }

std::vector<PrizeOffer> prizeOffers(int kind) {
  const MsgSectionData& all = InstanceData::getInstance().getInstanceMsg().section_data();
  std::vector<PrizeOffer> offers;
  for (const MsgSectionUnit& unit : kind == plot_money ? all.money_section() : all.box_section()) {
    const CampaignStage stage{kind, unit.id()};
    // Repeated units raise the count of one offer: 101, 102, 101 ends as 102 once, then 101 twice.
    // Units whose stage has no table row are left out.
    const auto known = std::ranges::find(offers, stage, &PrizeOffer::stage);
    if (known != offers.end()) {
      ++known->count;
    } else if (stage.row()) {
      offers.push_back({stage, 1});
    }
  }
  std::ranges::sort(offers, std::greater(), [](const PrizeOffer& offer) { return offer.stage.id; });
  return offers;
}

std::optional<CampaignStage> foundPrize() {
  const int id = InstanceData::getInstance().getInstanceMsg().section_info().id();
  // The id alone does not tell the kind, so money offers are searched before chest offers. An id
  // that is on neither list gives nothing.
  for (const int kind : {plot_money, plot_box}) {
    for (const PrizeOffer& offer : prizeOffers(kind)) {
      if (offer.stage.id == id) return offer.stage;
    }
  }
  return std::nullopt;
}

}  // namespace plorx
