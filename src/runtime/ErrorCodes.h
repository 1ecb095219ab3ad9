#pragma once

namespace plorx {

// Result codes of the game server by name; 0 is success. The error table gives their texts.
namespace errorcodes {

enum ErrorCode : int {
  RET_SYS_MIN = 1,
  RET_SYS_ERROR = 1,
  RET_SYSTEM_FAIL = 2,
  RET_INVALID_PARAM = 3,
  RET_DATA_DELETED = 4,
  RET_DATA_NOT_READY = 5,
  RET_NO_RECORDER = 6,
  RET_REQ_NOT_COMPLETE = 7,  // a field that the request needs is missing
  RET_SYS_NULL_POINTER = 8,
  RET_SYS_BUSY = 9,
  RET_SYS_CMD_TIMEOUT = 10,
  RET_DEFEND_OFFTIME = 11,  // play-time protection: not yet offline for 5 hours
  RET_SYS_PB_DECODE_FAIL = 12,
  RET_SYS_PB_ENCODE_FAIL = 13,
  RET_SYS_PB_ILLEGAL_USER = 14,
  RET_SYS_USER_FULL = 15,
  RET_SYS_UNKNOWN_CMD = 16,
  RET_SYS_GM_PAPA = 17,
  ERROR_SYS_CONFIG_EMPTY = 18,
  ERROR_SYS_PLATFORM_FLAG = 19,
  RET_NO_USER = 20,
  RET_ERROR_ZONEID = 21,
  RET_REQ_PARAM_VALUE_INVALID = 22,
  ERROR_HASH_FREE_BY_INDEX = 23,
  ERROR_CTSIZESTRING_SET = 24,
  ERROR_FIND_CFG_NULL = 25,
  ERROR_VIP_LEVEL_LESS = 26,
  ERROR_ARRAY_ADD_MSG = 27,
  ERROR_PARAM_VALUE_INVALID = 28,
  ERROR_REQ_OPT_TIMES_FULL = 29,
  ERROR_FIND_MSG_NULL = 30,
  ERROR_LIST_FULL = 31,  // the bag
  ERROR_ROLE_LEVEL_LESS = 32,
  ERROR_REQ_PARAM_LESS = 33,

  // The numbers of all further names are ours, to be matched with a game server. They agree with
  // the development server and the error table.

  ERROR_OFFLINE_DIFF_HANDLE = 190,
  ERROR_OFFLINE_SINCE_IDLE = 191,
  ERROR_OFFLINE_SVR_RESTART = 192,
  ERROR_OFFLINE_NET_CLOSE = 193,
  RET_SYS_MAX = 199,

  ERROR_ROLE_NAME_USED = 203,
  ERROR_ROLE_NAME_LEN = 204,
  ERROR_ACCOUNT_OR_PASSWORD = 217,
  ERROR_ACCOUNT_TAKEN = 218,

  // Shortages. The screens answer them with a dialog of their own: the connection leaves all of
  // them to those.
  ERROR_WORLD_EARTH_LESS = 300,
  ERROR_SILVER_LESS = 303,
  ERROR_GOLD_LESS = 306,
  ERROR_SHOP_DAOJU_YIXIAJIA = 324,
  ERROR_TRUMP_LESS_WAKAN = 358,
  ERROR_CARD_SKILL_UP_LESS_POINT = 509,
  ERROR_INSTANCE_VITALITY_LESS = 512,
  ERROR_INSTANCE_SWAP_ITEM_LESS = 513,
  ERROR_EXPLORE_VITALITY_LESS = 514,
  ERROR_ACTIVITY_ONE_CHALLENGE_VITALITY_NOT = 515,
  ERROR_CARD_STAGE_UP_LESS_WAKAN = 1013,
  ERROR_CARD_STAGE_UP_LESS_SOUL = 1014,
  ERROR_CARD_LEVEL_LIMIT_SKILL_LVL = 1026,
  ERROR_CARD_STAGE_UP_ELEMENT_LEVEL = 1027,
  ERROR_FRIENDSHIP_STAGE_LESS = 1992,
  ERROR_FRIENDSHIP_SILVER_LESS = 1994,
  ERROR_CAVE_REACH_COLLECT_TIME = 1314,

  // A request names something by its place, and another thing stands there by now.
  ERROR_PLACE_RENEWED = 407,

  ERROR_FAIRYAU_NOT_JOINED = 700,  // the player is in no guild
  ERROR_FAIRYAU_HAS_JOINED = 701,

  ERROR_ARENA_HONOR_BUY_LESS = 1101,
  ERROR_ARENA_HONOR_BUY_LIMIT = 1102,
  ERROR_INCOME_BUY_VITALITY_TIMES = 1261,
};

}  // namespace errorcodes

// The server has ended the session.
constexpr bool isOffline(int code) {
  return code >= errorcodes::ERROR_OFFLINE_DIFF_HANDLE &&
         code <= errorcodes::ERROR_OFFLINE_NET_CLOSE;
}

// The server was busy, or something in it has failed: the same request may succeed a little later.
constexpr bool mayPassLater(int code) {
  using namespace errorcodes;
  return code == RET_SYS_ERROR || code == RET_SYSTEM_FAIL || code == RET_DATA_NOT_READY ||
         code == RET_SYS_NULL_POINTER || code == RET_SYS_BUSY || code == RET_SYS_CMD_TIMEOUT ||
         code == RET_SYS_PB_ENCODE_FAIL || code == ERROR_HASH_FREE_BY_INDEX ||
         code == ERROR_CTSIZESTRING_SET || code == ERROR_ARRAY_ADD_MSG;
}

// The server could not do it, whatever the player has or lacks. This may be for good.
constexpr bool isServerTrouble(int code) {
  using namespace errorcodes;
  return code >= RET_SYS_MIN && code <= RET_SYS_MAX && code != ERROR_VIP_LEVEL_LESS &&
         code != ERROR_REQ_OPT_TIMES_FULL && code != ERROR_LIST_FULL &&
         code != ERROR_ROLE_LEVEL_LESS;
}

}  // namespace plorx
