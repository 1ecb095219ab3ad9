#pragma once

#include "widgets/Screen.h"

namespace plorx {

class GridView;

// The recipe book, by category. A tap on a row chooses that recipe and closes it.
class SynthetiseStrategyView : public Screen {
 public:
  explicit SynthetiseStrategyView(Callback<int> chosen);

 private:
  void showCategory(int category);

  Callback<int> m_chosen;
  Ref<GridView> m_list;
};

}  // namespace plorx
