/*
 * Tracks the player's place in the name book as a stage and a point within it. Answers set both
 * numbers, currentRow() folds them into one count, and that count selects the table row from which
 * cost and completion follow.
 */
#include "features/bonds/NameBook.h"

#include <algorithm>

#include "msgnamebook.pb.h"
#include "net/MsgType.h"
#include "player/CardData.h"
#include "player/RoleRequest.h"
#include "runtime/Bounded.h"
#include "runtime/ScriptMgr.h"
#include "tables/columns/Cards.h"
#include "tables/GameData.h"
#include "widgets/Reactions.h"
#include "widgets/Screen.h"

namespace plorx {

NameBook& NameBook::getInstance() { return ScriptMgr::current().get<NameBook>(); }

void NameBook::load(const Reply& reply) {
  request(msgType_NameBook, roleRequest<MsgReqNameBook>(LOAD), reply);
}

void NameBook::train(const Reply& reply) {
  request(msgType_NameBook, roleRequest<MsgReqNameBook>(TRAIN), reply);
  // Sent right behind the training, without waiting for its answer. The caller's reply belongs to
  // the training alone.
  CardData::getInstance().reqCardOpt(CardData::LOAD, {}, onAnswer(*this, {}, dealErrorCode));
}

void NameBook::setMsgAns(const MsgAnsNameBook& answer) {
  const MsgNameBookInfo& place = answer.name_book_info();
  // A field that the answer lacks keeps its former value.
  if (place.has_main_level()) m_main_level = boundedLevel(place.main_level());
  if (place.has_sub_level()) m_sub_level = boundedLevel(place.sub_level());
}

// Stage 3 with 2 points gives 2 * 5 + 2 = 12. Before the first point both are 0, and the -5 is
// raised to 0.
int NameBook::currentRow() const { return std::max(0, (m_main_level - 1) * kPoints + m_sub_level); }

Row NameBook::getCurrentRow() const {
  return GameData::getInstance()
      .get_card_name_book_conf_CSVFile()
      .getRowData(currentRow())
      .value_or(Row());
}

bool NameBook::isComplete() const {
  // Row 0 stands for no points, so a table of 101 rows is complete at 100 points.
  return currentRow() + 1 >= GameData::getInstance().get_card_name_book_conf_CSVFile().getRows();
}

ItemCount NameBook::getCost() const {
  const Row row = getCurrentRow();
  return {row.whole(NAME_BOOK_UP_ITEM_ID), row.whole(NAME_BOOK_UP_ITEM_NUM)};
}

}  // namespace plorx
