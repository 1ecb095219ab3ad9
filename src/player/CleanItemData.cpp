/*
 * Copies the section out of a sweep's answer, so that the result outlives the message.
 */
#include "player/CleanItemData.h"

#include "msginstance.pb.h"
#include "player/InstanceData.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

CleanItemData::CleanItemData() = default;
CleanItemData::~CleanItemData() = default;

CleanItemData& CleanItemData::getInstance() { return ScriptMgr::current().get<CleanItemData>(); }

void CleanItemData::takeSweep(const MsgAnsInstance& answer) {
  const MsgChapterInfo& chapters =
      answer.opt() == InstanceData::SWEEP_ELITE ? answer.elite_info() : answer.chapter_info();
  for (const MsgChapterUnit& chapter : chapters.chapter_list()) {
    for (const MsgSectionUnit& section : chapter.section_list()) {
      // Replaces the former result, which ends pointers taken from result(). An answer without
      // sections leaves the old one in place.
      m_result = std::make_unique<MsgSectionUnit>(section);
    }
  }
}

}  // namespace plorx
