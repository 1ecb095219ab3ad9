#include "features/login/ServerSelectLayer.h"

#include "engine/controls/Button.h"
#include "engine/controls/ListView.h"
#include "engine/controls/Text.h"
#include "features/login/ServerLook.h"
#include "msgaccount.pb.h"
#include "player/AccountData.h"
#include "runtime/Fill.h"
#include "runtime/Texts.h"
#include "ui/QKUI.h"
#include "ui/ReturnKeys.h"
#include "ui/ScreenTools.h"

namespace plorx {
namespace {

constexpr int kRecommended = 0;  // the tab of the player's own servers
constexpr int kServersInTab = 10;

const auto& servers() { return AccountData::getInstance().getMsgAns().server_info().server_list(); }

}  // namespace

ServerSelectLayer::ServerSelectLayer(int lastEntered, std::function<void(int index)> choose)
    : m_ui(QKUI::getUI("1login/xuanqu")), m_choose(std::move(choose)) {
  addChild(m_ui);
  bindReturnKey(*this, [this] { removeFromParent(); });
  QKUI::need<Widget>(*m_ui, "layer_remove").setClickHandler([this] { removeFromParent(); });
  QKUI::need<Text>(*m_ui, "label_last").setText(servers().at(lastEntered - 1).name());

  const int count = (servers().size() + kServersInTab - 1) / kServersInTab + 1;
  makeTabs(count);
  const bool hasRole = std::ranges::any_of(
      servers(), [](const MsgServerUnit& server) { return server.number() > 0; });
  showTab(hasRole ? kRecommended : count - 1);
  if (!hasRole) QKUI::need<ListView>(*m_ui, "lv_list").jumpToBottom();
}

void ServerSelectLayer::makeTabs(int count) {
  for (int tab = 0; tab < count; ++tab) {
    const Ref<Button> button = QKUI::need<Button>(*m_ui, "node_tab_cell").clone<Button>();
    button->setVisible(true);
    const int first = (tab - 1) * kServersInTab + 1;
    const std::string name = tab == kRecommended
                                 ? txt("txt_login_tuijian")
                                 : fill("%d-%d服", first, first + kServersInTab - 1);
    for (const char* label : {"Text_1", "highlight_lbl"}) {
      QKUI::need<Text>(*button, label).setText(name);
    }
    QKUI::bindBTN(*button, *this, "标签服务器列表翻页" + std::to_string(tab + 1)).cb_click =
        [this, tab](Button&) { showTab(tab); };
    QKUI::need<ListView>(*m_ui, "lv_list").addItem(button);
    m_tabs.push_back(button);
  }
}

void ServerSelectLayer::showTab(int tab) {
  for (const Ref<Button>& button : m_tabs) cancelHighlight(*button);
  highlight(*m_tabs[static_cast<size_t>(tab)]);

  auto& list = QKUI::need<ListView>(*m_ui, "lv_server");
  list.removeAllItems();
  Ref<Node> row;
  int shown = 0;
  for (int i = 0; i < servers().size(); ++i) {
    const bool listed =
        tab == kRecommended ? servers()[i].number() > 0 : i / kServersInTab == tab - 1;
    if (!listed) continue;
    const bool left = shown++ % 2 == 0;
    if (left) {
      row = QKUI::need(*m_ui, tab == kRecommended ? "lv_cell_detail" : "lv_cell").clone();
      row->setVisible(true);
      QKUI::need(*row, "item_2").setVisible(false);
      list.addItem(row);
    }
    Node& item = QKUI::need(*row, left ? "item_1" : "item_2");
    item.setVisible(true);
    (this->*(tab == kRecommended ? &ServerSelectLayer::fillItemWithRole
                                 : &ServerSelectLayer::fillItem))(item, servers()[i]);
    QKUI::need<Button>(item, tab == kRecommended ? "button_cell" : "btn_cell")
        .setClickHandler([this, i, position = shown, tab] {
          if (tab == kRecommended) AccountData::getInstance().qv_curSelectServer = position;
          m_choose(i + 1);
          removeFromParent();
        });
  }
}

void ServerSelectLayer::fillItem(Node& item, const MsgServerUnit& server) {
  QKUI::need<Text>(item, "label_name").setText(server.name());
  showServerStatus(QKUI::need<Text>(item, "label_server_status"), server);
  showRoleFigure(QKUI::need<Widget>(item, "image_photo"), server);
}

void ServerSelectLayer::fillItemWithRole(Node& item, const MsgServerUnit& server) {
  const MsgServerRoleUnit role =
      server.role_list().empty() ? MsgServerRoleUnit() : server.role_list(0);
  QKUI::need<Text>(item, "label_server").setText(server.name());
  QKUI::need<Text>(item, "label_name").setText(role.nick_name());
  QKUI::need<Text>(item, "label_level").setText(std::to_string(role.level()));
  QKUI::need<Widget>(item, "label_vip").showPicture(fill("img_ty_VIP%d.png", role.vip_level()));
  auto& icon = QKUI::need<Widget>(item, "image_icon");
  icon.setVisible(icon.setPicture(roleHeadFile(server)));
}

}  // namespace plorx
