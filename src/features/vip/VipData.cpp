/*
 * Holds the player's VIP state in one MsgVipInfo and works out levels, tiers and gift states from
 * it and the tables. Requests leave through reqVipOpt(). setMsg() takes the answers in, copies
 * level, premium currency and month-card days into the role, and tells listeners of a top-up or a
 * higher level. isWeekGiftBought() stands apart, as it reads the last answer and not the held
 * state.
 */
#include "features/vip/VipData.h"

#include <fmt/format.h>

#include <algorithm>

#include "features/income/ConvertData.h"
#include "msgvip.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "net/Poll.h"
#include "net/QKMessage.h"
#include "player/InstanceData.h"
#include "player/RoleRequest.h"
#include "runtime/AppConfig.h"
#include "runtime/Bounded.h"
#include "runtime/Find.h"
#include "runtime/ScriptMgr.h"
#include "tables/columns/Vip.h"
#include "tables/GameData.h"
#include "ui/Window.h"

namespace plorx {
namespace {

// The lowest count that tiers() treats as neither a first nor a second purchase.
constexpr int kBoughtOften = 2;

std::string priceOf(const Row& tier) {
  const AppConfig& config = AppConfig::getInstance();
  // With type 1 the table's number is shown as it stands. Otherwise it is divided by 100, and the
  // format drops trailing zeros: 600 reads 6 and 650 reads 6.5.
  const double perUnit = config.gd_discount_type == 1 ? 1 : 100;
  return fmt::format("{}{:.10g}", config.g_getCoinUnit(), tier.whole(VIP_CHARGE_RMB) / perUnit);
}

}  // namespace

VipData::VipData()
    : m_vip_info(std::make_unique<MsgVipInfo>()), m_tellHigherLevel(pollingAgain(*this, [] {
        dispatchEvent(kVipLevelEvent);
        // Only these tell how often he can buy stamina and the like, and attempts at elite stages.
        ConvertData::getInstance().reqIncome(ConvertData::GET_INFO);
        InstanceData::getInstance().sendInstanceReqOpt(InstanceData::LOAD);
      })) {}
VipData::~VipData() = default;

VipData& VipData::getInstance() { return ScriptMgr::current().get<VipData>(); }

void VipData::reqVipOpt(Opt opt, int target, const Reply& reply) {
  MsgReqVip message = roleRequest<MsgReqVip>(opt);
  // The target travels in a field that depends on the operation; GET_INFO leaves it out.
  if (opt == RECHARGE_XIAN_YU) message.set_charge_id(target);
  if (opt == GET_TREASURE_BOX || opt == BUY_WEEK_GIFT) message.set_gift_level(target);
  request(msgType_Vip, message, reply);
}

void VipData::topUp(const Tier& tier, const Reply& reply) {
  // The server is given the tier's position in the charge table, not its id. timesBought() counts
  // by the same position.
  reqVipOpt(RECHARGE_XIAN_YU, tier.position, reply);
}

void VipData::setMsg(const MsgAnsVip& answer) {
  const MsgVipInfo& info = answer.vip_info();
  takePresent(*m_vip_info, info);
  GameRole& role = GameRole::getRole();
  // Read before the role is overwritten: a rise from 3 to 4 calls m_tellHigherLevel below, while
  // an answer that repeats 4 or carries no level does not.
  const int before = role.vip;
  if (info.has_vip_level()) role.vip = info.vip_level();
  if (info.has_gold_num()) role.setJade(info.gold_num());
  if (info.has_month_card_day()) role.m_month_card_left_day = info.month_card_day();
  // Sent after the role has been updated, so listeners already find the new amounts there.
  if (answer.opt() == RECHARGE_XIAN_YU) dispatchEvent(kRechargeEvent);
  if (role.vip > before) m_tellHigherLevel();
}

const MsgAnsVip& VipData::getMsg() const {
  return QKMessage::sharedMessage().answer<MsgAnsVip>(msgType_Vip);
}

int VipData::getVipLevel() const { return boundedLevel(m_vip_info->vip_level()); }

int VipData::monthCardDays() const { return m_vip_info->month_card_day(); }

VipData::Progress VipData::progress() const {
  // The threshold stands in the row of the level to be reached: at level 3 it is VIP_VALUE of row
  // 4.
  const Row next = GameData::getInstance().getVipCSVFile().getRowDataByKey(getVipLevel() + 1);
  return {getVipLevel(), std::max(0, m_vip_info->charge_num()), next.whole(VIP_VALUE)};
}

std::vector<VipData::Tier> VipData::tiers() const {
  const QKCSVFile& table = GameData::getInstance().getVipChargeCSVFile();
  std::vector<Tier> list;
  // Positions count from 1 and rows from 0, so position 1 reads row 0.
  for (int position = 1; position <= table.getRows(); ++position) {
    const Row row = *table.getRowData(position - 1);
    const int bought = timesBought(position);
    // The bonus column follows the purchases so far: none takes the first, one the second, two or
    // more the last. An unreported tier arrives here with kBoughtOften and so takes the last too.
    const int bonus = bought == 0   ? VIP_CHARGE_FIRST_PRESENT
                      : bought == 1 ? VIP_CHARGE_SECOND_PRESENT
                                    : VIP_CHARGE_OTHER_PRESENT;
    list.push_back({row.whole(VIP_CHARGE_ID), position, priceOf(row), row.whole(VIP_CHARGE_GOLD),
                    row.whole(bonus), bought});
  }
  return list;
}

bool VipData::isLevelGiftClaimed(int level) const {
  return contains(m_vip_info->vip_level_gift(), level);
}

bool VipData::hasLevelGift(int level) const {
  return level <= getVipLevel() && !isLevelGiftClaimed(level);
}

bool VipData::hasLevelGift() const {
  // Compares numbers instead of looking at each level: at VIP 3 with the gifts of 1 and 2 claimed,
  // 2 < 3 gives true. This relies on the list naming a claimed level once.
  return m_vip_info->vip_level_gift_size() < GameRole::getRole().vip;
}

bool VipData::isWeekGiftBought(int level) const {
  return contains(getMsg().vip_info().week_gift_status(), level);
}

int VipData::timesBought(int tier) const {
  const auto& tiers = m_vip_info->charge_status_list();
  // With two entries reported, tier 2 reads the second and tier 3 falls back to kBoughtOften, as
  // does 0 or a negative number.
  return tier >= 1 && tier <= tiers.size() ? tiers[tier - 1] : kBoughtOften;
}

}  // namespace plorx
