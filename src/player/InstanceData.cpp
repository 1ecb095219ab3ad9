/*
 * Sends the stage requests and folds each answer into one held message, from which the getters
 * read. setInstanceMsg takes the plain fields first, then merges elite and normal chapters by
 * their id and replaces the prize stages as a whole. The opt of the answer decides whether star
 * boxes are renewed. Listeners hear of a LOAD last, when all of it can be read.
 */
#include "player/InstanceData.h"

#include <algorithm>

#include "engine/scene/Director.h"
#include "msginstance.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "runtime/Find.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"
#include "tables/StageMaps.h"

namespace plorx {

InstanceData::InstanceData() : m_msg(std::make_unique<MsgAnsInstance>()) {}
InstanceData::~InstanceData() = default;

InstanceData& InstanceData::getInstance() { return ScriptMgr::current().get<InstanceData>(); }

void InstanceData::sendInstanceReqOpt(Opt opt, const Reply& reply) {
  sendInstanceReq(roleRequest<MsgReqInstance>(opt), reply);
}

void InstanceData::sendInstanceReq(const MsgReqInstance& message, const Reply& reply) {
  request(msgType_Instance, message, reply);
}

void InstanceData::setInstanceMsg(const MsgAnsInstance& answer) {
  const int opt = answer.opt();
  takeAllBut(*m_msg, answer,
             {MsgAnsInstance::kChapterInfoFieldNumber, MsgAnsInstance::kEliteInfoFieldNumber,
              MsgAnsInstance::kSectionDataFieldNumber});
  if (answer.has_elite_info()) {
    // For a chapter already held, star boxes are renewed only by these three opts. After a
    // SWEEP_ELITE, for instance, the held ones stay.
    merge(*m_msg->mutable_elite_info(), answer.elite_info(),
          opt == LOAD || opt == RESULT_ELITE || opt == STAR_BOX_ELITE);
  }
  if (answer.has_chapter_info()) {
    merge(*m_msg->mutable_chapter_info(), answer.chapter_info(),
          opt == LOAD || opt == RESULT || opt == STAR_BOX);
  }
  // Unless had_data is 1, the prize stages held so far stay as they are.
  if (answer.section_data().had_data() == 1) *m_msg->mutable_section_data() = answer.section_data();
  if (opt == LOAD) Director::get().events().dispatch(kChaptersEvent);
}

void InstanceData::merge(MsgChapterInfo& held, const MsgChapterInfo& answer, bool withStarBoxes) {
  for (const MsgChapterUnit& chapter : answer.chapter_list()) {
    MsgChapterUnit* known =
        findIn(*held.mutable_chapter_list(), &MsgChapterUnit::chapter_id, chapter.chapter_id());
    // A chapter met for the first time is copied whole, star boxes included, whatever
    // withStarBoxes says.
    if (!known) {
      *held.add_chapter_list() = chapter;
      continue;
    }
    takeAllBut(*known, chapter,
               {MsgChapterUnit::kAwardInfoFieldNumber,
                MergeRule::always(MsgChapterUnit::kSectionListFieldNumber)});
    // This replaces the chapter's whole list of boxes; nothing of the old one is kept.
    if (withStarBoxes) *known->mutable_award_info() = chapter.award_info();
  }
}

const MsgChapterInfo& InstanceData::chaptersOf(int kind) const {
  // Any kind other than plot_elite reads the normal chapters.
  return kind == plot_elite ? m_msg->elite_info() : m_msg->chapter_info();
}

const MsgChapterUnit* InstanceData::getChapterUnit(int chapter_id, int kind) const {
  return findIn(chaptersOf(kind).chapter_list(), &MsgChapterUnit::chapter_id, chapter_id);
}

std::vector<int> InstanceData::chaptersWithBox(int kind) const {
  std::vector<int> chapters;
  for (const MsgChapterUnit& chapter : chaptersOf(kind).chapter_list()) {
    // One waiting box is enough, so a chapter with several is still listed once.
    if (findIn(chapter.award_info(), &MsgChapterAward::award_flag, BOX_WAITS)) {
      chapters.push_back(chapter.chapter_id());
    }
  }
  return chapters;
}

const MsgSectionUnit* InstanceData::getSectionUnit(int prize_kind, int stage_id) const {
  const MsgSectionData& prizes = m_msg->section_data();
  // Any kind other than plot_money is looked up among the box stages.
  const auto& sections = prize_kind == plot_money ? prizes.money_section() : prizes.box_section();
  const MsgSectionUnit* found = findIn(sections, &MsgSectionUnit::id, stage_id);
  if (!found) cclog("no prize stage", stage_id);
  return found;
}

void InstanceData::clearSectionInfo() { m_msg->clear_section_info(); }
int InstanceData::getSwapGold() const { return m_msg->common_info().swap_gold(); }

}  // namespace plorx
