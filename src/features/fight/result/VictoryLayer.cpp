/*
 * Fills the result screen in one pass from the constructor, then plays the layout's "show"
 * animation. Its "count" frame starts the experience bars that cardEffect() queued in m_expBars,
 * and a moment later brings up the news: finds and level-ups. The replay and next-stage buttons
 * ask tellNews() first and act only when it has put nothing in front of the player; m_toldNews,
 * shared with the timer, lets the news come once. The switches are applied before the other steps,
 * because some of these read what is visible in the layout.
 */
#include "features/fight/result/VictoryLayer.h"

#include <fmt/format.h>

#include <algorithm>

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"
#include "features/campaign/Campaign.h"
#include "features/fairyau/Fairyau.h"
#include "features/fairyau/FairyauCopyData.h"
#include "features/fight/FightLeaving.h"
#include "features/fight/FightRequests.h"
#include "features/fight/FightSwitches.h"
#include "features/mountain/MountainData.h"
#include "features/plunder/ReaveScriptData.h"
#include "msgfairyau.pb.h"
#include "msgmountain.pb.h"
#include "player/GameRole.h"
#include "player/guide/GuideManager.h"
#include "player/ItemTypes.h"
#include "player/LevelDataManager.h"
#include "runtime/Texts.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/popups/TeamLayer.h"

