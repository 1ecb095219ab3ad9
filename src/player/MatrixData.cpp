/*
 * Loads and saves the campaign team and passes the teams that the server knows on to the team
 * settings. setAnsMsg keeps the answer, and takeCampaignTeam later picks the player's cards by it,
 * so it needs both that answer and the loaded cards. Saving goes the other way, from the temporary
 * team into a request.
 */
#include "player/MatrixData.h"

#include <algorithm>

#include "msgmatrix.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "player/TeamSettings.h"
#include "records/HeroData.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

MatrixData::MatrixData() : m_msg(std::make_unique<MsgAnsMatrix>()) {}
MatrixData::~MatrixData() = default;

MatrixData& MatrixData::getInstance() { return ScriptMgr::current().get<MatrixData>(); }

void MatrixData::load(const Reply& reply) {
  request(msgType_Matrix, roleRequest<MsgReqMatrix>(CAMPAIGN), reply);
}

void MatrixData::takeCampaignTeam() const {
  const MsgMatrixInfo& saved = m_msg->matrix_info();
  CardList cards = CardDataManager::sharedManager().getMyTeamArray();
  std::erase_if(cards, [&](const Ref<HeroData>& card) {
    return std::ranges::none_of(saved.matrix_list(), [&](const MsgMatrixUnit& unit) {
      // The card id alone is not enough, as a saved unit may be a friend's card; only units with
      // the player's own gid match.
      return unit.card_id() == card->getObjectId() && unit.gid() == GameRole::getRole().gid;
    });
  });
  // If no card matches, the campaign team set before stays, trump and rune included.
  if (cards.empty()) return;
  levelReadyDataManager::getInstance().at(LEVEL_NORMAL, FIGHT_ATTACK) = {
      std::move(cards), saved.trump_id(), saved.charm_id()};
}

void MatrixData::saveCampaign(bool withRune, const Reply& reply) {
  // What is saved is the team under LEVEL_TEMP, not the one under LEVEL_NORMAL that
  // takeCampaignTeam fills.
  const TeamSetting& team = levelReadyDataManager::getInstance().at(LEVEL_TEMP, FIGHT_ATTACK);
  auto message = roleRequest<MsgReqMatrix>(SAVE_CAMPAIGN);
  for (const Ref<HeroData>& card : team.cards) {
    MsgMatrixUnit& unit = *message.add_matrix_list();
    unit.set_card_id(card->getObjectId());
    // A friend's card goes out with its owner's gid, the player's own with the gid of the request.
    // takeCampaignTeam tells them apart by this.
    unit.set_gid(card->isFriendKp ? static_cast<int32_t>(card->gid) : message.gid());
  }
  message.set_trump_id(team.trump);
  // Without the rune the field stays unset, which differs from sending 0.
  if (withRune) message.set_charm_id(team.rune);
  request(msgType_Matrix, message, reply);
}

void MatrixData::setAnsMsg(const MsgAnsMatrix& answer) {
  // The team lists are not kept in the held message, since they are handed to the settings below.
  takeAllBut(*m_msg, answer,
             {MsgAnsMatrix::kTeamInfoFieldNumber,
              MergeRule::inside(MsgAnsMatrix::kMatrixInfoFieldNumber)});

  const MsgCommTeamList& teams = answer.team_info();
  levelReadyDataManager& settings = levelReadyDataManager::getInstance();
  const auto take = [&](int kind, int side, const google::protobuf::RepeatedField<int32_t>& cards) {
    settings.setLevelTeamList(kind, side, {cards.data(), static_cast<size_t>(cards.size())});
  };
  take(LEVEL_NORMAL, FIGHT_ATTACK, teams.instance_attack());
  take(LEVEL_ARENA, FIGHT_ATTACK, teams.arena_attack());
  take(LEVEL_ARENA, FIGHT_DEFENSE, teams.arena_defend());
  take(LEVEL_DEFENSE, FIGHT_ATTACK, teams.activity_attack());
  take(LEVEL_MOUNTAIN, FIGHT_ATTACK, teams.mountain_attack());
  take(LEVEL_REAVE, FIGHT_ATTACK, teams.reave_attack());
  take(LEVEL_EXPLORE_PVE, FIGHT_ATTACK, teams.explore_attack());
  // An answer without these camps leaves the earlier ones alone; otherwise the new list replaces
  // all of them.
  if (teams.goddess_team().empty()) return;
  settings.remainCamps.clear();
  for (const MsgCommTeamInfo& camp : teams.goddess_team()) {
    settings.remainCamps.emplace_back(camp.team_card().begin(), camp.team_card().end());
  }
}

}  // namespace plorx
