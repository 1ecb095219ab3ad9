/*
 * Shows the arena from what ArenaData holds and redraws the part that an answer has changed. The
 * constructor draws at once from stored data, then asks for fresh data and draws again.
 * Challengers, defence and rewards each have a show method that can be run repeatedly, and the
 * change methods send a request whose success calls the matching one. Challenges are handed to
 * m_challenge, which asks for new challengers when the offer is outdated.
 */
#include "features/arena/ArenaScene.h"

#include <algorithm>

#include "features/arena/ArenaData.h"
#include "features/arena/FightListLayer.h"
#include "features/arena/HonorHallsLayer.h"
#include "features/friends/Friends.h"
#include "features/rank/OtherInfoData.h"
#include "features/rank/Rank.h"
#include "features/team/Team.h"
#include "msgarena.pb.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "player/SdkManager.h"
#include "player/TreasureData.h"
#include "records/HeroData.h"
#include "records/MagicKeyData.h"
#include "runtime/QKAudioManager.h"
#include "runtime/TimeTexts.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "tables/SceneResources.h"
#include "ui/dialogs/CommonRuleLayer.h"
#include "ui/ModulesManager.h"
#include "ui/QKTool.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/guide/Guidance.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/RoleIcon.h"
#include "widgets/icons/TreasureIcon.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

constexpr int kMusic = 1001, kRewardSlots = 4, kLastWeeklyRank = 1000, kDay = 24 * 3600;

ArenaData& arena() { return ArenaData::getInstance(); }

void leave() {
  arena().ClearHistory();
  goToCity();
}

}  // namespace

ArenaScene::ArenaScene() : SceneScreen("1arena/biWuXinXi", MODULE_LGS) {
  QKAudioManager::sharedAudioManager().playeMusicByMusicId(kMusic);
  SdkManager::getInstance().analytics_retention("battle");
  loadResourceForScene(ui_arena);
  bindButtons();
  showAll();
  CommonBarLayer::addTo(*this, leave, Bar::Arena);
  onPush({msgType_Arena}, [this] { showRewards(); });  // another has taken his rank

  // The button is empty while no challenger is listed, and then there is nothing to point at.
  const auto lead = [this](int guide) {
    if (guide == ForceType_arena && m_lastChallengeButton) pointAt(m_lastChallengeButton);
  };
  // Serves success and failure alike, so a refused request still leaves the stored state on screen
  // and the tutorial running. The exchange lets the guide start once, however often this is
  // called.
  const auto answered = [this, lead] {
    showAll();
    if (std::exchange(m_answered, true)) return;
    ui.after("guide", 0.1, [this, lead] { followGuide(ui, lead); });
  };
  arena().reqArena(ArenaData::GET_INFO, toShow(answered, [answered](int) { answered(); }));
}

void ArenaScene::bindButtons() {
  ui["ruleBtn"].bindBTN("擂鼓山规则说明按钮", [] { popup<CommonRuleLayer>(rule_JingJiChang); });
  ui["shopBtn"].bindBTN("擂鼓山商店按钮", [] { popup<HonorHallsLayer>(); });
  ui["infoBtn"].bindBTN("擂鼓山记录按钮", [] { popup<FightListLayer>(); });
  ui["learboardBtn"].bindBTN("擂鼓山排行榜按钮", [] { openRanks([] { openModule(MODULE_LGS); }); });
  ui["Button_4"].bindBTN("擂鼓山调整队伍按钮", [this] { changeDefence(); });
  ui["refresh"].bindBTN("擂鼓山对手列表刷新", [this] { changeChallengers(); });
  const auto toggle = [this] {
    m_weekly = !m_weekly;
    showRewards();
  };
  // Two buttons share one toggle because showRewards leaves just one of them visible at a time.
  ui["Image_128_0"].bindBTN("擂鼓山 每日奖励查看(图标按钮)", toggle);
  ui["Image_128_0_0"].bindBTN("擂鼓山每周奖励查看(图标按钮)", toggle);
}

void ArenaScene::showAll() {
  showChallengers();
  showDefence();
  showRewards();
}

void ArenaScene::changeChallengers() {
  arena().reqArena(ArenaData::CHANGE_TARGET, {this, [this] { showChallengers(); }});
}

void ArenaScene::showChallengers() {
  // Started anew with each list, since the answer that brought the challengers may also have
  // changed the wait.
  m_cooldown.start();
  // Reset before the list is cleared, or the tutorial could point at a button of a removed row
  // when no new row follows.
  m_lastChallengeButton = {};
  const View list = ui["ListView"].clear(), sample = ui["item_node"]["maincell"];
  for (const MsgTargetUnit& target : arena().getMsgAns().target_list()) {
    showChallenger(list.addItem(sample), target);
  }
}

