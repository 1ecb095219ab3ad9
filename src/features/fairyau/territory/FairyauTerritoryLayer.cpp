/*
 * Draws the castles on a map of places, keeps them in m_castles and shows the war's countdown on a
 * one-second tick. Fresh data comes in through reqTerritoryMsg() and is drawn by
 * refreshTerritoryInfo(); a change of phase, a new day, the refresh event and closed popups lead
 * there. A tap on a castle opens a description, or the fight screen while its state is FIGHT. The
 * rank, defence, auction and report buttons ask the server first and open their popup from the
 * answer.
 */
#include "features/fairyau/territory/FairyauTerritoryLayer.h"

#include <algorithm>

#include "features/fairyau/FairyauData.h"
#include "features/fairyau/FairyauScene.h"
#include "features/fairyau/TenPlacesMap.h"
#include "features/fairyau/territory/AuctionLayer.h"
#include "features/fairyau/territory/DefendLayer.h"
#include "features/fairyau/territory/FairyauTerritoryDetailLayer.h"
#include "features/fairyau/territory/FairyauTerritoryInfoLayer.h"
#include "features/fairyau/territory/FairyauTerritoryRankLayer.h"
#include "features/fairyau/territory/GuajiMgr.h"
#include "msgcastle.pb.h"
#include "msgfairyau.pb.h"
#include "net/Poll.h"
#include "runtime/TimeTexts.h"
#include "tables/ServerClock.h"
#include "ui/dialogs/CommonRuleLayer.h"
#include "ui/dialogs/LogLayer.h"
#include "ui/QKTool.h"
#include "ui/Tell.h"

