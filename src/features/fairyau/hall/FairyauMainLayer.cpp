/*
 * Draws the hall of the player's guild and opens the screens behind its buildings. The board is
 * read from FairyauData: a push or an answer leads to showGuild, which redraws it and then looks
 * whether the player is still a member. The red points run beside this, asked for at the start,
 * every six seconds and on a guild update. Dungeon and territory open only once a request has been
 * answered, and both share m_entering, so that a second touch during such a request is turned
 * away.
 */
#include "features/fairyau/hall/FairyauMainLayer.h"

#include "features/campaign/Campaign.h"
#include "features/chat/Chat.h"
#include "features/fairyau/FairyauCastleData.h"
#include "features/fairyau/FairyauCopyData.h"
#include "features/fairyau/FairyauData.h"
#include "features/fairyau/FairyauScene.h"
#include "features/fairyau/hall/Emblems.h"
#include "features/fairyau/hall/FairyauGodBeaseLayer.h"
#include "features/fairyau/hall/FairyauManageLayer.h"
#include "features/fairyau/hall/FairyauMemberLayerEx.h"
#include "features/fairyau/hall/FairyauShopLayerEx.h"
#include "features/fairyau/hall/FairyauTaskLayer.h"
#include "features/fairyau/territory/FairyauTerritoryLayer.h"
#include "features/fairyau/territory/GuajiMgr.h"
#include "msgfairyau.pb.h"
#include "net/MsgType.h"
#include "net/Poll.h"
#include "player/LevelDataManager.h"
#include "player/Modules.h"
#include "tables/ModuleId.h"
#include "ui/dialogs/LogLayer.h"
#include "ui/ModulesManager.h"
#include "ui/Tell.h"
#include "ui/WhyNot.h"
#include "widgets/shop/ShopFrame.h"

