/*
 * Shows the player's own data and lets him change his name and signature, leave his guild or go on
 * to titles and settings. The page keeps no copy of what it shows: showRole() and showGuild() read
 * GameRole and FairyauData afresh, and run again after an answer has come. Renaming happens in a
 * dialog of its own, which calls back to the page on success. With the guild module open, the
 * guild is also asked for repeatedly.
 */
#include "features/profile/RoleInfoLayer.h"

#include "engine/controls/TextInput.h"
#include "features/fairyau/FairyauData.h"
#include "features/profile/SystemSettingData.h"
#include "features/profile/SystemSettingLayer.h"
#include "features/profile/TitleChangeLayer.h"
#include "msgchange.pb.h"
#include "msgfairyau.pb.h"
#include "net/MsgType.h"
#include "net/NetPopups.h"
#include "net/Poll.h"
#include "net/WrittenTexts.h"
#include "player/ItemTypes.h"
#include "player/Modules.h"
#include "player/RoleRequest.h"
#include "runtime/ErrorCodes.h"
#include "runtime/Values.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "tables/SystemTexts.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "ui/Tell.h"
#include "widgets/icons/RoleIcon.h"
#include "widgets/Outdated.h"
#include "widgets/Price.h"

namespace plorx {
namespace {

enum ChangeOpt { SIGNATURE = 2, RENAME = 6 };

// New names and new signatures both travel in the sign_name field; only the operation number tells
// them apart.
void requestChange(ChangeOpt opt, const std::string& words, const Reply& reply) {
  MsgReqChange message = roleRequest<MsgReqChange>(opt);
  message.set_sign_name(words);
  request(msgType_Change, message, reply);
}

// Whether a name is free of charge, and whether the player can pay, is for the server to say.
class ChangeRoleNameLayer : public Screen {
 public:
  explicit ChangeRoleNameLayer(Callback<> renamed)
      : Screen("1mainScene/xiugaimingcheng"), m_renamed(std::move(renamed)) {
    const GameRole& role = GameRole::getRole();
    ui["label_cur_name"].setText(role.nickName);
    ui["input"].as<TextInput>().setLimit(kRoleName);
    // Appears once the name has been changed at least once. The amount below is the price of the
    // next change.
    ui["label_cur_status"].setVisible(role.change_name_time > 0);
    showPrice(ui["label_count"], ITEM_TYPE_GOLD_VALUE, role.next_change_gold);
    ui["layer_remove"].bindTouch("取消", [this] { close(); });
    bindClose("button_cancle", "取消");
    ui["button_ok"].bindBTN("确定", [this] { rename(ui["input"].text()); });
  }

 private:
  // An empty name and one that is too short get different messages, and neither is sent. A name of
  // exactly kShortestRoleName letters passes; the upper limit is kept by the input field itself.
  void rename(const std::string& name) {
    const size_t letters = utfstrlen(name);
    if (letters == 0) {
      tell("txt_input_player_name");
    } else if (letters < kShortestRoleName) {
      NetPopups::showError(getErrorStr(GameData::getInstance(), errorcodes::ERROR_ROLE_NAME_LEN),
                           "角色昵称长度不符规定确定按钮");
    } else {
      // The dialog closes only on success, so after a refusal the typed name is still there to be
      // corrected.
      requestChange(RENAME, name, onAnswer([this] { closeAfter(m_renamed); }));
    }
  }

