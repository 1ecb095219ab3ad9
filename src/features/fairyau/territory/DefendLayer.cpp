/*
 * Shows who defends the guild's castles, the player's own defence team and the state of the first
 * wall, and opens the popups that change them. The list, walls and stones are read from the shared
 * castle answer, and the team from the local store that showTeam updates out of it. Questions
 * follow one another: the defence is asked first, and its answer asks for the stones.
 */
#include "features/fairyau/territory/DefendLayer.h"

#include <algorithm>

#include "features/fairyau/GuildTeams.h"
#include "features/fairyau/territory/Castle.h"
#include "features/fairyau/territory/DefencePlans.h"
#include "features/fairyau/territory/FazhenLayer.h"
#include "features/fairyau/territory/WallLayer.h"
#include "features/team/Team.h"
#include "msgcastle.pb.h"
#include "player/GameRole.h"
#include "player/TreasureData.h"
#include "records/HeroData.h"
#include "records/MagicKeyData.h"
#include "runtime/Find.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/lists/RankTable.h"
#include "widgets/Outdated.h"

namespace plorx {
namespace {

using Castles = FairyauCastleData;

const auto& defenders() {
  return Castles::getInstance().getMsgCastleAns().defend_info().defend_list();
}

const MsgCastleDefendUnit* defenderOf(int64_t gid) {
  return findIn(defenders(), &MsgCastleDefendUnit::gid, gid);
}

// Counts the defenders of each open wall, wall 1 at index 0. A gid that is not among the defenders
// gives wall 0, not posted.
WallPosts postsOf(int gid) {
  const Castles& castles = Castles::getInstance();
  std::vector<int> counts;
  for (int wall = 1; wall <= castles.openWalls(); ++wall) {
    counts.push_back(castles.defendersOf(wall));
  }
  const MsgCastleDefendUnit* defender = defenderOf(gid);
  return {std::move(counts), defender ? defender->defend_wall() : 0};
}

// Posts one member on a wall. It stays open, and the back key is the defence screen's.
class DefendWallView : public Screen {
 public:
  DefendWallView(int gid, Callback<> posted)
      : Screen("1fairyauTerritory/bufang"), m_posts(postsOf(gid)) {
    for (int wall = 1; wall <= kWalls; ++wall) {
      ui.at("Text_chengqiang_", wall).setText(fill("%s%d", txt("txt_changqiang_name"), wall));
      ui.at("CheckBox_", wall).bindCheck([this, wall](bool ticked) {
        m_posts.choose(ticked ? wall : 0);
        // Redrawn from the plan, since choose refuses a full wall and the tapped box must then
        // lose its tick. It also unticks the wall chosen before. Unticking his own wall leaves 0,
        // which the OK button sends as it is.
        show();
      });
    }
    ui["Text_Lvl_Limit_3"].setText(fill("%d%s", 5, txt("txt_jixianmengkaiqi")));
    ui["Text_Lvl_Limit_4"].setText(fill("%d%s", 10, txt("txt_jixianmengkaiqi")));
    ui["Button_Close"].bindBTN("关闭", [this] { close(); });
    ui["Button_Cancle"].bindBTN("取消", [this] { close(); });
    const auto showPosts = [this, gid] {
      // Starts a new plan from the last answer, so a tick that was not sent is dropped.
      m_posts = postsOf(gid);
      show();
    };
    const auto done = [showPosts, posted = std::move(posted)] {
      posted();
      showPosts();
    };
    const auto ask = [this, showPosts] {
      Castles::getInstance().reqCastle(Castles::GetDefence, toShow(showPosts));
    };
    ui["Button_OK"].bindBTN("确定", [=, this] {
      Castles::getInstance().placeDefender(gid, m_posts.chosen(), onAnswer(done, outdated(ask)));
    });
    show();
  }

 private:
  static constexpr int kWalls = 4;

