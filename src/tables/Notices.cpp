/*
 * Turns what the server announces into text for the player. The notice's id finds a template row,
 * each argument becomes a string, and the strings go into the "%s" places of the template. The
 * marquee path also colours item names and passes the arguments through the rich-text markup,
 * while the chat path gives plain text and refuses a notice with too few arguments. Lines of the
 * guild's log come from another table but are filled in the same way.
 */
#include "tables/Notices.h"

#include <algorithm>
#include <array>

#include "runtime/Fill.h"
#include "runtime/Markup.h"
#include "tables/columns/Fairyau.h"
#include "tables/columns/Items.h"
#include "tables/columns/System.h"
#include "tables/GameTables.h"

namespace plorx {

namespace {

constexpr size_t kMostArguments = 6;
constexpr int kFirstGift = 1;              // the template of the first-charge gift
constexpr std::array kLotteryDraws{2, 3};  // those whose card the lottery shows first
constexpr std::string_view kUnknownTemplate =
    "<color=FFFF00,size=22,content=%s,stroke_color=000000,stroke_size=2>";

bool isItem(const Notice::Argument& argument) { return argument.type > 0 && argument.type < 1000; }

std::string itemName(GameTables& tables, int64_t id) {
  return std::string(
      tables.getDaoJuCSVFile().getInformationByFirstColumn(id, DAOJU_MingZi).value_or(""));
}

// An item shows its name from the item table, type 0 its number in digits, and every other type
// the text it came with.
std::string argumentText(GameTables& tables, const Notice::Argument& argument) {
  if (isItem(argument)) return itemName(tables, argument.number);
  return argument.type == 0 ? std::to_string(argument.number) : argument.text;
}

size_t places(std::string_view text) {
  size_t count = 0;
  // The step of 2 goes on behind the "%s" just found, so "%s%s" counts as two places.
  for (size_t at = text.find("%s"); at != text.npos; at = text.find("%s", at + 2)) ++count;
  return count;
}

// Exactly as many values as the text has places; a missing one is empty.
std::string fillPlaces(std::string_view text, std::vector<std::string> values) {
  // Cuts as well as pads: a text with two places makes {"a"} into {"a", ""} and {"a", "b", "c"}
  // into {"a", "b"}.
  values.resize(places(text));
  return fillText(text, std::vector<FillValue>(values.begin(), values.end()));
}

// Each "$" becomes the colour of the next item. Done in the template: a name may hold a "$" too.
std::string colored(GameTables& tables, std::string text, const Notice& notice) {
  size_t at = 0;
  for (const Notice::Argument& argument : notice.arguments) {
    if (!isItem(argument)) continue;
    // Arguments that are no items use up no "$". For a text followed by an item of quality 4, the
    // first "$" becomes BA79FF and a second one stays as it is.
    at = text.find('$', at);
    if (at == text.npos) break;
    const Cell quality =
        tables.getDaoJuCSVFile().getInformationByFirstColumn(argument.number, DAOJU_PinZhi);
    text.replace(at, 1, txtColorStr(cellWhole(quality)));
  }
  return text;
}

}  // namespace

std::string_view txtColorStr(int quality) {
  static constexpr std::array<std::string_view, 7> colors{"FFFFFF", "FFFFFF", "00FF00", "00FFFF",
                                                          "BA79FF", "F99B3B", "FF5A48"};
  // Qualities outside 1 to 6 fall back to the first entry, so 0, -1 and 7 all give FFFFFF.
  return colors[quality > 0 && quality < static_cast<int>(colors.size()) ? quality : 0];
}

MarqueeEntry convertNoticeUnit(GameTables& tables, const Notice& notice,
                               std::string_view ownNickname) {
  const Row row = tables.getGuangBoCSVFile().getRowDataByKey(notice.id);
  if (!row) {
    // Without a template row the first argument's text is shown in a default style; with no
    // arguments either, the entry stays empty.
    if (notice.arguments.empty()) return {};
    return {fill(kUnknownTemplate, markupText(notice.arguments[0].text)), true, ""};
  }
  // A row whose type is a number other than 0 gives an empty entry. An absent type counts as 0.
  if (row.number(GB_Type, 0) != 0) return {};

  std::vector<std::string> texts;
  for (const Notice::Argument& argument : notice.arguments) {
    if (texts.size() == kMostArguments) break;
    texts.push_back(argumentText(tables, argument));
  }
  if (notice.id == kFirstGift && texts.size() == 3) {
    // Here the second argument is looked up as an item by its number, whatever its type says.
    texts[1] = itemName(tables, notice.arguments[1].number);
  }

  MarqueeEntry entry;
  // Must come before the markup step: the nickname is compared, and the card's name kept, as they
  // arrived.
  if (std::ranges::count(kLotteryDraws, notice.id) && texts.size() > 1 && texts[0] == ownNickname) {
    entry.showable = false;
    entry.cardName = texts[1];
  }
  // Only the arguments are converted; the template's own markup has to stay in force.
  for (std::string& text : texts) text = markupText(text);
  const std::string content = row.text(GB_Content);
  entry.text = fillPlaces(colored(tables, content, notice), std::move(texts));
  return entry;
}

std::optional<std::string> noticeChatText(GameTables& tables, const Notice& notice) {
  const Row row = tables.getGuangBoCSVFile().getRowDataByKey(notice.id);
  const Cell text = row.cell(GB_CHAT_CONTENT);
  if (!text) return {};
  // With no arguments the template is returned as it stands, even if it has places; the count
  // below is not consulted.
  if (notice.arguments.empty()) return std::string(*text);
  if (notice.arguments.size() < places(*text)) return {};
  std::vector<std::string> texts;
  for (const Notice::Argument& argument : notice.arguments) {
    // Type 0 prefers its text here and falls back to the number only when that text is empty,
    // unlike the marquee.
    const bool worded = argument.type == 0 && !argument.text.empty();
    texts.push_back(worded ? argument.text : argumentText(tables, argument));
  }
  return fillPlaces(*text, std::move(texts));
}

std::string guildLogText(GameTables& tables, int event, const std::string& name,
                         const std::string& otherName) {
  const Cell text = tables.getFairyauLogCSVFile().getInformationByFirstColumn(event, LOG_FORMAT);
  // Both names are always offered; a template with one place takes the first and drops the second.
  return fillPlaces(text.value_or(""), {markupText(name), markupText(otherName)});
}

}  // namespace plorx
