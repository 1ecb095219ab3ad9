#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace plorx {

class GameTables;

// What the server announces: a template of the broadcast table and its arguments.
struct Notice {
  struct Argument {
    int type = 0;        // 0 a number, below 1000 an item, from there on a text
    int64_t number = 0;  // the number, or the item's id
    std::string text;
  };
  int id = 0;
  std::vector<Argument> arguments;
};

struct MarqueeEntry {
  std::string text;  // rich-text markup
  // False for the player's own lottery draw: the lottery shows the card before the marquee tells.
  bool showable = true;
  std::string cardName;
};

MarqueeEntry convertNoticeUnit(GameTables& tables, const Notice& notice,
                               std::string_view ownNickname);

// The notice as a plain line of the chat record, or none when it has too few arguments.
std::optional<std::string> noticeChatText(GameTables& tables, const Notice& notice);

// A line of the guild's log, as rich text; "" for an event without a template. Most events name one
// player only.
std::string guildLogText(GameTables& tables, int event, const std::string& name,
                         const std::string& otherName);

// The colour of an item's name in rich text.
std::string_view txtColorStr(int quality);

}  // namespace plorx
