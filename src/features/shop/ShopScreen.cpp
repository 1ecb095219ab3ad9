/*
 * Builds what the shop screens share: loads the shop's resources, lays out the shelves and ties
 * the bar's quit button to the derived class's leave().
 */
#include "features/shop/ShopScreen.h"

#include "engine/controls/Button.h"
#include "tables/SceneResources.h"
#include "widgets/bar/CommonBarLayer.h"

namespace plorx {

ShopScreen::ShopScreen(std::string_view titlePicture, std::string note)
    : ShopFrame({titlePicture, std::move(note), "商店上一页", "商店下一页"}) {
  loadResourceForScene(ui_shop);
  usePage(ui.addLayout("1shop/shelves"));
  m_back = View(CommonBarLayer::addTo(*this, [this] { leave(); }, Bar::Shops).getQuitButton());
}

}  // namespace plorx
