/*
 * Takes a challenge from the button to the battle as a chain of answers. The team setup opens
 * first; leaving it runs askLeave, whose answer runs askOpponent, whose answer runs fight. The
 * opponent's gid and the mark that a request is under way are shared by all the steps.
 */
#include "features/arena/ArenaChallenge.h"

#include "features/arena/ArenaData.h"
#include "features/fight/Fight.h"
#include "features/friends/Friends.h"
#include "features/income/Income.h"
#include "features/rank/OtherInfoData.h"
#include "features/team/Team.h"
#include "msgotherinfo.pb.h"
#include "names/originalRes_background.h"
#include "player/BattleTeam.h"
#include "player/GameRole.h"
#include "player/guide/GuideIds.h"
#include "ui/WhyNot.h"
#include "widgets/guide/Guidance.h"

namespace plorx {
namespace {

constexpr int kRankChanged = 1103;

bool tellWhyNot() {
  return refuseFor(ArenaData::getInstance().whyNot(ArenaData::BEFORE_FIGHT_CHECK));
}

}  // namespace

void ArenaChallenge::begin(int opponentGid) {
  if (m_underWay) return;
  // Tested ahead of tellWhyNot, which would answer a lack of energy with a text instead of the
  // offer to buy some.
  if (GameRole::getRole().energy < GameRole::kFightEnergy) return buyEnergy();
  if (tellWhyNot()) return;
  m_opponent = opponentGid;
  const auto storeTeam = [this](const TeamSetting&, const Reply& stored) {
    if (!m_underWay) ArenaData::getInstance().saveTeam(FIGHT_ATTACK, stored);
  };
  challengeWithTeam(LEVEL_ARENA, *this, storeTeam, [this] { askLeave(); });

  GuideManager& guides = GuideManager::getInstance();
  if (guides.getCurrentGuideId() == ForceType_arena) reportGuide(ForceType_arena);
  guides.sendFinishIfNot(tipGuideId_arena);
}

Reply ArenaChallenge::then(void (ArenaChallenge::*step)(), Refused refused) {
  // The ticket lives in the success callback, so m_underWay holds for as long as the reply does,
  // and begin and storeTeam stand back meanwhile.
  return onAnswer(
      *this, [this, step, ticket = m_underWay.begin()] { (this->*step)(); },
      [this, refused = std::move(refused)](int code) {
        refused(code);
        if (code == kRankChanged) m_outdated();
      });
}

void ArenaChallenge::askLeave() {
  // Asked again because energy and the wait may have changed while the team setup was open.
  if (tellWhyNot()) return;
  ArenaData::getInstance().checkChallenge(m_opponent, then(&ArenaChallenge::askOpponent));
}

void ArenaChallenge::askOpponent() {
  OtherInfoData::getInstance().reqOtherInfo(m_opponent, CommonDefenseInfo::ARENA,
                                            then(&ArenaChallenge::fight, tellFriendRefusal));
}

void ArenaChallenge::fight() {
  // Reached only through the success of reqOtherInfo, so this answer is the opponent's.
  const MsgAnsOtherInfo& other = OtherInfoData::getInstance().getOtherInfoAns();
  BattleSetup setup = BattleSetup::against(fight_type_jingji, other.comm_team(), res::cj_004);
  setup.level.setSummonInfo(other.summon_card_info());
  setup.opponent = {other.role_info().nick_name(), other.role_info().head()};
  BattleTeam::getInstance().mark(BattleTeam::AreaScene);
  ArenaData::getInstance().ClearHistory();
  enterBattle(std::move(setup));
}

}  // namespace plorx
