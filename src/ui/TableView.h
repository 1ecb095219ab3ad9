#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/controls/CellTable.h"
#include "engine/scene/Subject.h"
#include "ui/View.h"

namespace plorx {

class MaskLayer;

// A row of a TableView. A row class says what it shows and fills its nodes:
//
//   struct MailRow : TableItem<PBMail> {
//     explicit MailRow(Ref<Node> root) : TableItem(std::move(root)) {
//       ui["get"].bindBTN("领取", [this] { touched(); });
//     }
//     void setData(const PBMail& mail) override {
//       setSubject(mail.id());
//       ui["title"].setText(mail.title());
//     }
//   };
//
//   m_mails = TableView<MailRow>::create(ui["place"], ui["sample_row"]);
//   m_mails->touchItemCallback_ = [this](MailRow& row, int) { claim(row.entry()); };
//   m_mails->showItems(mails);
template <class Data>
class TableItem : public Owner {
 public:
  using Entry = Data;

  static_assert(!std::is_pointer_v<Data> && !std::is_same_v<Data, std::string_view>,
                "an entry is a copy or a Ref: what it would point into ends with the next answer");

  explicit TableItem(Ref<Node> root) : ui(*root), m_root(std::move(root)) {}

  const View ui;
  // What the row shows now. It is the item's own copy, the one that setData() gets, and stays where
  // it is for as long as the item lives.
  const Entry& entry() const { return m_entry.value(); }

  Node& getRoot() const { return *m_root; }
  Size getContentSize() const { return m_root->contentSize(); }
  // The row it shows, from 0; -1 until it is first shown. setData() still finds the old one.
  int getIdx() const { return m_idx; }

  virtual void setData(const Entry& entry) = 0;

 protected:
  // The id of what the row shows. When a new answer brings another entry under the finger, the
  // press does not count for that one.
  void setSubject(int64_t id) const { m_root->attach<Subject>().id = id; }
  // The row's own controls call these; the number tells them apart.
  void touched(int control = 0) const {
    if (m_touch) m_touch(control);
  }
  void otherTouched(int control = 0) const {
    if (m_otherTouch) m_otherTouch(control);
  }

 private:
  template <class Item>
  friend class TableView;

  Ref<Node> m_root;
  std::optional<Entry> m_entry;
  int m_idx = -1;
  std::function<void(int)> m_touch, m_otherTouch;
};

// What lists of all kinds of rows share.
class TableList : public CellTable {
 public:
  TableList();
  ~TableList() override;

  // Rows that are made from now on copy this one, and its size is theirs.
  void setTableItem(Node& sample);
  // Added to the width and height of every row: free space above it, or to its right.
  void setAlignInverval(Vec2 spacing) { m_spacing = spacing; }
  Vec2 getAlignInverval() const { return m_spacing; }
  // Glides on by so many rows. A positive number shows the next ones of a horizontal list and the
  // earlier ones of a vertical list.
  void scrollItemOffset(int items);
  // Null without a mask.
  MaskLayer* getMaskLayer() const { return m_mask.get(); }

  // The size of a row, in place of the sample's.
  std::function<Size(int row)> itemSizeCallback_;

 protected:
  // Takes the placeholder's place in the layout, and the sample row out of it.
  void replace(ScrollView& placeholder, Node& sample, Direction direction, bool mask);
  Size sizeOf(int row) const;
  const Node& sample() const { return *m_sample; }

 private:
  Ref<Node> m_sample;
  Ref<MaskLayer> m_mask;
  Vec2 m_spacing;
};

// A long list that is designed in a layout: a scroll view marks its place, and one sample row is
// copied for the rows in sight. Entry k is shown by row k.
template <class Item>
class TableView : public TableList {
 public:
  using Entry = typename Item::Entry;

  // With a mask, a touch outside the list reaches nothing that lies under it.
  static Ref<TableView> create(ScrollView& placeholder, Node& sample,
                               Direction direction = Direction::Vertical, bool mask = false) {
    const Ref<TableView> view = make<TableView>();
    view->replace(placeholder, sample, direction, mask);
    return view;
  }
  static Ref<TableView> create(const View& placeholder, const View& sample,
                               Direction direction = Direction::Vertical, bool mask = false) {
    return create(placeholder.as<ScrollView>(), sample.node(), direction, mask);
  }

  void showItems(std::vector<Entry> entries) {
    m_entries = std::move(entries);
    setSource({[this] { return static_cast<int>(m_entries.size()); },
               [this](int row) { return sizeOf(row); },
               [this](int row, Node* reusable) { return show(row, reusable); }});
  }
  const std::vector<Entry>& entries() const { return m_entries; }
  // In the order in which they were made, from 0: not the item of that row. Null beyond the last.
  Item* getTableItem(int number) const {
    const auto index = static_cast<size_t>(number);
    return index < m_items.size() ? m_items[index].get() : nullptr;
  }
  // The item that shows the row now; null while the row is out of sight.
  Item* itemOf(int row) const {
    const Node* cell = cellOf(row);
    return cell ? itemOn(*cell) : nullptr;
  }

  // A tap on the row, a touch of its own controls, and every showing of a row.
  std::function<void(Item&)> clickItemCallback_, updateItemCallback_;
  std::function<void(Item&, int control)> touchItemCallback_, itemOtherTouchCallback_;

 private:
  Item* itemOn(const Node& root) const {
    for (const auto& item : m_items) {
      if (item->m_root == &root) return item.get();
    }
    return nullptr;
  }

  Ref<Node> show(int row, Node* reusable) {
    Item* item = reusable ? itemOn(*reusable) : nullptr;
    if (!item) {
      item = m_items.emplace_back(std::make_unique<Item>(sample().clone())).get();
      item->m_touch = [this, item](int control) {
        if (const auto call = touchItemCallback_) call(*item, control);
      };
      item->m_otherTouch = [this, item](int control) {
        if (const auto call = itemOtherTouchCallback_) call(*item, control);
      };
    }
    item->m_entry = m_entries[static_cast<size_t>(row)];
    item->setData(item->entry());
    item->m_idx = row;
    if (const auto call = updateItemCallback_) call(*item);
    return item->m_root;
  }

  void cellTapped(Node& cell, int /*row*/) override {
    Item* item = itemOn(cell);
    const auto call = clickItemCallback_;
    if (item && call) call(*item);
  }

  std::vector<Entry> m_entries;
  std::vector<std::unique_ptr<Item>> m_items;
};

}  // namespace plorx
