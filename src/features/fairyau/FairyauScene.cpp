/*
 * Runs the guild's scene: it asks the server whether the player has a guild and shows either the
 * hall with its bar or the list of guilds to join. Further screens are put into slots, which hold
 * one open screen each and decide the drawing order and whether the hall is told when a screen
 * goes. The question is asked on entry and again after kMembershipEvent. The back key steps out
 * through the bottom screens before it leaves for the city.
 */
#include "features/fairyau/FairyauScene.h"

#include "engine/base/Guard.h"
#include "engine/scene/Director.h"
#include "features/fairyau/FairyauData.h"
#include "features/fairyau/FairyauNetData.h"
#include "features/fairyau/hall/FairyauApplyLayer.h"
#include "features/fairyau/hall/FairyauMainLayer.h"
#include "features/fairyau/territory/GuajiMgr.h"
#include "msgfairyau.pb.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "ui/ReturnKeys.h"
#include "widgets/bar/CommonBarLayer.h"

namespace plorx {
namespace {

enum Order { Z_BOTTOM, Z_NORMAL = 2, Z_MIDDLE };

struct SlotRule {
  Order order;
  bool updatesHall;  // when it is removed
};
// Indexed by Slot, so the rows must stay in the order of that enum; a new slot needs its row at
// the same place.
constexpr SlotRule kRules[FairyauScene::kSlots] = {
    {Z_NORMAL, false},  // BAR
    {Z_BOTTOM, false},  // HALL
    {Z_BOTTOM, false},  // APPLY
    {Z_MIDDLE, true},   // MANAGE
    {Z_MIDDLE, true},   // LOG
    {Z_MIDDLE, true},   // MEMBERS
    {Z_MIDDLE, true},   // TASKS
    {Z_MIDDLE, true},   // BEAST
    {Z_BOTTOM, true},   // SHOP
    {Z_BOTTOM, true},   // TERRITORY_MAP
    {Z_BOTTOM, false},  // TERRITORY_DETAIL
};

}  // namespace

FairyauScene::FairyauScene(int entry) : SceneScreen("1fairyau/bg", MODULE_FAIRYAU_SCENE_TAG) {
  bindBack("Button_Close", "关闭按钮", [this] { returnCB(); });
  ui.after("ask", 0, [this, entry] { askGuild(entry); });
  on(kMembershipEvent, [this] { askChangedGuild(); });
}

FairyauScene& FairyauScene::running() {
  auto* scene = dynamic_cast<FairyauScene*>(Director::get().runningScene());
  if (!scene) throw ScriptError("the guild's scene is not running");
  return *scene;
}

// Membership has three outcomes: 1 opens the hall at `entry`, 0 the list of guilds, and any other
// value opens neither. In that last case the scene's own close button stays visible, as it is the
// only way out.
void FairyauScene::askGuild(int entry) {
  const auto told = [this, entry] {
    const int member = FairyauData::getInstance().getMsgAns().in_fairyau();
    // Both screens bring a way back of their own.
    ui["Button_Close"].setVisible(member != 0 && member != 1);
    if (member == 1) return showHall(entry);
    member == 0 ? showGuilds() : GuajiMgr::getInstance().stop();
  };
  GuajiMgr::getInstance().isEnd();  // or the request would be withheld
  FairyauData::getInstance().reqFairyau(FairyauData::GET_INFO, toShow(told, [](int code) {
                                          CCMessageBoxForErrno(code);
                                          GuajiMgr::getInstance().stop();
                                        }));
}

void FairyauScene::askChangedGuild() {
  // The ticket travels in the callback, so it lasts as long as the reply. Until then further
  // events send no second request.
  if (m_asking) return;
  const auto told = [this, ticket = m_asking.begin()] {
    const bool member = FairyauData::getInstance().isMember();
    // A screen that already fits the answer is left alone, so that a hall in use is not rebuilt.
    if (member && !get(HALL)) showHall();
    if (!member && !get(APPLY)) showGuilds();
  };
  FairyauData::getInstance().reqFairyau(FairyauData::GET_INFO, onAnswer(told, {}));
}

void FairyauScene::add(Slot slot, const Ref<Window>& screen) {
  // The former occupant goes first; otherwise it would stay in the scene with no slot pointing to
  // it.
  remove(slot);
  m_slots[slot] = screen.get();
  addChild(screen, kRules[slot].order);
  // The scene's own key is for the lowest: they may come and go beneath a popup.
  if (slot == BAR || slot == HALL || slot == APPLY) return;
  bindReturnKey(*screen, [this, slot] { remove(slot); });
}

// Tells whether a screen was open, which returnCB relies on to stop after one.
bool FairyauScene::remove(Slot slot) {
  Window* screen = get(slot);
  if (!screen) return false;
  screen->close();
  if (kRules[slot].updatesHall) dispatchEvent(kGuildUpdateEvent);
  return true;
}

// A closed window may still exist for a while, so a live pointer alone does not mean that the slot
// is taken.
Window* FairyauScene::get(Slot slot) const {
  Window* screen = m_slots[slot].get();
  return screen && !screen->closed() ? screen : nullptr;
}

void FairyauScene::showHall(int entry) {
  remove(APPLY);
  const Ref<CommonBarLayer> bar = CommonBarLayer::create(CommonBarLayer::STYLE_NORMAL, Bar::Guild);
  bar->setQuitBtnCallback([this] { returnCB(); });
  add(BAR, bar);
  add(HALL, make<FairyauMainLayer>(entry));
}

void FairyauScene::showGuilds() {
  GuajiMgr::getInstance().stop();
  // The screens are closed directly, not through remove, which would send kGuildUpdateEvent for a
  // guild he no longer has.
  for (const Weak<Window>& screen : m_slots) {
    if (screen) screen->close();
  }
  // Sent after the slots are emptied, for popups that are in none of them, and before the list of
  // guilds is added, which thus does not receive it.
  dispatchEvent(kLeftGuildEvent);
  add(APPLY, make<FairyauApplyLayer>());
}

void FairyauScene::returnCB() {
  // The chain stops at the first screen it removes, so each press goes back one step. With the
  // detail open over the map, the first press closes the detail, the second the map, and the third
  // leaves for the city.
  if (!remove(SHOP) && !remove(TERRITORY_DETAIL) && !remove(TERRITORY_MAP)) goToCity();
}

}  // namespace plorx
