#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>

#include "features/mail/MailRules.h"
#include "ui/TableView.h"
#include "widgets/Screen.h"

namespace plorx {

// The mailbox: the mails of the system or of players on the left, a summary or one mail on the
// right.
class EmailLayer : public Screen {
 public:
  EmailLayer();

 private:
  enum Tab { eSystemEmail, eFriendEmail };
  using MailId = std::pair<int, int>;

  const EmailData::List& mails() const;
  const MsgMailUnit* find(MailId id) const;

  bool typeSelectCB(Tab tab);
  // `show` unless he has changed the page meanwhile.
  void askPage(View::Call show);
  // For an answer that changes mails. Some may have gone meanwhile: they expire, and another device
  // of his may have taken them.
  Reply changed(View::Call ok);
  void askAgain();
  void forgetPage();
  void askForNew();
  void refreshList();
  void showList();
  void showRow(const View& row, MailId id) const;
  void redPointState() const;

  void showOnly(std::string_view view) const;
  void showNoticeUI();
  void openMail(MailId id);
  void showMailContent(const MsgMailUnit& mail);
  void showAttachments(const MsgMailUnit& mail);

  // What the bag has room for. `send` makes the request with the reply that it is given.
  void take(const Mails& taken, const std::function<void(const Reply&)>& send, View::Call then);
  void takeOne(MailId id);
  void takeAll();
  void deleteOne(MailId id);
  void deleteRead();
  void startOver();
  void writeToFirstFriend() const;

  // Rows only name their mails: what they show is always the kept state.
  struct Row : TableItem<MailId> {
    using TableItem::TableItem;
    void setData(const MailId& id) override { setSubject(int64_t{id.first} << 32 | id.second); }
  };
  Ref<TableView<Row>> m_list;
  Tab m_mailType = eSystemEmail;
  bool m_switched = false;
  int m_mail_page = 0;
  std::optional<MailId> m_current;
};

}  // namespace plorx
