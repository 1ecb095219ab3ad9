#pragma once

namespace plorx {

// One row of a task list.
enum class TaskState {
  None = 0,    // not finished, and no screen to go to
  Start = 1,   // in progress, with a screen to go to
  Get = 2,     // the reward waits
  Finish = 3,  // the reward is collected
};

enum class RankType {
  JingJIChang = 1,     // arena
  ZhanLi = 2,          // battle power
  JuQing = 3,          // campaign stars
  XianMengZhanLi = 4,  // battle power of guilds
  XianMeng = 5,        // guilds
  XiQiShouWei = 6,     // city defence
  SHANGHAI = 7,        // damage in the guild dungeon
};

// One tile of the exploration board.
enum class EventState { BNGIN = 1, DOING = 2, END = 3, UNDO = 4 };

// A row of the guild's member screen: a member or an applicant.
enum class MemberState { MEMBER = 1, SHENQING = 2 };

enum class TerritoryState { LOCK = 1, NONE = 2, ENROLL = 3, FIGHT = 4, RESULT = 5, OCCUPY = 6 };

// Whose defence team a request for another player's information names.
enum class CommonDefenseInfo { LEVEL = 1, ARENA = 2, REAVE = 3, DTFD = 4 };

// A territory's row in the territory war.
enum class TerritoryBattleState { NONE = 1, FIGHT = 2, RESULT = 3 };

// As the share kit reports them.
enum class SharePlatformType {
  PlatformUnknown = 0,
  PlatformSinaWeibo = 1,
  PlatformTencentWeibo = 2,
  PlatformDouBan = 5,
  PlatformSubQZone = 6,
  PlatformRenren = 7,
  PlatformKaixin = 8,
  PlatformFacebook = 10,
  PlatformTwitter = 11,
  PlatformYinXiang = 12,
  PlatformGooglePlus = 14,
  PlatformInstagram = 15,
  PlatformLinkedIn = 16,
  PlatformTumblr = 17,
  PlatformMail = 18,
  PlatformSMS = 19,
  PlatformPrint = 20,
  PlatformCopy = 21,
  PlatformSubWechatSession = 22,
  PlatformSubWechatTimeline = 23,
  PlatformSubQQFriend = 24,
  PlatformInstapaper = 25,
  PlatformPocket = 26,
  PlatformYouDaoNote = 27,
  PlatformPinterest = 30,
  PlatformFlickr = 34,
  PlatformDropbox = 35,
  PlatformVKontakte = 36,
  PlatformSubWechatFav = 37,
  PlatformSubYiXinSession = 38,
  PlatformSubYiXinTimeline = 39,
  PlatformSubYiXinFav = 40,
  PlatformMingDao = 41,
  PlatformLine = 42,
  PlatformWhatsApp = 43,
  PlatformSubKakaoTalk = 44,
  PlatformSubKakaoStory = 45,
  PlatformFacebookMessenger = 46,
  PlatformAliPaySocial = 50,
  PlatformYiXin = 994,
  PlatformKakao = 995,
  PlatformEvernote = 996,
  PlatformWechat = 997,
  PlatformQQ = 998,
  PlatformAny = 999,
};

}  // namespace plorx
