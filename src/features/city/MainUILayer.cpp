/*
 * Fills the main UI over the city and keeps it current mostly by looking, not by being told:
 * check() runs on a short timer and copies the state of the player and the data managers into
 * names, red points, locks and visible buttons. Requests go out at the start, daily and after some
 * events, and their answers are mostly picked up from the managers by the next check. The
 * territory war and the divination run beside this as chains of their own, in which a request is
 * answered and a tick each second then shows the countdown and asks again when it has run out or
 * changed.
 */
#include "features/city/MainUILayer.h"

#include "engine/base/Guard.h"
#include "features/activity/ActivityData.h"
#include "features/activity/FirstChargeData.h"
#include "features/chat/Chat.h"
#include "features/city/TipGuideLayer.h"
#include "features/divine/DivineData.h"
#include "features/fairyau/Fairyau.h"
#include "features/fairyau/FairyauCastleData.h"
#include "features/mail/EmailData.h"
#include "features/vip/VipData.h"
#include "features/welfare/OnlineData.h"
#include "features/welfare/SevenLoginData.h"
#include "features/welfare/Welfare.h"
#include "msgdivine.pb.h"
#include "net/Poll.h"
#include "player/GameRole.h"
#include "player/Modules.h"
#include "runtime/AppConfig.h"
#include "runtime/TimeTexts.h"
#include "tables/ModuleId.h"
#include "tables/ServerClock.h"
#include "ui/BarSystem.h"
#include "ui/ModulesManager.h"
#include "ui/QKUI.h"
#include "ui/Tell.h"
#include "widgets/icons/RoleIcon.h"

