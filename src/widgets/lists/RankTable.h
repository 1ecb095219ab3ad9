#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "runtime/Enums.h"
#include "ui/TableView.h"

namespace plorx {

// A place in a ranking: fills the layout "1rankscene/badge".
struct RankBadge {
  // What somebody without a place gets.
  enum class Unranked { Nothing, Zero };

  View ui;

  void show(int rank, Unranked unranked = Unranked::Nothing) const;
};

// A player's avatar as rows show it: small, with VIP and level, and deaf to touches.
void putRowAvatar(const View& place, int head, int vip, std::optional<int> level, int title = 0);

struct RankRow {
  int rank = 0;
  std::string name;
  int64_t rankVal = 0;
  int headId = 0, vipLvl = 0, title = 0;
  std::optional<int> lvl;  // none: not shown
  std::string sign;        // under the name: a signature, a guild's leader, a member's position
  RankType ranktype = RankType::JingJIChang;
  int index = 0;  // in the answer's list, from 1
  int64_t gid = 0;
};

// A row of the layout "1rankscene/wanJiaXinXi".
class RankTableItem : public TableItem<RankRow> {
 public:
  using TableItem::TableItem;

  void setData(const RankRow& row) override;
};

// A list in which a tap marks one row, by showing its "Image_Select". The mark stays with its entry
// while rows scroll out and in.
template <class Item = RankTableItem>
class RankTableView : public TableView<Item> {
 public:
  static Ref<RankTableView> create(const View& placeholder, const View& sample) {
    const Ref<RankTableView> view = make<RankTableView>();
    view->replace(placeholder.as<ScrollView>(), sample.node(), ScrollView::Direction::Vertical,
                  false);
    return view;
  }

  RankTableView() {
    this->updateItemCallback_ = [this](Item& item) { mark(item); };
    this->clickItemCallback_ = [this](Item& item) {
      select(item.getIdx());
      if (const auto call = m_clicked) call(item);
    };
  }

  // Other entries, none of them marked.
  void showItems(std::vector<typename Item::Entry> entries) {
    m_selected = -1;
    TableView<Item>::showItems(std::move(entries));
  }
  // After the mark has moved.
  void setItemClickCallback(std::function<void(Item&)> clicked) { m_clicked = std::move(clicked); }
  void unSelectItem() { select(-1); }

 private:
  void mark(Item& item) const { item.ui["Image_Select"].setVisible(item.getIdx() == m_selected); }
  void select(int row) {
    for (const int changed : {std::exchange(m_selected, row), row}) {
      if (Item* item = this->itemOf(changed)) mark(*item);
    }
  }

  int m_selected = -1;
  std::function<void(Item&)> m_clicked;
};

}  // namespace plorx
