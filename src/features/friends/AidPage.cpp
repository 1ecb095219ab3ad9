/*
 * Shows the places where the player lends cards, with what those cards have earned, and sends the
 * requests to lend, take back and collect. All of it is drawn from the aid info held by CardData,
 * so an answer is followed by drawing again from there. Loading draws what is known at once and
 * repeats it when fresh info arrives. Places open by VIP and team level, which is why a change of
 * VIP draws them anew.
 */
#include "features/friends/AidPage.h"

#include <algorithm>

#include "features/friends/FriendRules.h"
#include "features/vip/VipData.h"
#include "msgcard.pb.h"
#include "player/CardDataManager.h"
#include "player/GameRole.h"
#include "records/HeroData.h"
#include "tables/columns/Units.h"
#include "tables/Rows.h"
#include "ui/Tell.h"
#include "widgets/cards/DutyCardPicker.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/Reactions.h"

namespace plorx {
namespace {

const MsgAidCardInfo& aidInfo() { return CardData::getInstance().getAidCardInfo(); }

// The strongest first.
CardList lendableCards() {
  CardList cards = dutyCards();
  std::erase_if(cards, [](const Ref<HeroData>& card) {
    // A card that is already lent cannot be offered for a second place.
    return std::ranges::count(aidInfo().card_list(), card->getObjectId()) > 0;
  });
  // Cards of equal strength keep the order in which dutyCards gave them.
  std::ranges::stable_sort(cards, std::greater(), [](const auto& card) { return card->fight; });
  return cards;
}

void showCard(const View& panel, int id) {
  // The card may not be among those he owns; it then gets frame 1 and strength 0.
  const HeroData* owned = CardDataManager::sharedManager().getKaPaiById(id);
  panel["cardHead_img"].put(
      HeadIcon::createCardWithId(id, owned ? HeadIcon::frameOfStage(owned->XianJie) : 1));
  panel["cardName_lbl"].setText(unitRow(id).text(KPJC_MingZi));
  panel["zhanLiShuZhi_lbl"].setText(owned ? owned->fight : 0);
}

}  // namespace

AidPage::AidPage(Callback<> succeeded) : Screen("1friend/help"), m_succeeded(std::move(succeeded)) {
  ui["get_btn"].bindBTN("friend get_btn", [this] { takeSilver(); });
  on(kVipLevelEvent, [this] { initHelpSclv(); });  // a higher VIP opens places
}

void AidPage::load() {
  initHelpSclv();
  const auto loaded = [this] {
    initHelpSclv();
    m_succeeded();
  };
  CardData::getInstance().reqCardOpt(CardData::AID_INFO, {}, toShow(loaded, dealErrorCode));
}

// Draws only the numbers and leaves the places alone. No handler for a refusal is given, as nobody
// pressed anything.
void AidPage::followSilver() {
  CardData::getInstance().reqCardOpt(CardData::AID_INFO, {},
                                     onAnswer([this] { showEarnings(); }, {}));
}

void AidPage::reqCard(CardData::Opt opt, View::Call ok) {
  const auto succeeded = [this, ok = std::move(ok)] {
    // The caller's step runs before the page reports success, so the page is already drawn when
    // others react.
    ok();
    m_succeeded();
  };
  CardData::getInstance().reqCardOpt(opt, {}, onAnswer(succeeded, dealErrorCode));
}

void AidPage::showEarnings() const {
  ui["assitNumber_lbl_1"].setText(fill("%d/", aidInfo().aid_times()));
  ui["assitNumber_lbl_2"].setText(aidInfo().total_times());
  ui["goldNumber_lbl"].setText(fill("X%d", aidInfo().silver()));
}

void AidPage::initHelpSclv() {
  showEarnings();
  // Positions count from 1, while the rules and the card list count from 0.
  for (int position = 1; position <= std::ssize(kAidSlots); ++position) showSlot(position);
}

void AidPage::showSlot(int position) {
  const View slot = ui.at("slot_", position);
  const AidSlotRule& rule = kAidSlots[static_cast<size_t>(position - 1)];
  const bool open = rule.isOpen(GameRole::getRole().vip, GameRole::getRole().teamLevel);
  // With two cards lent, position 3 lies past the end of the list and gives 0, which stands for an
  // empty place.
  const int card = position <= aidInfo().card_list_size() ? aidInfo().card_list(position - 1) : 0;
  slot["levelNumber_lbl"].setText(fill("LV.%d", rule.level));
  slot["viplevel_img"].setPicture(fill("img_ty_VIP%d.png", rule.vip));
  // One of the three panels is visible: closed, open and empty, or open with a card.
  slot["unopened_pnl"].setVisible(!open);
  slot["setting_pnl"].setVisible(open && card == 0);
  slot["card_pnl"].setVisible(open && card != 0);
  if (card != 0) showCard(slot["card_pnl"], card);

  const auto pick = [this, position] { popCardWin(position); };
  slot["paiQian_btn"].bindBTN("friend paiQian_btn", pick);
  for (const char* node : {"addCard_img", "tiShi_lbl"}) {
    slot[node].bindTouch("friend addCard_img", pick);
  }
  slot["guiDui_btn"].bindBTN("friend guiDui_btn", [this, position] {
    // Places card 0, the sign for no card, to take the lent one back.
    CardData::getInstance().reqCardOpt(CardData::PLACE_AID, {.card_id = 0, .position = position},
                                       {this, [this] { initHelpSclv(); }});
  });
}

void AidPage::popCardWin(int position) {
  const auto lend = [this, position](int card) {
    CardData::getInstance().reqCardOpt(
        CardData::PLACE_AID, {.card_id = card, .item_id = 0, .skill_id = 0, .position = position},
        {this, [this] { initHelpSclv(); }});
  };
  popup<DutyCardPicker>(lendableCards(), GameRole::IN_AID, Callback<int>{this, lend},
                        "friend popCardWin close");
}

void AidPage::takeSilver() {
  const auto take = [this] {
    // Chosen before the request goes out, since the answer may already have set the silver back to
    // 0.
    const char* tip = aidInfo().silver() == 0 ? "txt_no_money_get" : "txt_get_ok";
    reqCard(CardData::COLLECT_AID, [this, tip] {
      initHelpSclv();
      tell(tip);
    });
  };
  // With silver known, it is collected at once. Otherwise the info is asked for first, and take
  // then reads the new amount: still 0 gives the tip that there is nothing to get.
  if (aidInfo().silver() > 0) return take();
  // A friend may have paid since the page asked last.
  CardData::getInstance().reqCardOpt(CardData::AID_INFO, {}, onAnswer(take, dealErrorCode));
}

}  // namespace plorx