void ArenaScene::showChallenger(const View& row, const MsgTargetUnit& target) {
  // Copied out, because the callbacks outlive this call while the target belongs to a message that
  // later answers change.
  const int gid = target.gid();
  row["rank"].setText(target.rank_no());
  row["name"].setText(target.nick_name());
  row["chandouli"].setText(target.power());
  row["Panel_Head"]
      .put(RoleIcon::createRoleIcon(target.head(), target.vip_level(), target.level(),
                                    target.title()))
      .setClickCallback([this, gid](RoleIcon&) { showOpponentInfo(gid); });
  // Each row overwrites it, so after the loop it is the button of the last challenger.
  m_lastChallengeButton = row["changeBtn"];
  m_lastChallengeButton.bindBTN("擂鼓山挑战按钮", [this, gid] { m_challenge.begin(gid); });
}

void ArenaScene::showOpponentInfo(int gid) {
  const auto show = [this] {
    const PlayerInfoView::Data opponent = OtherInfoData::getInstance().playerInfo();
    const Size screen = ui->contentSize();
    popup<PlayerInfoView>(opponent).ui->setPosition(screen.width / 2, screen.height / 2);
  };
  OtherInfoData::getInstance().reqOtherInfo(gid, CommonDefenseInfo::ARENA,
                                            onAnswer(show, tellFriendRefusal));
}

void ArenaScene::showDefence() {
  // Has to come first: the team read below is the installed copy, which this refreshes from the
  // last answer.
  arena().installTeams();
  const TeamSetting& team = levelReadyDataManager::getInstance().at(LEVEL_ARENA, FIGHT_DEFENSE);
  int64_t power = 0;
  size_t shown = 0;
  for (const View& place : ui.all("defender_")) {
    // Places beyond the end of the team get null, as do gaps within it; both stay cleared and add
    // no power.
    HeroData* card = shown < team.cards.size() ? team.cards[shown++].get() : nullptr;
    place.clear();
    if (!card) continue;  // the layout shows that there is room
    place.put(HeadIcon::createCardWithHero(card));
    power += card->fight;
  }

  const MagicKeyData* treasure = TreasureData::getInstance().getMagicKeyById(team.trump);
  // A treasure that is missing or not active hides the slot, so inside the branch the pointer is
  // not null.
  const View slot = ui["node_item_down"].setVisible(treasure && treasure->isActivate);
  if (slot->visible()) {
    slot["image_frame"].setPicture(treasureFrame(*treasure));
    slot["image_icon"].setPicture(fill("ui/icon/trumpIcon/fb_%d_c.png", team.trump));
    slot["label_level"].setText(fill("Lv.%d", treasure->mk_level));
    power += treasure->mk_fight;
  }
  // Cards and treasure together: heroes of 1200 and 900 with a treasure of 300 show 2400.
  ui["fangshouzhanli"].setText(power);
}

void ArenaScene::changeDefence() {
  openTeamSetup({.kind = LEVEL_ARENA,
                 .side = FIGHT_DEFENSE,
                 .save = [](const Reply& reply) { arena().saveTeam(FIGHT_DEFENSE, reply); },
                 .onOk = {this, [this] { showDefence(); }}});
}

void ArenaScene::showRewards() {
  for (const char* daily : {"description", "Image_ri", "Image_128_0_0"}) {
    ui[daily].setVisible(!m_weekly);
  }
  for (const char* weekly : {"description_zhou", "Image_zhou", "Image_128_0"}) {
    ui[weekly].setVisible(m_weekly);
  }
  const GameRole& role = GameRole::getRole();
  const MsgArenaInfo& info = arena().getMsgAns().arena_info();
  const int rank = m_weekly ? role.week_rank_no : role.rank_no;
  // A weekly rank of 0 or 1001 is shown as "1000+" and 1000 as itself. A daily rank is printed
  // unchanged, even when it is 0.
  const bool beyond = m_weekly && (rank == 0 || rank > kLastWeeklyRank);
  ui["jiangli_day"].setText(txt(m_weekly ? "txt_arena_week_ranking" : "txt_arena_curr_ranking"));
  ui["my_rank"].setText(beyond ? fill("%d+", kLastWeeklyRank) : std::to_string(rank));
  // The remainder keeps the time of day and drops whole days: 90000 seconds become 3600, one hour.
  ui["Text_25"].setText(formatClock((m_weekly ? info.weekly_time() : info.daily_time()) % kDay));
  ui["own"]["Panel_Head"].put(RoleIcon::createRoleIcon(role.m_head_id, 0));

  GameData& tables = GameData::getInstance();
  const auto tier = m_weekly ? tables.getWeeklyAreaCSVFile().getRowData(arena().getAreaWeekRank())
                             : tables.getDailyAreaCSVFile().getRowData(arena().getAreaDaylyRank());
  std::vector<int> items;
  // Hidden up front, because the row shown before may have had more items than this one.
  for (const View& count : ui.all("jiangli_icon_")) count.setVisible(false);
  // A missing table row counts as an empty one, which leaves all the slots without a reward.
  for (const ItemCount& item : tier.value_or(Row()).items(1, kRewardSlots)) {
    items.push_back(item.id);
    // The size after push_back is the slot number, so the first item goes to jiangli_icon_1.
    ui.at("jiangli_icon_", static_cast<int>(items.size()))
        .setText(isMoreThanTenThousand(item.count))
        .setVisible(true);
  }
  RewardSlots{"img_jiangli_icon_", 0.6f}.show(ui, items);
}

}  // namespace plorx
