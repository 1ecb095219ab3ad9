#pragma once

#include "ui/TableView.h"

namespace plorx {

struct HistoryTableItem;

// The events met on this board and what they gave, in a drawer at the screen's lower edge.
class HistoryView {
 public:
  explicit HistoryView(const View& drawer);
  ~HistoryView();

  // From the stored answer.
  void refresh() const;

 private:
  void toggle();

  View ui;
  Ref<TableView<HistoryTableItem>> m_rows;
  bool m_open = false;
};

}  // namespace plorx