namespace plorx {
namespace {

constexpr double kPollSeconds = 6;
constexpr Color kWhite{255, 255, 255}, kGold{241, 183, 37};

// The bar is not given a whole of 0 but 1 in its place, while the text keeps the true number: 0 of
// 0 gives a bar at 0 of 1 and the text "0/0".
void showShare(const View& bar, const View& text, int part, int whole) {
  bar.setProgress(part, whole == 0 ? 1 : whole);
  text.setText(fill("%d/%d", part, whole));
}

// Each pair of screen and slot yields a plain function without captures, so that it fits both
// bindBTN and the function pointer that bindLimited takes.
template <class S, FairyauScene::Slot slot>
void open() {
  FairyauScene::running().add(slot, make<S>());
}

}  // namespace

FairyauMainLayer::FairyauMainLayer(int entry) : Screen("1fairyau/xianmeng") {
  ui["Text_14_1_0"].setText(fill("【%s】", txt("txt_xm_gonggao")));
  showLanterns(ui);
  // Drawn at once from what FairyauData already holds; the constructor does not call
  // refreshWidget.
  showBoard();
  bindBuildings();
  // He may be on his way to the next building already.
  on(kGuildUpdateEvent, pollingAgain(*this, [this] {
       refreshWidget();
       tickCheck();
     }));
  // Unlike the event above, the push only redraws and sends no request for the guild.
  onPush({msgType_Fairyau}, [this] { showGuild(); });
  // Who has left a guild may use the next one's buildings from the next day on.
  onNewDay([this] { refreshWidget(); });
  tickCheck();
  ui.every("poll", kPollSeconds, [this] { tickCheck(); });
  // Every entry but ENTER_HALL goes straight on to the territory, through the same checks as a
  // touch on its building.
  if (entry != FairyauScene::ENTER_HALL) enterTerritory();
}

// The cast is unchecked, so the HALL slot must hold nothing but a FairyauMainLayer.
FairyauMainLayer* FairyauMainLayer::shown() {
  return static_cast<FairyauMainLayer*>(FairyauScene::running().get(FairyauScene::HALL));
}

// --- the board ---

void FairyauMainLayer::refreshWidget() {
  FairyauData::getInstance().reqFairyau(FairyauData::GET_INFO, toShow([this] { showGuild(); }));
}

void FairyauMainLayer::showGuild() {
  showBoard();
  // Off the stage the board is still brought up to date, but no tip is shown and no other screen
  // is opened or removed.
  if (!onStage()) return;
  const FairyauData& guilds = FairyauData::getInstance();
  if (!guilds.isMember()) {
    TipsHelper::createPopTipsView(guilds.whyNotEnter());
    FairyauScene::running().showGuilds();
  } else if (guilds.guild().member_flag() == 0 &&
             FairyauScene::running().remove(FairyauScene::MANAGE)) {
    tell("txt_mengzhu_tip");  // he has lost his office meanwhile
  }
}

void FairyauMainLayer::showBoard() {
  // Who has been expelled meanwhile keeps the hall as it was until he is told.
  if (!FairyauData::getInstance().isMember()) return;
  const MsgFairyauData& guild = FairyauData::getInstance().guild();
  const MsgFairyauList& unit = guild.fairyau_unit();
  showEmblem(ui["Image_Icon"], guild.fairyau_icon());
  ui["Text_XM_Name"].setColourLine({{kWhite, unit.name()},
                                    {kWhite, "("},
                                    {kGold, fill("%d%s", unit.level(), txt("txt_jibie"))},
                                    {kWhite, ")"}});
  ui["Text_MZ_Name"].setText(unit.chief_name());
  showShare(ui["LoadingBar_Member"], ui["Text_Member"], unit.now_num(), unit.count_num());
  // A flag of 0 means a member without office, for whom showGuild also takes the manage screen
  // away.
  ui["Button_Manager"].setVisible(guild.member_flag() != 0);
  refreshCapital();
  const std::string& notice = guild.fairyau_notice();
  ui["Text_Note"].setText(notice.empty() ? txt("txt_welcome_fairyau") : notice);
}

// Kept apart from showBoard because the task screen calls it after a claim, to renew the money
// alone. Hence it has its own check for a guild.
void FairyauMainLayer::refreshCapital() {
  const FairyauData& guilds = FairyauData::getInstance();
  if (!guilds.isMember()) return;
  showShare(ui["LoadingBar_Money"], ui["Text_Money"], guilds.guild().fairyau_money(),
            guilds.guild().rise_fairyau());
}

// --- red points ---

void FairyauMainLayer::tickCheck() {
  FairyauData::getInstance().reqRedPoints(*this, [this] { showRedPoints(); });
}

void FairyauMainLayer::showRedPoints() {
  using Data = FairyauData;
  const auto red = [](int kind) { return Data::getInstance().hasRedPoint(kind); };
  ui["tishi_ing"].setVisible(red(Data::RED_APPLICATION));
  ui["tishi_ing_1"].setVisible(red(Data::RED_TEAM_TASK) || red(Data::RED_PERSONAL_TASK));
  ui["tishi_ing_2"].setVisible(red(Data::RED_GOD_BEAST));
  // This point and the next also need their module to be open; otherwise they would beckon to a
  // building that mayEnter refuses.
  ui["tishi_ing_3"].setVisible(red(Data::RED_COPY) && isModuleOpen(MODULE_XM_FUBEN));
  ui["tishi_ing_4"].setVisible(red(Data::RED_TERRITORY) && isModuleOpen(MODULE_XM_LINGDI));
}

// --- the buildings ---

void FairyauMainLayer::bindBuildings() {
  // Managing, members, log and chat open without the check for a recent leaver. Tasks, beast and
  // shop get it from bindLimited, dungeon and territory from mayEnter.
  ui["Button_Manager"].bindBTN("btnManager", open<FairyauManageLayer, FairyauScene::MANAGE>);
  ui["Button_Member"].bindBTN("btnMember", open<FairyauMemberLayerEx, FairyauScene::MEMBERS>);
  const auto bindLimited = [this](const char* button, const char* opname, void (*opens)()) {
    // The check runs at the touch and not at the binding, so the answer may change, as on a new
    // day, without binding anew.
    ui[button].bindBTN(opname, [this, opens] {
      if (!refuseLimited()) opens();
    });
  };
  bindLimited("Button_Task", "btnTask", open<FairyauTaskLayer, FairyauScene::TASKS>);
  bindLimited("Button_Monster", "btnMonster", open<FairyauGodBeaseLayer, FairyauScene::BEAST>);
  bindLimited("Button_Shop", "btnShop", open<FairyauShopLayerEx, FairyauScene::SHOP>);
  ui["Button_Log"].bindBTN("btnLog", [this] { openLog(); });
  ui["Button_Pve"].bindBTN("btnPve", [this] { enterDungeon(); });
  ui["Button_LingDi"].bindBTN("btnLingDi", [this] { enterTerritory(); });
  ui["button_chat"].bindBTN("聊天", [] { openChatBar(FairyauScene::running()); });
}

bool FairyauMainLayer::refuseLimited() const {
  return refuseFor(FairyauData::getInstance().whyNotEnter());
}

void FairyauMainLayer::openLog() {
  // The layer is built only when the answer is there, since it takes its lines from getGuildLog at
  // that moment.
  FairyauData::getInstance().reqFairyau(
      FairyauData::GET_DAILY_RECORD, onAnswer([this] {
        if (!onStage()) return;  // he has left in this very frame
        const Ref<LogLayer> log = LogLayer::create();
        log->setLogData(FairyauData::getInstance().getGuildLog());
        log->setCloseCallback([] { FairyauScene::running().remove(FairyauScene::LOG); });
        FairyauScene::running().add(FairyauScene::LOG, log);
      }));
}

bool FairyauMainLayer::mayEnter(int module_id) {
  if (!isModuleOpen(module_id)) {
    tell("txt_qidai_tip");
    return false;
  }
  // A request already under way refuses without a tip, unlike the two reasons before it.
  return !refuseLimited() && !m_entering;
}

void FairyauMainLayer::enterDungeon() {
  if (!mayEnter(MODULE_XM_FUBEN)) return;
  // The callback holds the ticket, which therefore lives exactly as long as the callback and its
  // copies; nothing here ends it by hand.
  const auto enter = [ticket = m_entering.begin()] {
    LevelDataManager::getInstance().setPlotType(plot_fairyau);
    openModule(MODULE_QXZL_XZ, {.varg1 = TYPE_LEVEL_FAIRYAU});
  };
  FairyauCopyData::getInstance().getInfo(onAnswer(enter));
}

void FairyauMainLayer::enterTerritory() {
  // Tested before mayEnter, which would also return false for a request under way: the next line
  // would then stop GuajiMgr because of a mere second touch.
  if (m_entering) return;
  if (!mayEnter(MODULE_XM_LINGDI)) return GuajiMgr::getInstance().stop();
  const auto enter = [this, ticket = m_entering.begin()] {
    if (onStage())
      FairyauScene::running().add(FairyauScene::TERRITORY_MAP, make<FairyauTerritoryLayer>());
  };
  // A refusal by the server stops GuajiMgr just as one by mayEnter does.
  const auto refused = [](int code) {
    CCMessageBoxForErrno(code);
    GuajiMgr::getInstance().stop();
  };
  GuajiMgr::getInstance().isEnd();  // or the request would be withheld
  FairyauCastleData::getInstance().reqCastle(FairyauCastleData::GetCastleInfo,
                                             onAnswer(enter, refused));
}

}  // namespace plorx
