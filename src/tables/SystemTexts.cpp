/*
 * Turns codes from the game into words for the player by looking them up in the tables. The texts
 * are copied into strings, and each function has its own answer for a missing entry: a general
 * text, an empty string or the nearest known state.
 */
#include "tables/SystemTexts.h"

#include <algorithm>
#include <array>

#include "runtime/Texts.h"
#include "tables/columns/System.h"
#include "tables/GameTables.h"

namespace plorx {

std::string getErrorStr(GameTables& tables, int code) {
  const Cell text = tables.getErrorCSVFile().getInformationByFirstColumn(code, ERROR_Hint_Content);
  return text ? std::string(*text) : txt("txt_undefine_error");
}

std::string getRuleText(GameTables& tables, int rule) {
  return std::string(tables.getRuleCSVFile().getInformationByFirstColumn(rule, 1).value_or(""));
}

ServerStatus getServerStatus(GameTables& tables, int status) {
  static constexpr std::array colors{Color{0xD1, 0xDD, 0x22}, Color{0xE6, 0xC2, 0x58},
                                     Color{0xF0, 0x92, 0x2C}, Color{0xD9, 0x22, 0x23}};
  // A server that does not say is free; whatever lies beyond the fullest state is full.
  const int known = std::clamp(status, 1, static_cast<int>(colors.size()));
  const Cell word = tables.getAccountServerStatusCSVFile().getInformationByFirstColumn(known, 1);
  // Status 0 becomes 1 and status 9 becomes 4, so the index runs from 0 to 3.
  return {std::string(word.value_or("")), colors[known - 1]};
}

std::string getRandomName(GameTables& tables, bool male, uint32_t surname, uint32_t givenName) {
  const QKCSVFile& names = tables.getRandNameCSVFile();
  const auto rows = static_cast<uint32_t>(names.getRows());
  // Without this an empty table would mean a division by zero below.
  if (rows == 0) return {};
  // The remainder brings any draw into the table: 7 with 5 rows takes row 2. The surname is in
  // column 1, given names in column 2 for men and 3 for women.
  std::string name(names.getData(surname % rows, 1).value_or(""));
  return name += names.getData(givenName % rows, male ? 2 : 3).value_or("");
}

}  // namespace plorx
