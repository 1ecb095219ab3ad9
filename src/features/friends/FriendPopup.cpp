/*
 * Shows one friend and offers to write to him, delete him or blacklist him. The last two ask for
 * confirmation first and then hand the operation to `part`; the popup itself sends no request for
 * them.
 */
#include "features/friends/FriendPopup.h"

#include "features/friends/FriendDetail.h"
#include "features/mail/Mail.h"
#include "msgfriend.pb.h"
#include "ui/dialogs/CommonDialogLayer.h"

namespace plorx {

FriendPopup::FriendPopup(const MsgFriendUnit& unit, Callback<FriendData::Opt> part)
    : Screen("1friend/window") {
  showFriendBasics(ui, ui["headWidget"], unit);
  // The translated text is itself the format that takes the signature.
  ui["sign_lbl"].setText(fill(txt("txt_personal_sign"), unit.sign()));

  const auto asking = [this, part](const char* question, FriendData::Opt opt) {
    const Callback<> confirmed{this, [this, part, opt] { closeAfter([&] { part(opt); }); }};
    // Runs at the tap, long after the constructor, so it holds copies; `question` may stay a
    // pointer because the callers pass literals.
    return [question, confirmed] { CommonDialogLayer::ask(txt(question), confirmed); };
  };
  bindClose("close_btn", "friend bindPopBtn() close_btn");
  ui["deleteFriend_btn"].bindBTN("friend deleteFriend_btn",
                                 asking("txt_del_user", FriendData::DELETE_FRIEND));
  ui["laHei_btn"].bindBTN("friend laHei_btn", asking("txt_la_hei", FriendData::BLACKLIST));
  // Name and gid are copied, as `unit` is only a reference lent to the constructor.
  ui["sentMail_btn"].bindBTN("friend sentMail_btn",
                             [name = unit.name(), gid = unit.gid()] { openWriteMail(name, gid); });
}

}  // namespace plorx
