#include "features/vip/VipData.h"

#include <algorithm>

#include "msgvip.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

bool contains(const google::protobuf::RepeatedField<int32_t>& levels, int level) {
  return std::ranges::find(levels, level) != levels.end();
}

}  // namespace

VipData::VipData() : m_vip_info(std::make_unique<MsgVipInfo>()) {}
VipData::~VipData() = default;

VipData& VipData::getInstance() { return ScriptMgr::current().get<VipData>(); }

void VipData::reqVipOpt(int opt, int target, const Reply& reply) {
  MsgReqVip message = roleRequest<MsgReqVip>(opt);
  if (opt == RECHARGE_XIAN_YU) message.set_charge_id(target);
  if (opt == GET_TREASURE_BOX || opt == BUY_WEEK_GIFT) message.set_gift_level(target);
  request(msgType_Vip, message, reply);
}

void VipData::setVipInfo(const MsgVipInfo& info) {
  takePresent(*m_vip_info, info);
  GameRole& role = GameRole::getRole();
  if (info.has_vip_level()) role.vip = info.vip_level();
  if (info.has_gold_num()) role.xianyu = info.gold_num();
  if (info.has_month_card_day()) role.m_month_card_left_day = info.month_card_day();
}

const MsgAnsVip& VipData::getMsg() const {
  return QKMessage::sharedMessage().answer<MsgAnsVip>(msgType_Vip);
}

int VipData::getVipLevel() const { return m_vip_info->vip_level(); }

bool VipData::hasLevelGift(int level) const {
  return level <= getVipLevel() && !contains(m_vip_info->vip_level_gift(), level);
}

bool VipData::hasLevelGift() const {
  return m_vip_info->vip_level_gift_size() < GameRole::getRole().vip;
}

bool VipData::isWeekGiftBought(int level) const {
  return contains(getMsg().vip_info().week_gift_status(), level);
}

int VipData::timesBought(int tier) const {
  const auto& tiers = m_vip_info->charge_status_list();
  return tier >= 1 && tier <= tiers.size() ? tiers[tier - 1] : 0;
}

}  // namespace plorx
