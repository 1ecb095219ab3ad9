#pragma once

#include "features/bonds/Ties.h"
#include "widgets/Screen.h"

namespace plorx {

class GridView;

// The lists of affinities and bonds. Their popups hang on it.
class YokeLayer : public Screen {
 public:
  YokeLayer();
  ~YokeLayer() override;

 private:
  void showTab(int position);
  void listAffinities();
  void listBonds(BondSize size, const View& place, const View& sample);

  const Ref<GridView> m_affinities;
  bool m_bondsListed = false;
};

}  // namespace plorx
