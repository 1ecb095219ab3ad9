/*
 * Shows the recharge tiers and puts the privileges in their place as a second face of the same
 * screen. refresh() draws progress, tiers, the first top-up button and the red point from the data
 * singletons. It runs on opening, after the GET_INFO query, after a purchase and on the way back
 * from the privileges. A tap on a tier leads through askToBuy() to a confirmation, from there to
 * VipData::topUp(), and its answer back to refresh().
 */
#include "features/vip/VipLayer.h"

#include "features/activity/FirstChargeData.h"
#include "features/tasks/Tasks.h"
#include "features/vip/PrivilegeLayer.h"
#include "features/vip/VipProgress.h"
#include "net/MsgType.h"
#include "net/Poll.h"
#include "runtime/AppConfig.h"
#include "runtime/Bounded.h"
#include "tables/ModuleId.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "ui/Grid.h"
#include "ui/ModulesManager.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

// Some editions sell the month card as a gift package.
bool isPackage(const VipData::Tier& tier) {
  // The goods list may be absent, so it is tested before mc_pass is read; without either, the
  // month card is sold as a plain card.
  const auto& goods = AppConfig::getInstance().gd_payid_list;
  return tier.isMonthCard() && goods && goods->mc_pass;
}

std::string pictureOf(const VipData::Tier& tier) {
  if (isPackage(tier)) return "img_ty_lihe.png";
  // Id 1 is the month card, so the pictures of the other tiers are numbered one below their ids:
  // id 2 takes img_vip_xianyu1.png.
  return tier.isMonthCard() ? "img_vip_yueka.png"
                            : fill("img_vip_xianyu%d.png", boundedDifference(tier.id, 1));
}

}  // namespace

VipLayer::VipLayer(bool onPrivileges) : Screen("1VIP/Recharge") {
  bindClose("btn_close", "关闭按钮");
  ui["btn_view_power"].bindBTN("查看特权", [this] { showVipPrivilege(); });
  ui["shouChon_btn"].bindBTN("首冲奖励按钮", [this] {
    close();
    openModule(MODULE_SC);
  });
  // The gift of a first top-up, for which only the city asks by itself.
  on(kRechargeEvent, polling([] {
       // Asked while the gift is still out of reach, since the top-up may have changed that. A
       // gift already claimable or received needs no new query.
       FirstChargeData& gift = FirstChargeData::getInstance();
       if (gift.getStatus() == FirstChargeData::CAN_NOT_RECV)
         gift.msgReq(FirstChargeData::GET_INFO);
     }));
  onPush({msgType_FirstCharge}, [this] { updateFirstRechargeState(); });
  // The month card's days.
  askDaily([this] {
    VipData::getInstance().reqVipOpt(VipData::GET_INFO, 0, toShow([this] { refresh(); }));
  });
  if (onPrivileges) {
    showVipPrivilege();
  } else {
    // Draws the held state at once; the query above draws again when its answer comes.
    refresh();
  }
}

void VipLayer::onExit() {
  Screen::onExit();
  tellTasks();
}

// Handed to the privilege layer as its callback, so m_privileges is set by the time this runs. The
// face has to be visible before refresh(), which returns early on a hidden one.
void VipLayer::showRecharge() {
  m_privileges->setVisible(false);
  ui["face"].setVisible(true);
  refresh();
}

void VipLayer::showVipPrivilege() {
  // Built on the first visit and kept for later ones. The member is weak, so it is addChild() that
  // keeps the layer alive once the local handle is gone.
  if (!m_privileges) {
    const auto face = make<PrivilegeLayer>(Callback<>{this, [this] { showRecharge(); }},
                                           Callback<>{this, [this] { close(); }});
    addChild(face);
    m_privileges = face.get();
  }
  ui["face"].setVisible(false);
  m_privileges->show();
}

void VipLayer::refresh() {
  if (!ui["face"]->visible()) return;  // showRecharge() does it
  const VipData& vip = VipData::getInstance();
  showVipProgress(ui["progress"]);
  const std::vector<VipData::Tier> tiers = vip.tiers();
  fillGrid(ui["lv_charge"], ui["lv_cell"], 2, static_cast<int>(tiers.size()),
           [&](const View& slot, int index) { setItemData(slot, tiers[index]); });
  updateFirstRechargeState();
  ui["btn_view_power"]["red_point"].setVisible(vip.hasLevelGift());
}

// The tier decides what its slot promises. A month card not yet bought shows what it gives at once
// and daily, and a running one the days left. Another tier shows its bonus before the first
// purchase; after that the bonus is hidden here, though tiers() still fills it in and askToBuy()
// counts it.
void VipLayer::setItemData(const View& slot, const VipData::Tier& tier) {
  const bool card = tier.isMonthCard(), fresh = tier.timesBought == 0;
  slot["img_icon"].setPicture(pictureOf(tier));
  slot["img_recommended"].setVisible(card);
  slot["text_reward_count"].setText(fill(txt("txt_xianyu_fmt"), tier.gold)).setVisible(!card);
  slot["text_yueka"].setVisible(card && !isPackage(tier));
  slot["label_title_2"].setVisible(isPackage(tier));

  const View promise = slot["month_card"].setVisible(card && fresh);
  promise["text_soon_get_count"].setText(tier.gold);
  promise["text_daily_get_count"].setText(tier.bonus);
  if (isPackage(tier)) {
    promise["text_static_daily_get"].setText(txt("txt_vip_daily_besides"));
    promise["text_daily_unit"].setVisible(true);
  }
  slot["text_static_soon_get_0"]
      .setText(fill(txt("txt_sheng_yu_d_tian"), VipData::getInstance().monthCardDays()))
      .setVisible(card && !fresh);
  slot["first_bonus"].setVisible(!card && fresh)["text_other_get_count"].setText(tier.bonus);

  // The handler takes a copy of the tier, because the list it comes from is local to refresh().
  slot["btn_vip_item"].setText(tier.price).bindBTN("充值", [this, tier] { askToBuy(tier); });
}

// The button goes away once the gift has been received, and carries its effect while the gift can
// be claimed.
void VipLayer::updateFirstRechargeState() {
  const int status = FirstChargeData::getInstance().getStatus();
  ui["shouChon_btn"]
      .setVisible(status != FirstChargeData::HAS_RECV)
      .showEffect("reaveBattleButton", status == FirstChargeData::CAN_RECV);
}

void VipLayer::askToBuy(const VipData::Tier& tier) {
  // Taken for the look of an amount: its words are replaced by the price, which is text with a
  // currency sign and not a number.
  ColourText price = amountWords(0);
  price.info = tier.price + "，";
  std::vector<ColourText> line{plainWords(txt("txt_shi_fou_hua_fei")), price};
  if (isPackage(tier)) {
    line.push_back(plainWords(txt("txt_huo_de") + txt("txt_niu_bi_package")));
  } else if (tier.isMonthCard()) {
    line.push_back(plainWords(txt("txt_huo_de_yue_ka")));
  } else {
    // Gold and bonus are offered as one sum: 60 with a bonus of 30 is announced as 90.
    line.insert(line.end(),
                {plainWords(txt("txt_huo_de")), amountWords(boundedSum(tier.gold, tier.bonus)),
                 nameWords(txt("txt_xian_yu"))});
  }
  // Runs from the dialog, after this method has returned, hence the copy of the tier. Nothing is
  // requested before that.
  const auto buy = [this, tier] {
    VipData::getInstance().topUp(tier, onAnswer([this] { refresh(); }));
  };
  CommonDialogRichText::addCommonDialogRich({line}, {this, buy});
}

}  // namespace plorx
