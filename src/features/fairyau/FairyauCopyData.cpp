/*
 * Builds the requests about the guild's dungeon and keeps a single merged answer, m_msg, from
 * which chapters, stages and the right to fight are read. Requests pass through copyMsgReq to
 * FairyauNetData, and setMsgCopyAns works what comes back into m_msg. Fields that mean something
 * by their absence are replaced for the operation they belong to, so that nothing of another stage
 * or fight lingers. The lookups return pointers into m_msg, not copies, so do not hold them across
 * a later answer.
 */
#include "features/fairyau/FairyauCopyData.h"

#include <algorithm>

#include "features/fairyau/FairyauData.h"
#include "features/fairyau/FairyauNetData.h"
#include "msgfairyau.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "player/TeamSettings.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "tables/columns/Fairyau.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

// Positions count from 1: in a list of three, position 3 yields Get(2), while 0 and 4 yield null.
// The Get(0) in the return type is never evaluated, so an empty list is fine.
template <class List>
auto entry(const List& list, int position) -> decltype(&list.Get(0)) {
  return position >= 1 && position <= list.size() ? &list.Get(position - 1) : nullptr;
}

}  // namespace

FairyauCopyData::FairyauCopyData() : m_msg(std::make_unique<MsgAnsFairyauCopy>()) {}
FairyauCopyData::~FairyauCopyData() = default;

FairyauCopyData& FairyauCopyData::getInstance() {
  return ScriptMgr::current().get<FairyauCopyData>();
}

// --- requests ---

void FairyauCopyData::getInfo(const Reply& reply) {
  copyMsgReq(roleRequest<MsgReqFairyauCopy>(GetInfo), reply);
}

void FairyauCopyData::resetChapter(int chapter, const Reply& reply) {
  auto message = roleRequest<MsgReqFairyauCopy>(ResetCopy);
  message.set_chapter(chapter);
  copyMsgReq(message, reply);
}

void FairyauCopyData::setAttackTeam(const MsgCopyTeam& team, const Reply& reply) {
  auto message = roleRequest<MsgReqFairyauCopy>(SetAttackTeam);
  *message.mutable_attack_team() = team;
  copyMsgReq(message, reply);
}

void FairyauCopyData::checkSection(int chapter, int part, const Reply& reply) {
  reqSection(CheckSection, chapter, part, reply);
}

void FairyauCopyData::fightSection(int chapter, int part, const Reply& reply) {
  reqSection(FightSection, chapter, part, reply);
}

void FairyauCopyData::reqSection(Opt opt, int chapter, int part, const Reply& reply) {
  auto message = roleRequest<MsgReqFairyauCopy>(opt);
  message.set_chapter(chapter);
  message.set_part(part);
  copyMsgReq(message, reply);
}

void FairyauCopyData::copyMsgReq(const MsgReqFairyauCopy& message, const Reply& reply) {
  // The clearing comes before the sending, and it holds even if FairyauNetData then drops the
  // request.
  if (message.opt() == Result) {
    m_msg->clear_reward_list();
    m_msg->clear_mon_list();
    // Left out, they mean 0: neither a verdict nor damage of an old fight may count for this one.
    m_msg->clear_battle_result();
    m_msg->clear_harm_count();
  }
  FairyauNetData::getInstance().msgReq(msgType_FairyauCopy, message, reply);
}

// --- answers ---

void FairyauCopyData::setMsgCopyAns(const MsgAnsFairyauCopy& answer) {
  using Ans = MsgAnsFairyauCopy;
  takePresent(*m_msg, answer);
  // Left out, it means that the stage is free, whatever was said of another one.
  if (answer.opt() == CheckSection) {
    takeFields(*m_msg, answer, {MergeRule::always(Ans::kTimelessFieldNumber)});
  }
  // Teams, summoned cards and rewards belong to one fight. They are replaced even when this answer
  // omits them, or the fight would start with those of the last one.
  if (answer.opt() == FightSection) {
    takeFields(*m_msg, answer,
               {MergeRule::always(Ans::kMonsterTeamFieldNumber),
                MergeRule::always(Ans::kAfterTeamFieldNumber),
                MergeRule::always(Ans::kSummonCardInfoFieldNumber),
                MergeRule::always(Ans::kRewardListFieldNumber)});
  }
  // Only an answer that carries a team touches the stored line-up; the others leave it as it is.
  if (answer.has_mine_team()) {
    const MsgCopyTeam& team = answer.mine_team();
    levelReadyDataManager::getInstance().setLevelTeamList(
        LEVLE_FAIRYAU_COPY, FIGHT_ATTACK,
        {team.card_list().data(), static_cast<size_t>(team.card_list_size())}, team.trump_id(),
        team.charm_id());
  }
}

// Two locks must open: the guild level's row and the server's list. If the row says 3, chapter 4
// is null at once, and chapter 3 is still null while the list has only two entries. The level is
// raised to at least 1, so an unknown guild is looked up as level 1.
const MsgCopyData* FairyauCopyData::openChapter(int chapter) const {
  const int level = std::max(FairyauData::getInstance().getBaseData().level(), 1);
  const Row opened = GameData::getInstance().getFairyauLevelCSVFile().getRowDataByKey(level);
  if (chapter > opened.number(FLEVEL_FAIRYAU_GOID, 0)) return nullptr;
  return entry(m_msg->copy_list(), chapter);
}

// Unlike openChapter, this does not look at the guild's level; an unknown chapter gives null just
// as an unknown stage does.
const MsgPartUnit* FairyauCopyData::stage(int chapter, int index) const {
  const MsgCopyData* found = entry(m_msg->copy_list(), chapter);
  return found ? entry(found->part(), index) : nullptr;
}

std::string FairyauCopyData::whyNotFight() const {
  return m_msg->num() > 0 ? "" : txt("txt_challge_count_less_tip");
}

}  // namespace plorx
