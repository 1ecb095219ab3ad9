/*
 * Shows up to five castles that guilds bid for and lets the player tick one, raise an offer and
 * send it. The choice is a castle id with an offer, not a pointer, because takeBids rebuilds the
 * list of bids and the choice has to be found in it again. The constructor draws the answer
 * already at hand, and polling then asks for newer ones. After a change to the choice, showChoice
 * brings the texts and the check boxes into line with it.
 */
#include "features/fairyau/territory/AuctionLayer.h"

#include <algorithm>

#include "engine/controls/Button.h"
#include "msgcastle.pb.h"
#include "net/Poll.h"
#include "runtime/Bounded.h"
#include "runtime/Find.h"
#include "ui/ScreenTools.h"
#include "widgets/Outdated.h"

namespace plorx {
namespace {

constexpr int kStep = 1000;
constexpr size_t kRows = 5;

void showGuild(const View& label, const std::string& name) {
  label.setText(name.empty() ? txt("txt_not") : name)
      .setColor(name.empty() ? Color{255, 0, 0} : Color{255, 255, 255});
}

}  // namespace

AuctionLayer::AuctionLayer(Callback<> afterBid)
    : CastlePopup("1fairyauTerritory/jingpai_gai"), m_afterBid(std::move(afterBid)) {
  ui["Button_Cancle"].bindBTN("取消", [this] { close(); });
  ui["Button_OK"].bindBTN("确定", [this] { bid(); });
  const auto raise = [this] {
    if (!chosen()) return;
    m_offer = boundedSum(m_offer, kStep);
    showChoice();
  };
  bindBtn(ui["Btn_Add"].as<Button>(), raise, "加价");  // however fast it is tapped
  takeBids();
  poll([this] { askBids(); });
}

void AuctionLayer::askBids() {
  castles().reqCastle(FairyauCastleData::GetBids, toShow([this] { takeBids(); }));
}

void AuctionLayer::takeBids() {
  m_bids.clear();
  for (const MsgCastleBidUnit& unit : answer().bid_info().bid_list()) {
    const std::optional<Castle> castle = Castle::find(unit.castle_id());
    // A castle that find does not know takes up none of the five rows; once they are full, further
    // bids are ignored.
    if (!castle || m_bids.size() == kRows) continue;
    m_bids.push_back({*castle, unit.fairyau_name(), unit.bid_price(), unit.status()});
  }
  const std::vector<View> rows = ui.all("Panel_", kRows);
  for (size_t i = 0; i < kRows; ++i) {
    rows[i].setVisible(i < m_bids.size());
    if (i < m_bids.size()) showBid(rows[i], m_bids[i]);
  }
  if (const Bid* bid = chosen()) {
    // An offer of 8000 stands when the price rises to 6000, since 7000 would do; at a price of
    // 9000 it becomes 10000.
    m_offer = std::max(m_offer, boundedSum(bid->price, kStep));  // outbid meanwhile
  } else {
    choose(nullptr);
  }
  for (const Bid& standing : m_bids) {
    if (standing.status != OWN_BID) continue;
    // Read before choose, which sets the offer back to one step above the price. With his bid at
    // 5000 and the offer raised to 8000, choose gives 6000 and the maximum restores 8000. An offer
    // for another castle is not carried over.
    const int raised = m_castle == standing.castle.id ? m_offer : 0;
    choose(&standing);
    m_offer = std::max(m_offer, raised);  // by him, while the answer was on its way
  }
  showChoice();
}

void AuctionLayer::showBid(const View& row, const Bid& bid) {
  row["Txt_Ld_ziyuan"].setText(txt("txt_chanchu") + ":");
  row["Txt_suoshu"].setText(txt("txt_suoshu") + ":");
  row["Txt_jingjia"].setText(txt("txt_jingjia") + ":");
  row["Image_Castle"].setPicture(bid.castle.icon);
  row["Txt_Ld_Name"].setText(bid.castle.name);
  row["img_tuBiao"].setPicture(bid.castle.resourcePicture);
  row["Txt_Name_1_0"].setText(bid.castle.resourceName);
  showGuild(row["Txt_Name"], bid.castle.ownerName);
  showGuild(row["Txt_Name_1"], bid.bidder);
  row["Txt_Val"].setText(bid.price);
  row["Image_Lock"].setVisible(bid.status == OWN_CASTLE);
  row["CheckBox_1"]
      .setVisible(bid.status != OWN_CASTLE)
      .setEnabled(bid.status != BIDS_ELSEWHERE)
      .setTouchable(bid.status == OPEN)
      .bindCheck([this, bid](bool ticked) {
        // The callback holds its own copy of the bid, since takeBids clears m_bids; choose takes
        // just the id and the price from it.
        choose(ticked ? &bid : nullptr);
        showChoice();
      });
}

void AuctionLayer::choose(const Bid* bid) {
  m_castle = bid ? bid->castle.id : 0;
  m_offer = bid ? boundedSum(bid->price, kStep) : 0;
}

const AuctionLayer::Bid* AuctionLayer::chosen() const {
  const auto castleOf = [](auto& one) { return one.castle.id; };
  return findIn(m_bids, castleOf, m_castle);
}

void AuctionLayer::showChoice() {
  const Bid* bid = chosen();
  ui["Text_Cur_Name"].setText(bid ? bid->castle.name : "");
  ui["Text_Cur_Price"].setText(bid ? std::to_string(m_offer) : "");
  const std::vector<View> rows = ui.all("Panel_", kRows);
  // Stays within the rows, as takeBids keeps no more than kRows bids. Without a choice the pointer
  // is null and no box is ticked.
  for (size_t i = 0; i < m_bids.size(); ++i) rows[i]["CheckBox_1"].setChecked(&m_bids[i] == bid);
}

void AuctionLayer::bid() {
  const Bid* bid = chosen();
  if (!bid) return tell("txt_auction_qxzldcyjj");
  if (bid->status == BIDS_ELSEWHERE) return tell("text_auctionError_2");
  if (bid->status == OWN_CASTLE) return tell("text_auctionError_3");
  const auto accepted = [this] {
    // Set here and not in the constructor, so that closing without an accepted bid does not run
    // it.
    onClosed = m_afterBid;
    tell("txt_canyujingjiachenggong");
    askBids();
  };
  castles().bid(m_castle, m_offer, onAnswer(accepted, outdated([this] { askBids(); })));
}

}  // namespace plorx
