// The world's and the guild's chat, and what the crowd says and does of its own accord.
#include "cardmaker/CardMaker.h"
#include "devserver/families/Fairyau.h"
#include "devserver/families/Friends.h"
#include "devserver/families/Mail.h"
#include "devserver/families/Notices.h"
#include "devserver/families/OtherInfo.h"
#include "devserver/Family.h"
#include "devserver/World.h"
#include "msgchat.pb.h"
#include "net/WrittenTexts.h"

namespace plorx::devserver {
namespace {

enum Opt { kWorldLines = 1, kSayToWorld, kAllWorldLines = 4, kSayToGuild, kGuildLines };
enum Channel { kWorld, kGuild };
constexpr int kScrolling = 1, kWorldWait = 10, kTooOften = 930;
constexpr int kDrawNotice = 2, kFreeNotice = 5;

constexpr const char* kSmallTalk[] = {"有没有仙盟收人？每天在线",
                                      "擂鼓山的对手越来越强了",
                                      "求好友，体力互赠",
                                      "十连终于出了心仪的卡牌！",
                                      "飘渺仙山第十关怎么过？求指点",
                                      "别忘了去吃蟠桃",
                                      "谁看见我的花狐貂了？它饿了",
                                      "申公豹又喊我留步，我跑了",
                                      "钓了十次，全是经验丹",
                                      "第九章记得带伞",
                                      "差一缕晶魄，就差一缕",
                                      "占卜说忌垂钓，我偏去",
                                      "有人掠夺我的洞府，留个名",
                                      "貔貅太能跑了",
                                      "三霄凑齐了，手不抖了",
                                      "求仙路上，走慢些也行"};

void addLine(MsgAnsChat& push, const Person& author, const std::string& text, int time,
             int display = kScrolling) {
  // The option decides both the list and the channel, so it must be set in the push before the
  // first line is added.
  const bool guild = push.opt() == kGuildLines;
  MsgCtTextUnit& line =
      *(guild ? push.mutable_fairyau_list() : push.mutable_text_list())->add_text_info();
  line.set_type(guild ? kGuild : kWorld);
  line.set_content(text);
  line.set_mktime(time);
  line.set_msg_type(display);
  line.set_author_gid(author.gid);
  line.set_author_name(author.info.nick_name());
  line.set_author_icon(author.info.head());
  line.set_author_level(author.info.team_level());
  line.set_author_fighting(author.power);
  line.set_vip_level(author.info.vip_level());
  line.set_fairyau_id(author.guild);
  line.set_fairyau_name(author.info.fairyau_name());
}

// Said by somebody of the crowd, so long ago. Nobody reads those whom he has blocked.
void overhear(Visit& visit, MsgAnsChat& push, const Person& author, const char* text, int ago = 0) {
  // A blocked author leaves the push as it was, so it may go out with no line in it.
  if (!isBlocked(visit, author.gid)) addLine(push, author, text, visit.now - ago);
}

MsgAnsChat pushOf(Opt opt) {
  MsgAnsChat push;
  push.set_opt(opt);
  return push;
}

// He sees his own line as everybody does: pushed.
void say(Visit& visit, const MsgReqChat& request, MsgAnsChat& answer) {
  need(!request.content().empty() && fits(request.content(), kChatLine),
       errorcodes::ERROR_PARAM_VALUE_INVALID);
  const bool world = request.opt() == kSayToWorld;
  // A reference to the stored moment: the new value set below is also the one that the answer
  // tells.
  int& next = visit.moment("chat.nextWorldLine", kWorldWait);
  if (world) {
    // Checked before the moment moves, so that a refused line does not lengthen the wait. After a
    // line at 12:00:00 the next may come at 12:00:10.
    need(visit.now >= next, kTooOften);
    next = visit.now + kWorldWait;
  } else {
    // Guild lines have no wait and leave that of the world alone.
    need(hasGuild(visit), kNoGuild);
  }
  answer.mutable_chat_info()->set_next_chat_time(next);
  // Goes out as a message beside the answer, which itself carries just the time of the next line.
  MsgAnsChat push = pushOf(world ? kWorldLines : kGuildLines);
  addLine(push, selfOf(visit), request.content(), visit.now, request.msg_type());
  visit.also(msgType_Chat, push);
  visit.did(deed::chatted);
}

// Few lines, for each of them flies.
void greet(Visit& visit) {
  sendNotice(visit, kFreeNotice, {"欢迎来到曜澜，祝各位仙友修行顺利！"});
  // The authors are taken by fixed index, so the crowd needs at least ten people.
  const std::vector<Person>& crowd = visit.crowd().all();
  MsgAnsChat world = pushOf(kAllWorldLines);
  // From the oldest to the newest: a day, twenty minutes and three minutes ago.
  overhear(visit, world, crowd[2], kSmallTalk[0], kDay);
  overhear(visit, world, crowd[5], kSmallTalk[1], 20 * kMinute);
  overhear(visit, world, crowd[9], kSmallTalk[2], 3 * kMinute);
  visit.also(msgType_Chat, world);

  if (!hasGuild(visit)) return;
  const auto mates = visit.crowd().membersOf(ownGuild(visit).fairyau_unit().fairyau_id());
  // A guild without members from the crowd has nobody to speak first.
  if (mates.empty()) return;
  MsgAnsChat guild = pushOf(kGuildLines);
  overhear(visit, guild, *mates.front(), "大家记得喂养神兽", kHour);
  visit.also(msgType_Chat, guild);
}

// Nobody talks before he is in the city: until then nothing shows it, and it would all come at
// once.
void chatter(Visit& visit) {
  if (visit.number("chat.greeted") == 0) return;
  // Seeded with the time alone, so the same second gives the same speaker and the same words.
  Dice dice({visit.now});
  const Person& person = visit.crowd().all()[dice.roll(Crowd::kSize)];
  // One time in three it is news of a drawn hero, otherwise a line of small talk. The news goes
  // out without a look at the blocked, which overhear does for the line.
  if (dice.roll(3) == 0) {
    return sendNotice(visit, kDrawNotice,
                      {person.info.nick_name(), NoticeItem{dice.pick(allHeroes(visit.tables()))}});
  }
  MsgAnsChat push = pushOf(kWorldLines);
  overhear(visit, push, person, dice.pick(kSmallTalk));
  visit.also(msgType_Chat, push);
}

}  // namespace

void addChat(Rules& rules) {
  rules.answer(msgType_Chat, {kSayToWorld, kSayToGuild}, say);
  // The flag goes back to 0 with each return, which keeps chatter silent and lets the next
  // CityBuilt greet once more.
  rules.on<Returned>([](Visit& visit) { visit.number("chat.greeted") = 0; });
  // Once after each login; a road, whose pictures it would cross, has to order it.
  rules.on<CityBuilt>([](Visit& visit) {
    // Whether the world is lively is asked first: in a quiet one the flag stays 0, so chatter is
    // silent there too. The exchange sets it before greeting, so later CityBuilt events do
    // nothing.
    if (visit.world.lively() && std::exchange(visit.number("chat.greeted"), 1) == 0) greet(visit);
  });
  // Greets at any time and leaves the flag alone, so the order neither uses up the greeting nor
  // starts the chatter.
  rules.order(msgType_Chat,
              {"欢迎公告和几句聊天", 0, [](Visit& visit, Rules::Arguments) { greet(visit); }});
  rules.on<Idle>(chatter);
}

}  // namespace plorx::devserver
