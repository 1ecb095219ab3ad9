/*
 * Keeps the charm list of the latest information or purchase answer, replaced whole each time, and
 * takes the default rune from its first entry.
 */
#include "features/shop/RuneData.h"

#include "msgshop.pb.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

RuneData::RuneData() : m_runes(std::make_unique<MsgCharmShopInfo>()) {}
RuneData::~RuneData() = default;

RuneData& RuneData::getInstance() { return ScriptMgr::current().get<RuneData>(); }

void RuneData::setMsgAns(const MsgAnsShop& answer) {
  // Answers to other shop operations come through here as well and must leave the held list alone.
  if (answer.opt() == GET_INFO || answer.opt() == BUY_RUNE) *m_runes = answer.charm_info();
}

int RuneData::getDefaultRune() const {
  return m_runes->charm_list().empty() ? 0 : m_runes->charm_list(0).charm_item().item_id();
}

}  // namespace plorx
