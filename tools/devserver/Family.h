#pragma once

// What nearly every file of families/ needs. README.md tells how to write one.
#include <algorithm>

#include "devserver/Calendar.h"
#include "devserver/Dice.h"
#include "devserver/Rules.h"
#include "devserver/Visit.h"
#include "msgcomm.pb.h"
#include "net/MsgType.h"
#include "player/ItemTypes.h"
#include "runtime/ErrorCodes.h"
#include "runtime/Find.h"
#include "tables/GameTables.h"

namespace plorx::devserver {

// Takes the entries that `goes` says yes to out of a repeated field.
template <class List, class Goes>
void removeFrom(List& list, Goes goes) {
  list.erase(std::remove_if(list.begin(), list.end(), goes), list.end());
}

// Of a log's lines, or letters: none is told as later than now, whatever the computer's clock said
// when it was written.
template <class Lines>
void dateBack(const Visit& visit, Lines& lines) {
  for (auto& line : lines) {
    if constexpr (requires { line.log_time(); }) {
      line.set_log_time(std::min(line.log_time(), visit.now));
    } else if constexpr (requires { line.send_time(); }) {
      line.set_send_time(std::min(line.send_time(), visit.now));
    } else {
      line.set_time(std::min(line.time(), visit.now));
    }
  }
}

inline std::vector<Row> rowsOf(const QKCSVFile& table) {
  std::vector<Row> rows;
  for (int row = 0; row < table.getRows(); ++row) rows.push_back(*table.getRowData(row));
  return rows;
}

}  // namespace plorx::devserver
