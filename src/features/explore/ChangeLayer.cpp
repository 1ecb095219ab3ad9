/*
 * Lists the change cards in a grid, shows the selected one in detail, and sends the requests to
 * wear or buy it. showList rebuilds m_cards and m_cells together, and m_selected indexes both, so
 * they have to stay parallel. Wearing a card reports its id through m_worn as the layer closes;
 * buying rebuilds the list and selects the same card again.
 */
#include "features/explore/ChangeLayer.h"

#include <algorithm>

#include "features/explore/ExploreData.h"
#include "tables/columns/Modes.h"
#include "ui/Grid.h"
#include "ui/Tell.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

constexpr int kColumns = 3;

}  // namespace

ChangeLayer::ChangeLayer(Callback<int> worn)
    : Screen("1explore/bianshen"), m_worn(std::move(worn)) {
  bindClose("Btn_Close", "关闭");
  ui["Btn_Use"].bindBTN("使用", [this] { use(); });
  ui["Btn_Buy"].bindBTN("购买", [this] { askToBuy(); });
  showList(ExploreData::getInstance().changeCard());
}

void ChangeLayer::showList(int selectedId) {
  m_cards = changeCards(ExploreData::getInstance().getAnsMsg());
  m_cells.clear();
  const auto fillCell = [this](const View& cell, int) {
    // The number of cells made so far is the index of the next card. This relies on the cells
    // being filled one by one in the order of m_cards, and on m_cells having been cleared before.
    const size_t index = m_cells.size();
    const ChangeCard& card = m_cards[index];
    m_cells.push_back(cell);
    cell->setName(fill("change_%d", card.id));
    cell["Image_Icon"].setPicture(pathIn(kHeadFolder, changeLook(card.id).head));
    cell["Image_Icon"].setGrey(!card.held);
    cell["Text_desc"].setText(card.usesText()).setGrey(!card.held);
    cell["Image_Use"].setVisible(card.worn);
    cell.bindTouch("选择变身牌", [this, index] {
      if (index != m_selected) select(index);
    });
  };
  fillGrid(ui["ScrollView_Root"], ui["File_Node_Item"]["Panel_Root"], kColumns,
           static_cast<int>(m_cards.size()), fillCell);
  // Looked up by id, since a purchase can change the sorting and with it the card's place. An id
  // that is not in the list selects the first card.
  const auto asked = std::ranges::find(m_cards, selectedId, &ChangeCard::id);
  select(asked == m_cards.end() ? 0 : static_cast<size_t>(asked - m_cards.begin()));
}

void ChangeLayer::select(size_t index) {
  m_selected = index;
  for (size_t i = 0; i < m_cells.size(); ++i) m_cells[i]["Image_Select"].setVisible(i == index);
  const ChangeCard& card = m_cards.at(index);
  ui["Text_Num_Val"].setText(card.usesText());
  ui["Text_Change_Val"].setText(card.row.text(CHANGE_skilldesc));
  ui["Text_Src_Val"].setText(card.row.text(CHANGE_GET_SRC));
  ui["Btn_Buy"].setVisible(!card.free);
  // A free card has no buy button, so the use button moves to the place meant for it alone.
  ui["Btn_Use"]->setPosition(ui[card.free ? "use_alone" : "use_beside"]->position());

  const ChangeLook look = changeLook(card.id);
  // Such a look cannot be drawn. Leaving before the old figure is removed keeps that one on the
  // screen.
  if (look.armature.empty() || look.scale <= 0) return;
  ui["Img_Card"]->removeAllChildren();
  ui["Img_Card"]->addChild(look.figure());
}

void ChangeLayer::use() {
  ExploreData& data = ExploreData::getInstance();
  // Copied, because the answer comes later and the player may have selected another card by then.
  const int id = m_cards.at(m_selected).id;
  if (const std::string why = data.whyNotChange(id); !why.empty()) {
    return TipsHelper::createPopTipsView(why);
  }
  data.useChangeCard(id, onAnswer([this, id] {
                       tell("txt_ChangeLayer_sycg");
                       closeAfter([this, id] { m_worn(id); });
                     }));
}

void ChangeLayer::askToBuy() {
  const ChangeCard& card = m_cards.at(m_selected);
  // The id is captured by value: showList replaces m_cards, and the reference to the card would
  // not survive that.
  const auto buy = [this, id = card.id] {
    ExploreData::getInstance().buyChangeCard(id, onAnswer([this, id] {
                                               tell("txt_ChangeLayer_gmcg");
                                               showList(id);
                                             }));
  };
  // Price and amount come from the card's own row, so each card can have its own terms.
  askToSpend({txt("txt_ChangeLayer_hf"),
              card.row.whole(CHANGE_COST),
              txt("txt_xianyu"),
              {plainWords(txt("txt_ChangeLayer_gm")), amountWords(card.row.whole(CHANGE_STEP)),
               nameWords(txt("txt_ChangeLayer_bs"))},
              PriceQuestion::Count{.words = txt("txt_ChangeLayer_hdwwrys"),
                                   .used = card.row.whole(CHANGE_LUCK_NUM)}},
             {this, buy});
}

}  // namespace plorx
