/*
 * Builds the city: land that scrolls, buildings to tap and the red points on them, with the bars
 * opened around it as modules. A tap passes through tapBuilding, sysIconClickCallback and
 * toModuleById, with a flash before each of the last two, and m_opening turns away other taps
 * while a flash plays. Red points are set by the replies to requests, by events and by check(),
 * which reads what the data managers hold ten times a second. LastCity keeps the land's place and
 * the marks for what is done once, so they outlast a single scene.
 */
#include "features/city/CityScene.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/controls/ScrollView.h"
#include "engine/nodes/Armature.h"
#include "engine/scene/Director.h"
#include "features/campaign/Campaign.h"
#include "features/cave/CaveData.h"
#include "features/chat/Chat.h"
#include "features/city/CityGuide.h"
#include "features/city/FunctionBarLayer.h"
#include "features/defense/EndLessDefenseData.h"
#include "features/defense/EventDefenseData.h"
#include "features/fairyau/FairyauData.h"
#include "features/fairyau/FairyauNetData.h"
#include "features/lottery/BonusData.h"
#include "features/mountain/MountainData.h"
#include "features/plunder/ReaveScriptData.h"
#include "features/remains/EventRemainsData.h"
#include "msgfairyau.pb.h"
#include "net/Poll.h"
#include "player/AnsDataManager.h"
#include "player/GameRole.h"
#include "player/guide/GuideManager.h"
#include "player/InstanceData.h"
#include "player/Modules.h"
#include "player/SdkManager.h"
#include "runtime/AppConfig.h"
#include "runtime/QKAudioManager.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Values.h"
#include "startup/PictureLoading.h"
#include "tables/ForceType.h"
#include "tables/ModuleId.h"
#include "tables/StageMaps.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "ui/dialogs/NoticeLayer.h"
#include "ui/ModulesManager.h"
#include "ui/QKUI.h"
#include "widgets/popups/TeamLayer.h"

namespace plorx {
namespace {

constexpr int kMusic = 1013, kFlashZ = 100, kNoticeZ = MODULE_ZORDER_BACKGROUND + 1000000;
// All in seconds.
constexpr double kTick = 0.1, kGuildCheck = 5, kMinute = 60, kDebugNote = 2, kSettled = 1;
constexpr float kSkyPace = 0.3f;  // of the land's
// The order in which the four door masks must be tapped for knock() to switch the log on.
constexpr int kKnocks[] = {4, 1, 3, 2, 4, 1, 3, 2, 4, 1};

// A row without an opname still gets its title, effects and lock, but no tap, and building()
// answers its module with an empty View.
struct Building {
  std::string name;  // of its button and its title
  int module_id;
  const char* opname;
  std::vector<const char*> effects = {};
  const char* figure = nullptr;

