/*
 * Looks up the refusal codes that fit a message id's family and lets the turn choose among them.
 * An id without a list of its own gets a general list, so every id finds a code.
 */
#include "drive/Refusals.h"

#include <map>
#include <vector>

#include "net/MsgType.h"

namespace plorx::drive {

// The result depends on nothing but the two arguments, so a road that is played again meets the
// same refusals.
int fittingRefusal(int messageId, int turn) {
  static const std::vector<int> kElsewhere = {306, 603, 303, 608, 402, 607};
  // The order in a list decides which turn gets which code. No list may be empty, since its size
  // is the divisor below.
  static const std::map<int, std::vector<int>> kOfFamily = {
      {msgType_Arena, {1103, 1100, 1104, 324, 1102, 306}},
      {msgType_Bonus, {957, 306, 303}},
      {msgType_Card, {1014, 320, 1013, 322, 1026, 303, 509, 1027}},
      {msgType_Cave, {1450, 1314, 407, 1452, 1454, 1455}},
      {msgType_Chat, {930, 211, 932}},
      {msgType_Equip, {340, 303, 407, 300, 342, 345}},
      {msgType_EventDefense, {306, 501, 402, 508}},
      {msgType_EventRemains, {1400, 306, 407, 504}},
      {msgType_Explore, {1302, 407, 514, 1303, 406}},
      {msgType_Fairyau, {700, 705, 713, 406, 504, 702}},
      {msgType_FairyauAuction, {700, 705, 941}},
      {msgType_FairyauCastle, {731, 732, 700, 734, 711}},
      {msgType_FairyauCopy, {721, 501, 700, 720}},
      {msgType_FairyauTask, {504, 700, 607}},
      {msgType_Friend, {902, 906, 901, 910, 912, 920, 7}},
      {msgType_Friendship, {1992, 1994, 1990}},
      {msgType_Income, {402, 306, 1261, 1203}},
      {msgType_Instance, {912, 512, 501, 504, 513, 508}},
      {msgType_Mail, {940, 941, 31, 942}},
      {msgType_Mountain, {1350, 1401, 407, 504, 403, 1360}},
      {msgType_Napsack, {331, 330, 31}},
      {msgType_Reave, {1200, 308, 407, 1384, 324}},
      {msgType_Shop, {324, 403, 401, 406, 306, 404}},
      {msgType_Trump, {352, 358, 306, 360, 353}},
      {msgType_Vip, {603, 402, 306}},
  };
  const auto found = kOfFamily.find(messageId);
  const std::vector<int>& codes = found == kOfFamily.end() ? kElsewhere : found->second;
  // The remainder starts the list again at its end: for msgType_Bonus with three codes, turn 4
  // gives index 1, which is 306.
  return codes[static_cast<size_t>(turn) % codes.size()];
}

}  // namespace plorx::drive
