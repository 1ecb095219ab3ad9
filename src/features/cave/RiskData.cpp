/*
 * Keeps the state of the card adventure and turns its events into coloured log lines. Requests go
 * out through riskReqOpt and sendCard; setMsgAns merges an answer into the stored one and then
 * tells listeners with the adventure event. The log is built from the stored events on demand:
 * each picks a text from the table by its result, and the tags for card, monster and prizes are
 * replaced by markup segments.
 */
#include "features/cave/RiskData.h"

#include <fmt/format.h>

#include "msgrisk.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/CardDataManager.h"
#include "player/GameRole.h"
#include "player/RoleRequest.h"
#include "records/HeroData.h"
#include "runtime/Bounded.h"
#include "runtime/Markup.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Values.h"
#include "tables/columns/Items.h"
#include "tables/columns/Modes.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/Rows.h"
#include "ui/Window.h"

namespace plorx {
namespace {

constexpr int kItems = 3;

// Qualities 1 to 6, from white to red; the first one for any other.
std::string colorOf(int quality) {
  const Color color = getNeedColor(quality).value_or(*getNeedColor(1));
  return fmt::format("{:02X}{:02X}{:02X}", color.r, color.g, color.b);
}

std::string segment(std::string_view color, std::string_view text) {
  return fmt::format("<color={},size=20,content={},stroke_color=000000,stroke_size=2>", color,
                     markupText(text));
}

// Four stages share a colour.
std::string cardSegment(const std::string& name, int stage) {
  // Adding 3 before the division rounds up: stages 1 to 4 give colour 1, and stage 5 gives (5 + 3)
  // / 4 = 2.
  return segment(colorOf((boundedLevel(stage) + 3) / 4), name);
}

std::string unitSegment(int id, bool withStage) {
  // Without its stage a unit counts as stage 1 and so gets the first colour.
  const Row unit = unitRow(id);
  return cardSegment(unit.text(KPJC_MingZi), withStage ? unit.whole(KPJC_XianJie) : 1);
}

std::string whoWent(int id) {
  const HeroData* card = CardDataManager::sharedManager().getKaPaiById(id);
  // The player's own card gives its present name and stage. One that he does not hold falls back
  // to the table and the first colour.
  return card ? cardSegment(card->getHeroName(), card->XianJie) : unitSegment(id, false);
}

std::string prizesOf(const Row& event) {
  std::string text;
  for (const ItemCount& prize : event.items(RISK_item_id_1, kItems)) {
    // An event has up to three prizes, and a place with count 0 is unused. The separator goes
    // before each prize but the first, inside that prize's colour.
    if (prize.count == 0) continue;
    const Row item = itemRow(prize.id);
    text +=
        segment(colorOf(item.whole(DAOJU_PinZhi)),
                (text.empty() ? "" : "、") + item.text(DAOJU_MingZi) + std::to_string(prize.count));
  }
  return text;
}

template <class Make>
void replaceTag(std::string& text, std::string_view tag, Make make) {
  size_t at = text.find(tag);
  if (at == std::string::npos) return;
  // The value is made only once the tag has been found, which spares the table lookups for texts
  // without it. The search goes on behind the inserted value, so a tag within the value is not
  // replaced again.
  const std::string value = make();
  for (; at != std::string::npos; at = text.find(tag, at + value.size())) {
    text.replace(at, tag.size(), value);
  }
}

}  // namespace

RiskData::RiskData() : m_msg_ans(std::make_unique<MsgAnsRisk>()) {}
RiskData::~RiskData() = default;

RiskData& RiskData::getInstance() { return ScriptMgr::current().get<RiskData>(); }

void RiskData::riskReqOpt(Opt opt, const Reply& reply) {
  request(msgType_Risk, roleRequest<MsgReqRisk>(opt), reply);
}

void RiskData::sendCard(int card_id, const Reply& reply) {
  auto message = roleRequest<MsgReqRisk>(SendCard);
  message.set_obj_id(card_id);
  request(msgType_Risk, message, reply);
}

void RiskData::setMsgAns(const MsgAnsRisk& answer) {
  using Answer = MsgAnsRisk;
  // Protobuf cannot tell an empty list from an absent one, so these three are taken from every
  // answer; otherwise harvested items could stay in the store. The card info is left out because
  // it belongs to GameRole, which gets it below.
  takeAllBut(
      *m_msg_ans, answer,
      {MergeRule::always(Answer::kItemListFieldNumber),
       MergeRule::always(Answer::kWillItemListFieldNumber),
       MergeRule::always(Answer::kWillSoulListFieldNumber), Answer::kMutexCardInfoFieldNumber});
  if (answer.has_mutex_card_info()) {
    GameRole::getRole().setMutexCardInfo(answer.mutex_card_info());
  }
  // Sent last, so that listeners such as the red dot of CaveScene read the merged state.
  dispatchEvent(kAdventureEvent);
}

bool RiskData::checkRiskState() const {
  // The player is wanted when no card is out, or when there is something to harvest.
  return m_msg_ans->card() == 0 || !m_msg_ans->will_item_list().empty();
}

std::vector<std::string> RiskData::logLines() const {
  constexpr int kCollected = 2;
  MsgRiskUnit heading;
  heading.set_result(kCollected);
  std::vector<std::string> lines;
  bool headed = false;
  for (const MsgRiskUnit& event : m_msg_ans->risk_list()) {
    // The heading is formatted from a unit with nothing but its result set. It comes once, before
    // the first collected event: exchange gives the old flag and sets it, and other events never
    // reach it.
    if (event.result() == kCollected && !std::exchange(headed, true)) {
      lines.push_back(formatEvet(heading));
    }
    if (std::string line = formatEvet(event); !line.empty()) lines.push_back(std::move(line));
  }
  return lines;
}

std::string RiskData::formatEvet(const MsgRiskUnit& event, Prizes prizes) {
  const Row row = GameData::getInstance().getCaveRiskCSVFile().getRowDataByKey(event.event());
  // Result 0 picks the text of failure and any other the text of success, the collected result 2
  // included.
  std::string text = row.text(event.result() == 0 ? RISK_failed_text : RISK_success_text);
  replaceTag(text, "<card>", [&] { return whoWent(event.card()); });
  replaceTag(text, "<monster>", [&] { return unitSegment(row.whole(RISK_enemy_id), true); });
  replaceTag(text, "<get>", [&] { return prizes == Prizes::Show ? prizesOf(row) : ""; });
  return text;
}

std::vector<std::string> RiskData::splitString(const MsgRiskUnit& event) {
  const std::string text = formatEvet(event);
  std::vector<std::string> pieces;
  // Each piece runs from '<' to the next '>' with both signs, and text between pieces is dropped:
  // "<a>x<b>" gives "<a>" and "<b>". A '<' that is never closed ends the search.
  for (size_t from = text.find('<'); from != std::string::npos; from = text.find('<', from)) {
    const size_t to = text.find('>', from);
    if (to == std::string::npos) break;
    pieces.push_back(text.substr(from, to + 1 - from));
    from = to;
  }
  return pieces;
}

}  // namespace plorx
