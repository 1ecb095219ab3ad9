#pragma once

#include "features/bonds/Ties.h"
#include "widgets/Screen.h"

namespace plorx {

// The lists of affinities and bonds. Their popups hang on it.
class YokeLayer : public Screen {
 public:
  YokeLayer();

 private:
  void showTab(int position);
  void listAffinities();
  void listBonds(BondSize size, const View& place, const View& sample);

  bool m_bondsListed = false;
};

}  // namespace plorx