  void show() const {
    for (int wall = 1; wall <= kWalls; ++wall) {
      const bool open = wall <= m_posts.openWalls();
      // With 0 chosen no box is ticked, as walls count from 1.
      ui.at("CheckBox_", wall).setVisible(open).setChecked(wall == m_posts.chosen());
      ui.at("img_suo_", wall).setVisible(!open);
      ui.at("Text_Lvl_Limit_", wall).setVisible(!open);
      const View count = ui.at("Text_Count_", wall).setVisible(open);
      // Asked for open walls alone: defendersOf looks the wall up with at(), which throws beyond
      // the last open one.
      if (open) count.setText(fill("%d/%d", m_posts.defendersOf(wall), Castles::kDefendersOfAWall));
    }
  }

  WallPosts m_posts;
};

}  // namespace

struct DefendLayer::DefenderRow : TableItem<MsgCastleDefendUnit> {
  explicit DefenderRow(Ref<Node> root) : TableItem(std::move(root)) {
    ui["Btn_Detail"].bindBTN("布防", [this] { touched(); });
  }

  void setData(const MsgCastleDefendUnit& member) override {
    setSubject(member.gid());
    putRowAvatar(ui["Panel_Item"], member.head(), member.vip_level(), member.level());
    ui["Txt_Name"].setText(member.nick_name());
    ui["Text_Fight"].setText(member.fighting());
    const int wall = member.defend_wall();
    // Both views get the condition and not a plain true, so a row that is given another member
    // without a wall hides them again.
    ui["img_chengqiang_1"].setVisible(wall != 0);
    ui["Text_chengqiang_1"].setVisible(wall != 0).setText(
        fill("%s%d", txt("txt_chengqiang"), wall));
  }
};

DefendLayer::DefendLayer(bool officer, bool warRuns)
    : CastlePopup("1fairyauTerritory/fangshou_gai"),
      m_officer(officer),
      m_warRuns(warRuns),
      m_list(TableView<DefenderRow>::create(ui["ScrollView_Root"], ui["Panel_Root_0"])) {
  m_list->touchItemCallback_ = [this](DefenderRow& row, int) { post(row.entry().gid()); };
  ui["Btn_TiaoZheng"].bindBTN("调整队伍", [this] { changeTeam(); });
  for (const View& slot : ui.all("Panel_")) slot.bindTouch("调整队伍", [this] { changeTeam(); });
  // Sets onClosed before the popup is added. Closing the formation asks for the stones alone;
  // closing the walls asks for the whole defence.
  const auto open = [this](const Ref<CastlePopup>& screen, View::Call closed) {
    screen->onClosed = {this, std::move(closed)};
    addChild(screen);
  };
  ui["btn_fazhen"].bindBTN("阵法",
                           [this, open] { open(make<FazhenLayer>(), [this] { askStones(); }); });
  ui["btn_chengqiang"].bindBTN("城墙",
                               [this, open] { open(make<WallLayer>(), [this] { askDefence(); }); });
  showDefence();  // the map has just asked for it
  askDefence();
}

// Defined here, where DefenderRow is complete; the header just declares it.
DefendLayer::~DefendLayer() = default;

void DefendLayer::askDefence() {
  m_awaitsDefence = true;
  castles().reqCastle(Castles::GetDefence, toShow([this] {
                        // Cleared before askStones, which would otherwise see the defence as still
                        // awaited and ask for it again, without end.
                        m_awaitsDefence = false;
                        refresh();
                        askStones();
                      }));
}

void DefendLayer::askStones() {
  // Asking for the defence again loses nothing, since its answer leads back here with the flag
  // cleared.
  if (m_awaitsDefence) return askDefence();  // which a new question would put an end to
  castles().reqCastle(Castles::GetStones, toShow([this] {
                        ui["Text_zhenfadengji_val"].setText(answer().stone_info().level());
                        ui["Text_zhenshi_val"].setText(answer().stone_info().stone_num());
                      }));
}

// For fresh answers and changes. The constructor calls showDefence alone, so the list does not
// move before the first answer.
void DefendLayer::refresh() {
  showDefence();
  turnToUnposted();
}

void DefendLayer::showDefence() {
  ui["Text_No_List"].setVisible(defenders().empty());
  m_list->showItems({defenders().begin(), defenders().end()});
  showTeam();
  showWalls();
}

void DefendLayer::turnToUnposted() {
  constexpr int kInSight = 3;
  const auto unposted = std::ranges::find(defenders(), 0, &MsgCastleDefendUnit::defend_wall);
  if (unposted == defenders().end()) return;
  // Stops where the last three rows are still in sight. Of ten defenders, a first unposted at
  // index 4 scrolls by 4, and one at index 9 by 7. With three or fewer the result is at most 0 and
  // the list stays put.
  const int above =
      std::min(static_cast<int>(unposted - defenders().begin()), defenders().size() - kInSight);
  if (above <= 0) return;
  m_list->jumpToTop();
  m_list->scrollItemOffset(-above);
}

void DefendLayer::showTeam() {
  // If the player is among the defenders, the server's team replaces the stored one; otherwise the
  // stored one is shown.
  if (const MsgCastleDefendUnit* self = defenderOf(GameRole::getRole().gid)) {
    keepTeam(LEVLE_FAIRYAU_CASTLE, FIGHT_DEFENSE, self->team_info());
  }
  const TeamSetting& team =
      levelReadyDataManager::getInstance().at(LEVLE_FAIRYAU_CASTLE, FIGHT_DEFENSE);
  const auto treasure = TreasureData::getInstance().getMagicKeyById(team.trump);
  int64_t power = treasure ? treasure->mk_fight : 0;
  const std::vector<View> slots = ui.all("Panel_"), heads = ui.all("Node_Head_", slots.size());
  for (size_t i = 0; i < slots.size(); ++i) {
    // The slot is the picture of an empty place and shows where no card stands: with four cards,
    // the slots from index 4 on are visible.
    slots[i].setVisible(i >= team.cards.size());
    // Cleared first, so that a redraw neither stacks heads nor leaves one on a place that is now
    // empty.
    heads[i].clear();
    if (i >= team.cards.size()) continue;
    heads[i].put(HeadIcon::createCardWithHero(team.cards[i].get())).setScale(0.7f);
    power += team.cards[i]->fight;
  }
  ui["Txt_Fight_Power"].setText(power);
}

// Takes wall 1 of the first castle that lists walls at all and looks no further. If no castle
// lists any, the texts stay as they were.
void DefendLayer::showWalls() {
  for (const MsgCastleWallInfo& castle : answer().wall_info()) {
    if (castle.wall_list().empty()) continue;
    const auto first = std::ranges::find(castle.wall_list(), 1, &MsgCastleWallUnit::id);
    if (first == castle.wall_list().end()) return;
    ui["Text_dengji_val"].setText(first->level());
    ui["Text_jingyan_val"].setText(wallExperience(first->exp(), first->level_exp()));
    return;
  }
}

// Checks the rank before the war, so a member who is no officer hears of his rank in either case.
void DefendLayer::post(int gid) {
  if (!m_officer) return tell("txt_quanxianbuzu");
  if (m_warRuns) return tell("txt_huodongqijianbunengzhufang");
  addChild(make<DefendWallView>(gid, Callback<>(this, [this] {
                                  tell("txt_chengqiangbufangchenggong");
                                  refresh();
                                })));
}

void DefendLayer::changeTeam() {
  if (m_warRuns) return tell("txt_huodongqijianbunengtiaozhengduiwu");
  const auto save = [](const Reply& reply) {
    // Sends the team held under LEVEL_TEMP.
    castles().setTeam(Castles::SetDefenceTeam, teamOf(LEVEL_TEMP, FIGHT_DEFENSE), reply);
  };
  const auto saved = [this] {
    tell("txt_tiaozhengduiwuchenggong");
    // Before the refresh, because showTeam reads the castle's stored team whenever the player is
    // not in the defenders' list.
    acceptTeam(LEVLE_FAIRYAU_CASTLE, FIGHT_DEFENSE);
    refresh();
    askStones();
  };
  openTeamSetup({.kind = LEVLE_FAIRYAU_CASTLE,
                 .side = FIGHT_DEFENSE,
                 .parent = this,
                 .save = save,
                 .onOk = {this, saved}});
}

}  // namespace plorx
