/*
 * Answers questions about the held server list and draws a server's state and figure for the login
 * screen and the selection list. The list is read from AccountData at each call, so a new answer
 * counts at once.
 */
#include "features/login/ServerLook.h"

#include <algorithm>

#include "msgaccount.pb.h"
#include "player/AccountData.h"
#include "tables/GameData.h"
#include "tables/SystemTexts.h"
#include "ui/View.h"

namespace plorx {
namespace {

// The player's portrait in the head table; "" for no role, no head or an unknown one.
std::string portrait(const MsgServerUnit& server) {
  // The role list is tested before its first entry is read.
  if (server.number() <= 0 || server.role_list().empty() || server.role_list(0).head() == 0)
    return {};
  const Cell name = GameData::getInstance().getPlayerHeadNameByID(server.role_list(0).head());
  return std::string(name.value_or(""));
}

}  // namespace

const google::protobuf::RepeatedPtrField<MsgServerUnit>& knownServers() {
  return AccountData::getInstance().getMsgAns().server_info().server_list();
}

bool isInhabited(const MsgServerUnit& server) { return server.number() > 0; }

bool hasRole() { return std::ranges::any_of(knownServers(), isInhabited); }

void showServer(const View& place, const MsgServerUnit& server) {
  // A status below 1 is shown as 1.
  const ServerStatus status =
      getServerStatus(GameData::getInstance(), std::max(1, server.status()));
  place["label_server_status"].setText(status.word).setColor(status.color);
  // This one head gives the female figure, every other known head the male one; without a head the
  // picture is hidden.
  constexpr const char* kFemale = "kp01_1_bstx.png";
  const std::string name = portrait(server);
  place["image_photo"]
      .setVisible(!name.empty())
      .setPicture(name == kFemale ? "img_dl_juese_nv.png" : "img_dl_juese_nan.png");
}

std::string roleHeadFile(const MsgServerUnit& server) {
  const std::string name = portrait(server);
  return name.empty() ? name : "ui/icon/headIcon/" + name;
}

}  // namespace plorx
