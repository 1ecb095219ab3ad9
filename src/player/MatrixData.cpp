#include "player/MatrixData.h"

#include "msgmatrix.pb.h"
#include "net/Messages.h"
#include "player/TeamSettings.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

MatrixData::MatrixData() : m_msg(std::make_unique<MsgAnsMatrix>()) {}
MatrixData::~MatrixData() = default;

MatrixData& MatrixData::getInstance() { return ScriptMgr::current().get<MatrixData>(); }

void MatrixData::setAnsMsg(const MsgAnsMatrix& answer) {
  takePresent(*m_msg, answer, {MsgAnsMatrix::kGidFieldNumber, MsgAnsMatrix::kOptFieldNumber});
  takePresent(*m_msg->mutable_matrix_info(), answer.matrix_info(),
              {MsgMatrixInfo::kCharmIdFieldNumber, MsgMatrixInfo::kTrumpIdFieldNumber,
               MsgMatrixInfo::kMatrixListFieldNumber});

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
  if (teams.goddess_team().empty()) return;
  settings.remainCamps.clear();
  for (const MsgCommTeamInfo& camp : teams.goddess_team()) {
    settings.remainCamps.emplace_back(camp.team_card().begin(), camp.team_card().end());
  }
}

}  // namespace plorx
