/*
 * Sends each request behind a head, notes it as unanswered, and brings what the socket delivers to
 * handlers and listeners. A success passes from decodeChar to the handlers and then to those who
 * wait; a refusal goes through fail to either cutOff or refuse. First copies and repeats both
 * leave through send, which records the connection and the time. pheadRet carries the current
 * result code and is set before the listeners are called. m_polling and m_repeating hold only
 * while an asker's function runs, and mark what it sends.
 */
#include "net/QKMessage.h"

#include <google/protobuf/message.h>

#include <algorithm>
#include <set>
#include <utility>

#include "engine/base/Guard.h"
#include "engine/scene/Director.h"
#include "msghead.pb.h"
#include "net/CMessageHandlerManager.h"
#include "net/MessageFamily.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "net/NetDialogs.h"
#include "net/Poll.h"
#include "net/ServerWait.h"
#include "net/Unanswered.h"
#include "net/WrittenTexts.h"
#include "platform/Clocks.h"
#include "platform/Device.h"
#include "platform/Platform.h"
#include "platform/Socket.h"
#include "runtime/AppConfig.h"
#include "runtime/AppReport.h"
#include "runtime/ErrorCodes.h"
#include "runtime/EventEmitter.h"
#include "runtime/GlobalEvents.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "tables/GameData.h"
#include "tables/RoleState.h"
#include "tables/ServerClock.h"
#include "tables/SystemTexts.h"

