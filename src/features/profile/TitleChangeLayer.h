#pragma once

#include "widgets/Screen.h"

namespace plorx {

template <class Item>
class TableView;

// All titles under three tabs: what they give, which ones the player owns and which he wears.
class TitleChangeLayer : public Screen {
 public:
  TitleChangeLayer();
  ~TitleChangeLayer() override;

 private:
  struct TitleRow;

  void load();
  void showTitles();
  void awaitExpiry();

  Ref<TableView<TitleRow>> m_list;
  int m_tab = 1;
};

}  // namespace plorx