namespace plorx {
namespace {

constexpr int kPlaces = 5;  // for cards, for items
constexpr int kStars = 3;
constexpr double kFollowUpDelay = 0.1;
constexpr const char* kEndedTitle = "sheets/img_js_zdjs.png";

// The stage that this win has opened; 0 when it has opened none.
int newlyOpenedStage() {
  LevelDataManager& stages = LevelDataManager::getInstance();
  const int kind = stages.getPlotType();
  // The next stage counts as new only while it is the highest one opened for this plot type.
  // Winning stage 3 again when stage 7 is the highest gives 0, as do the last stage and the other
  // plot types.
  if (kind != plot_normal && kind != plot_elite) return 0;
  const LevelData* next = stages.getNextLevelData(GameData::getInstance().curlevelId, kind);
  return next && next->levelID == stages.getMaxOpenedLevel(kind) ? next->levelID : 0;
}

// Moves the first so many of a row's places into its middle.
void centre(const std::vector<View>& places, size_t used) {
  // With nothing used, places[used - 1] below would lie outside the list. A caller may not pass
  // more than there are places.
  if (used == 0) return;
  // Half the gap between the last place and the last used one. For places at x 0, 100, 200, 300
  // and 400 with three used, the shift is (400 - 200) / 2 = 100, so the used ones stand at 100,
  // 200 and 300.
  const Vec2 shift = (places.back()->position() - places[used - 1]->position()) * 0.5f;
  for (const View& place : places) place->setPosition(place->position() + shift);
}

}  // namespace

VictoryLayer::VictoryLayer(FightLogicManager& battle)
    : ResultLayer("1settle/zhandoushengli", battle, true) {
  setName("VictoryLayer");
  showLight("node_light_place");
  FightSwitches::applyToResult(ui, battle.levelType);
  addButtons();
  playerInfo();
  addGoldAndExp();
  addStar();
  addItem();
  // Bound before play() below, so that the animation cannot reach the frame without its handler.
  ui.onFrameEvent("count", [this] {
    showExpEffect();
    ui.after("follow", kFollowUpDelay, [this] { tellNews(); });
  });
  ui.play("show");
}

void VictoryLayer::addButtons() {
  const View replay = ui["BtnReplay"];
  // Hiding it here also keeps the next-stage button away during the guide, since that one only
  // ever takes the place of a visible replay button.
  if (GuideManager::getInstance().isInGuide()) replay.setVisible(false);
  replay.bindBTN("胜利重玩", [this] {
    // A press before the timer has fired shows the news instead; the battle starts over on a press
    // that finds nothing to tell.
    if (!tellNews()) replayCB();
  });
  bindReturn("BtnReturn", "胜利返回", replay);
  bindStatistics("Btn_DataStatistics");

  const int next = replay->visible() ? newlyOpenedStage() : 0;
  if (next == 0) return;
  replay.setVisible(false);
  ui["BtnNextLevel"].setVisible(true).bindBTN("胜利下一关", [this, next] {
    // News leaves curlevelId as it was; the stage changes only when the battle really follows.
    if (tellNews()) return;
    GameData::getInstance().curlevelId = next;
    replayCB();
  });
}

// --- the cards ---

void VictoryLayer::playerInfo() {
  const GameRole& role = GameRole::getRole();
  const auto isProtagonist = [&role](const FightHero* fighter) {
    // Compared by object id; without a protagonist no card passes.
    return role.zhujue && fighter->getObjectId() == role.zhujue->getObjectId();
  };
  Fighters cards = m_battle->getTeamManager().readyForFightArray;
  // The cut comes before the filter, so a summoned fighter among the first five leaves four cards
  // at most: a sixth does not move up.
  if (cards.size() > kPlaces) cards.resize(kPlaces);
  // Summoned fighters go and the protagonist stays. Another card stays only if it belongs to this
  // player, and in fight_type_huodong2 not even then.
  std::erase_if(cards, [&](const FightHero* fighter) {
    if (fighter->isSummonObject()) return true;
    if (isProtagonist(fighter)) return false;
    return m_battle->levelType == fight_type_huodong2 || fighter->getHeroData().gid != role.gid;
  });
  // The protagonist comes first; the others keep their order.
  std::ranges::stable_partition(cards, isProtagonist);

  const std::vector<View> rows = ui.all("HeadNode_", cards.size());
  for (size_t i = 0; i < cards.size(); ++i) cardEffect(rows[i], *cards[i]);
  centre(rows, cards.size());
}

void VictoryLayer::cardEffect(const View& row, FightHero& fighter) {
  HeroData& card = fighter.getHeroData();
  row.setVisible(true);
  HeadIcon& head = row["touxiangweizhi"].put(HeadIcon::createCardWithHero(&card));
  head.setLvl(std::to_string(card.heroLevel));

  // This mode shows what health and skill progress the card has left and returns before any
  // experience is shown or queued. A fallen card has both bars at 0.
  if (m_battle->levelType == fight_type_huodong3) {
    const bool fallen = fighter.getHp() <= 0;
    if (fallen) head.setGray();
    row["Panel_HPAngry"].setVisible(true);
    row["LoadingBar_1_0"].setProgress(fallen ? 0 : fighter.getHpPercentage());
    row["LoadingBar_2"].setProgress(fallen ? 0 : fighter.getActiveSkillProgressPercentage());
    return;
  }
  // Looked up by the fighter's address, so it must be the very object that the battle recorded at
  // its start.
  const FightLogicManager::Result::Before& before = m_battle->result->before.at(&fighter);
  const int experience = m_battle->currentLevel.experience;
  row["Panel_Exp"].setVisible(experience > 0 &&
                              RESULT_CONF(m_battle->levelType, result_showCardExp) > 0);
  row["Text_1"].setText("+" + std::to_string(experience));
  const View bar = row["LoadingBar_1"].setProgress(before.expRate);
  // Beyond the top level the bar stays at its earlier rate and no level-up sign is set.
  if (card.heroLevel > KP_MAX_LEVEL) return;
  // In percent, as expRate is: 30 of 120 gives 25. A level that needs no experience gives 0 rather
  // than a division by zero.
  const double rate = card.JingYanShenJi > 0 ? card.JingYan * 100.0 / card.JingYanShenJi : 0;
  m_expBars.push_back({bar, {before.level, before.expRate}, {card.heroLevel, rate}});
  row["shengjile"].setVisible(before.level < card.heroLevel);
}

void VictoryLayer::showExpEffect() {
  // Each tick moves every bar a step and drops those that have arrived; the schedule ends with the
  // last of them. The comparison is exact, so advanceExperience() has to land on the target
  // itself. With no bars queued, the first tick ends it.
  schedule("experience", [this](double seconds) {
    for (ExpBar& one : m_expBars) {
      one.now = advanceExperience(one.now, one.target, seconds);
      one.bar.setProgress(one.now.rate);
    }
    std::erase_if(m_expBars, [](const ExpBar& one) { return one.now == one.target; });
    if (m_expBars.empty()) unschedule("experience");
  });
}

// --- what the battle has brought ---

void VictoryLayer::addGoldAndExp() {
  const LevelData& level = m_battle->currentLevel;
  // Read before show() runs, which hides the same label for an amount of 0. The bonus icons below
  // thus depend on the layout's own state and not on the coins won.
  const bool counted = ui["Text_gold"]->visible();
  const auto show = [this](std::string_view text, std::string_view icon, int64_t amount) {
    ui[text].setText(fmt::format("X{}", amount));
    if (amount > 0) return;
    // Most modes pay in items alone, and "X0" above 900 coins reads like a mistake.
    ui[text].setVisible(false);
    ui[icon].setVisible(false);
  };
  show("Text_gold", "gold_icon", static_cast<int64_t>(m_battle->drops().jinqian));
  // The amount beside this icon is the level's power, not the experience that cardEffect() writes
  // on the cards.
  show("Text_exp", "exp_icon", level.power);
  if (!counted || RESULT_CONF(m_battle->levelType, result_addgold) <= 0) return;

  struct Term {
    int value;
    bool perMille;
    const char* name;
  };
  // The order is that of the numbered icons and panels in the layout. Per-mille values turn into
  // percent, 125 into "12.5%", and the others are added flat, 50 as "+50".
  const Term terms[] = {{level.rightGold, true, "txt_lingditequankong"},
                        {level.attrGold, false, "txt_jinqiantequan"},
                        {level.attrExp, false, "txt_jingyantequan"},
                        {level.trumpGold, true, "txt_fabaotequan"},
                        {level.trumpExp, true, "txt_fabaotequan"}};
  // The original places are noted before any icon moves. Icons in use then fill them from the
  // front without gaps: if only the second and fourth terms count, they take places one and two.
  std::vector<Vec2> places;
  for (const View& icon : ui.all("Image_right_add")) places.push_back(icon->position());
  auto place = places.begin();
  int number = 0;
  for (const Term& term : terms) {
    const View icon = ui.at("Image_right_add", ++number), note = ui.at("Panel_tanchuang_", number);
    if (term.value <= 0) continue;
    note["Text_1_0_0"].setText(term.perMille ? fmt::format("{}%", term.value / 10.0)
                                             : fmt::format("+{}", term.value));
    note["Text_1_1"].setText(txt(term.name));
    icon->setPosition(*place++);
    // The explanation shows only while the icon is held.
    icon.setVisible(true).bindHold([note] { note.setVisible(true); },
                                   [note] { note.setVisible(false); });
  }
}

void VictoryLayer::addStar() {
  const int type = m_battle->levelType;
  const FightLogicManager::Result& result = *m_battle->result;
  // fight_type_huodong2 lights all three, whatever the battle has counted.
  const int stars = type == fight_type_huodong2 ? kStars : result.combatStarNum;
  for (int i = 1; i <= kStars; ++i) {
    ui.at("node_star_", i)["image_light_star"].setVisible(stars >= i);
  }
  if (type == fight_type_xianMengFuBen || isTerritoryFight(type)) {
    if (result.harm_count > 0) showTotal("txt_shanghaitongji", result.harm_count);
    if (result.xianmeng_chaoshi) ui["Image_icon"].setPicture(kEndedTitle);
  } else if (isClayTrial(*m_battle)) {
    showTotal("txt_zhanshashuliang", m_battle->drops().enemySummonedDieNum);
    ui["Image_icon"].setPicture(kEndedTitle);
  }
  showPlunderScore();
}

void VictoryLayer::showTotal(std::string_view title, int total) const {
  ui["Panel_xianmeng"].setVisible(true);
  ui["Text_title"].setText(txt(title));
  ui["Text_hurtCount"].setText(total);
}

void VictoryLayer::addItem() {
  // A list of its own, since the mode's extra rewards are appended before all are merged.
  std::vector<MsgItemUnit> items = m_battle->currentLevel.item_list_;
  if (m_battle->levelType == fight_type_huodong3) {
    const auto& awards = MountainData::getInstance().getMsgAns().award_list();
    items.insert(items.end(), awards.begin(), awards.end());
  }
  const int coins = ReaveScriptData::getInstance().wonCoins();
  if (m_battle->levelType == fight_type_fabao && coins > 0) {
    // The coins have no entry in the lists, so one is made up, with the same constant as type and
    // id.
    MsgItemUnit& item = items.emplace_back();
    item.set_item_type(ITEM_TYPE_DUOBAOBI);
    item.set_item_id(ITEM_TYPE_DUOBAOBI);
    item.set_item_num(coins);
  }
  const std::vector<ShownReward> rewards = mergeRewards(items);
  const std::vector<View> places = ui.all("itemNode_");
  const size_t shown = std::min(rewards.size(), places.size());
  for (size_t i = 0; i < shown; ++i) {
    ItemIcon& icon = places[i].put(ItemIcon::create(rewards[i].id, rewards[i].count));
    icon.setTag(rewards[i].id);
    icon.equip_key = rewards[i].equipKey;
  }
  centre(places, shown);
  // What has no place is only counted: 8 rewards on 5 places give 3. The subtraction cannot wrap,
  // as shown is never above the size.
  const auto more = static_cast<int>(rewards.size() - shown);
  ui["more_items"].setVisible(more > 0).setText(fill(txt("txt_fight_more_items"), more));
  const int chests = m_battle->drops().collectedBoxes;
  // Chests are named only beside at least one shown item.
  ui["chests"].setVisible(chests > 0 && shown > 0)["chest_count"].setText(fill("X%d", chests));
  // On the board, where the clay trial pays only for those who fell.
  const bool follows = m_battle->levelType == fight_type_tansuoPVE &&
                       (!isClayTrial(*m_battle) || m_battle->drops().enemySummonedDieNum > 0);
  const bool replay = m_battle->levelType == fight_type_jingji_huifang;
  ui["no_items"].setText(txt(follows  ? "txt_fight_items_follow"
                             : replay ? "txt_fight_replayed"
                                      : "txt_fight_no_items"));
  ui["no_items"].setVisible(shown == 0);
}

bool VictoryLayer::tellNews() {
  // The flag is set before anything opens, so each later call returns false and lets the buttons
  // go on.
  if (std::exchange(m_toldNews, true)) return false;
  // Kept in a variable because both must run: joined directly by ||, finds would keep the level-up
  // from showing.
  const bool found = tellFinds();
  return showLevelUp() || found;  // the level in front
}

bool VictoryLayer::tellFinds() const {
  const int type = m_battle->levelType;
  if (type == fight_type_xianMengFuBen) {
    const MsgItemList& spoils = FairyauCopyData::getInstance().getMsgFairyauCopy().mon_list();
    if (!spoils.item_info().empty()) showGuildSpoils(spoils);
    return !spoils.item_info().empty();
  }
  // Other modes stop at the type check and never ask for a prize level. Which list opens is
  // decided when the callback runs.
  return isOneOf(type, {fight_type_normal, fight_type_elite}) && openPrizeLevel([] {
           const bool money = LevelDataManager::getInstance().getPlotType() == plot_money;
           openModule(MODULE_QXZL_XZ, {.varg1 = int{money ? TYPE_LEVEL_PIXIU : TYPE_LEVEL_BOX}});
         });
}

}  // namespace plorx
