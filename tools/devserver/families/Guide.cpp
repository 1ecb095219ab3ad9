#include "devserver/Family.h"
#include "msgguide.pb.h"

namespace plorx::devserver {
namespace {

void finishForcedGuides(Visit& visit) {
  MsgGuideInfo& info = *visit.state<MsgAnsGuide>().mutable_guide_info();
  info.clear_guide_id();
  for (const Row& row : rowsOf(visit.tables().getGuideMainConfCSVFile())) {
    info.add_guide_id(row.whole(0));
  }
}

void finishAllGuides(Visit& visit) {
  finishForcedGuides(visit);
  MsgGuideInfo& info = *visit.state<MsgAnsGuide>().mutable_guide_info();
  info.clear_prompt_list();
  for (const Row& row : rowsOf(visit.tables().getGuidePromptConfCSVFile())) {
    MsgPromptUnit& tip = *info.add_prompt_list();
    tip.set_id(row.whole(0));
    tip.set_status(1);
  }
}

}  // namespace

void addGuide(Rules& rules) {
  // Every guide counts as finished until the tutorial can be played.
  rules.on<NewRole>(finishAllGuides);
  rules.order(36, {"   完成全部引导和提示", 0, [](Visit& visit, auto) { finishAllGuides(visit); }});
  rules.order(38, {"   跳过新手引导", 0, [](Visit& visit, auto) { finishForcedGuides(visit); }});
}

}  // namespace plorx::devserver
