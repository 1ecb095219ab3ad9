/*
 * Keeps the player's mailbox: one list for letters from players and one for the system's. New
 * mails pass through deliver, which makes room, numbers and dates them. Later mails set the mark
 * "mail.untold", and when the visit settles one message with the new counts tells of them
 * together. Attachments stay in the mail until they are taken, and as much as the bag has no room
 * for remains there. Answers that change mails end with a fresh count.
 */
#include "devserver/families/Mail.h"

#include "devserver/families/Friends.h"
#include "devserver/families/OtherInfo.h"
#include "devserver/Family.h"
#include "msgmail.pb.h"
#include "net/WrittenTexts.h"
#include "runtime/Bounded.h"

namespace plorx::devserver {
namespace {

enum Opt { kSystemPage = 1, kTake, kDelete, kTakeAll, kDeleteRead, kRead, kWrite };
enum { kFriendPage = 9, kCounts };
enum Status { unread, read, taken };
// At kMostMails a list makes room before it takes another; the two lists are counted apart.
constexpr int kNoSuchPlayer = 904, kNoSuchMail = 940, kAlreadyTaken = 941, kMostMails = 100;

struct Reply {
  const char *before, *after;  // the letter that it answers, which is quoted
};
constexpr Reply kReplies[] = {{"信到了，茶还热着：“", "”\n改日一同去求仙之路闯一闯！"},
                              {"字写得比我好：“", "”\n下回见面，教我两笔。"},
                              {"正在闭关，偷偷回你一句：“", "”\n出关了就去找你！"},
                              {"读了两遍：“", "”\n路上小心，记得吃饭。"}};

// The keys of players' mails begin with 0.
auto& listOf(Visit& visit, int firstId) {
  // Anything but 0 means the system's list, so listMails can pass its bool directly.
  MsgAnsMail& box = visit.state<MsgAnsMail>();
  return firstId == 0 ? *box.mutable_friend_list() : *box.mutable_system_list();
}

// Counts entries, not pieces: a taken mail with two entries and an unread one with three give five
// items, of which three are not collected.
void countMails(Visit& visit, MsgAnsMail& answer) {
  int mails = 0, unreadMails = 0, items = 0, untaken = 0;
  for (const int firstId : {0, 1}) {
    for (const MsgMailUnit& mail : listOf(visit, firstId)) {
      ++mails;
      unreadMails += mail.mail_status() == unread;
      items += mail.item_list_size();
      untaken += mail.mail_status() == taken ? 0 : mail.item_list_size();
    }
  }
  MsgMailInfo& counts = *answer.mutable_mail_info();
  counts.set_total_count(mails);
  counts.set_unread_count(unreadMails);
  counts.set_item_count(items);
  counts.set_uncollect_count(untaken);
}

// An item that is there already grows in its own entry, held within bounds, so joined mails do not
// gather entries of the same id.
void enclose(MsgMailUnit& mail, const ItemUnits& more) {
  auto& items = *mail.mutable_item_list();
  for (const MsgItemUnit& item : more) {
    MsgItemUnit* same = findIn(items, &MsgItemUnit::item_id, item.item_id());
    same ? same->set_item_num(boundedSum(same->item_num(), item.item_num()))
         : void(*items.Add() = item);
  }
}

// The bag has an end for pieces alone.
bool isPiece(const MsgItemUnit& item) { return item.item_type() <= ITEM_TYPE_NECKLACE; }

// The oldest one goes that has nothing for him. Where each has, the oldest one joins the next of
// its kind: what always fits does not come to lie among pieces that may not.
void makeRoom(google::protobuf::RepeatedPtrField<MsgMailUnit>& mails) {
  // Having nothing for him means taken, or without attachments, be it read or not.
  const auto spent = std::ranges::find_if(mails, [](const MsgMailUnit& mail) {
    return mail.mail_status() == taken || mail.item_list().empty();
  });
  if (spent != mails.end()) {
    mails.erase(spent);
    return;
  }
  const auto hasPieces = [](const MsgMailUnit& mail) {
    return std::ranges::any_of(mail.item_list(), isPiece);
  };
  auto oldest = mails.begin();
  // Holds `oldest` by reference, so after the step below it compares with the new one.
  const auto isLikeIt = [&](const MsgMailUnit& mail) {
    return hasPieces(mail) == hasPieces(*oldest);
  };
  auto next = std::find_if(oldest + 1, mails.end(), isLikeIt);
  // The oldest was the only one of its kind, so all the others are of the other kind, and the
  // second one takes its place. With a full list a third is sure to be there to receive.
  if (next == mails.end()) next = std::find_if(++oldest + 1, mails.end(), isLikeIt);
  // The items must move before the erasure, which ends both the oldest mail and the iterators.
  enclose(*next, oldest->item_list());
  mails.erase(oldest);
}

// Without a sender it is the system's.
MsgMailUnit& deliver(Visit& visit, const Person* sender, const std::string& text,
                     const Items& attachments = {}) {
  const int firstId = sender ? 0 : 1;
  auto& mails = listOf(visit, firstId);
  if (mails.size() >= kMostMails) makeRoom(mails);
  MsgMailUnit& mail = *mails.Add();
  mail.set_mail_id_1(firstId);
  // Both lists share one rising counter, so a number does not come twice.
  mail.set_mail_id_2(++visit.number("mail.lastId"));
  mail.set_send_gid(sender ? sender->gid : 0);
  if (sender) mail.set_send_name(sender->info.nick_name());
  mail.set_send_time(visit.now);
  mail.set_mail_status(unread);
  mail.set_mail_content(text);
  visit.show(attachments, mail.mutable_item_list());
  return mail;
}

// All on one page, the newest first.
void listMails(Visit& visit, const MsgReqMail& request, MsgAnsMail& answer) {
  const bool system = request.opt() == kSystemPage;
  const auto& mails = listOf(visit, system);
  auto& page = system ? *answer.mutable_system_list() : *answer.mutable_friend_list();
  // Copied from the end, so the mail that arrived last comes first. The sort is stable and keeps
  // that order among equal times. It is still needed, because a mail may bear an earlier time than
  // that of its arrival.
  page.Add(mails.rbegin(), mails.rend());
  // Works on the page that is sent, not on the box.
  dateBack(visit, page);
  std::ranges::stable_sort(page, std::greater(), &MsgMailUnit::send_time);
  answer.set_mail_page(request.mail_page());
  countMails(visit, answer);
}

void tellCounts(Visit& visit, const MsgReqMail&, MsgAnsMail& answer) {
  countMails(visit, answer);
  visit.raise(CityBuilt{});
}

// The first part of the id chooses the list, the second the mail within it. A mail that is gone
// ends the request.
MsgMailUnit& mailOf(Visit& visit, const MsgMailID& id) {
  MsgMailUnit* mail =
      findIn(listOf(visit, id.mail_id_1()), &MsgMailUnit::mail_id_2, id.mail_id_2());
  need(mail, kNoSuchMail);
  return *mail;
}

enum class Fits { nothing, part, all };

// Gives what the bag has room for. The rest stays, and the mail with it.
Fits take(Visit& visit, const MsgMailID& id) {
  MsgMailUnit& mail = mailOf(visit, id);
  need(mail.mail_status() != taken && !mail.item_list().empty(), kAlreadyTaken);
  ItemUnits fitting, rest;
  // Pieces of this mail that already have a place. The bag does not know of them until the gift
  // below. With room for three, two entries of two pieces give two and then one, and one piece
  // stays.
  int pieces = 0;
  // Leaves out counts of 0, so an empty `rest` means that everything fits.
  const auto put = [](const MsgItemUnit& item, int count, ItemUnits& list) {
    if (count > 0) (*list.Add() = item).set_item_num(count);
  };
  for (const MsgItemUnit& item : mail.item_list()) {
    int count = item.item_num();
    if (isPiece(item)) {
      count = std::clamp(visit.roomFor(item.item_id()) - pieces, 0, count);
      pieces += count;
    }
    put(item, count, fitting);
    put(item, item.item_num() - count, rest);
  }
  // Returns before any change, so an unread mail stays unread.
  if (fitting.empty()) return Fits::nothing;
  // First of all: what he gains may bring another mail.
  mail.set_mail_status(rest.empty() ? taken : read);
  if (!rest.empty()) *mail.mutable_item_list() = rest;
  // Gives from a copy. A mail that comes of it may make makeRoom erase this one, so `mail` is not
  // used after this line.
  visit.give(fitting);
  return rest.empty() ? Fits::all : Fits::part;
}

void change(Visit& visit, int opt, const MsgMailID& id) {
  MsgMailUnit& mail = mailOf(visit, id);
  if (opt != kRead) {
    removeFrom(listOf(visit, id.mail_id_1()),
               [&](const MsgMailUnit& other) { return &other == &mail; });
  } else if (mail.mail_status() == unread) {
    mail.set_mail_status(read);
  }
}

// The two requests for many mails bring a list. The others name one mail, which becomes a list of
// one.
google::protobuf::RepeatedPtrField<MsgMailID> namedBy(const MsgReqMail& request) {
  if (request.opt() == kTakeAll || request.opt() == kDeleteRead) return request.mail_id_list();
  google::protobuf::RepeatedPtrField<MsgMailID> ids;
  ids.Add()->set_mail_id_1(request.mail_id_1());
  ids[0].set_mail_id_2(request.mail_id_2());
  return ids;
}

void changeMails(Visit& visit, const MsgReqMail& request, MsgAnsMail& answer) {
  *answer.mutable_mail_id_list() = namedBy(request);
  for (const MsgMailID& id : answer.mail_id_list()) change(visit, request.opt(), id);
  countMails(visit, answer);
}

// Names those that are empty now.
void takeMails(Visit& visit, const MsgReqMail& request, MsgAnsMail& answer) {
  const auto ids = namedBy(request);
  // Asking for nothing is no failure, so an empty request gets its counts and not the error of a
  // full bag.
  bool anyFits = ids.empty();
  for (const MsgMailID& id : ids) {
    // Taken on a line of its own: inside the condition below, the first success would keep the
    // later mails from being taken.
    const Fits fits = take(visit, id);
    anyFits = anyFits || fits != Fits::nothing;
    if (fits == Fits::all) *answer.add_mail_id_list() = id;
  }
  // An error just when no mail could give anything. One that gave a part is not named in the
  // answer but does prevent the error.
  need(anyFits, errorcodes::ERROR_LIST_FULL);
  countMails(visit, answer);
}

// Everybody answers at once, and each in his own manner.
void write(Visit& visit, const MsgReqMail& request, MsgAnsMail& answer) {
  const Person* receiver = visit.crowd().find(request.receive_gid());
  need(receiver != nullptr, kNoSuchPlayer);
  need(!request.mail_content().empty() && fits(request.mail_content(), kLetter),
       errorcodes::ERROR_PARAM_VALUE_INVALID);
  // The gid decides, so the same person writes in the same manner each time: 10 leaves 2 and gets
  // the third reply.
  const Reply& reply = kReplies[receiver->gid % std::ssize(kReplies)];
  // The reply lands in the writer's own box, with the receiver as its sender.
  deliver(visit, receiver, reply.before + request.mail_content() + reply.after);
  visit.number("mail.untold") = 1;
  countMails(visit, answer);
}

// All have just come, the welcome last.
void fillNewBox(Visit& visit) {
  // The four are dated one second apart, so the sort by time keeps them in this order.
  deliver(visit, nullptr, "工坊新铸了一把青铜剑，特此奉上。剑上刻着“金”字，只听金系伙伴使唤。",
          {{111101, 1}})
      .set_send_time(visit.now - 3);
  deliver(visit, nullptr, "开服庆典的九样贺礼已经备齐，请仙友查收。",
          {{kSilver, 5000},
           {kWakan, 100},
           {22001, 3},
           {22002, 2},
           {22003, 1},
           {21001, 2},
           {21002, 1},
           {37001, 1},
           {37002, 1}})
      .set_send_time(visit.now - 2);
  deliver(
      visit, nullptr,
      "各位仙友：\n日常任务、好友体力和各处的挑战次数都在零点重置。\n请合理安排时间，祝修行顺利。")
      .set_send_time(visit.now - 1);
  deliver(visit, nullptr, "欢迎来到曜澜！一点薄礼，助仙友踏上求仙之路。",
          {{kGold, 100}, {kSilver, 10000}});
}

void hearFromFriend(Visit& visit) {
  const std::vector<const Person*> friends = friendsOf(visit);
  // The counter rises only when there is a friend to write, so an early event does not use up the
  // greeting.
  if (friends.empty() || visit.number("mail.greeted")++ > 0) return;
  deliver(visit, friends.front(), "很高兴认识你！记得每天互赠体力，需要助战尽管开口。");
  visit.number("mail.untold") = 1;
}

// Once for all that have come.
void tellNews(Visit& visit) {
  // Clears the mark as it reads it, so several mails of one visit make one message and the next
  // visit begins without it.
  if (std::exchange(visit.number("mail.untold"), 0) == 0) return;
  MsgAnsMail news;
  news.set_opt(kCounts);
  countMails(visit, news);
  visit.also(msgType_Mail, news);
}

}  // namespace

void sendMail(Visit& visit, const std::string& text, const Items& attachments, int time) {
  MsgMailUnit& mail = deliver(visit, nullptr, text, attachments);
  // 0 keeps the time of delivery.
  if (time != 0) mail.set_send_time(time);
  visit.number("mail.untold") = 1;
}

void keepInMail(Visit& visit, ItemCount item) {
  constexpr const char* kText = "您的背包已满，放不下的装备暂存于此信中。";
  for (MsgMailUnit& mail : listOf(visit, 1)) {
    // The mail is known by its text, so with a changed text the ones already in a box are no
    // longer found. One that was taken in part still serves; one taken whole does not.
    if (mail.mail_content() != kText || mail.mail_status() == taken) continue;
    ItemUnits more;
    visit.show({item}, &more);
    return enclose(mail, more);
  }
  sendMail(visit, kText, {item});
}

void addMail(Rules& rules) {
  rules.answer(msgType_Mail, {kSystemPage, kFriendPage}, listMails);
  rules.answer(msgType_Mail, {kCounts}, tellCounts);
  rules.answer(msgType_Mail, {kTake, kTakeAll}, takeMails);
  rules.answer(msgType_Mail, {kDelete, kDeleteRead, kRead}, changeMails);
  rules.answer(msgType_Mail, {kWrite}, write);
  rules.order(msgType_Mail,
              {"物品,数量    系统来信，附上物品", 2, [](Visit& visit, Rules::Arguments item) {
                 sendMail(visit, "天降机缘，请仙友查收。", {{item[0], item[1]}});
               }});
  // Settling comes after the deeds of a new veteran too, so his mails are told together.
  rules.on<Settling>(tellNews);
  rules.on<NewRole>(fillNewBox);
  rules.on<FriendMade>(hearFromFriend);
}

}  // namespace plorx::devserver
