#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Color.h"

namespace plorx {

class GameTables;

// The text of a result code; one general text for a code that the table lacks.
std::string getErrorStr(GameTables& tables, int code);

// The rules page that a mode's popup shows, in rich-text markup.
enum Rule {
  rule_JingJiChang = 1,
  rule_Sign = 2,
  rule_KuangDong = 3,
  rule_HD2 = 4,
  rule_HD3 = 5,
  rule_Reave = 6,
  rule_Trump = 7,
  rule_FairaFight = 7,
  rule_FairaSale = 8,
  rule_FairaLinDi = 9,
  rule_zhulian = 10,
  rule_tansuo = 11,
  rule_xianmengfuben = 12,
  rule_xianmenglingdi = 13,
  rule_xianmengweiyang = 14,
  rule_endlessdefense = 15,
  rule_tower = 16,
  rule_yuchang = 17,
};
std::string getRuleText(GameTables& tables, int rule);

struct ServerStatus {
  std::string word;
  Color color;
};
ServerStatus getServerStatus(GameTables& tables, int status);

// A surname and a given name from two independent draws, any numbers from 0 on.
std::string getRandomName(GameTables& tables, bool male, uint32_t surname, uint32_t givenName);

}  // namespace plorx
