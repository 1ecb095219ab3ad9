/*
 * Keeps the last known state of the mountain, sends the requests that change it and decides what
 * the player may do. All operations answer with the same message type but fill it differently, so
 * setMsgAns merges each answer into a held one instead of replacing it. Mountain info goes on
 * through takeMountain to the health records of the cards, and through takeTeam to the shared team
 * settings. The rules ask the server nothing: they judge by this held state, the tables and the
 * clock.
 */
#include "features/mountain/MountainData.h"

#include <algorithm>

#include "features/mountain/MountainStrip.h"
#include "msgmountain.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "platform/Platform.h"
#include "platform/Storage.h"
#include "player/CardDataManager.h"
#include "player/RoleRequest.h"
#include "player/TeamSettings.h"
#include "records/HeroData.h"
#include "runtime/Bounded.h"
#include "runtime/Fill.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "tables/GameData.h"
#include "tables/ServerClock.h"

namespace plorx {
namespace {

using Answer = MsgAnsMountain;

// Which operations tell where the player stands; the others leave those fields without meaning.
bool tellsProgress(int opt) {
  switch (opt) {
    case MountainData::GET_INFO:
    case MountainData::RESET:
    case MountainData::RESULT:
    case MountainData::TREAT:
    case MountainData::UNLOCK:
    case MountainData::CHALLENGE:
    case MountainData::GET_AWARD:
      return true;
    default:
      return false;
  }
}

// GET_INFO and no other operation is in both sets: it tells the player's progress and the shop's
// counters.
bool tellsShop(int opt) {
  return opt == MountainData::GET_INFO || opt == MountainData::GET_SHOP_INFO ||
         opt == MountainData::BUY_ITEM || opt == MountainData::REFRESH_SHOP;
}

// The setter is a parameter because the operations put their one number into different fields: a
// stage goes into id, a slot into index, a box into stage.
MsgReqMountain requestWith(MountainData::Opt opt, void (MsgReqMountain::*set)(int32_t), int value) {
  MsgReqMountain message;
  message.set_opt(opt);
  (message.*set)(value);
  return message;
}

// The one row of the sweep's limits.
struct SweepLimits {
  int lowestRecord, stagesLeft;
};
SweepLimits sweepLimits() {
  const QKCSVFile& limits = GameData::getInstance().getact_montainer_swap_conf_CSVFile();
  const Row row = limits.getRowData(0).value_or(Row());
  return {row.whole(0), row.whole(1)};
}

}  // namespace

// The message exists from the start, so whoever reads before the first answer finds protobuf's
// defaults and empty lists, not a null pointer.
MountainData::MountainData() : m_current_msg_ans(std::make_unique<MsgAnsMountain>()) {}

MountainData::~MountainData() {
  Platform::current().storage->setBool("Mountain_Fight_Check", false);
}

MountainData& MountainData::getInstance() { return ScriptMgr::current().get<MountainData>(); }

// --- requests ---

void MountainData::mountainReqOpt(Opt opt, const Reply& reply) {
  mountainReq(roleRequest<MsgReqMountain>(opt), reply);
}

void MountainData::mountainReq(MsgReqMountain message, const Reply& reply) {
  // Every request of this class passes here, so the gid is set even on the bare message that
  // requestWith builds.
  message.set_gid(static_cast<int32_t>(GameRole::getRole().gid));
  request(msgType_Mountain, message, reply);
}

void MountainData::setTeam(const TeamSetting& team, const Reply& reply) {
  MsgReqMountain message = roleRequest<MsgReqMountain>(TEAM_SETTING);
  MsgCardEquipUnit& info = *message.mutable_team_info();
  for (const Ref<HeroData>& card : team.cards) info.add_card_list()->set_id(card->getObjectId());
  // With no trump or rune chosen, its field stays unset instead of carrying a 0.
  if (team.trump > 0) info.mutable_equip_info()->set_trump_id(team.trump);
  if (team.rune > 0) info.mutable_equip_info()->set_charm_id(team.rune);
  mountainReq(message, reply);
}

void MountainData::treat(Treatment kind, int card, int slot, const Reply& reply) {
  MsgReqMountain message = roleRequest<MsgReqMountain>(TREAT);
  MsgTreatUnit& treatment = *message.mutable_treat_data();
  treatment.set_type(kind);
  treatment.set_id(card);
  if (kind == TREAT_FREE) treatment.set_index(slot);
  mountainReq(message, reply);
}

void MountainData::challenge(int stage, const Reply& reply) {
  mountainReq(requestWith(CHALLENGE, &MsgReqMountain::set_id, stage), reply);
}

void MountainData::unlockSlot(int slot, const Reply& reply) {
  mountainReq(requestWith(UNLOCK, &MsgReqMountain::set_index, slot), reply);
}

void MountainData::buyGoods(int position, const Reply& reply) {
  mountainReq(requestWith(BUY_ITEM, &MsgReqMountain::set_shop_index, position), reply);
}

void MountainData::openBox(int id, const Reply& reply) {
  mountainReq(requestWith(GET_AWARD, &MsgReqMountain::set_stage, id), reply);
}

void MountainData::buyBonus(int row, const Reply& reply) {
  mountainReq(requestWith(BUY_ADDITION, &MsgReqMountain::set_add_index, row), reply);
}

// --- answers ---

void MountainData::setMsgAns(const MsgAnsMountain& answer) {
  MsgAnsMountain& held = *m_current_msg_ans;
  const int opt = answer.opt();
  // The listed fields are held back, and each is taken further down only for the operations that
  // tell it. A new field that some answers leave without meaning must join this list and get a
  // condition of its own, or such an answer would spoil the held value.
  takeAllBut(held, answer,
             {Answer::kIdFieldNumber, Answer::kNumFieldNumber, Answer::kFreeCountFieldNumber,
              Answer::kRefreshGoldFieldNumber, Answer::kResetCountFieldNumber,
              Answer::kResetLimitFieldNumber, Answer::kAttackTeamFieldNumber,
              Answer::kAwardListFieldNumber, Answer::kMountainInfoFieldNumber});
  // A sweep moves the current stage too, but the two counters below are not taken from its answer.
  if (tellsProgress(opt) || opt == CLEAN) takeFields(held, answer, {Answer::kIdFieldNumber});
  if (tellsProgress(opt)) {
    takeFields(held, answer, {Answer::kNumFieldNumber, Answer::kFreeCountFieldNumber});
  }
  if (tellsShop(opt)) {
    takeFields(held, answer, {Answer::kRefreshGoldFieldNumber});
    if (answer.has_reset_count()) {
      // Count and limit move together, so that whyNotRefreshShop does not compare a new count with
      // an old limit.
      takeFields(
          held, answer,
          {Answer::kResetCountFieldNumber, MergeRule::always(Answer::kResetLimitFieldNumber)});
    }
  }
  if (opt != BUY_ADDITION) takeFields(held, answer, {Answer::kAttackTeamFieldNumber});
  // Other answers leave the awards of the last battle or sweep as they are.
  if (opt == RESULT || opt == CLEAN) {
    takeFields(held, answer, {MergeRule::always(Answer::kAwardListFieldNumber)});
  }
  // Of a sweep's mountain info only the boxes are taken. The held opponent, wounds and treatment
  // slots stay, and m_treatTime still belongs to the seconds of those slots.
  if (opt == CLEAN) {
    takeFields(*held.mutable_mountain_info(), answer.mountain_info(),
               {MsgMountainInfo::kAwardListFieldNumber});
  } else if (opt != BUY_ADDITION && answer.has_mountain_info()) {
    takeMountain(answer);
  }
}

void MountainData::takeMountain(const MsgAnsMountain& answer) {
  const MsgMountainInfo& info = answer.mountain_info();
  *m_current_msg_ans->mutable_mountain_info() = info;
  // Must be renewed whenever the slots are replaced: treatSeconds subtracts the time since then,
  // and an older stamp would end treatments too early.
  m_treatTime = ServerClock::getInstance().getNowTime();
  // Other operations change the card records only through the team below. A card in both lists
  // ends with the values of the second one.
  if (answer.opt() == GET_INFO || answer.opt() == RESET) {
    for (const auto* injured : {&info.treat_hp_list(), &info.aid_hp_list()}) {
      for (const MsgMountainUnit& unit : *injured) {
        MountainCardData* card = getMountainCardMapData(unit.id());
        // The full health on record stays; only what is left of it and the charge are replaced.
        if (card) *card = {card->total_hp, unit.afterhp(), unit.angry()};
      }
    }
  }
  if (info.mountain_data().has_matrix_hp_list()) takeTeam(info.mountain_data().matrix_hp_list());
}

void MountainData::takeTeam(const MsgCardEquipUnit& team) {
  levelReadyDataManager& settings = levelReadyDataManager::getInstance();
  // Emptied first, as the loop below only adds cards; without this the former team would remain in
  // front of the new one.
  settings.at(LEVEL_MOUNTAIN, FIGHT_ATTACK) = {
      .cards = {}, .trump = team.equip_info().trump_id(), .rune = team.equip_info().charm_id()};
  for (const MsgMountainUnit& unit : team.card_list()) {
    if (MountainCardData* card = getMountainCardMapData(unit.id())) {
      // A value that was not told keeps the record as it is. Reading it anyway would give 0, and a
      // health of 0 means fallen.
      if (unit.has_afterhp()) card->cur_hp = unit.afterhp();
      if (unit.has_angry()) card->angry = unit.angry();
    }
    settings.addLevelTeamSettingCard(LEVEL_MOUNTAIN, FIGHT_ATTACK, unit.id());
  }
}

int MountainData::getCurrentLevelID() const { return boundedLevel(m_current_msg_ans->id()); }
// At kStages the last stage is still to be fought; only a number above it is the top.
bool MountainData::isAtTop() const { return getCurrentLevelID() > MountainStrip::kStages; }
int MountainData::getGold() const { return m_current_msg_ans->mountain_gold(); }
bool MountainData::hasReset() const { return m_current_msg_ans->num() > 0; }

// Box 1 is boxes[0]; 0 or a number past the end gives the default instance. The reference points
// into the held answer, so it should not be kept beyond the next setMsgAns.
const MsgMountainAward& MountainData::box(int number) const {
  const auto& boxes = m_current_msg_ans->mountain_info().award_list();
  return number < 1 || number > boxes.size() ? MsgMountainAward::default_instance()
                                             : boxes[number - 1];
}

std::string MountainData::stageName(int stage) {
  return stage < 1 || stage > MountainStrip::kStages ? "" : txt("txt_m_" + std::to_string(stage));
}

// --- cards ---

MountainCardData* MountainData::getMountainCardMapData(int card) {
  const auto known = m_mountain_card_map.find(card);
  if (known != m_mountain_card_map.end()) return &known->second;
  const HeroData* owned = CardDataManager::sharedManager().getKaPaiById(card);
  if (!owned) return nullptr;
  const int health = owned->getObjectAttr(ENM_ATTR_HP);
  // The pointer stays good while other cards are added, as a std::map does not move its entries.
  return &(m_mountain_card_map[card] = {health, health, 0});
}

// Being listed is not enough: a card there with 1 health may fight, one with 0 may not.
bool MountainData::isFallen(int card) const {
  return std::ranges::any_of(
      m_current_msg_ans->mountain_info().treat_hp_list(),
      [card](const MsgMountainUnit& unit) { return unit.id() == card && unit.afterhp() <= 0; });
}

// setMsgAns does not call this, so a caller has to run it before it relies on the marks or the
// team.
void MountainData::checkCardState() {
  const auto fallen = [this](const Ref<HeroData>& card) { return isFallen(card->getObjectId()); };
  CardDataManager& owned = CardDataManager::sharedManager();
  owned.clearMountainCardState();
  for (const Ref<HeroData>& card : owned.getMyTeamArray()) {
    if (fallen(card)) card->m_mountain_state = true;
  }
  std::erase_if(levelReadyDataManager::getInstance().at(LEVEL_MOUNTAIN, FIGHT_ATTACK).cards,
                fallen);
}

// --- treatment ---

int MountainData::treatSeconds(int slot) const {
  const auto& slots = m_current_msg_ans->mountain_info().treat_time();
  if (slot < 1 || slot > slots.size()) return 0;
  // A slot told with 300 seconds at time 1000 has 180 left at 1120, and 0 from 1300 on.
  const int64_t passed = ServerClock::getInstance().getNowTime() - m_treatTime;
  return static_cast<int>(std::max<int64_t>(0, slots[slot - 1].time() - passed));
}

int MountainData::freeTreatSlot() const {
  const auto& slots = m_current_msg_ans->mountain_info().treat_time();
  for (int slot = 1; slot <= std::min(kTreatSlots, slots.size()); ++slot) {
    // The state has to be checked as well, since a time of 0 alone does not make a slot usable.
    // The lowest free slot wins.
    if (slots[slot - 1].state() > 0 && treatSeconds(slot) == 0) return slot;
  }
  return 0;
}

// --- rules ---

std::string MountainData::whyNotSend(const TeamSetting& team) const {
  const auto fallen = [this](int card) { return isFallen(card); };
  return std::ranges::any_of(team.cardIds(), fallen) ? txt("txt_card_in_danger") : "";
}

std::string MountainData::whyNotReset() const {
  const auto& boxes = m_current_msg_ans->mountain_info().award_list();
  // A box that waits to be opened is reported first, even when no reset is left either.
  if (std::ranges::find(boxes, BOX_READY, &MsgMountainAward::state) != boxes.end()) {
    return txt("txt_m_box_weilingqu");
  }
  return hasReset() ? "" : txt("txt_m_chongzhicishuwan");
}

std::string MountainData::whyNotSweep() const {
  const int record = m_current_msg_ans->max_id();
  const int lowest = sweepLimits().lowestRecord;
  if (record < lowest) return fill(txt("txt_zanbunengsaodang_fmt"), record, lowest);
  // The sweep must have at least one stage to go: with a goal of 10 it may start from 9, but not
  // from 10.
  return getCurrentLevelID() < sweepGoal() ? "" : txt("txt_zanbunengsaodang");
}

int MountainData::sweepGoal() const {
  // A record of 12 with 2 stages left over gives a goal of 10.
  return boundedDifference(m_current_msg_ans->max_id(), sweepLimits().stagesLeft);
}

std::string MountainData::whyNotRefreshShop() const {
  const MsgAnsMountain& held = *m_current_msg_ans;
  // Reaching the limit already refuses: with a limit of 5, a count of 4 passes and 5 does not.
  return held.reset_count() < held.reset_limit() ? "" : txt("txt_limit_refresh_count");
}

}  // namespace plorx
