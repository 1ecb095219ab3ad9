/*
 * Lays out one row of the history, either a day's heading or a head with name, time and bubble.
 * entryOf measures a line through setWords, the same method that showLine uses to draw it, so the
 * height given to the table fits the drawn row. Positions count from the row's top and from the
 * side where the head stands.
 */
#include "features/chat/ChatRow.h"

#include <algorithm>

#include "engine/controls/Text.h"
#include "msgchat.pb.h"
#include "player/GameRole.h"
#include "runtime/TimeTexts.h"
#include "widgets/icons/RoleIcon.h"

namespace plorx {
namespace {

constexpr float kWidestText = 240, kHeadScale = 0.65f;
constexpr float kHeadingHeight = 36, kLeastHeight = 92;
// From the row's side and its top.
constexpr Vec2 kHead{11, -38}, kName{90, -16}, kBubble{88, -32};
constexpr Vec2 kMargin{14, 8};  // around the words
constexpr float kGap = 12;

}  // namespace

ChatEntry ChatRow::heading(std::string date) { return {std::move(date), nullptr, kHeadingHeight}; }

ChatEntry ChatRow::entryOf(const MsgCtTextUnit& line) const {
  // Words 60 high give 32 + 60 + 16 + 12 = 120; words 20 high give 80, which is raised to 92 to
  // leave room for the head.
  const float height = -kBubble.y + setWords(line.content()).height + 2 * kMargin.y + kGap;
  return {"", std::make_shared<MsgCtTextUnit>(line), std::max(height, kLeastHeight)};
}

Size ChatRow::setWords(const std::string& words) const {
  Text& text = ui["word_lbl"].as<Text>();
  // Clears the width left by the previous words, so the text first takes its natural width. Only
  // if that exceeds 240 is the width fixed, with the height left open for the wrapped lines.
  text.setContentSize({});
  text.setText(words);
  if (text.contentSize().width > kWidestText) text.setContentSize({kWidestText, 0});
  return text.contentSize();
}

void ChatRow::setData(const ChatEntry& entry) {
  ui->setContentSize({getContentSize().width, entry.height});
  // Raises the container to the row's top, from which the negative heights of the parts count
  // down.
  ui["line"].setVisible(entry.line != nullptr)->setPosition(0, entry.height);
  ui["node_container"].setVisible(!entry.line);
  ui["label_date"].setText(entry.date);
  if (entry.line) showLine(*entry.line);
}

void ChatRow::showLine(const MsgCtTextUnit& line) {
  const bool own = line.author_gid() == GameRole::getRole().gid;
  // Each part hangs from the side of its head.
  const auto place = [&](const char* name, Vec2 at, float anchorY) {
    // Own lines are mirrored: in a row 400 wide, a part at 90 goes to 310 and is anchored by its
    // right edge.
    ui[name]->setAnchor({own ? 1.f : 0.f, anchorY});
    ui[name]->setPosition(own ? getContentSize().width - at.x : at.x, at.y);
  };
  const std::tm time = getDateByGMT(line.mktime());
  const Size words = setWords(line.content());
  const float nameWidth = ui["name_lbl"].setText(line.author_name())->contentSize().width;
  ui["time_lbl"].setText(fill("%02d:%02d", time.tm_hour, time.tm_min));
  ui["blackdi_img"].setSkin(own ? "ownbubble" : "bubble");
  ui["blackdi_img"]->setContentSize({words.width + 2 * kMargin.x, words.height + 2 * kMargin.y});
  place("name_lbl", kName, 0.5f);
  // Follows the name by its measured width: after a name 60 wide the time begins at 90 + 60 + 12 =
  // 162.
  place("time_lbl", kName + Vec2{nameWidth + kGap, 0}, 0.5f);
  place("blackdi_img", kBubble, 1);
  place("word_lbl", kBubble + Vec2{kMargin.x, -kMargin.y}, 1);
  place("zjhead_pos", kHead, 0.5f);

  RoleIcon& head =
      ui["zjhead_pos"].put(RoleIcon::createRoleIcon(line.author_icon(), line.vip_level()));
  head.setVip(line.vip_level());
  head.setLeftTxt(line.author_level());
  head.setScale(kHeadScale);
  head.setClickCallback([this](RoleIcon&) { touched(); });
}

}  // namespace plorx
