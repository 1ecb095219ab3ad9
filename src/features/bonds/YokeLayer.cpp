/*
 * Fills a screen of two tabs, one with affinities and one with bonds. The affinities are listed
 * when the request for their levels ends, whether it succeeds or fails, since their colors depend
 * on those levels. The bonds are listed when their tab is first opened. Both lists hand their
 * popup the tapped tie's id together with the active ties, as they stood when the list was filled.
 */
#include "features/bonds/YokeLayer.h"

#include "features/bonds/JiBanDetail.h"
#include "features/bonds/QingYiData.h"
#include "features/bonds/QingYiDetail.h"
#include "records/HeroData.h"
#include "tables/columns/Cards.h"
#include "tables/GameData.h"
#include "ui/BarSystem.h"
#include "ui/Grid.h"
#include "ui/Tell.h"
#include "widgets/cards/CardLooks.h"
#include "widgets/icons/FrameIcons.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

// Counted from 1 in the order of the buttons that showTab gives to selectTab.
enum Tab { kAffinities = 1, kBonds };

void showHead(const View& place, const HeroData& card, bool grey) {
  place["jueSe_img"].setPicture(headPicture(card.getObjectId())).setGrey(grey);
  // A rank below 1 borrows the frame of rank 1.
  place["border_img"].setPicture(rankFrame(std::max(card.XianJie, 1))).setGrey(grey);
}

// An inactive affinity shows the names of its cards in place of its own name, which tells the
// player whom to activate. The first card supplies the portrait, rank, level and element.
void showAffinity(const View& cell, const Tie& affinity) {
  cell["qingYi_lbl_1"].setText(txt("txt_qingyiyi") + ":").setVisible(affinity.active);
  cell["xuJiHuo_lbl"].setVisible(!affinity.active);
  cell["qingYi_lbl_2"]
      .setText(affinity.active ? affinity.name : cardNames(affinity, txt("txt_names_and")))
      .setColor(gradeColor(affinity.id));
  const HeroData* card = getCardData(affinity.cards.front()).card;
  if (!card) return;
  showHead(cell, *card, !affinity.active);
  cell["RenMing_lbl"].setText(rankedName(*card));
  cell["level_lbl"].setText(card->heroLevel);
  cell["wuXing_img"].setPicture(pictureOf(ElementSprieteTable, card->wuXing));
  cell["wuXingLvl_lbl"].setText(card->wuXingDengJi);
}

void showBond(const View& row, const Tie& bond) {
  const Row entry = GameData::getInstance().getYokeCSVFile().getRowDataByKey(bond.id);
  row["qingYuan_img"].setPicture(entry.text(YC_TEXTURE)).setGrey(!bond.active);
  row["tiShi_lbl_2"].setText(cardNames(bond, "、"));
  size_t slot = 0;
  for (const View& head : row.all("head_")) {
    // The slot moves on even when a card has no data, so the later cards keep their places. Heads
    // beyond the last card get null and are hidden: with two cards and four heads, the third and
    // fourth vanish.
    const HeroData* card =
        slot < bond.cards.size() ? getCardData(bond.cards[slot++]).card : nullptr;
    head.setVisible(card);
    // Each head is grey by its own card, while the bond's picture is grey until all cards are
    // activated.
    if (card) showHead(head, *card, !card->getCardIsActivate());
  }
}

}  // namespace

YokeLayer::YokeLayer()
    : Screen("1fetter/fetter"),
      m_affinities(GridView::create(ui["qing_yi_scv"], ui["sample_affinity"], 2)) {
  dispatchEvent(kHideMainEvent);
  bindBack("close_btn", "YokeLayer guanBi_btn", [this] { closeBarSystem(*this); });
  ui["qing_yi_btn"].bindBTN("YokeLayer qing_yi_btn", [this] { showTab(kAffinities); });
  ui["jiban_btn"].bindBTN("YokeLayer jiban_btn", [this] { showTab(kBonds); });
  for (const char* toCome : {"zuHeJi_btn", "tongLing_btn"}) {
    ui[toCome].bindBTN(toCome, [] { tell("txt_qidai_tip"); });
  }
  showTab(kAffinities);
  // Without the levels the list still tells which affinities there are.
  QingYiData::getInstance().load(
      toShow([this] { listAffinities(); }, [this](int) { listAffinities(); }));
}

// Defined here because the header only declares GridView, and its full type is known in this file.
YokeLayer::~YokeLayer() = default;

void YokeLayer::showTab(int position) {
  ui.selectTab({"qing_yi_btn", "jiban_btn"}, position);
  ui["node_affinities"].setVisible(position == kAffinities);
  ui["node_bonds"].setVisible(position == kBonds);
  // The exchange runs only for the bonds tab, so opening the affinities does not mark the bonds as
  // listed. Later visits keep the rows of the first.
  if (position == kBonds && !std::exchange(m_bondsListed, true)) {
    listBonds(BondSize::Pair, ui["ji_ban_scv_1"], ui["qingYuan_Panel_1"]);
    listBonds(BondSize::Group, ui["ji_ban_scv_2"], ui["qingYuan_Panel_2"]);
  }
}

void YokeLayer::listAffinities() {
  const std::vector<Tie> all = affinities();
  const auto fillCell = [this, active = activeAmong(all)](const View& cell, const Tie& tie, int) {
    cell->setName(fill("affinity_%d", tie.id));
    showAffinity(cell, tie);
    // The handler copies the tie and the active list, because both locals are gone by the time of
    // a tap. Inactive cells take the tap too, but open nothing.
    cell["root_pnl"].bindTouch("openQingYi", [=, this] {
      if (tie.active) addChild(make<QingYiDetail>(tie.id, active));
    });
  };
  m_affinities->show(all, fillCell);
}

void YokeLayer::listBonds(BondSize size, const View& place, const View& sample) {
  const std::vector<Tie> all = bonds(size);
  const auto fillRow = [this, active = activeAmong(all)](const View& row, const Tie& tie, int) {
    row->setName(fill("bond_%d", tie.id));
    showBond(row, tie);
    row["root_pnl"].bindTouch("openJiBan", [=, this] {
      if (tie.active) addChild(make<JiBanDetail>(tie.id, active));
    });
  };
  GridView::create(place, sample, 1)->show(all, fillRow);
}

}  // namespace plorx
