#pragma once

#include <memory>
#include <string>

#include "ui/TableView.h"

class MsgCtTextUnit;

namespace plorx {

struct ChatEntry {
  std::string date;                           // of a day's heading
  std::shared_ptr<const MsgCtTextUnit> line;  // null for a heading
  float height = 0;
};

// A row of the chat's history, on "1chat/sj_cottent": the heading of a day, or a head with a
// bubble. The player's own lines stand on the right.
class ChatRow : public TableItem<ChatEntry> {
 public:
  using TableItem::TableItem;

  static ChatEntry heading(std::string date);
  // Measures the line with this row's own text.
  ChatEntry entryOf(const MsgCtTextUnit& line) const;

  void setData(const ChatEntry& entry) override;

 private:
  Size setWords(const std::string& words) const;
  void showLine(const MsgCtTextUnit& line);
};

}  // namespace plorx
