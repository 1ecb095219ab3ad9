#pragma once

#include "features/fairyau/FairyauCastleData.h"
#include "features/fairyau/FairyauNetData.h"
#include "ui/Tell.h"
#include "widgets/Screen.h"

namespace plorx {

// What the territory's popups share: "Button_Close" and the back key close them, and who has opened
// one may want to ask the server again then. Bids and rankings are opened with the answer that they
// show, and can be used while they ask for a newer one.
class CastlePopup : public Screen {
 public:
  Callback<> onClosed;

 protected:
  explicit CastlePopup(std::string_view layout) : Screen(layout) {
    bindClose("Button_Close", "关闭");
    on(kLeftGuildEvent, [this] { close(); });
  }

  static FairyauCastleData& castles() { return FairyauCastleData::getInstance(); }
  static const MsgAnsCastle& answer() { return castles().getMsgCastleAns(); }

 private:
  void onClose() override { onClosed(); }
};

}  // namespace plorx
