/*
 * Announces a new team level once. A level is new while the role's old_level differs from its
 * teamLevel, and acceptLevel() ends that by making them equal. showLevelUp() therefore builds the
 * popup first, which still needs the old level, and accepts afterwards. While the screen given to
 * delayLevelUp() is on the stage, neither function touches old_level, so the level is still new
 * when that screen has gone.
 */
#include "widgets/popups/TeamLayer.h"

#include "engine/nodes/Sprite.h"
#include "msgteamlevel.pb.h"
#include "names/audio_sys.h"
#include "net/Poll.h"
#include "player/AnsDataManager.h"
#include "player/GameRole.h"
#include "runtime/GameAnalyticsManager.h"
#include "runtime/QKAudioManager.h"
#include "runtime/ScriptMgr.h"
#include "tables/GameData.h"
#include "tables/RoleStorage.h"
#include "ui/Scenes.h"
#include "ui/ScreenTools.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

constexpr const char* kSparkSheet = "texturePacker/fbjh_huohua.plist";
constexpr int kLastSpark = 22, kNewsShown = 2;

// Held weakly, so a screen that is destroyed ends the delay by itself.
struct Delay {
  Weak<Node> screen;
};

Delay& delay() { return ScriptMgr::current().get<Delay>(); }
bool isDelayed() { return delay().screen && delay().screen->onStage(); }

}  // namespace

bool acceptLevel() {
  GameRole& role = GameRole::getRole();
  // The order matters: during a delay the exchange is not reached and the level stays unseen.
  // Going from 11 to 12, the exchange stores 12 and gives back 11, so the function goes on; the
  // next call gets 12 back and returns false.
  if (isDelayed() || std::exchange(role.old_level, role.teamLevel) == role.teamLevel) return false;
  AnsDataManager& data = AnsDataManager::getInstance();
  pollingAgain(data, [&data] { data.reqOptionalOpenData(); })();
  return true;
}

void delayLevelUp(Node* screen) { delay().screen = screen; }

bool showLevelUp(Callback<> then) {
  if (isDelayed()) {
    // The caller's next step does not wait for the delayed level.
    then();
    return false;
  }
  const GameRole& role = GameRole::getRole();
  // The popup reads teamlevel_info without a check, so without it none is shown, though the level
  // still counts as seen below.
  const bool shown = role.old_level != role.teamLevel && role.teamlevel_info;
  if (shown) {
    const auto news = getModuleNews(GameData::getInstance().getUINumCSVFile(), role.teamLevel);
    for (const ModuleNews& module : news) TeamLayer::saveTip(module.id, 1);
    popup<TeamLayer>(news, then);
    GameAnalyticsManager::getInstance().setLevel();
    QKAudioManager::sharedAudioManager().playeEffect(res::levelup_mp3);
  }
  // Not before the popup is built: its first row would then show the new level twice.
  acceptLevel();
  // With a popup, its button or the back key runs `then` instead.
  if (!shown) then();
  return shown;
}

void TeamLayer::saveTip(int module_id, int status) {
  // Ids of 0 and below are no modules to remember and are skipped.
  if (module_id > 0) setRoleUserDataIntByKey("module_tip" + std::to_string(module_id), status);
}

TeamLayer::TeamLayer(const std::vector<ModuleNews>& news, Callback<> then)
    : Dialog(news.empty() ? "1upgrade/upgrade" : "1upgrade/upgrade_1") {
  if (!news.empty()) showNews(news);
  const GameRole& role = GameRole::getRole();
  // Requires teamlevel_info to be set, which showLevelUp() checks before it opens this.
  const MsgTeamLevelInfo& info = *role.teamlevel_info;
  showRow(1, "txt_team_level", role.old_level, role.teamLevel);
  showRow(2, "txt_tilishangxian", info.old_vitality_limit(), info.now_vitality_limit());
  showRow(3, "txt_dangqiantili", info.old_vitality(), info.now_vitality());
  ui["effect_image"]->runAction(action::repeatForever(action::rotateBy(0.6, 45)));
  addSparks();
  bindAnswer("Button_OK", "战队升级", then);
  bindBackAnswer(then);
}

void TeamLayer::showNews(const std::vector<ModuleNews>& news) {
  // The layout counts its slots from 1, the list from 0. News beyond the second is not shown here,
  // though showLevelUp() marks its module too.
  for (int slot = 1; slot <= kNewsShown; ++slot) {
    const auto index = static_cast<size_t>(slot - 1);
    const View place = ui.at("newOpen", slot).setVisible(index < news.size());
    if (index >= news.size()) continue;
    place.at("newOpenIcon", slot).setPicture(fill("new_%d.png", news[index].id));
    place.at("newOpenTitle", slot).setText(news[index].name);
    place.at("newOpenContent", slot).setText(news[index].description);
  }
  // A single piece of news moves from the first slot to the middle.
  if (news.size() == 1) ui["newOpen1"]->setPosition(ui["news_middle"]->position());
}

// The resource bar's note shares one of the titles, with a colon that no row wants.
void TeamLayer::showRow(int row, const char* title, int before, int now) {
  const std::string words = txt(title);
  // Without a colon find() gives npos, and substr() then keeps the whole text.
  ui.at("Text_title", row).setText(words.substr(0, words.find("：")));
  const View bar = ui.at("Image_Bar", row), old = bar["Text_45_0"].setText(before);
  const View current = bar["Text_45_0_0"].setText(now);
  if (now == before) current.setColor(old->color());  // only a gain is green
}

void TeamLayer::addSparks() {
  // The sheet has to be loaded before the animation asks for its frames, and this retain is paired
  // with the release when the layer is destroyed.
  g_addAndRetainPlist(kSparkSheet);
  Sprite& sparks = ui["spark_place"].put(make<Sprite>());
  sparks.setScale(2);
  sparks.runAction(action::repeatForever(getAnimation("fbjh_huohua_", 0, kLastSpark)));
  onDestroyed([] { g_releasePlist(kSparkSheet); });
}

}  // namespace plorx
