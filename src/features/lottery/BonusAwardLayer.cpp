/*
 * Sends draws for one area and plays back their prizes. cast() checks the offer and sends the
 * request, showResult() prepares the slots, and reveal() then calls itself for one prize after
 * another until the buttons return. The layer is built hidden and becomes visible with the first
 * successful answer. The set of known cards, filled before each draw and during the reveal,
 * decides whether a card is presented as already owned.
 */
#include "features/lottery/BonusAwardLayer.h"

#include "engine/controls/Button.h"
#include "engine/scene/Action.h"
#include "features/chat/Chat.h"
#include "features/lottery/BonusScene.h"
#include "msglottery.pb.h"
#include "net/MsgType.h"
#include "player/CardDataManager.h"
#include "player/ItemTypes.h"
#include "player/SdkManager.h"
#include "records/HeroData.h"
#include "ui/QKUI.h"
#include "widgets/guide/Guidance.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/popups/GainHeroLayer.h"

namespace plorx {
namespace {

constexpr int kTen = 10;
constexpr double kPressInterval = 1.5, kCardFlash = 0.2, kItemFlash = 0.4, kPause = 0.1;

constexpr struct {
  const char* name;
  Color color;
} kBaits[] = {
    {"txt_bait_1", {156, 228, 9}}, {"txt_bait_2", {74, 204, 254}}, {"txt_bait_3", {195, 92, 237}}};

}  // namespace

BonusAwardLayer::BonusAwardLayer(int area, Callback<> drawn)
    : Screen("1bonus/huode"), m_area_id(area), m_drawn(std::move(drawn)) {
  const auto bindAgain = [this](std::string_view button, std::string opname, int count) {
    QKUI::bindBTN(ui[button].as<Button>(), *this, std::move(opname), false, kPressInterval)
        .cb_click = [this, count](Button&) { cast(count); };
  };
  bindAgain("btn_again_one", "再钓一次", 1);
  bindAgain("btn_again_ten", "再钓十次", kTen);
  bindClose("btn_ok", "确定按钮");
  // Repeated because an offer can change with time alone, as when a free draw falls due.
  ui.every("offers", 1, [this] { showPrices(); });
  showPrices();
  ui.setVisible(false);
}

void BonusAwardLayer::showPrices() {
  showOffer(ui["again_price_one"], BonusData::getInstance().getOffer(m_area_id, 1));
  showOffer(ui["again_price_ten"], BonusData::getInstance().getOffer(m_area_id, kTen));
}

void BonusAwardLayer::cast(int count) {
  BonusData& lottery = BonusData::getInstance();
  const BonusData::Offer offer = lottery.getOffer(m_area_id, count);
  // Any of the three ends the call before a request is sent.
  if (offer.closed || refuseShortage(offer) || refuseUsedUp(offer)) return;

  // Must be noted before the draw, as the team may already hold the new cards when the prizes are
  // revealed.
  for (const Ref<HeroData>& card : CardDataManager::sharedManager().getMyTeamArray()) {
    if (card->getCardIsActivate()) m_old_card_state.insert(card->getObjectId());
  }
  // The server ends the tutorial's draws, and the next guide must be known when the card is shown.
  std::vector<Condition> guideAnswer;
  if (areaOfGuide(GuideManager::getInstance().getCurrentGuideId()) != 0) {
    guideAnswer.push_back({msgType_Guide});
  }
  const auto refused = [this](int code) {
    // While still hidden, the layer has no earlier prizes to go back to, so it closes.
    if (!ui->visible()) close();
    CCMessageBoxForErrno(code);
  };
  lottery.draw(m_area_id, count, onAnswer([this, count] { showResult(count); }, refused),
               guideAnswer);
}

void BonusAwardLayer::showResult(int count) {
  // Areas count from 1, and the table has entries for areas 1 to 3.
  const auto& bait = kBaits[m_area_id - 1];
  ui["label_bait"]
      .setText(fill(txt("txt_bait_bottles"), count, txt(bait.name)))
      .setColor(bait.color);
  ui["slot_single"].setVisible(false);
  for (const View& slot : ui.all("slot_")) slot.setVisible(false);
  ui["buttons"].setVisible(false);
  ui.setVisible(true);

  m_prizes = awardsOf(BonusData::getInstance().getMsgAns().item_list());
  const bool single = m_prizes.size() == 1;
  // Each area has two numbers, odd for a single prize and even otherwise: area 2 reports Gamble3
  // or Gamble4.
  SdkManager::getInstance().analytics_retention(fill("Gamble%d", 2 * m_area_id - (single ? 1 : 0)));
  // Only one or ten prizes can be laid out. Any other number is dropped, and reveal(0) then goes
  // straight to the buttons.
  if (!single && m_prizes.size() != kTen) m_prizes.clear();
  m_drawn();
  showPrices();
  reveal(0);
}

void BonusAwardLayer::reveal(size_t index) {
  holdNotices(*this);  // cards may have been admired over the list for long
  if (index == m_prizes.size()) {
    ui["buttons"].setVisible(true);
    return;
  }
  const int id = m_prizes[index].item_id;
  // The numbered slots count from 1, so index 0 is shown in slot 1.
  const View slot =
      m_prizes.size() == 1 ? ui["slot_single"] : ui.at("slot_", static_cast<int>(index) + 1);
  const View prize = slot.setVisible(true)["prize"].setVisible(false);
  const ItemIcon& icon = prize["place"].put(ItemIcon::create(id, m_prizes[index].item_count));
  prize["name"].setText(icon.getItemName()).setColor(qualityColor(icon.getItemQuality()));

  // Only a single prize with a quality above 0 gets rays.
  if (m_prizes.size() == 1 && icon.getItemQuality() > 0) {
    slot["light"].setPicture(fill("gain_rays_%d.png", icon.getItemQuality()));
  }

  const bool isCard = icon.getItemType() == ITEM_TYPE_CARD;
  const double flash = isCard ? kCardFlash : kItemFlash;
  slot["flash"]->setOpacity(255);
  slot["flash"]->runAction(action::fadeOut(flash));
  if (!isCard) {
    ui.after("land", flash, [prize] { prize.setVisible(true); });
    // The prize appears when the flash ends at 0.4 and the next follows at 0.5, so ten prizes that
    // are not cards take about 5 seconds.
    ui.after("next", flash + kPause, [this, index] { reveal(index + 1); });
    return;
  }
  ui.after("land", flash, [this, id, index, prize] {
    // insert() reports false for a card already known, so the second of two equal cards in one
    // draw counts as owned.
    const bool owned = !m_old_card_state.insert(id).second;
    // The chain waits here: the next prize is revealed only when the card's own layer calls this
    // back.
    const auto goOn = [this, index, prize] {
      ui["board"].setVisible(true);
      prize.setVisible(true);
      // Comes before pointAtOk(), because after the last prize it is this call that shows the
      // buttons pointAtOk() looks for.
      reveal(index + 1);
      pointAtOk();
    };
    ui["board"].setVisible(false);
    addChild(GainHeroLayer::create(id, {this, goOn}, owned));
  });
}

// Once in each of the guides that follow a draw of the tutorial.
void BonusAwardLayer::pointAtOk() {
  GuideManager& guides = GuideManager::getInstance();
  const int guide = guides.getCurrentGuideId();
  if (guide != ForceType_readyDengchanyu && guide != ForceType_BonusXianYu) return;
  const int mark = guide == ForceType_readyDengchanyu ? 3 : 4;
  // Tested before the mark is set, so a card revealed midway through ten does not use up the hint.
  if (!ui["buttons"]->visible() || guides.getFirstTimeTag(mark) == 1) return;
  guides.setFirstTimeTag(1, mark);
  pointAt(ui["btn_ok"]);
}

}  // namespace plorx
