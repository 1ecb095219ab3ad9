/*
 * Sends one letter to one player, either the receiver given at the start or a friend picked from
 * the drop-down. Both ways go through nameCallBack, which changes the shown name and friend_gid
 * together. sendMailBack checks the name and the text, then hands the gid and the text to
 * EmailData. When the letter was sent, the input is emptied for another one.
 */
#include "features/mail/EmailWriteView.h"

#include "engine/controls/TextInput.h"
#include "features/friends/FriendData.h"
#include "features/friends/Friends.h"
#include "features/mail/EmailData.h"
#include "msgfriend.pb.h"
#include "net/WrittenTexts.h"
#include "ui/Tell.h"

namespace plorx {

EmailWriteView::EmailWriteView(const std::string& name, int gid) : Screen("1email/tanChuang") {
  bindClose("close", "写信面板关闭");
  for (const char* toggle : {"image_receiver", "image_arrow"}) {
    ui[toggle].bindTouch("点击展开好友列表",
                         [this] { ui["drop_down"].setVisible(!ui["drop_down"]->visible()); });
  }
  ui["btn_send"].bindBTN("点击发送邮件", [this] { sendMailBack(); });
  TextInput& content = ui["input_content"].as<TextInput>();
  content.setLimit(kLetter);
  // The hint goes as soon as typing begins; only a letter that was sent brings it back.
  content.setEventHandler([&content](TextInput::Event event) {
    if (event == TextInput::Event::Began) content.setPlaceholder("");
  });
  // Also hides the drop-down, so the dialog begins with the friends folded away.
  nameCallBack(name, gid);
  listFriends();
}

void EmailWriteView::listFriends() {
  const FriendData::List& friends = FriendData::getInstance().getFriendList();
  ui["label_no_friend"].setVisible(friends.empty());
  for (const MsgFriendUnit& unit : friends) {
    ui["list_friends"]
        .addItem(ui["btn_friend"])
        .setText(unit.name())
        .bindBTN("点击好友",
                 [this, name = unit.name(), gid = unit.gid()] { nameCallBack(name, gid); });
  }
}

void EmailWriteView::nameCallBack(const std::string& name, int gid) {
  friend_gid = gid;
  ui["label_receiver"].setText(name);
  ui["drop_down"].setVisible(false);
}

void EmailWriteView::sendMailBack() {
  const std::string content = ui["input_content"].text();
  // The label stands for the receiver here, as friend_gid is set only together with it.
  if (ui["label_receiver"].text().empty()) {
    return tell("txt_shou_jian_ren_not_null");
  }
  if (content.empty()) return tell("txt_nei_rong_not_null");
  const auto sent = [this] {
    ui["input_content"].setText("").as<TextInput>().setPlaceholder(
        txt("txt_qing_shu_ru_xin_jian_nei_rong"));
    tell("txt_fa_song_cheng_gong");
  };
  EmailData::getInstance().write(friend_gid, content, onAnswer(sent, tellFriendRefusal));
}

}  // namespace plorx
