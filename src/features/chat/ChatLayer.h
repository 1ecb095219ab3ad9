#pragma once

#include <string>

#include "features/chat/ChatRow.h"
#include "widgets/Screen.h"

namespace plorx {

// What has been said in the world and in the guild, and the system's notices.
class ChatLayer : public Screen {
 public:
  explicit ChatLayer(Callback<> ended = {});

 private:
  enum Tab { kWorld = 1, kGuild, kSystem };

  struct NoticeRow : TableItem<std::string> {
    using TableItem::TableItem;
    void setData(const std::string& words) override { ui["words_lbl"].setText(words); }
  };

  void onExit() override;
  bool choose(int tab);
  void askForGuild();
  void showLines();
  void addLines();
  void showNotices();
  void showList(const TableList& list);

  Callback<> m_ended;
  const ChatRow m_ruler;  // never shown
  Ref<TableView<ChatRow>> m_lines;
  Ref<TableView<NoticeRow>> m_notices;
  int selectType = 0;
  bool needUpdate = false;
};

}  // namespace plorx