  Callback<> m_renamed;
};

}  // namespace

// The button's place must be read before the first showRole(), which may move it. The initializer
// can do so because the Screen base has been built by then.
RoleInfoLayer::RoleInfoLayer()
    : Screen("1mainScene/xinxi"), m_settingsPlace(ui["btn_set"]->position()) {
  bindClose("btn_close", "关闭");
  ui["layer_remove"].bindTouch("关闭", [this] { close(); });
  const auto rename = [this] {
    popup<ChangeRoleNameLayer>(Callback<>{this, [this] { showRole(); }});
  };
  ui["btn_change_name"].bindTouch("更改昵称", rename);
  ui["button_change_name"].bindBTN("更改昵称", rename);
  // The titles are opened through closeAfter(), so they take the place of this page instead of
  // lying on top of it.
  ui["btn_change"].bindBTN("称号", [this] { closeAfter([] { popup<TitleChangeLayer>(); }); });
  ui["btn_set"].bindBTN("设置", [this] { openSettings(); });
  ui["btn_exit_team"].bindBTN("退出仙盟", [this] { askToLeaveGuild(); });
  ui["editBox_sign"].bindInput([this](const std::string& words) { sign(words); });
  ui["label_desc_5"].setText(txt("txt_role_info_xianmeng") + "ID");
  showRole();
  // Another may have accepted or dismissed him meanwhile.
  if (isModuleOpen(MODULE_XM)) {
    // The trailing () calls the returned function at once, so the first request does not wait for
    // an interval. Its answer redraws only the guild.
    pollingAgain(*this, [this] {
      FairyauData::getInstance().reqFairyau(FairyauData::GET_INFO,
                                            onAnswer([this] { showGuild(); }));
    })();
  }
}

void RoleInfoLayer::showRole() const {
  const GameRole& role = GameRole::getRole();
  ui["node_head_place"].put(
      RoleIcon::createRoleIcon(role.m_head_id, role.vip, role.teamLevel, role.title));
  ui["text_name"].setText(role.nickName);
  ui["editBox_sign"].setText(role.personal_sign_name);
  ui["text_player_id"].setText(role.gid);
  ui["text_level"].setText(role.teamLevel);
  ui["text_exp"].setText(fill("%d/%d", role.exp, role.level_need_exp));
  showGuild();
}

// Kept apart from showRole() because the repeated guild request ends here: showRole() would also
// write the signature field and wipe out what the player is just typing. An id of 0 means no
// guild; then the guild's part is hidden and the settings button moves to the middle, and it
// returns to its stored place once there is one.
void RoleInfoLayer::showGuild() const {
  const MsgFairyauList& guild = FairyauData::getInstance().getBaseData();
  ui["node_xianmeng"].setVisible(guild.fairyau_id() != 0);
  ui["text_team"].setText(guild.name());
  ui["text_team_id"].setText(guild.fairyau_id());
  ui["btn_set"]->setPosition(guild.fairyau_id() == 0 ? ui["node_middle_place"]->position()
                                                     : m_settingsPlace);
}

void RoleInfoLayer::sign(const std::string& signature) {
  // Reads the role when it is called, not when it is made, so after a success the field shows what
  // the role holds by then.
  const auto showKept = [this] {
    ui["editBox_sign"].setText(GameRole::getRole().personal_sign_name);
  };
  // A signature with exactly the allowed number of letters passes. A longer one is dropped at once
  // and the kept one comes back.
  if (utfstrlen(signature) > kSignature.letters) {
    tell("txt_role_info_desc_1");
    return showKept();
  }
  // Leaving the field without a change sends nothing, and so does coming back to the kept text
  // after a refusal.
  if (signature == GameRole::getRole().personal_sign_name) return;
  const auto taken = [showKept] {
    tell("txt_xiugai_sucess");
    showKept();
  };
  // A refused one stays in the field, and is sent again when he leaves that once more.
  requestChange(SIGNATURE, signature, onAnswer(taken));
}

// After a refusal the settings show the switches as they were last kept.
void RoleInfoLayer::openSettings() {
  SystemSettingData::getInstance().load(
      {this, [this] { closeAfter([] { popup<SystemSettingLayer>(); }); }});
}

void RoleInfoLayer::askToLeaveGuild() {
  const auto left = [this] {
    tell("txt_quit_fairyau_sucess");
    showRole();
  };
  // Serves a refusal to leave: the guild is fetched again, so that the page shows how the player
  // stands with it now.
  const auto ask = [this] {
    FairyauData::getInstance().reqFairyau(FairyauData::GET_INFO, onAnswer([this] { showRole(); }));
  };
  // The question is answered long after this function has returned, so its callback holds copies
  // of left and ask; references to them would dangle.
  CommonDialogRichText::addCommonDialogRich(
      {.first = {{Color3B_WHITE, txt("txt_is_quit_fairyau")}}},
      {this, [=, this] {
         FairyauData::getInstance().reqFairyau(FairyauData::QUIT_FAIRYAU,
                                               onAnswer(left, outdated(ask)));
       }});
}

}  // namespace plorx
