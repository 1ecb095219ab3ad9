/*
 * Keeps the merged state of the player's caves, builds the requests that change it and derives
 * from it what is shown: slots, output, time left, raid log and red points. Since setMsgAns()
 * merges answers into m_msg_ans, results of an earlier action are cleared before the request that
 * brings new ones. A raid goes through startRaid(), enterFight() and reportRaid(), tied together
 * by m_plunder_index. Teams are exchanged through levelReadyDataManager, where takeAttackTeam()
 * and markGuards() put what the server told.
 */
#include "features/cave/CaveData.h"

#include <algorithm>

#include "features/cave/CaveKinds.h"
#include "features/cave/RiskData.h"
#include "features/fight/Fight.h"
#include "msgcave.pb.h"
#include "names/originalRes_background.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/BattleTeam.h"
#include "player/GameRole.h"
#include "player/RoleRequest.h"
#include "records/HeroData.h"
#include "runtime/Bounded.h"
#include "runtime/Fill.h"
#include "runtime/Markup.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "tables/columns/Vip.h"
#include "tables/GameData.h"
#include "tables/ServerClock.h"
#include "ui/dialogs/DayLog.h"
#include "ui/Window.h"

namespace plorx {
namespace {

constexpr int kWaits = 2;  // the status of a slot that wants the player

std::string nameOf(int slot) {
  constexpr const char* kNames[] = {"txt_num_one",  "txt_num_two",  "txt_num_three",
                                    "txt_num_four", "txt_num_five", "txt_num_six"};
  // Slots count from 1 and the array from 0. A number outside 1 to 6 takes the nearest name
  // instead of reading past the array.
  return txt(kNames[std::clamp(slot, 1, 6) - 1]);
}

}  // namespace

CaveData::CaveData() : m_msg_ans(std::make_unique<MsgAnsCave>()) {}
CaveData::~CaveData() = default;

CaveData& CaveData::getInstance() { return ScriptMgr::current().get<CaveData>(); }

// --- requests ---

void CaveData::reqCaveOpt(Opt opt, const Reply& reply) {
  request(msgType_Cave, roleRequest<MsgReqCave>(opt), reply);
}

void CaveData::occupy(Kind kind, const Reply& reply) {
  auto message = roleRequest<MsgReqCave>(AFTER_OCCUPY_CAVE);
  // Three cave ids belong to each kind, and this is the first of them: kind 1 gives 1, kind 2
  // gives 4, kind 3 gives 7. kindOf() is the way back.
  message.set_cave_id(kind * 3 - 2);
  message.set_cave_index(shownIndex);
  request(msgType_Cave, message, reply);
}

void CaveData::collect(Opt opt, const Reply& reply) {
  // Otherwise items from an earlier answer could stay in the merged state and pass for the yield
  // of this one.
  m_msg_ans->clear_item_list();
  auto message = roleRequest<MsgReqCave>(opt);
  message.set_cave_index(shownIndex);
  request(msgType_Cave, message, reply);
}

void CaveData::saveTeam(TeamSide side, const Reply& reply) {
  const bool guards = side == FIGHT_DEFENSE;
  auto message = roleRequest<MsgReqCave>(guards ? SET_CAVE_DEFEND_TEAM : SET_CAVE_ATTACK_TEAM);
  // Guards belong to one slot, while the attack team is sent without an index.
  if (guards) message.set_cave_index(shownIndex);
  const TeamSetting& made = levelReadyDataManager::getInstance().at(LEVEL_TEMP, side);
  made.writeCards(*message.mutable_cave_team());
  if (made.trump > 0) message.mutable_cave_team()->set_trump_id(made.trump);
  request(msgType_Cave, message, reply);
}

void CaveData::startRaid(int target, const Reply& reply) {
  // Counts from 1 and is kept for the steps after this request: enterFight() looks up the opponent
  // with it and reportRaid() sends it back.
  m_plunder_index = target;
  // Summons of an earlier target must not join this one.
  m_msg_ans->clear_summon_card_info();
  auto message = roleRequest<MsgReqCave>(BEFORE_RAVEN_CAVE);
  message.set_obj_index(target);
  request(msgType_Cave, message, reply);
}

void CaveData::enterFight() const {
  const TeamSetting& team = levelReadyDataManager::getInstance().at(LEVEL_CAVE, FIGHT_ATTACK);
  GameData::getInstance().curMagicKeyId = team.trump;
  GameData::getInstance().curRuneId = team.rune;
  // The opposing team comes from the stored answer, so the reply to startRaid() must have arrived
  // before this is called.
  BattleSetup setup = BattleSetup::against(fight_type_cave, m_msg_ans->target_team(), res::cj_026);
  if (m_msg_ans->has_summon_card_info()) setup.level.setSummonInfo(m_msg_ans->summon_card_info());
  // An index outside the list leaves the opponent as the setup made it.
  if (m_plunder_index >= 1 && m_plunder_index <= m_msg_ans->raven_list_size()) {
    const MsgCaveRavenUnit& target = m_msg_ans->raven_list(m_plunder_index - 1);
    setup.opponent = {target.role_name(), target.head()};
  }
  BattleTeam::getInstance().mark(BattleTeam::Cave);
  enterBattle(std::move(setup));
}

void CaveData::reportRaid(MsgReqCave outcome, const Reply& reply) {
  // Items and result are emptied first, so that what stands there after the answer belongs to this
  // raid.
  m_msg_ans->clear_item_list();
  m_msg_ans->clear_battle_result();
  outcome.set_obj_index(m_plunder_index);
  request(msgType_Cave, outcome, reply);
}

// --- answers ---

void CaveData::setMsgAns(const MsgAnsCave& answer) {
  using Answer = MsgAnsCave;
  // The cave info has a rule of its own that looks for a token limit above 0. The mutex card info
  // is left out of the merge because GameRole takes it below.
  takeAllBut(
      *m_msg_ans, answer,
      {MergeRule::whenAbove0(Answer::kCaveInfoFieldNumber, {MsgCaveInfo::kTokenLimitFieldNumber}),
       Answer::kMutexCardInfoFieldNumber});
  if (answer.has_mutex_card_info()) {
    GameRole::getRole().setMutexCardInfo(answer.mutex_card_info());
  }
  // The answer itself is asked, not the merged state, which may still hold older targets and would
  // announce them again with unrelated answers.
  if (!answer.raven_list().empty()) dispatchEvent(kRaidTargetsEvent);
}

void CaveData::takeAttackTeam() const {
  TeamSetting& team = levelReadyDataManager::getInstance().at(LEVEL_CAVE, FIGHT_ATTACK);
  team.trump = m_msg_ans->attack_team().trump_id();
  team.cards.clear();
  for (const int id : m_msg_ans->attack_team().card_list()) {
    HeroData* card = CardDataManager::sharedManager().getKaPaiById(id);
    // An id without a card is skipped, so the team can be shorter than the server's list.
    if (card) team.cards.emplace_back(card);
  }
}

// --- what they mean ---

const MsgCaveUnit* CaveData::shownSlot() const {
  const bool open = shownIndex >= 1 && shownIndex <= m_msg_ans->cave_list_size();
  // The pointer leads into the stored answer, so it should be fetched anew after an answer rather
  // than kept. It is null when the shown index lies beyond the list.
  return open ? &m_msg_ans->cave_list(shownIndex - 1) : nullptr;
}

CaveData::Kind CaveData::kindOf(int cave_id) {
  // Ids 1 to 3 give 1, 4 to 6 give 2 and 7 to 9 give 3; id 5, for example, is (5 + 2) / 3 = 2. Ids
  // outside are first drawn to the nearest end.
  return static_cast<Kind>((std::clamp(cave_id, 1, 9) + 2) / 3);
}

std::string CaveData::howToOpen(int slot) {
  constexpr int kTeamLevels[kSlots] = {1, 35, 40, 45, 50};
  const QKCSVFile& vips = GameData::getInstance().getVipCSVFile();
  // Searches the VIP table backwards: from the number of caves to the row that allows it, and from
  // there to its VIP id.
  const int vip = cellWhole(vips.getData(vips.findColsData(VIP_CAVE_COUNT_LIMIT, slot), VIP_ID), 1);
  // From slot kSlots on, the text names a VIP level only. For earlier slots it adds a team level,
  // such as 40 for slot 3.
  if (slot >= kSlots) return fill(txt("txt_cave_vip_open_level"), vip);
  return fill(txt("txt_cave_open"), vip, kTeamLevels[slot - 1]);
}

CaveData::Output CaveData::outputOf(const MsgCaveUnit& slot) {
  const MsgCaveBriefUnit& cave = slot.brief_info();
  const int64_t interval = cave.output_interval(), amount = cave.item_info().item_num();
  // The interval divides everything below, so a slot without one yields empty figures.
  if (interval <= 0) return {};
  const int64_t end =
      std::min<int64_t>(slot.earning_time(), ServerClock::getInstance().getNowTime());
  // Only whole intervals count, up to now or the end of earning, whichever is earlier. With 5 per
  // 60, held since 1000 and an end of 1190, 190 / 60 = 3 intervals make 15; if 4 were lost, 11
  // remain.
  const int64_t produced = bounded((end - slot.hold_time()) / interval) * amount;
  return {std::max<int64_t>(0, produced - slot.lost_item().item_num()),
          cave.output_time() * amount / interval, amount * 60 / interval};
}

int64_t CaveData::timeLeft(const MsgCaveUnit& slot) {
  return std::max<int64_t>(0, slot.earning_time() - ServerClock::getInstance().getNowTime());
}

bool CaveData::isIdle(const MsgCaveUnit& slot) { return slot.id() == 0 || timeLeft(slot) == 0; }

bool CaveData::isDoubleRaid() const {
  const MsgCaveInfo& info = m_msg_ans->cave_info();
  const int now = ServerClock::getInstance().secondsOfDay();
  // The beginning belongs to the window, the end does not.
  return info.double_begin() <= now && now < info.double_end();
}

bool CaveData::checkCave() const {
  return std::ranges::any_of(m_msg_ans->cave_list(), [](const MsgCaveUnit& slot) {
    return slot.id() == 0 || slot.status() == kWaits;
  });
}

bool CaveData::getCaveRedPointState() const {
  return checkCave() || RiskData::getInstance().checkRiskState();
}

bool CaveData::hasFullCave() const {
  return std::ranges::any_of(m_msg_ans->cave_list(), [](const MsgCaveUnit& slot) {
    // A slot that has never earned also has no time left, so an earning time above 0 is what tells
    // a finished cave from it.
    return slot.earning_time() > 0 && timeLeft(slot) == 0;
  });
}

std::string CaveData::whyNotRaid() const {
  // An empty text means that nothing stands in the way.
  return m_msg_ans->cave_info().token_num() > 0 ? "" : txt("txt_lingbaoling_not_enough");
}

DayLog CaveData::getCaveLog() const {
  enum { REPELLED = 7, ROBBED = 8 };
  DayLog log;
  for (const MsgCaveLogUnit& raid : m_msg_ans->cave_log()) {
    const std::string slot = nameOf(raid.cave_index()), robber = markupText(raid.role_name());
    const auto lost = [&](int item) {
      // The text below takes two amounts, so an item that the log entry lacks counts as 0.
      return item < raid.item_list_size() ? raid.item_list(item).item_num() : 0;
    };
    if (raid.result() == REPELLED) {
      log.add(raid.time(), plorx::fill(txt("txt_cave_attack_win"), robber, slot));
    } else if (raid.result() == ROBBED) {
      log.add(raid.time(),
              plorx::fill(txt("txt_cave_attack_lose"), robber, slot,
                          txt(CaveKind::ofCave(raid.id()).resourceWord), lost(0), lost(1)));
    }
  }
  return log;
}

// --- guards ---

void CaveData::markGuards() {
  // The marks are built up from nothing each time, so cards and trumps that no longer guard lose
  // theirs.
  clearCaveCardandTrump();
  // The shown slot last: its team is the one that is about to be changed.
  for (const bool shown : {false, true}) {
    for (const MsgCaveUnit& slot : m_msg_ans->cave_list()) {
      // The first pass takes the slots that are not shown, the second the shown one: with slot 2
      // of 3 shown, the order is 1, 3, 2. This matters because each call overwrites the trump of
      // the one shared defence team.
      if ((slot.cave_index() == shownIndex) == shown) markGuards(slot);
    }
  }
}

void CaveData::markGuards(const MsgCaveUnit& slot) {
  levelReadyDataManager& teams = levelReadyDataManager::getInstance();
  TeamSetting& defence = teams.at(LEVEL_CAVE, FIGHT_DEFENSE);
  defence.trump = slot.defend_team().trump_id();
  if (defence.trump > 0) m_guardingTrumps[defence.trump] = slot.cave_index();

  CardList guards;
  for (const int id : slot.defend_team().card_list()) {
    const Ref<HeroData> card(CardDataManager::sharedManager().getKaPaiById(id));
    const GameRole::Binding bound = GameRole::getRole().checkCardDefenceState(id);
    // A card that is missing, or bound to something other than a cave, is neither marked nor put
    // among the guards.
    if (!card || (bound != GameRole::NOT_BOUND && bound != GameRole::IN_CAVE)) continue;
    card->m_caveIndex = slot.cave_index();
    guards.push_back(card);
  }
  // Every slot leaves its marks on cards and trumps, but only the shown one may fill the team to
  // be edited.
  if (slot.cave_index() != shownIndex) return;
  if (!guards.empty()) defence.cards = std::move(guards);
  teams.caveToGuard = shownIndex;
}

void CaveData::clearCaveCardandTrump() {
  CardDataManager::sharedManager().clearCardCaveIndex();
  m_guardingTrumps.clear();
  levelReadyDataManager::getInstance().caveToGuard = 0;
}

int CaveData::caveOfTrump(int trump_id) const {
  const auto found = m_guardingTrumps.find(trump_id);
  // 0 means that the trump guards no cave.
  return found == m_guardingTrumps.end() ? 0 : found->second;
}

}  // namespace plorx
