/*
 * Fetches the teams for a guided battle from the server and starts that battle.
 * startOpeningFight() hangs a GuideNode on the running scene; the node requests the teams for the
 * current guide id, checks the answer, and passes the setup made by setupOf() to enterBattle(). A
 * refused request and an unusable answer both end in giveUp(), which tells the caller through his
 * callback.
 */
#include "engine/scene/Director.h"
#include "features/fight/Fight.h"
#include "features/guide/Guide.h"
#include "msgguide.pb.h"
#include "names/audio_background.h"
#include "player/guide/GuideData.h"
#include "player/guide/GuideManager.h"
#include "runtime/ErrorCodes.h"
#include "tables/GameData.h"
#include "widgets/Reactions.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

constexpr int kRuneForShow = 37010;

BattleSetup setupOf(const MsgAnsGuide& answer) {
  BattleSetup setup;
  LevelData& level = setup.level;
  level.levelType = fight_type_guideStart;
  level.levelMusic = res::music003_mp3;
  level.levelMap = "res/layout/originalRes/background_UI/cj_guide.jpg";
  const int plot = GuideManager::getInstance().getPlotId(ForceType_startFight);
  // With a plot id of 0 or less the level keeps its default plots.
  if (plot > 0) level.plots = {plot};
  // There is one round for each friend team. enter() has checked that the enemy teams are at least
  // as many: 3 friend teams against 2 enemy teams do not get here.
  level.totalRound = answer.friend_team_size();
  level.aux_card_list.assign(answer.aux_card_list().begin(), answer.aux_card_list().end());
  level.monster_list_.assign(answer.enemy_team().begin(), answer.enemy_team().end());
  level.setSummonInfo(answer.summon_card());
  setup.guideTeams.assign(answer.friend_team().begin(), answer.friend_team().end());
  return setup;
}

// Waits for the teams in the scene from which the player came, and ends with it.
class GuideNode : public Node {
 public:
  explicit GuideNode(Callback<> failed) : m_failed(std::move(failed)) {}

 private:
  void onEnter() override {
    scheduleOnce([this] { ask(); }, 0);
  }

  void ask() {
    const auto refused = [this](int code) {
      CCMessageBoxForErrno(code);
      giveUp();
    };
    GuideData::getInstance().reqGuide(GuideData::GetTeam,
                                      GuideManager::getInstance().getCurrentGuideId(),
                                      onAnswer(*this, [this] { enter(); }, refused));
  }

  void enter() {
    const MsgAnsGuide& answer = GuideData::getInstance().getMsgGuide();
    if (answer.friend_team().empty() || answer.enemy_team_size() < answer.friend_team_size()) {
      dealErrorCode(errorcodes::ERROR_FIND_MSG_NULL);
      return giveUp();
    }
    GameData::getInstance().curRuneId = kRuneForShow;
    enterBattle(setupOf(answer));
  }

  void giveUp() {
    // The callback runs before the removal, which may destroy this node and m_failed with it.
    m_failed();
    removeFromParent();
  }

  Callback<> m_failed;
};

}  // namespace

void startOpeningFight(Callback<> failed) {
  Director::get().runningScene()->addChild(make<GuideNode>(std::move(failed)));
}

}  // namespace plorx
