/*
 * Runs the mailbox screen: a list of mails under two tabs on one side, and a summary, a letter or
 * attachments on the other. Actions go out through EmailData, whose held lists change with the
 * answers; the callbacks here then look the mails up again and redraw. Rows, m_current and most
 * callbacks keep a mail's ids and not its address, since an answer may remove or replace what is
 * held. When a request turns out to be outdated, the held page is forgotten and asked for anew.
 */
#include "features/mail/EmailLayer.h"

#include <algorithm>

#include "engine/controls/Text.h"
#include "features/friends/FriendData.h"
#include "features/mail/Mail.h"
#include "msgfriend.pb.h"
#include "msgmail.pb.h"
#include "net/MsgType.h"
#include "net/Poll.h"
#include "runtime/Find.h"
#include "runtime/WidgetTools.h"
#include "ui/Grid.h"
#include "ui/QKTool.h"
#include "ui/QKUI.h"
#include "ui/Tell.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/Outdated.h"

namespace plorx {
namespace {

constexpr int kSlots = 8;
constexpr float kIconScale = 0.8f;
// The order matches Tab: a tab's position less 1 is its Tab value, and redPointState() indexes
// this list with m_mailType.
const std::vector<std::string> kTabs = {"tab_system", "tab_friend"};

EmailData& box() { return EmailData::getInstance(); }
std::pair<int, int> idOf(const MsgMailUnit& mail) { return {mail.mail_id_1(), mail.mail_id_2()}; }

void showScrolled(const View& view, const std::string& words) {
  ScrollView& scroll = view["scroll_words"].as<ScrollView>();
  // The words go in first, as the scroll view is updated from the text that it is to hold.
  QKUI::updateScrollViewText(scroll, view["label_words"].setText(words).as<Text>());
  scroll.jumpToTop();
}

}  // namespace

EmailLayer::EmailLayer()
    : Screen("1email/xiTong"), m_list(TableView<Row>::create(ui["list_mails"], ui["mail_row"])) {
  bindClose("close", "邮箱面板关闭");
  ui.bindTabs(kTabs, 1, "邮件类型标签按钮",
              [this](int position) { return typeSelectCB(static_cast<Tab>(position - 1)); });
  ui["btn_write"].bindBTN("点击写信按钮", [this] { writeToFirstFriend(); });
  ui["btn_delete_read"].bindBTN("删除已读", [this] { deleteRead(); });
  ui["btn_take_all"].bindBTN("全部提取", [this] { takeAll(); });
  m_list->updateItemCallback_ = [this](Row& row) { showRow(row.ui, row.entry()); };
  m_list->clickItemCallback_ = [this](Row& row) { openMail(row.entry()); };
  showScrolled(ui["view_summary"], txt("txt_mail_summary"));
  showNoticeUI();
  // Mails that are held stay as they are when an answer repeats them, so the list is emptied first
  // to get their present state.
  box().clearSystemList();
  askPage([this] { startOver(); });
  onNewDay([this] { askForNew(); });  // which brings letters with the rewards of the last one
  onPush({msgType_Mail, EmailData::COUNTS}, pollingAgain(*this, [this] { askForNew(); }));
  // Of two mails that are opened shortly after each other, the first answer ends both waits.
  onPush({msgType_Mail, EmailData::READ}, [this] {
    m_list->reload();
    redPointState();
  });
}

const EmailData::List& EmailLayer::mails() const {
  return m_mailType == eSystemEmail ? box().systemList() : box().friendList();
}

const MsgMailUnit* EmailLayer::find(MailId id) const { return findIn(mails(), idOf, id); }

// --- the list ---

bool EmailLayer::typeSelectCB(Tab tab) {
  // The first tab can be asked again until one has been chosen.
  if (std::exchange(m_switched, true) && tab == m_mailType) return false;
  // Set before askPage(), which remembers the tab it asks for.
  m_mailType = tab;
  if (tab == eSystemEmail) m_mail_page = 0;
  // Takes away the former tab's rows at once, as the new ones come only with the answer.
  m_list->showItems({});
  ui["label_empty"].setVisible(false);
  showNoticeUI();
  askPage([this] { startOver(); });
  return true;
}

void EmailLayer::askPage(View::Call show) {
  box().sendPage(m_mailType == eSystemEmail ? EmailData::SYSTEM_PAGE : EmailData::FRIENDS_PAGE,
                 m_mail_page + 1, toShow([this, tab = m_mailType, show = std::move(show)] {
                   // The player may have changed tabs meanwhile; an answer for the other one must
                   // not redraw this one.
                   if (tab == m_mailType) show();
                 }));
}

// Wraps what follows a change to the mails: ok on success, and askAgain() when the mailbox here
// proves outdated.
Reply EmailLayer::changed(View::Call ok) {
  return onAnswer(std::move(ok), outdated([this] { askAgain(); }));
}

// Forgetting comes first: EmailData does not overwrite a mail that it holds, so without it a
// status changed elsewhere would never show.
void EmailLayer::askAgain() {
  forgetPage();
  askForNew();
}

// The answer that follows tells all of it.
void EmailLayer::forgetPage() {
  if (m_mailType != eSystemEmail) return box().clearFriendList();
  box().clearSystemList();
  m_mail_page = 0;
}

// What is held stays in use meanwhile.
void EmailLayer::askForNew() {
  if (m_mailType == eSystemEmail) m_mail_page = 0;
  // Whether the list was empty is noted when asking. Only then does the answer bring a fresh copy
  // of the open mail, which is worth drawing again; otherwise the held copy has not changed by it.
  askPage([this, forgotten = mails().empty()] {
    // Looked up after the answer: if the open mail is gone, the summary takes its place.
    const MsgMailUnit* current = m_current ? find(*m_current) : nullptr;
    if (!current) {
      showNoticeUI();
    } else if (forgotten && !current->item_list().empty()) {
      showMailContent(*current);  // its gifts may have been taken elsewhere
    }
    showList();
  });
}

void EmailLayer::startOver() {
  showNoticeUI();
  refreshList();
}

void EmailLayer::refreshList() {
  showList();
  m_list->jumpToTop();
}

void EmailLayer::showList() {
  // m_mail_page is the last page shown. At 0, an answer for page 1 raises it to 1, and askPage()
  // would then ask for 2. Calling this again without a new page changes nothing, since 1 is not 2.
  if (m_mailType == eSystemEmail && box().getAnsMsg().mail_page() == m_mail_page + 1) ++m_mail_page;
  std::vector<MailId> ids;
  for (const MsgMailUnit* mail : inShownOrder(mails())) ids.push_back(idOf(*mail));
  ui["label_empty"].setVisible(ids.empty());
  m_list->showItems(std::move(ids));
  redPointState();
}

void EmailLayer::showRow(const View& row, MailId id) const {
  const MsgMailUnit* mail = find(id);
  // A row can outlive its mail until the list is filled again.
  if (!mail) return;
  // A friend's letter is told by its sender, whatever it holds; mails of the system differ by
  // whether something is attached.
  const auto [icon, kind] =
      mail->send_gid() != EmailData::GM_GID ? std::pair("img_yx_xinfeng.png", "txt_friend_email")
      : mail->item_list().empty()           ? std::pair("img_yx_juanzhou.png", "txt_system_email")
                                            : std::pair("img_ty_lihe.png", "txt_system_award");
  const bool pending = EmailData::isPending(*mail);
  row["image_icon"].setPicture(icon).setGrey(!pending);
  row["label_kind"].setText(txt(kind))->setOpacity(pending ? 255 : 150);
  row["label_sender"].setText(mail->send_gid() == EmailData::GM_GID
                                  ? txt("txt_system")
                                  : fill(txt("txt_de_you_jian"), mail->send_name()));
  row["label_time"].setText(QKTool::serverTimeStr(mail->send_time()));
  // Not the same as pending: an opened mail with gifts left loses this mark but keeps its full
  // colour.
  row["image_new"].setVisible(mail->mail_status() == EmailData::UNREAD);
  row["image_select"].setVisible(id == m_current);
}

void EmailLayer::redPointState() const {
  if (mails().empty()) return;
  ui[kTabs[m_mailType]]["red_point"].setVisible(std::ranges::any_of(mails(), EmailData::isPending));
}

// --- the right side ---

void EmailLayer::showOnly(std::string_view shown) const {
  // The name must be one of these three, or the whole side stays blank.
  for (const char* view : {"view_summary", "view_text", "view_items"}) {
    ui[view].setVisible(view == shown);
  }
}

void EmailLayer::showNoticeUI() {
  // With no current mail, a late answer to READ finds nothing to show and deleteOne() refuses.
  m_current.reset();
  showOnly("view_summary");
  const MsgMailInfo& counts = box().getAnsMsg().mail_info();
  ui["label_unread"].setText(counts.unread_count());
  ui["label_total"].setText(counts.total_count());
  ui["label_untaken"].setText(counts.uncollect_count());
  ui["label_items"].setText(counts.item_count());
}

void EmailLayer::openMail(MailId id) {
  const MsgMailUnit* mail = find(id);
  if (!mail) return;
  // Set before the reload, in which showRow() compares each row with it to mark the selected one.
  m_current = id;
  m_list->reload();
  const auto read = [this] {
    m_list->reload();
    redPointState();
    // Shows the mail that is current when the answer comes, not the one it was asked for: after A
    // and then B were tapped, the answer for A already shows B.
    const MsgMailUnit* current = m_current ? find(*m_current) : nullptr;
    if (current) showMailContent(*current);
  };
  // Or the former mail's words and buttons would stand beside this one.
  const auto refused = [this](int code) {
    CCMessageBoxForErrno(code);
    showNoticeUI();
    m_list->reload();
  };
  box().sendMail(EmailData::READ, *mail, onAnswer(read, outdated([this] { askAgain(); }, refused)));
}

void EmailLayer::showMailContent(const MsgMailUnit& mail) {
  // Attachments decide the view, even when they have been taken.
  if (!mail.item_list().empty()) return showAttachments(mail);
  const bool system = m_mailType == eSystemEmail;
  // Keeps the ids, as the reference may no longer hold when the button is pressed.
  const auto remove = [this, id = idOf(mail)] { deleteOne(id); };
  showOnly("view_text");
  showScrolled(ui["view_text"], mail.mail_content());
  ui["label_from"].setText(system ? txt("txt_system_email")
                                  : fill(txt("txt_lai_zi_s_de_you_jian"), mail.send_name()));
  ui["btn_delete_system"].setVisible(system).bindBTN("删除系统邮件", remove);
  ui["btn_delete_friend"].setVisible(!system).bindBTN("删除好友邮件", remove);
  ui["btn_reply"].setVisible(!system).bindBTN(
      "回信", [name = mail.send_name(), gid = mail.send_gid()] { openWriteMail(name, gid); });
}

void EmailLayer::showAttachments(const MsgMailUnit& mail) {
  const bool waiting = EmailData::canTake(mail);
  showOnly("view_items");
  showScrolled(ui["view_items"], mail.mail_content());
  const int count = mail.item_list_size();
  // There are at least 8 slots: 3 items leave 5 of them empty, while 10 items get 10 slots.
  fillGrid(ui["list_items"], ui["item_slot"], kSlots / 2, std::max(kSlots, count),
           [&](const View& slot, int i) {
             if (i >= count) return;
             const MsgItemUnit& item = mail.item_list(i);
             ItemIcon& icon = slot.put(ItemIcon::create(item.item_id(), item.item_num()));
             icon.setScale(kIconScale);
             setWidgetGray(icon, !waiting);
           });
  ui["list_items"].as<ScrollView>().jumpToTop();
  // One button serves both steps: it takes while something waits, and deletes once the gifts are
  // gone. The choice is fixed when the view is drawn, so it has to be drawn again after taking.
  ui["btn_take"]
      .setText(txt(waiting ? "txt_ti_qu" : "txt_shan_chu"))
      .bindBTN("提取单封附件",
               [this, waiting, id = idOf(mail)] { waiting ? takeOne(id) : deleteOne(id); });
}

// --- taking and deleting ---

void EmailLayer::take(const Mails& taken, const std::function<void(const Reply&)>& send,
                      View::Call then) {
  if (taken.empty()) return tell("txt_dang_qian_wu_fu_jian");
  // Copies, because the answer marks the held mails as taken and forgetPage() may drop them, while
  // the award still has to be worked out from what they held.
  EmailData::List letters;
  for (const MsgMailUnit* mail : taken) *letters.Add() = *mail;
  send(changed([this, letters = std::move(letters), then = std::move(then)] {
    const Awards awards = mergedAttachments(Mails(letters.pointer_begin(), letters.pointer_end()));
    // Those that the bag had no room for, as they were.
    EmailData::List left;
    // The held status now tells the outcome: a mail that can still be taken was not emptied, or
    // not wholly.
    for (const MsgMailUnit& letter : letters) {
      const MsgMailUnit* mail = find(idOf(letter));
      if (mail && EmailData::canTake(*mail)) *left.Add() = letter;
    }
    if (left.empty()) {
      showAward(awards);
      return then();
    }
    // The held copy still lists the old attachments, so it has to go before the page is asked for
    // again; only a fresh one tells what is left.
    forgetPage();
    askPage([this, left = std::move(left), awards, then] {
      Mails rest;
      for (const MsgMailUnit& letter : left) {
        // One that is not on the first page may still hold all that it held.
        const MsgMailUnit* mail = find(idOf(letter));
        // A mail found again but no longer takeable counts as emptied. One that is not found
        // counts with all that it held, so the award is never shown too large on its account.
        if (!mail || EmailData::canTake(*mail)) rest.push_back(mail ? mail : &letter);
      }
      // What was there less what remains: if two letters held 5 and 3 of an item and 2 are still
      // there, the player is shown 6.
      showAward(without(awards, mergedAttachments(rest)),
                {this, [] { tell("txt_mail_rest_stays"); }});
      then();
    });
  }));
}

void EmailLayer::takeOne(MailId id) {
  const MsgMailUnit* mail = find(id);
  if (!mail) return;
  // The pointer serves only for sending, which take() does before it returns. What happens after
  // the answer goes by the id.
  take(
      {mail}, [mail](const Reply& reply) { box().sendMail(EmailData::TAKE, *mail, reply); },
      [this, id] {
        // Drawn again so that the button turns from taking to deleting.
        if (const MsgMailUnit* emptied = find(id)) showMailContent(*emptied);
        refreshList();
        // While he looks at what he has got.
        poll([this] {
          // The list may have emptied by then, so it is looked at only now.
          if (!m_list->entries().empty()) openMail(m_list->entries().front());
        });
      });
}

void EmailLayer::takeAll() {
  Mails taken;
  for (const MsgMailUnit& mail : mails()) {
    // The same test as in sendAll(), on the same list, so the letters kept for the award are those
    // that the request names.
    if (EmailData::canTake(mail)) taken.push_back(&mail);
  }
  take(
      taken, [this](const Reply& reply) { box().sendAll(EmailData::TAKE_ALL, mails(), reply); },
      [this] { startOver(); });
}

void EmailLayer::deleteOne(MailId id) {
  const MsgMailUnit* mail = find(id);
  if (!mail || id != m_current) return;  // the next one is about to take its place
  box().sendMail(EmailData::DELETE, *mail, changed([this] {
                   tell("txt_you_jian_shan_chu");
                   // Clears m_current, so a second tap on the delete button does nothing.
                   showNoticeUI();
                   showList();  // stays where it is: he may delete the next one, too
                 }));
}

void EmailLayer::deleteRead() {
  if (std::ranges::none_of(mails(), EmailData::canDelete)) tell("txt_dang_qian_wu_you_jian");
  box().sendAll(EmailData::DELETE_READ, mails(), changed([this] { startOver(); }));
}

void EmailLayer::writeToFirstFriend() const {
  const FriendData::List& friends = FriendData::getInstance().getFriendList();
  // Without a friend there is no first entry to address the letter to.
  if (friends.empty()) return tell("txt_no_friend");
  openWriteMail(friends[0].name(), friends[0].gid());
}

}  // namespace plorx