namespace plorx {
namespace {

constexpr int HEAD_VERSION = 1;
constexpr int HEAD_MSGTYPE = 1;
constexpr int kSilentResends = 2;  // to a game server
constexpr int64_t kAnyTime = INT32_MAX;

// Result codes that are left to the screens that have asked. What none of them answers is told in a
// tip.
constexpr std::pair<int, int> kScreensCodes[] = {
    {7, 7},       {16, 16},     {300, 300},   {303, 303},   {306, 306},   {324, 324},
    {351, 361},   {509, 509},   {512, 515},   {900, 908},   {910, 925},   {957, 957},
    {1013, 1014}, {1026, 1027}, {1314, 1314}, {1992, 1992}, {1994, 1994}, {2504, 2504}};

constexpr std::pair<int, std::string_view> kTipCodes[] = {{1260, "txt_max_tili"},
                                                          {713, "txt_xianmeng_gong_xian_bu_zu"},
                                                          {1384, "txt_duo_bao_bi_bu_zu"},
                                                          {1360, "txt_piao_miao_bi_bu_zu"},
                                                          {31, "txt_bag_full"}};

int64_t deviceTime() { return Platform::current().clocks->wall(); }

Socket& socket() { return *Platform::current().socket; }

bool isAwaited(int id, int opt) { return CMessageHandlerManager::getInstance().awaits(id, opt); }

// What the server has pushed over a lost connection is asked for once, until the player asks for
// something himself: a server that drops every connection would be asked for it without end.
bool makeUp(bool& done) {
  // Only the call that finds the flag unset dispatches the event. The flag is cleared again by the
  // next request that is sent outside a poll.
  if (std::exchange(done, true)) return false;
  Director::get().events().dispatch(kReconnectedEvent);
  return true;
}

ScriptError noFamily(int id) {
  return ScriptError("message " + std::to_string(id) + " has no line in net/MessageFamily.cpp");
}

}  // namespace

QKMessage::QKMessage()
    : m_wait(std::make_unique<ServerWait>([this] { sendSilentAgain(); })),
      m_writtenTexts(std::make_unique<WrittenTexts>()),
      m_unanswered(std::make_unique<Unanswered>()) {
  toAccountServer();
  socket().setReceiver(*this, [this](auto head, auto body) { decodeChar(head, body); });
  // Without a living Director there is no timer, so nothing here checks for requests that stay
  // silent.
  if (!Director::living()) return;
  const auto check = [this](double) {
    m_wait->check(m_servertype == server_game ? kSilentResends : 0);
  };
  Director::get().scheduler().add(this, 0, check, TimeBase::Real);
}

QKMessage::~QKMessage() = default;

QKMessage& QKMessage::sharedMessage() {
  ScriptMgr& scripts = ScriptMgr::current();
  if (QKMessage* message = scripts.find<QKMessage>()) return *message;
  // The instance is made before the routes are required, since these are added to it.
  QKMessage& message = scripts.get<QKMessage>();
  scripts.qk_require(kRoutes);
  return message;
}

void QKMessage::setDialogs(std::unique_ptr<NetDialogs> dialogs) {
  m_wait->setDialogs(std::move(dialogs));
}

// --- answers ---

QKMessage::Slot* QKMessage::findSlot(int id) {
  // The map never moves its entries, so a returned Slot stays valid while slots for other ids are
  // added. An id without a family gets no entry and gives null.
  const auto found = m_routeTable.find(id);
  if (found != m_routeTable.end()) return &found->second;
  const MessageFamily* family = MessageFamily::find(id);
  if (!family) return nullptr;
  Slot& slot = m_routeTable[id];
  slot.answer.reset(family->answer->New());
  slot.incoming.reset(family->answer->New());
  return &slot;
}

Message& QKMessage::answer(int id) {
  const Slot* slot = findSlot(id);
  if (!slot) throw noFamily(id);
  return *slot->answer;
}

Message& QKMessage::answer(int id, const Message& kind) {
  Message& held = answer(id);
  // The typed answer<Answer>() casts without a check of its own and relies on this one.
  if (held.GetDescriptor() != kind.GetDescriptor()) {
    throw ScriptError(kind.GetTypeName() + " is not the answer of " + std::to_string(id));
  }
  return held;
}

void QKMessage::addRoute(int id, const Message& kind, Handler handler) {
  // Throws for an unknown id or a wrong type, and makes the slot, so findSlot cannot give null on
  // the next line.
  answer(id, kind);
  findSlot(id)->handlers.push_back(std::move(handler));
}

void QKMessage::decodeChar(std::string_view headBytes, std::string_view bodyBytes) {
  PBMsgHead head;
  // A head with a result code but no id is still a refusal and goes on with id 0. One with neither
  // says nothing that could be passed on.
  if (!head.ParseFromArray(headBytes.data(), static_cast<int>(headBytes.size())) ||
      (!head.has_msgid() && head.msgret() == 0)) {
    cclog("a damaged package was dropped");
    return;
  }
  const int id = head.msgid();
  pheadRet = head.msgret();
  msgtype = head.msgtype();
  if (pheadRet != 0) return fail(id);
  m_offlineTold = false;

  Slot* slot = findSlot(id);
  if (slot) {
    // A body that cannot be read becomes a refusal with a code of the client's own. The held
    // answer is untouched, as only `incoming` was written.
    if (!slot->incoming->ParseFromArray(bodyBytes.data(), static_cast<int>(bodyBytes.size()))) {
      pheadRet = errorcodes::RET_SYS_PB_ENCODE_FAIL;
      return fail(id);
    }
    m_writtenTexts->limit(*slot->incoming);
    // Swaps the contents and not the objects, so references that answer() has handed out now show
    // the new values. The old ones stay in `incoming` until the next parse clears them.
    slot->answer->GetReflection()->Swap(slot->answer.get(), slot->incoming.get());
    printProtobuf(*slot->answer);
  }
  const int opt = slot ? pbnumber(*slot->answer, "opt") : 0;
  const auto request = m_unanswered->granted(id, opt);
  if (head.has_time()) {
    // The device clock may have been set back since the request: sent at 1000 and answered at 990
    // counts as 0, not -10. When no request matches, the delay is unknown and the largest value is
    // given.
    const int64_t late = request ? std::max<int64_t>(0, deviceTime() - request->sentAt) : kAnyTime;
    ServerClock::getInstance().setTimeDifference(head.time(), late);
  }
  // Before the handlers run, so that what they send already carries the new token.
  if (id == msgType_Login && !head.token().empty()) setToken(head.token());
  // A handler that fails must not keep those who wait from their answer.
  if (slot) {
    if (slot->handlers.empty() && !MessageFamily::find(id)->readInPlace) {
      cclog("nobody keeps this answer: it has no route", id);
    }
    for (const Handler& handle : slot->handlers) guarded([&] { handle(*slot->answer); });
  }
  EventEmitter::getInstance().emit(ge_start_xianmen_red_send);
  CMessageHandlerManager::getInstance().dealFinishMsg(id, opt);
  // If the event was already dispatched and the player has asked for nothing since, makeUp refuses
  // and the flag stays set. A later answer then tries again.
  if (m_reconnected) m_reconnected = !makeUp(m_makesUp);
}

void QKMessage::fail(int id) {
  // Exists only while the refusal is being told. tellOf, onceMore and codeText read it, so it must
  // outlast all the listener calls below.
  m_refusal = {id};
  isOffline(pheadRet) ? cutOff(id) : refuse(id);
  m_refusal.reset();
}

QKMessage::Known QKMessage::tellOf(int code) {
  if (!m_refusal) return Known::Nothing;  // a check of the client's own
  if (m_refusal->polled) return Known::NoNews;
  // Asks and records in one step: the first call with code 31 gives Nothing and notes it, the
  // second gives All.
  return std::exchange(m_refusal->told, code) == code ? Known::All : Known::Nothing;
}

// No other answer comes over a closed connection, and who went on waiting would hold up every later
// request.
void QKMessage::cutOff(int id) {
  CMessageHandlerManager& listeners = CMessageHandlerManager::getInstance();
  closeServer();
  m_unanswered->clear();
  // A set, so the refused id is told once even when it is also among the awaited. It is filled
  // before any listener runs, as those may change who waits.
  std::set<int> cutOff{id};
  for (const int awaited : listeners.awaited()) cutOff.insert(awaited);
  // A client that lies on the table goes on polling, and gets the same answer each time.
  if (!std::exchange(m_offlineTold, true)) guarded([&] { showCode(); });
  // Marks the code as told even when showCode was skipped, so that no listener reports it a second
  // time.
  tellOf(pheadRet);
  for (const int other : cutOff) listeners.dealFailedMsg(other);
}

void QKMessage::refuse(int id) {
  CMessageHandlerManager& listeners = CMessageHandlerManager::getInstance();
  const auto refused = m_unanswered->refused(id, m_connection, deviceTime(), isAwaited);
  const bool polled = refused && refused->poll != 0;
  const int code = pheadRet;  // who hears of it may get other answers
  if (!polled) guarded([&] { showCode(); });
  m_refusal->polled = polled;
  // Without a matching request it is not known whether the server has seen an earlier copy, so a
  // repeat is assumed.
  m_refusal->repeated = !refused || refused->repeated;
  if (refused) {
    listeners.dealFailedMsg(id, refused->opt, refused->askers);
  } else {
    listeners.dealFailedMsg(id);
  }
  // Code 31 was told by showCode, so this gives All and no second tip appears. Code 7 is left to
  // the screens: if no listener has called tellOf(7), it gives Nothing and the tip is shown here.
  // A refused poll gives NoNews.
  if (tellOf(code) == Known::Nothing) {
    m_wait->dialogs().showTip(getErrorStr(GameData::getInstance(), code));
  }
  if (!refused) return;
  CustomEvents& events = Director::get().events();
  // A poll is put off only if the code may pass later; the player's own request raises
  // kRefusedEvent only if it may not. The other two cases raise neither.
  const bool later = mayPassLater(code);
  if (polled && later) events.dispatch(kPollPutOff, refused->poll);
  if (!polled && !later) events.dispatch(kRefusedEvent, id);
}

void QKMessage::showCode() {
  const int code = pheadRet;
  if (std::ranges::any_of(kScreensCodes, [&](const auto& range) {
        return range.first <= code && code <= range.second;
      })) {
    return;
  }
  tellOf(code);
  const auto tip = std::ranges::find(kTipCodes, code, &std::pair<int, std::string_view>::first);
  if (tip != std::end(kTipCodes)) return m_wait->dialogs().showTip(txt(tip->second));

  // The waiting layer must stop taking taps before a dialog appears that needs one. Whether the
  // code means offline is stored in the callback, because pheadRet may have changed by the time
  // the button is pressed.
  m_wait->letGo();
  m_wait->dialogs().showErrorCode(codeText(), [offline = isOffline(code)] {
    if (!offline) return;
    Platform::current().device->showMsgBox(txt("txt_sys_systips"),
                                           txt("txt_sys_need_quit_then_switch"));
  });
}

std::function<void()> QKMessage::onceMore(std::function<void()> ask) const {
  // Must be called while the refusal is being told: `repeated` is read now, since m_refusal is
  // gone when the returned function runs. Later than that, `ask` would go out as a first copy.
  return [ask = std::move(ask), repeated = m_refusal && m_refusal->repeated] {
    QKMessage& connection = sharedMessage();
    connection.m_repeating = repeated;
    guarded(ask);
    connection.m_repeating = false;
  };
}

void QKMessage::tellRefusal(std::function<void()> read) {
  tellOf(pheadRet);
  m_wait->dialogs().showErrorCode(codeText(), std::move(read));
}

std::string QKMessage::codeText() const {
  std::string text = getErrorStr(GameData::getInstance(), pheadRet);
  // An empty text or "0" counts as no entry for the code. In a development version, message 500
  // refused with code 31 and no gid reads "msgtype = 500  errorCode =31:" and then the text.
  if (text.empty() || text == "0") text = txt("txt_undefine_error");
  if (!AppConfig::getInstance().isDevVersion()) return text;
  const int64_t gid = RoleState::getInstance().gid;
  return (gid > 0 ? "gid :" + std::to_string(gid) : "") +
         "msgtype = " + std::to_string(m_refusal ? m_refusal->id : 0) +
         "  errorCode =" + std::to_string(pheadRet) + ":" + text;
}

// --- the server ---

void QKMessage::setIP(std::string_view address) {
  if (address.empty()) return;
  cclog("server address", address);
  m_ip = address;
  socket().setIP(address);
}

void QKMessage::setPort(int port) {
  if (port == 0) return;
  cclog("server port", port);
  m_port = port;
  socket().setPort(port);
}

std::string QKMessage::address() const { return m_ip + ":" + std::to_string(m_port); }

void QKMessage::closeServer(bool removeIndicate) {
  // The unanswered requests are not dropped here, so sendSilentAgain can still send them over the
  // next connection.
  if (removeIndicate) CMessageHandlerManager::getInstance().removeTempAllHandlers();
  socket().close();
}

void QKMessage::toAccountServer() {
  const NetConf& conf = AppConfig::getInstance().m_net_conf;
  setIP(conf.ip);
  setPort(conf.port);
  m_servertype = server_account;
}

void QKMessage::logout() {
  // Closing comes first, because toAccountServer only sets the address for the next connection.
  closeServer(true);
  toAccountServer();
}

// --- requests ---

void QKMessage::sendMsgTypeAndMessage(int id, const Message& body, int asker) {
  // Checked before anything is logged or sent, as the answer to an id without a family could not
  // be read.
  if (!MessageFamily::find(id)) throw noFamily(id);
  std::string entry = "send msg, type:" + std::to_string(id);
  const bool hasOpt = body.GetDescriptor()->FindFieldByName("opt") != nullptr;
  const int opt = hasOpt ? pbnumber(body, "opt") : 0;
  if (hasOpt) entry += " opt: " + std::to_string(opt);
  userop(entry);
  printProtobuf(body);
  // Such a request may carry the player's password: no game server may ever see one.
  const NetConf& account = AppConfig::getInstance().m_net_conf;
  if (id == msgType_Account && (m_ip != account.ip || m_port != account.port)) {
    closeServer();
    toAccountServer();
  }
  // Both flags survive a poll and are cleared by any other request: true & true stays true, true &
  // false gives false.
  m_offlineTold &= isPolling();
  m_makesUp &= isPolling();
  std::vector<int> askers;
  if (asker != 0) askers.push_back(asker);
  send({id, opt, body.SerializeAsString(), address(), m_polling, std::move(askers)}, m_repeating);
}

void QKMessage::send(SentRequest request, bool again) {
  PBMsgHead head;
  head.set_version(HEAD_VERSION);
  head.set_msgtype(HEAD_MSGTYPE);
  head.set_msgid(request.id);
  if (hasServerToken()) head.set_token(m_token);
  // Only a repeat carries this number, and each repeat gets a higher one.
  if (again) head.set_msgact(++m_sendnum);
  request.repeated = again;
  request.connection = socket().send(head.SerializeAsString(), request.body);
  m_reconnected |= m_servertype == server_game && request.connection != m_connection;
  m_connection = request.connection;
  request.sentAt = deviceTime();
  // Read before the request is moved away below.
  const bool polled = request.poll != 0;
  // A login is never sent again.
  if (request.id == msgType_Login) request.wanted = false;
  m_unanswered->add(std::move(request));
  m_wait->sent(polled);
}

// Over a new connection. What was meant for another server fails.
void QKMessage::sendSilentAgain() {
  CMessageHandlerManager& listeners = CMessageHandlerManager::getInstance();
  closeServer();
  userop("开始重新连接");
  std::vector<SentRequest> strayed;
  // takeSilent hands the requests over and send enters them again. The strayed ones are told only
  // after the loop, so that listeners who ask anew do not interfere with the resending.
  for (SentRequest& request : m_unanswered->takeSilent(isAwaited)) {
    if (request.address != address()) {
      strayed.push_back(std::move(request));
      continue;
    }
    userop("重新发送协议id=" + std::to_string(request.id));
    send(std::move(request), true);
  }
  for (const SentRequest& request : strayed) {
    // Set again for each request, because a listener may have changed it.
    pheadRet = errorcodes::ERROR_OFFLINE_NET_CLOSE;
    listeners.dealFailedMsg(request.id, request.opt, request.askers);
  }
  if (m_unanswered->empty()) giveUpPushes();
}

// Who waits although every request has been answered, waits for a push that should have followed.
// It is lost, but the server has done what he asked. So he hears what can be asked for instead, and
// goes on without the rest.
void QKMessage::giveUpPushes() {
  CMessageHandlerManager& listeners = CMessageHandlerManager::getInstance();
  // Copied before endWait and the listeners can change who waits.
  const std::vector<int> awaited = listeners.awaited();
  endWait(0);
  const bool lost = !awaited.empty() && m_servertype == server_game;
  // The event has just gone out, so the next answer need not send it again.
  if (lost && makeUp(m_makesUp)) m_reconnected = false;
  if (std::ranges::count(awaited, msgType_Login) > 0) {
    EventEmitter::getInstance().emit(ge_login_lost);
  }
  for (const int id : std::set(awaited.begin(), awaited.end())) {
    // He may have asked again since.
    if (id == msgType_Login || m_unanswered->contains(id)) continue;
    // To the listener this looks like a success, so getErrorCode must give 0. The set above calls
    // each id once: 5, 5, 9 becomes 5 and 9.
    pheadRet = 0;
    listeners.dealFinishMsg(id);
  }
}

int QKMessage::poll(const std::function<void()>& ask) {
  // Polls may nest: if poll 4 starts poll 5, m_polling goes from 4 to 5 and back to 4. Only what
  // `ask` sends before it returns belongs to the poll.
  const int number = ++m_polls, outer = std::exchange(m_polling, number);
  guarded(ask);
  m_polling = outer;
  return number;
}

void QKMessage::endWait(int id) {
  m_wait->end();
  // The end of a login leaves the list of unanswered requests as it is; the end of any other wait
  // calls forget on it.
  if (id != msgType_Login) m_unanswered->forget();
}

void QKMessage::letPlayerGo() { m_wait->letGo(); }

}  // namespace plorx
