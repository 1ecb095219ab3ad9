/*
 * Builds a column of tabs and, for the chosen tab, rows of two servers each. Tab 0 holds the
 * servers with a role, the tabs after it hold the whole list in tens. A tap reports the server's
 * position in the whole list, whichever tab it was made on, and closes the layer.
 */
#include "features/login/ServerSelectLayer.h"

#include "engine/controls/Button.h"
#include "engine/controls/ListView.h"
#include "features/login/ServerLook.h"
#include "msgaccount.pb.h"
#include "player/AccountData.h"
#include "ui/ScreenTools.h"

namespace plorx {
namespace {

constexpr int kRecommended = 0;  // the tab of the player's own servers
constexpr int kServersInTab = 10;

}  // namespace

ServerSelectLayer::ServerSelectLayer(int lastEntered, Callback<int> choose)
    : Screen("1login/xuanqu"), m_choose(std::move(choose)) {
  bindBack([this] { close(); });
  ui["layer_remove"].bindTouch("关闭服务器列表", [this] { close(); });
  ui["button_close"].bindBTN("关闭服务器列表", [this] { close(); });
  // Needs a position of at least 1, even where the label ends up hidden.
  ui["label_last"].setText(knownServers().at(lastEntered - 1).name()).setVisible(hasRole());
  ui["label_desc_2"].setVisible(hasRole());

  // Rounded up: 23 servers give 3 tabs of servers, 20 give 2. Tab 0 comes on top of that.
  const int last = (knownServers().size() + kServersInTab - 1) / kServersInTab;
  for (int tab = 0; tab <= last; ++tab) addTab(tab);
  // A player without a role starts at the end of the list instead of on an empty first tab.
  showTab(hasRole() ? kRecommended : last);
  if (!hasRole()) ui["lv_list"].as<ListView>().jumpToBottom();
}

void ServerSelectLayer::addTab(int tab) {
  const View button = m_tabs.emplace_back(ui["lv_list"].addItem(ui["node_tab_cell"]));
  // Tab 2 is named for servers 11 to 20, even when the list ends before 20.
  const int last = tab * kServersInTab;
  const std::string name = tab == kRecommended
                               ? txt("txt_login_tuijian")
                               : fill(txt("txt_login_servers"), last - kServersInTab + 1, last);
  button["Text_1"].setText(name);
  button["highlight_lbl"].setText(name);
  button.bindBTN(fill("标签服务器列表翻页%d", tab + 1), [this, tab] { showTab(tab); });
}

void ServerSelectLayer::showTab(int tab) {
  for (const View& button : m_tabs) cancelHighlight(button.as<Button>());
  // Tabs are added in order from 0, so the tab's number is also its place in m_tabs.
  highlight(m_tabs[static_cast<size_t>(tab)].as<Button>());

  const bool own = tab == kRecommended;
  const View list = ui["lv_server"].clear();
  View row;
  int index = 0, shown = 0;
  for (const MsgServerUnit& server : knownServers()) {
    ++index;
    // Position 10 gives 0 and belongs to tab 1; position 11 gives 1 and belongs to tab 2.
    if (own ? server.number() <= 0 : (index - 1) / kServersInTab != tab - 1) continue;
    const bool left = shown++ % 2 == 0;
    if (left) row = list.addItem(ui[own ? "lv_cell_detail" : "lv_cell"]);
    // The right half stays hidden until a second server fills it, as in a last row with an odd
    // count.
    row["item_2"].setVisible(!left);
    const View item = row[left ? "item_1" : "item_2"];
    const View button = own ? fillItemWithRole(item, server) : fillItem(item, server);
    // Captured by value: index is the place in the whole list, shown the place among those listed
    // here, both from 1.
    button.bindTouch("选择服务器", [this, own, index, shown] {
      if (own) AccountData::getInstance().qv_curSelectServer = shown;
      m_choose(index);
      close();
    });
  }
  list.as<ListView>().jumpToTop();
  ui["label_empty"].setVisible(shown == 0);
}

View ServerSelectLayer::fillItem(const View& item, const MsgServerUnit& server) {
  item["label_name"].setText(server.name());
  showServer(item, server);
  return item["btn_cell"];
}

View ServerSelectLayer::fillItemWithRole(const View& item, const MsgServerUnit& server) {
  // A server counted as inhabited may come without role data; an empty role then stands in.
  const MsgServerRoleUnit role =
      server.role_list().empty() ? MsgServerRoleUnit() : server.role_list(0);
  item["label_server"].setText(server.name());
  item["label_name"].setText(role.nick_name());
  item["label_level"].setText(role.level());
  item["label_vip"].setPicture(fill("img_ty_VIP%d.png", role.vip_level()));
  item["image_icon"].setPicture(roleHeadFile(server));
  return item["button_cell"];
}

}  // namespace plorx