namespace plorx {
namespace {

constexpr double kCheck = 0.4, kLevelCheck = 5, kRewardCheck = 5, kGiftsDelay = 1;
constexpr double kCastleRetry = 10;
constexpr int kWelfarePointLevel = 7, kBattlePage = 1;

constexpr const char* kWelfare = "button_welfare";
constexpr const char* kCharge = "button_recharge";
constexpr const char* kActivity = "button_activity";
constexpr const char* kFirstCharge = "button_first_recharge";
constexpr const char* kDiscountShop = "button_discountShop";
constexpr const char* kCarnival = "button_qirihuodon";
constexpr const char* kTerritory = "button_lindizhan";
constexpr const char* kMail = "button_mail";
constexpr const char* kDivination = "button_zhanbu";
// This order decides which button comes first when the row closes its gaps, and m_slots is
// recorded in the same order. A button left out of the list would keep its place and might be
// overlapped.
constexpr const char* kTopRow[] = {kWelfare,      kCharge,   kActivity, kFirstCharge,
                                   kDiscountShop, kCarnival, kTerritory};

int64_t now() { return ServerClock::getInstance().getNowTime(); }

// The level limit applies unless gd_discount_type is 1. At level 6 a player gets no point with any
// other type, whatever is waiting, while with type 1 the tips alone decide.
bool welfareWaits() {
  const bool hasSevenDays = AppConfig::getInstance().gd_discount_type != 1;
  if (hasSevenDays && GameRole::getRole().teamLevel < kWelfarePointLevel) return false;
  return OnlineData::getInstance().getPowerTips() || hasWelfareTip();
}

}  // namespace

MainUILayer::MainUILayer()
    : Screen("1mainScene/zhugonneng"),
      m_avatar(ui["node_place"].put(make<RoleIcon>())),
      m_tipGuideLayer(ui["node_tip_guide"].put(make<TipGuideLayer>(ui))) {
  m_avatar.setClickCallback([](RoleIcon&) { openModule(MODULE_WJXXY); });
  // The positions must be read before the first check(), which already moves buttons into other
  // slots.
  for (const char* button : kTopRow) m_slots.push_back(ui[button]->position());
  bindButtons();
  // The flags for these two stars live in the data managers and not in this layer, so a star that
  // was dismissed stays away when the city is built anew.
  showStar(kWelfare, !SevenLoginData::getInstance().clickedWelfareButton);
  showStar(kCharge, !VipData::getInstance().clickedVipButton);
  // This star has no flag of its own. It goes when checkFirstChargeState hides the whole button.
  showStar(kFirstCharge, true);
  // Some buttons stay away without these answers, so a busy server is asked again.
  const auto ask = pollingAgain(*this, [this] { askForStates(); });
  askDaily(ask);
  // What he tops up, spends and does on the bar's pages earns gifts, of which the server tells only
  // who asks: once for a whole batch of conversions.
  on(kRechargeEvent, ask);
  const auto askForGifts = [this] {
    ui.after("gifts", kGiftsDelay,
             polling([] { ActivityData::getInstance().sendRedPointReq(ActivityData::RED_LIST); }));
  };
  on(kGoldSpentEvent, askForGifts);
  on(kBarSystemClosedEvent, askForGifts);
  onHour([] { OnlineData::getInstance().sendReq(OnlineData::GET_PEACH); });
  // Runs at once so that the layout does not wait for the first timer. It sets the activities'
  // point itself, so the line that forces this point on has to come after it.
  check();
  // Until the next check the activities' point invites a first look.
  if (ActivityData::getInstance().entryRedPointFlag) showPoint(kActivity, true);
  ui.every("check", kCheck, [this] { check(); });
  ui.every("online reward", kRewardCheck, polling([] {
             // Asks only when a reward may be due, so that the timer does not send a request on
             // every round.
             OnlineData& online = OnlineData::getInstance();
             if (online.mayHaveFallenDue()) online.sendReq(OnlineData::GET_ONLINE);
           }));
  on(kHideMainEvent, [this] { ui.setVisible(false); });
  on(kShowMainEvent, [this] { ui.setVisible(true); });
  askDaily(polling([this] { waitForTerritory(); }));
  askDaily(pollingAgain(*this, [this] { reqZhanBuInfo(); }));
}

// Throws a ScriptError when the layer does not stand, so callers need no null check. A layer of
// another type under this id makes the cast throw std::bad_cast.
MainUILayer& MainUILayer::shown() {
  Node* layer = ModulesManager::getInstance().getLayerByID(MODULE_MAIN_UI);
  if (!layer) throw ScriptError("there is no main UI outside the city");
  return dynamic_cast<MainUILayer&>(*layer);
}

void MainUILayer::checkTipGuide() const {
  m_tipGuideLayer.checkGuideStatus();
  m_tipGuideLayer.clickguide();
}

void MainUILayer::bindButtons() {
  ui[kWelfare].bindBTN("福利", [this] { openWelfare(); });
  ui[kCharge].bindBTN("充值", [this] {
    VipData::getInstance().clickedVipButton = true;
    showStar(kCharge, false);
    openModule(MODULE_CC);
  });
  ui[kFirstCharge].bindBTN("首充", [] { openModule(MODULE_SC); });
  ui[kActivity].bindBTN("活动", [this] {
    showPoint(kActivity, false);
    ActivityData::getInstance().entryRedPointFlag = false;
    openModule(MODULE_ACTIVITY);
  });
  ui[kDiscountShop].bindBTN("折扣商店", [this] { openDiscountShop(); });
  ui[kCarnival].bindBTN(
      "七日活动", [] { openModule(MODULE_ACTIVITY, {.varg1 = int{ACTIVITY_TYPE_WEEK_PART}}); });
  ui[kTerritory].bindBTN("领地", [this] { goToTerritory(); });
  ui[kMail].bindBTN("邮件", [] { openModule(MODULE_YX); });
  ui["button_chat"].bindBTN("聊天", [] {
    // Without the chat bar there is nothing to open, and the press does nothing.
    Node* bar = ModulesManager::getInstance().getLayerByID(MODULE_COMMON_BAR_MAIN_SCENE);
    if (bar) openChatBar(*bar);
  });
  // The button disappears only if the module did open. check() shows it again once the module's
  // layer is gone.
  ui[kDivination].bindBTN("占卜",
                          [this] { ui[kDivination].setVisible(!openModule(MODULE_ZHANBU)); });
  // The button is bound in every build, but it is visible only in a development version.
  ui["button_gm"].setVisible(AppConfig::getInstance().isDevVersion()).bindBTN("GM", [] {
    openModule(MODULE_GM);
  });
}

// The first charge is asked about only until the role is marked as having claimed it. Without an
// answer the status stays unknown, and checkFirstChargeState hides the button in that case too, so
// skipping the request does no harm to the display.
void MainUILayer::askForStates() {
  if (!GameRole::getRole().m_has_recv_first_charge_reward) {
    FirstChargeData::getInstance().msgReq(FirstChargeData::GET_INFO);
  }
  askForWelfareTips();
  EmailData::getInstance().sendCounts();
  ActivityData& activities = ActivityData::getInstance();
  activities.sendRedPointReq(ActivityData::RED_LIST);
  activities.sendRedPointReq(ActivityData::VALID_LIST);
  activities.sendDiscountShopReqC2S(ActivityData::QUERY, 0, 0, onAnswer([this] {
                                      // The shop's state is copied into this layer, so it changes
                                      // only when an answer comes. check() follows at once,
                                      // because the button, its point and the row's order depend
                                      // on it.
                                      m_discountShop =
                                          ActivityData::getInstance().isDiscountShopOpen();
                                      check();
                                    }));
}

void MainUILayer::openWelfare() {
  // A refused press returns before the flag is set, so the star stays until the page can really be
  // opened.
  if (refuseBelowLevel(MODULE_FL_BUTTON)) return;
  SevenLoginData::getInstance().clickedWelfareButton = true;
  showStar(kWelfare, false);
  openModule(MODULE_FL);
}

void MainUILayer::openDiscountShop() const {
  if (m_discountShop) {
    openModule(MODULE_DISCOUNTSHOP);
  } else {
    tell("txt_discount_shop_not_open");
  }
}

// --- what follows the data managers ---

void MainUILayer::check() {
  const GameRole& role = GameRole::getRole();
  const ActivityData& activities = ActivityData::getInstance();
  checkFirstChargeState();
  m_avatar.setRoleIcon(role.m_head_id, role.vip, role.teamLevel, role.title);
  ui["label_name"].setText(role.nickName);
  ui["label_fight"].setText(role.total_fight);
  showPoint(kCharge, VipData::getInstance().hasLevelGift());
  showPoint(kWelfare, welfareWaits());
  ui[kWelfare]["image_lock"].setVisible(!isLevelReached(MODULE_FL_BUTTON));
  showPoint(kActivity, activities.isEntryRed());
  showPoint(kCarnival, activities.hasReward(ACTIVITY_TYPE_WEEK_PART));
  showPoint(kMail, EmailData::getInstance().hasNews());
  showPoint(kDiscountShop, m_discountShop && activities.saleShopRedPointFlag);
  ui[kCarnival].setVisible(activities.isValid(ACTIVITY_TYPE_WEEK_PART));
  ui[kDiscountShop].setVisible(m_discountShop);
  ui[kDivination].setVisible(!ModulesManager::getInstance().getLayerByID(MODULE_ZHANBU));
  // Has to come last, because it reads which buttons are visible, and the lines above decide that.
  updateUpButtonListPos();
}

void MainUILayer::checkFirstChargeState() const {
  const FirstChargeData& gift = FirstChargeData::getInstance();
  const int status = gift.getStatus();
  // An unknown status hides the button but leaves the role's mark alone, so that a missing answer
  // is not taken for an unclaimed gift.
  if (!gift.isKnown()) {
    ui[kFirstCharge].setVisible(false);
    return;
  }
  const bool claimed = status == FirstChargeData::HAS_RECV;
  // Writing the mark back is what ends the requests in askForStates after the gift has been
  // claimed.
  GameRole::getRole().m_has_recv_first_charge_reward = claimed;
  ui[kFirstCharge].setVisible(!claimed);
  showPoint(kFirstCharge, status == FirstChargeData::CAN_RECV);
}

void MainUILayer::updateUpButtonListPos() const {
  // The slot advances only for a visible button. If kCharge is hidden, kActivity moves into the
  // second slot. There is one slot for each name, so the iterator cannot run past the end.
  auto slot = m_slots.begin();
  for (const char* name : kTopRow) {
    if (const View button = ui[name]; button->visible()) button->setPosition(*slot++);
  }
}

void MainUILayer::showStar(const char* button, bool shown) const {
  // Clearing first keeps a repeated call from stacking one effect on another.
  const View place = ui[button]["node_star"].clear();
  if (!shown) return;
  place.put(QKUI::createEffectPathWithEvent("1mainScene/main_scene_star_effect", {0, 18}, true));
}

void MainUILayer::showPoint(const char* button, bool shown) const {
  ui[button]["image_red_point"].setVisible(shown);
}

// --- the territory war ---

void MainUILayer::waitForTerritory() {
  // Looks again every kLevelCheck until both conditions hold, then hands over to reqCastleInfo and
  // sets no further timer of its own.
  if (isModuleOpen(MODULE_XM_LINGDI) && isLevelReached(MODULE_XM)) return reqCastleInfo();
  ui.after("level", kLevelCheck, polling([this] { waitForTerritory(); }));
}

void MainUILayer::reqCastleInfo() {
  // The tick starts only after a successful answer. A failure leads to another request after
  // kCastleRetry.
  const auto startTick = [this] { ui.every("castle", 1, polling([this] { updateCastle(); })); };
  const auto askLater = [this](int) {
    ui.after("castle again", kCastleRetry, polling([this] { reqCastleInfo(); }));
  };
  FairyauCastleData::getInstance().reqCastle(FairyauCastleData::GetCastleTimes,
                                             onAnswer(startTick, askLater));
}

void MainUILayer::updateCastle() {
  // On the first tick m_phase is empty, so value_or returns the present phase and nothing is
  // asked. Later a change of phase sends one request, because exchange has already stored the new
  // phase by the next tick.
  const FairyauCastleData::Countdown war = FairyauCastleData::getInstance().countdown();
  // Also when the phone has slept over the last war that it knew of.
  if (std::exchange(m_phase, war.phase).value_or(war.phase) != war.phase) reqCastleInfo();
  const bool today = war.war && getIntervalDay(war.start, now()) == 0;
  ui[kTerritory].setVisible(today);
  // The territory button has just changed outside check(), so the row is closed up at once.
  updateUpButtonListPos();
  if (!today) return;
  ui["Text_Time"].setVisible(war.phase == FairyauCastleData::RUNNING).setText(formatTime(war.left));
}

void MainUILayer::goToTerritory() {
  askToEnterGuild(*this, [] { openModule(MODULE_XM, {.varg1 = kBattlePage}); });
}

// --- the divination ---

void MainUILayer::reqZhanBuInfo() {
  // The tick waits for the answer, since setZhanBuTime reads its figures from it.
  const auto startTick = [this] {
    ui.every("divination", 1, polling([this] { setZhanBuTime(); }));
  };
  DivineData::getInstance().sendDivineReq(DivineData::CURRENT, {this, startTick});
}

void MainUILayer::setZhanBuTime() {
  const DivineData& fortune = DivineData::getInstance();
  const int64_t renewal = fortune.getMsgAns().divine_info().update_time();
  // Zero means that no renewal is known, so the label keeps its text and nothing is asked.
  if (renewal == 0) return;
  const int64_t left = fortune.secondsToRenewal();
  ui["zengyi_lbl_1"].setText(formatWorldTime(left));
  // Asks once for each renewal. If the moment 5000 is reached, the first tick stores 5000 and
  // sends the request, and later ticks find the same number and stay quiet. An answer with 9000
  // allows one more request when that moment comes. The exchange is not evaluated while time is
  // left.
  if (left == 0 && std::exchange(m_renewalAsked, renewal) != renewal) reqZhanBuInfo();
}

}  // namespace plorx