namespace plorx {
namespace {

using Castles = FairyauCastleData;

constexpr Color kOwnGuild{143, 240, 138}, kOtherGuild{255, 255, 255};
// Indexed by phase - 1, so phase 1 takes the first title. NO_WAR has to be sorted out before, as
// updateUI() does.
constexpr const char* kPhaseTitles[] = {"txt_count_down_name_1", "txt_count_down_name_2",
                                        "txt_count_down_name_3", "txt_count_down_name_4"};

Castles& castles() { return Castles::getInstance(); }

// RESULT goes before the calendar. Otherwise the day difference decides: 2 gives the text with a 2
// in it, 0 the start text and -1 the end text.
std::string dayText(const Castle& castle) {
  if (castle.state == Castles::RESULT) return txt("txt_battle_state_jisuanzhong");
  const int days = getIntervalDay(ServerClock::getInstance().getNowTime(), castle.opens);
  if (days > 0) return fill(txt("txt_battle_time_str"), days);
  return txt(days < 0 ? "txt_battle_state_end" : "txt_battle_state_start");
}

// What a castle is worth, while it cannot be fought for.
class TerritoryDiscLayer : public CastlePopup {
 public:
  explicit TerritoryDiscLayer(const Castle& castle) : CastlePopup("1fairyauTerritory/lingdixinxi") {
    ui["Image_Icon"].setPicture(castle.icon);
    ui["Text_Title"].setText(castle.name);
    ui["Text_Name"].setText(castle.name);
    ui["Text_Owner_Name"].setText(castle.ownered ? castle.ownerName : txt("txt_wu"));
    ui["Text_Time"].setText(dayText(castle));
    // Without a resource name the amount is left out too, and the label keeps what the layout
    // holds.
    if (!castle.resourceName.empty()) {
      ui["Text_Res_Create"].setText(isMoreThanTenThousand(castle.resource_num) +
                                    castle.resourceName);
    }
    ui["Text_Private_1"].setText(castle.privileges[0]);
    ui["Text_Private_2"].setText(castle.privileges[1]);
    ui["Button_OK"].bindBTN("确定", [this] { close(); });
  }
};

}  // namespace

FairyauTerritoryLayer::FairyauTerritoryLayer()
    : Screen("1fairyauTerritory/lingdiditu"),
      m_officer(FairyauData::getInstance().guild().member_flag() != 0) {
  const TenPlacesMap map{ui};
  map.showPlaces();
  // The marks have to be in m_places before the first refreshTerritoryInfo() below, because
  // castles without a place there are not drawn.
  for (int id = 1; id <= TenPlacesMap::kPlaces; ++id) {
    map.place(id)["Button_1"].bindBTN("领地", [this, id] { clickCastle(id); });
    m_places[id].marks = map.place(id).addLayout("1fairyauTerritory/lingdi");
  }
  ui["Image_Help"].bindBTN("领地规则", [] { popup<CommonRuleLayer>(rule_xianmenglingdi); });
  ui["Image_Rank"].bindBTN("领地排行", [this] { openRank(); });
  ui["Image_Info"].bindBTN("领地信息", [this] {
    m_info = &popup<FairyauTerritoryInfoLayer>();
    m_info->onClosed = refresher();
  });
  ui["Image_Defend"].bindBTN("领地布防", [this] { openDefence(); });
  ui["Image_Auction"].bindBTN("领地竞价", [this] { openAuction(); });
  ui["Image_zhanbao"].bindBTN("领地战报", [this] { openFightLog(); });

  refreshTerritoryInfo();
  on(kRefreshTerritoryEvent, [this] { reqTerritoryMsg(); });
  onNewDay([this] { reqTerritoryMsg(); });  // each castle has its tribute again
  ui.every("tick", 1, polling([this] { updateUI(); }));
  // Put off until the constructor is done, because resuming may open a popup or add the fight
  // screen to the running scene.
  ui.after("resume", 0, [this] { resumeAutoBattle(); });
}

void FairyauTerritoryLayer::onClose() { GuajiMgr::getInstance().stop(); }

void FairyauTerritoryLayer::ask(Castles::Opt opt, View::Call answered) {
  castles().reqCastle(opt, onAnswer(std::move(answered)));
}

// --- the castles ---

void FairyauTerritoryLayer::reqTerritoryMsg() {
  castles().reqCastle(Castles::GetCastleInfo, toShow([this] { refreshTerritoryInfo(); }));
}

// Popups get this as their closing callback, so the map asks for the castles again once one of
// them is gone.
Callback<> FairyauTerritoryLayer::refresher() {
  return {this, polling([this] { reqTerritoryMsg(); })};
}

void FairyauTerritoryLayer::refreshTerritoryInfo() {
  m_castles.clear();
  for (const Castle& castle : Castle::all()) {
    // Castles without a place on the map are stored as well; they are just not drawn.
    m_castles[castle.id] = castle;
    if (m_places.contains(castle.id)) showCastle(castle);
  }
  // An open info popup is refilled along with the map, so both show the same castles.
  if (m_info && !m_info->closed()) m_info->refill();
}

void FairyauTerritoryLayer::showCastle(const Castle& castle) {
  TenPlacesMap{ui}.place(castle.id)["Text_1_2_0"].setText(castle.name);
  auto& [marks, animation] = m_places.at(castle.id);
  marks["Text_State_0"].setVisible(!castle.ownered);
  marks["Image_State_1"].setVisible(castle.ownered);
  marks["Text_State_1"].setText(castle.ownerName).setColor(castle.myself ? kOwnGuild : kOtherGuild);
  marks["img_VS"].setVisible(castle.attacked);
  marks["Text_Owner_Name"]
      .setText(castle.attackerName)
      .setColor(castle.myselfAttack ? kOwnGuild : kOtherGuild);

  const bool atWar = castle.state != Castles::NONE;
  // The shield is for an own castle in a war that is no contest; the other castles at war get
  // flames.
  const bool defended = atWar && !castle.inContest() && castle.myself;
  marks["img_defend_tx"].setVisible(defended);
  // The exchange empties the stored view as the node goes, so the next war finds no animation and
  // adds a new one.
  if (!atWar && animation) std::exchange(animation, {})->removeFromParent();
  // An animation that is already there goes on undisturbed. A redraw during the war neither
  // restarts it nor stacks a second one on top.
  if (!atWar || animation) return;
  animation = defended ? marks["img_defend_tx"].addLayout("1fairyauTerritory/tx_dun")
                       : marks["img_fight"].addLayout("1fairyauTerritory/tx_huoyan");
  animation.play("loop", true);
}

void FairyauTerritoryLayer::updateUI() {
  const Castles::Countdown war = castles().countdown();
  const bool counting = war.phase != Castles::NO_WAR;
  ui["Image_14"].setVisible(counting);
  if (counting) {
    // The check for NO_WAR around this keeps the index from falling below 0.
    ui["Text_Countdown_Title"].setText(txt(kPhaseTitles[war.phase - 1]));
    ui["Text_Countdown_Val"].setText(formatTime(war.left));
  }
  ui["Image_Auction"].setVisible(war.phase == Castles::BEFORE_GUILD_WAR);
  ui["Image_zhanbao"].setVisible(war.phase != Castles::BEFORE_GUILD_WAR);
  // The new countdown is stored and the old one compared. On the first tick there is no old one,
  // so value_or() compares the new one with itself and nothing is reloaded. Later, a step from
  // BEFORE_GUILD_WAR to RUNNING differs and goes on to the refresh.
  if (std::exchange(m_war, war).value_or(war).phase == war.phase) return;
  refreshTerritoryInfo();  // the war itself follows the clock, whatever the server answers
  reqTerritoryMsg();
}

// Back into the castle that was being attacked. Anywhere else nobody could cancel auto-battle.
void FairyauTerritoryLayer::resumeAutoBattle() {
  GuajiMgr& autoBattle = GuajiMgr::getInstance();
  if (!autoBattle.isGuaJiState()) return;
  const Castle* best = nullptr;
  // Pairs compare their first part first: a castle in FIGHT, (true, false), beats the last visited
  // one that is not, (false, true). Among castles in FIGHT the last visited one wins.
  const auto rank = [](const Castle& castle) {
    return std::pair(castle.state == Castles::FIGHT, castle.id == castles().current_castle);
  };
  for (const auto& [id, castle] : m_castles) {
    // The guild can go on where there is a contest or where it is the attacker itself.
    const bool attackable = castle.inContest() || castle.myselfAttack;
    if (castle.state == Castles::NONE || !attackable) continue;
    // The comparison is strict, so among equals the lowest id stays, as the map is ordered by id.
    if (!best || rank(castle) > rank(*best)) best = &castle;
  }
  // Auto-battle goes on only into a castle in FIGHT. With any other one it is switched off first,
  // and the click then opens the description; with none the player stays on the map.
  if (!best || best->state != Castles::FIGHT) autoBattle.stop();
  if (best) clickCastle(best->id);
}

void FairyauTerritoryLayer::clickCastle(int id) {
  const auto shown = m_castles.find(id);
  // A place for which the last answer had no castle does not react.
  if (shown == m_castles.end()) return;
  const Castle& castle = shown->second;
  if (castle.state != Castles::FIGHT) {
    popup<TerritoryDiscLayer>(castle).onClosed = refresher();
    return;
  }
  // Remembered for resumeAutoBattle(), which prefers this castle when the map is built again.
  castles().current_castle = id;
  // The screen takes its castle by value, so it keeps its own copy when m_castles is cleared by a
  // refresh.
  FairyauScene::running().add(FairyauScene::TERRITORY_DETAIL,
                              make<FairyauTerritoryDetailLayer>(castle));
}

// --- the buttons ---

void FairyauTerritoryLayer::openRank() {
  ask(Castles::GetHurtRank, [this] {
    // An id of 0 means that the answer names no castle, and the open castle is looked up instead.
    // The ranking opens only if the map knows the castle.
    const int ranked = castles().getMsgCastleAns().harm_info().castle_id();
    if (!m_castles.contains(ranked > 0 ? ranked : castles().openCastle())) return;
    popup<FairyauTerritoryRankLayer>().onClosed = refresher();
  });
}

void FairyauTerritoryLayer::openDefence() {
  // m_war is empty until the first tick, and a countdown without a war has nothing to defend.
  if (!m_war || !m_war->war) return;
  // Walls matter before and during a guild war. In a contest or in another phase the tap is
  // answered with a message, and so it is for a guild without a castle.
  const bool inTime = m_war->phase == Castles::BEFORE_GUILD_WAR || m_war->phase == Castles::RUNNING;
  if (m_war->war == Castles::CONTEST || !inTime) return tell("txt_xmz_yjs");
  if (std::ranges::none_of(m_castles, [](const auto& one) { return one.second.myself; })) {
    return tell("txt_xm_wzlld");
  }
  // The phase is read when the answer arrives, not at the tap, so a war that has begun in between
  // is passed on as running.
  ask(Castles::GetDefence,
      [this] { popup<DefendLayer>(m_officer, m_war->phase == Castles::RUNNING); });
}

void FairyauTerritoryLayer::openAuction() {
  // Checked before the request, so a member without a post causes no traffic.
  if (!m_officer) return tell("txt_quanxianbuzu");
  ask(Castles::GetBids, [this] { popup<AuctionLayer>(refresher()); });
}

void FairyauTerritoryLayer::openFightLog() {
  ask(Castles::GetFightLog, [] {
    LogLayer& log = popup<LogLayer>();
    log.setTitle("img_xm_zhanbao.png");
    log.setLogData(castles().getFightLog());
  });
}

}  // namespace plorx
