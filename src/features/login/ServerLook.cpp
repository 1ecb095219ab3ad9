#include "features/login/ServerLook.h"

#include <algorithm>

#include "engine/controls/Text.h"
#include "engine/controls/Widget.h"
#include "msgaccount.pb.h"
#include "names/ui_login.h"
#include "tables/GameData.h"
#include "tables/SystemTexts.h"

namespace plorx {
namespace {

// The player's portrait in the head table; "" for no role, no head or an unknown one.
std::string portrait(const MsgServerUnit& server) {
  if (server.number() <= 0 || server.role_list().empty() || server.role_list(0).head() == 0)
    return {};
  const Cell name = GameData::getInstance().getPlayerHeadNameByID(server.role_list(0).head());
  return std::string(name.value_or(""));
}

}  // namespace

void showServerStatus(Text& label, const MsgServerUnit& server) {
  const ServerStatus status =
      getServerStatus(GameData::getInstance(), std::max(1, server.status()));
  label.setText(status.word);
  label.setColor(status.color);
}

void showRoleFigure(Widget& picture, const MsgServerUnit& server) {
  const std::string name = portrait(server);
  picture.setVisible(!name.empty());
  if (name.empty()) return;
  constexpr const char* kFemale = "kp01_1_bstx.png";
  picture.showPicture(name == kFemale ? "img_dl_juese_nv.png" : "img_dl_juese_nan.png");
}

std::string roleHeadFile(const MsgServerUnit& server) {
  const std::string name = portrait(server);
  return name.empty() ? name : "ui/icon/headIcon/" + name;
}

}  // namespace plorx