  // The spirit power has its module for the lock alone.
  bool opens() const { return opname != nullptr; }
};

// Titles, locks, taps and effects all go by this table. Each row needs a node "button_" and a text
// "txt_main_city_" with its name at the end. building() takes the first row with a module's id, so
// the ids must differ.
const Building kBuildings[] = {
    {"rank", MODULE_PHB, "排行榜"},
    {"qxzl", MODULE_QXZL_PT, "求仙之路", {}, "zjm_qxzl_"},
    {"dzll", MODULE_YX_LB, nullptr},
    {"lgs", MODULE_LGS, "擂鼓山", {"lgstx", "lgstx_1"}},
    {"tjyc", MODULE_TJYC_JWHP, "天机渔场", {"tjyctx"}},
    {"cbg", MODULE_CBG, "藏宝阁"},
    {"xldp", MODULE_XLDP, "仙灵店铺", {"sd"}},
    {"pmxs", MODULE_PMXS, "飘渺仙山", {"pmxs1", "pmxs2"}},
    {"ts", MODULE_TS, "探索", {}, "zjm_ts_"},
    {"dbdh", MODULE_DBDH, "夺宝大会"},
    {"whyj", MODULE_WHYJ, "娲皇遗迹", {"whyjtx"}},
    {"swxq", MODULE_XZSWXQ, "守卫西岐", {"swxqtx"}},
    {"xm", MODULE_XM, "仙盟", {"xmtx"}},
    {"dtfd", MODULE_DTFD, "洞天福地", {"dtfdtx"}},
};

// What the next city takes over from the last.
struct LastCity {
  // Written at each scroll and read by the next city's constructor.
  float offset = 0;
  bool neighboursPainted = false, noticeOffered = false;
};
// Belongs to the script manager and not to a scene, so it is still there when the next city is
// made.
LastCity& lastCity() { return ScriptMgr::current().get<LastCity>(); }

// These screens open at a tap, without effects during which they could be painted. Once is enough:
// in every city they would push the pictures of the battles out of the cache.
void paintNeighbours() {
  // The mark is set whatever the levels are, so a screen that the player reaches later is not
  // painted here any more.
  if (std::exchange(lastCity().neighboursPainted, true)) return;
  constexpr std::pair<int, const char*> kSystems[] = {{MODULE_KP_LB, "dlg_kapai"},
                                                      {MODULE_ZL, "dlg_zhulian"},
                                                      {MODULE_WXZH, "dlg_wuxing"},
                                                      {MODULE_JB_LB, "dlg_jiban"},
                                                      {MODULE_LIANGJIE, "dlg_lianjie"}};
  for (const auto& [id, dialog] : kSystems) {
    if (isLevelReached(id)) paintDialog(dialog);
  }
  for (const int id : {MODULE_FL, MODULE_ACTIVITY}) {
    if (isLevelReached(id)) paintBackgrounds(id);
  }
}

void decorate(const View& button, const Building& building) {
  for (const char* effect : building.effects) {
    // Several effects may lie on one building; all of them hang on the same node.
    button["Node_pos"]->addChild(
        QKUI::createEffectPathWithEvent(std::string("zhujiemiantexiao/") + effect, {}, true));
  }
  if (!building.figure) return;
  button["node_place"].put(Armature::create(building.figure)).play("wait", Armature::Loop::Forever);
}

}  // namespace

Ref<Scene> CityScene::scene(int go) {
  const auto scene = make<Scene>(MODULE_MAIN_SCENE);
  // These come first because bar(), used below, throws while there is no function bar. The parent
  // is named because this scene is not running yet.
  for (const int id : {MODULE_FUNCTION_BAR, MODULE_COMMON_BAR_MAIN_SCENE, MODULE_MAIN_UI}) {
    openModule(id, {.parent = scene.get()});
  }
  const auto city = make<CityScene>();
  // shown() finds the city by this tag.
  city->setTag(TAG_MainScene);
  scene->addChild(city, MODULE_ZORDER_BACKGROUND);
  // The exchange runs first, so the mark is set on a phone too, although nothing is shown there.
  if (!std::exchange(lastCity().noticeOffered, true) && !AppConfig::getInstance().isPhone()) {
    scene->addChild(NoticeLayer::announcement(), kNoticeZ);
  }
  bar().openOnArrival(go);
  QKAudioManager::sharedAudioManager().playeMusicByMusicId(kMusic);
  return scene;
}

CityScene::CityScene() : Screen("1mainScene/zhuchangjing") {
  startChatOverlays();
  bindBack([this] { askToQuit(); });
  addBuildings();
  watchRedPoints();
  for (int zone = 1; zone <= 4; ++zone) {
    ui.at("door_mask_", zone).as<Widget>().setClickHandler([this, zone] { knock(zone); });
  }
  scrollView().setBounce(false);
  scrollView().setInnerSize(ui["node_container"]->contentSize());
  scrollView().setScrollHandler([this] { followScroll(); });
  // Comes after the inner size, which bounds how far the land can go, and puts the sky in its
  // place as well.
  resetViewPoint(lastCity().offset);
  ui.after("neighbours", kSettled, paintNeighbours);
  on(kHideMainEvent, [this] { ui.setVisible(false); });
  on(kShowMainEvent, [this] { ui.setVisible(true); });
  // Locks depend on the team's level, so they are drawn anew when it changes.
  on(kTeamLevelEvent, [this] { showLocks(); });
  ui.every("tick", kTick, [this] { check(); });
  // Nothing here could cancel the territory's auto-battle.
  FairyauNetData::getInstance().setGuaJiState(false);
  // Who has lost in the plunder may have come here instead of back to it.
  AnsDataManager::getInstance().keepsBroadcasts = false;
  // Made last, when the buildings and the scroll view that it works with are ready. As a child of
  // the city's ui it does not outlive the city, to which it holds a reference.
  const auto guide = make<CityGuide>(*this);
  ui->addChild(guide);
  m_guide = guide.get();
}

CityScene* CityScene::shown() {
  if (!isInCity()) return nullptr;
  // Gives null as well when no child has the tag or the child is of another class.
  return dynamic_cast<CityScene*>(Director::get().runningScene()->getChildByTag(TAG_MainScene));
}

FunctionBarLayer& CityScene::bar() {
  Node* bar = ModulesManager::getInstance().getLayerByID(MODULE_FUNCTION_BAR);
  if (!bar) throw ScriptError("there is no function bar outside the city");
  // A cast to a reference cannot give null: a layer of another class throws std::bad_cast.
  return dynamic_cast<FunctionBarLayer&>(*bar);
}

void CityScene::check() {
  const GuideManager& guides = GuideManager::getInstance();
  guides.getCurrentGuideId() > 0 ? acceptLevel() : showLevelUp();
  m_spirit.refresh();
  // While the caves are closed their point is left as it is.
  if (isModuleOpen(MODULE_DTFD)) {
    const CaveData& caves = CaveData::getInstance();
    showPoint(MODULE_DTFD, caves.getCaveRedPointState() || caves.hasFullCave());
  }
  showPoint(MODULE_TJYC_JWHP, BonusData::getInstance().hasFreeDraw());
}

// --- the land ---

ScrollView& CityScene::scrollView() const { return ui["sv_mian"].as<ScrollView>(); }

void CityScene::resetViewPoint(float offset) const {
  scrollView().setOffset({offset, 0});
  // Called directly, so that the sky and the stored offset follow at once and do not depend on the
  // scroll handler.
  followScroll();
}

void CityScene::followScroll() const {
  lastCity().offset = scrollView().offset().x;
  // With the land at -200 the sky stands at -60, so it seems farther away.
  ui["image_bg"]->setPosition(lastCity().offset * kSkyPace, 0);
}

// --- buildings ---

View CityScene::building(int module_id) const {
  const auto* row = std::ranges::find(kBuildings, module_id, &Building::module_id);
  // An unknown id gives an empty View too; CityGuide tests for that before it points.
  return row != std::end(kBuildings) && row->opens() ? ui["button_" + row->name] : View();
}

void CityScene::addBuildings() {
  for (const Building& row : kBuildings) {
    const View button = ui["button_" + row.name];
    button["label_name"].setText(txt("txt_main_city_" + row.name));
    decorate(button, row);
    // Everything above is for each row; only the tap is left out.
    if (!row.opens()) continue;
    button.bindBTN(std::string("主界面点击") + row.opname,
                   [this, id = row.module_id] { tapBuilding(id); });
  }
  showLocks();
}

void CityScene::showLocks() const {
  for (const Building& row : kBuildings) {
    const View button = ui["button_" + row.name], name = button["label_name"];
    // The lock follows the level alone, while the grey title follows whether the module is open. A
    // building can thus be grey without a lock. One that never opens by a tap is not greyed.
    button["image_lock"].setVisible(!isLevelReached(row.module_id));
    const bool closed = row.opens() && !isModuleOpen(row.module_id);
    button["image_title"].setPicture(closed ? "img_zj_diban_geay.png" : "img_zj_diban.png");
    name.setColor(closed ? Color3B_WHITE : Color::rgb(0xFFF0C8))
        .setOutline(Color::rgb(closed ? 0 : 0x331009), closed ? 1 : 2);
  }
}

void CityScene::tapBuilding(int module_id) {
  // The level is checked before the first flash; the lock is checked after it, in
  // sysIconClickCallback.
  if (m_opening || refuseBelowLevel(module_id)) return;
  flash(module_id, "jr", 5, [this, module_id] { sysIconClickCallback(module_id); });
}

void CityScene::sysIconClickCallback(int module_id) {
  const int guide = GuideManager::getInstance().getCurrentGuideId();
  // While one of these two guides is current the lock is not checked, so that the tutorial can
  // lead into a module that is still closed.
  const bool early = guide == ForceType_nvwa || guide == ForceType_explore;
  if (m_opening || (!early && refuseLocked(module_id))) return;
  TeamLayer::saveTip(module_id, 0);
  GuideManager::getInstance().finishTipsOf(module_id);
  // Painted before the flash starts, so that the effect covers the time this takes. The campaign
  // has a painter of its own.
  module_id == MODULE_QXZL_PT ? paintCampaign() : paintBackgrounds(module_id);
  flash(module_id, "dj", 9, [this, module_id] { toModuleById(module_id); });
}

void CityScene::flash(int module_id, const char* effect, int frames, View::Call then) {
  // Expects the module of a row that opens, since the light is hung on its button.
  Node& button = building(module_id).node();
  const Ref<Node> light = QKUI::createOneTimesEffect(
      effect, 0, frames, true, [this, then = std::move(then)](int, std::string_view) {
        // Must be cleared before the call: after the first flash it is sysIconClickCallback that
        // runs, and it would turn back while the mark is set. It then starts the second flash,
        // which sets the mark again.
        m_opening = false;
        then();
      });
  // The middle of the button, in the button's own coordinates.
  light->setPosition(button.contentSize().width / 2, button.contentSize().height / 2);
  button.addChild(light, kFlashZ);
  m_opening = true;
}

void CityScene::toModuleById(int module_id) {
  if (module_id == MODULE_QXZL_PT) return enterCampaign();
  // Captures the id alone and not the city, which may be gone by the time the resources are
  // loaded.
  load_module_res(module_id, [module_id] {
    if (openModule(module_id)) return;
    // A row in the table whose module cannot be opened shows up as an error and not as a button
    // that does nothing.
    throw ScriptError("no feature opens building " + std::to_string(module_id));
  });
}

// --- red points: a refusal leaves what the data managers hold; check() shows what time brings ---

void CityScene::watchRedPoints() {
  // One bundle of questions for two occasions: askDaily gets it, and a new level runs it again.
  const auto ask = pollingAgain(*this, [this] {
    // Needs no reply of its own, because check() reads hasFreeDraw at each tick and sets the
    // point.
    BonusData::getInstance().load({});
    askRemains();
    askContest();
    askDefences();
    askMountain();
  });
  askDaily(ask);
  // A new level may have opened some of them. The event comes with all experience, too.
  on(kTeamLevelEvent, [ask, known = GameRole::getRole().teamLevel]() mutable {
    const int level = GameRole::getRole().teamLevel;
    // With 12 known, more experience at level 12 asks nothing; reaching 13 asks once.
    if (std::exchange(known, level) != level) ask();
  });
  ui.every("contest", kMinute, polling([this] { askContest(); }));
  // The first question does not wait for the five-second round below.
  ui.after("guild", 0, polling([this] { askGuild(); }));
  // Needs no request: it reads the campaign's data as held now, and again at each chapters event.
  showStarBoxes();
  on(kChaptersEvent, [this] { showStarBoxes(); });
  ui.every("guild again", kGuildCheck, polling([this] { askGuild(); }));
}

void CityScene::askRemains() {
  // A closed module sends no request and its point stays as it is. The contest, the defences and
  // the mountain keep the same rule.
  if (!isModuleOpen(MODULE_WHYJ)) return;
  EventRemainsData::getInstance().eventRemainsMsgReqOpt(
      EventRemainsData::GET_INFO,
      {this, [this] { showPoint(MODULE_WHYJ, EventRemainsData::getInstance().hasPassAward()); }});
}

void CityScene::askContest() {
  if (!isModuleOpen(MODULE_DBDH)) return;
  ReaveScriptData::getInstance().reqReave(
      ReaveScriptData::GETTIMESINMAIN,
      {this, [this] { showPoint(MODULE_DBDH, ReaveScriptData::getInstance().isOpenServer()); }});
}

void CityScene::askDefences() {
  if (!isModuleOpen(MODULE_XZSWXQ)) return;
  // Both requests share this reply. Each answer works the point out from both managers, so the
  // order of the answers does not matter, and one refusal does not keep the other from showing its
  // try.
  const Reply show{this, [this] {
                     showPoint(MODULE_XZSWXQ, EventDefenseData::getInstance().hasTry() ||
                                                  EndLessDefenseData::getInstance().hasTry());
                   }};
  EventDefenseData::getInstance().eventDefenseMsgReqOpt(EventDefenseData::GET_INFO, show);
  EndLessDefenseData::getInstance().msgReqOpt(EndLessDefenseData::GetInfo, show);
}

void CityScene::askMountain() {
  if (!isModuleOpen(MODULE_PMXS)) return;
  MountainData::getInstance().mountainReqOpt(
      MountainData::GET_INFO,
      {this, [this] { showPoint(MODULE_PMXS, MountainData::getInstance().hasReset()); }});
}

void CityScene::askGuild() {
  const auto show = [this] {
    // One entry in the list is enough to light the point.
    showPoint(MODULE_XM, !FairyauData::getInstance().getMsgAns().red_list().empty());
  };
  FairyauData::getInstance().reqFairyau(FairyauData::GET_RED_LIST, onAnswer(show, {}));
}

void CityScene::showStarBoxes() const {
  const InstanceData& campaign = InstanceData::getInstance();
  // A box in either difficulty lights the one point of the campaign.
  showPoint(MODULE_QXZL_PT, !campaign.chaptersWithBox(plot_normal).empty() ||
                                !campaign.chaptersWithBox(plot_elite).empty());
}

void CityScene::showPoint(int module_id, bool shown) const {
  // Goes through building(), so the point can only be set for a row that opens.
  building(module_id)["image_red_point"].setVisible(shown);
}

// --- the back key, and the developers' switch ---

void CityScene::askToQuit() {
  // The back key only asks; the game is left from the dialog's callback.
  CommonDialogRichText::addCommonDialogRich(
      {.first = {{Color3B_WHITE, txt("txt_exit_game_2") + "?"}}},
      {this, [] { SdkManager::getInstance().doQuiteGame(); }});
}

void CityScene::knock(int zone) {
  // A wrong door sets the count to 0 and does not count as a new beginning. After 4 and 1, another
  // 4 gives 0, and the row has to start with a further 4.
  m_knocks = zone == kKnocks[m_knocks] ? m_knocks + 1 : 0;
  if (m_knocks < std::size(kKnocks)) return;
  // Without this the next knock would read past the end of kKnocks.
  m_knocks = 0;
  AppConfig::getInstance().log_enable = true;
  const View note = ui["label_debug"].setVisible(true);
  // Only the note goes away after two seconds; the log stays on.
  note.after("hide", kDebugNote, [note] { note.setVisible(false); });
}

}  // namespace plorx
