#include "net/QKMessage.h"

#include <google/protobuf/message.h>

#include <algorithm>
#include <cmath>
#include <set>
#include <utility>

#include "engine/base/Guard.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "msghead.pb.h"
#include "net/CMessageHandlerManager.h"
#include "net/MessageFamily.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "net/NetPopups.h"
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
constexpr int net_overtime = 5;  // seconds
constexpr int kSilentResends = 2;
constexpr int kNotiLayerZ = 999999999;

constexpr int kOfflineCodes[] = {
    errorcodes::ERROR_OFFLINE_DIFF_HANDLE, errorcodes::ERROR_OFFLINE_SINCE_IDLE,
    errorcodes::ERROR_OFFLINE_SVR_RESTART, errorcodes::ERROR_OFFLINE_NET_CLOSE};

// Result codes that the asking screens answer themselves.
constexpr std::pair<int, int> kSilentCodes[] = {
    {7, 7},       {16, 16},     {300, 300},   {303, 303},   {306, 306},   {324, 324},
    {351, 361},   {509, 509},   {512, 515},   {900, 908},   {910, 925},   {957, 957},
    {1013, 1014}, {1026, 1027}, {1314, 1314}, {1992, 1992}, {1994, 1994}, {2504, 2504}};

constexpr std::pair<int, std::string_view> kTipCodes[] = {{1260, "txt_max_tili"},
                                                          {713, "txt_xianmeng_gong_xian_bu_zu"},
                                                          {1384, "txt_duo_bao_bi_bu_zu"},
                                                          {1360, "txt_piao_miao_bi_bu_zu"},
                                                          {31, "txt_bag_full"}};

bool isOffline(int code) {
  return std::ranges::find(kOfflineCodes, code) != std::end(kOfflineCodes);
}

int64_t now() { return static_cast<int64_t>(std::floor(Platform::current().clocks->monotonic())); }

Socket& socket() { return *Platform::current().socket; }

ScriptError noFamily(int id) {
  return ScriptError("message " + std::to_string(id) + " has no line in net/MessageFamily.cpp");
}

}  // namespace

QKMessage::QKMessage() : m_dialogs(std::make_unique<NetPopups>()) {
  toAccountServer();
  socket().setReceiver(*this, [this](auto head, auto body) { decodeChar(head, body); });
}

QKMessage::~QKMessage() = default;

QKMessage& QKMessage::sharedMessage() {
  ScriptMgr& scripts = ScriptMgr::current();
  if (QKMessage* message = scripts.find<QKMessage>()) return *message;
  QKMessage& message = scripts.get<QKMessage>();
  scripts.qk_require(kRoutes);
  return message;
}

void QKMessage::setDialogs(std::unique_ptr<NetDialogs> dialogs) { m_dialogs = std::move(dialogs); }

// --- answers ---

QKMessage::Slot* QKMessage::findSlot(int id) {
  const auto found = m_routeTable.find(id);
  if (found != m_routeTable.end()) return &found->second;
  const MessageFamily* family = MessageFamily::find(id);
  if (!family) return nullptr;
  Slot& slot = m_routeTable[id];
  slot.answer.reset(family->answer->New());
  slot.incoming.reset(family->answer->New());
  return &slot;
}

Message& QKMessage::answer(int id, const Message& kind) {
  const Slot* slot = findSlot(id);
  if (!slot) throw noFamily(id);
  if (slot->answer->GetDescriptor() != kind.GetDescriptor()) {
    throw ScriptError(kind.GetTypeName() + " is not the answer of " + std::to_string(id));
  }
  return *slot->answer;
}

void QKMessage::addRoute(int id, const Message& kind, Handler handler) {
  answer(id, kind);
  findSlot(id)->handlers.push_back(std::move(handler));
}

void QKMessage::decodeChar(std::string_view headBytes, std::string_view bodyBytes) {
  PBMsgHead head;
  if (!head.ParseFromArray(headBytes.data(), static_cast<int>(headBytes.size())) ||
      (!head.has_msgid() && head.msgret() == 0)) {
    cclog("a damaged package was dropped");
    return;
  }
  const int id = head.msgid();
  pheadRet = head.msgret();
  msgtype = head.msgtype();
  if (pheadRet != 0) return fail(id);

  Slot* slot = findSlot(id);
  if (slot) {
    if (!slot->incoming->ParseFromArray(bodyBytes.data(), static_cast<int>(bodyBytes.size()))) {
      pheadRet = errorcodes::RET_SYS_PB_ENCODE_FAIL;
      return fail(id);
    }
    slot->answer->GetReflection()->Swap(slot->answer.get(), slot->incoming.get());
    printProtobuf(*slot->answer);
  }
  const int opt = slot ? pbnumber(*slot->answer, "opt") : 0;
  dropAnswered(id, opt);
  if (head.has_time()) ServerClock::getInstance().setTimeDifference(head.time());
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
}

void QKMessage::fail(int id) {
  CMessageHandlerManager& listeners = CMessageHandlerManager::getInstance();
  // A refusal names no opt, and reaches all who wait for its id.
  std::erase_if(m_sendrecord, [id](const auto& record) { return record.first.first == id; });
  // No other answer comes over a closed connection, and who went on waiting would hold up every
  // later request.
  std::set<int> cutOff;
  if (isOffline(pheadRet)) {
    closeServer();
    m_sendrecord.clear();
    for (const int awaited : listeners.awaited()) cutOff.insert(awaited);
    cutOff.erase(id);
  }
  guarded([&] { showCode(id); });
  listeners.dealFailedMsg(id);
  for (const int other : cutOff) listeners.dealFailedMsg(other);
}

void QKMessage::showCode(int id) {
  const int code = pheadRet;
  if (std::ranges::any_of(kSilentCodes, [&](const auto& range) {
        return range.first <= code && code <= range.second;
      })) {
    return;
  }
  const auto tip = std::ranges::find(kTipCodes, code, &std::pair<int, std::string_view>::first);
  if (tip != std::end(kTipCodes)) return m_dialogs->showTip(txt(tip->second));

  removeWaitingMovie();
  m_dialogs->showErrorCode(codeText(id), [offline = isOffline(code)] {
    if (!offline) return;
    Platform::current().device->showMsgBox(txt("txt_sys_systips"),
                                           txt("txt_sys_need_quit_then_switch"));
  });
}

std::string QKMessage::codeText(int id) const {
  const std::string text = getErrorStr(GameData::getInstance(), pheadRet);
  if (!AppConfig::getInstance().isDevVersion()) return text;
  const int64_t gid = RoleState::getInstance().gid;
  return (gid > 0 ? "gid :" + std::to_string(gid) : "") + "msgtype = " + std::to_string(id) +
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
  closeServer(true);
  toAccountServer();
}

// --- requests ---

void QKMessage::sendMsgTypeAndMessage(int id, const Message& body) {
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
  send(id, opt, body.SerializeAsString());
}

void QKMessage::send(int id, int opt, std::string body) {
  PBMsgHead head;
  head.set_version(HEAD_VERSION);
  head.set_msgtype(HEAD_MSGTYPE);
  head.set_msgid(id);
  if (hasServerToken()) head.set_token(m_token);
  if (id != msgType_Login) {
    m_sendrecord[{id, opt}] = {body, address()};
    if (m_isResend) head.set_msgact(++m_sendnum);
  }
  socket().send(head.SerializeAsString(), std::move(body));
  showWaitingNet();
}

// Under an opt that nobody has sent comes a push, or the answer of a server that goes its own way.
void QKMessage::dropAnswered(int id, int opt) {
  if (m_sendrecord.erase({id, opt}) > 0) return;
  for (auto& [kind, request] : m_sendrecord) request.perhapsAnswered |= kind.first == id;
}

// Sends all that got no answer again, over a new connection. What was meant for another server
// fails.
void QKMessage::netErrorOk() {
  CMessageHandlerManager& listeners = CMessageHandlerManager::getInstance();
  closeServer();
  m_netviewstate = netview_none;
  userop("开始重新连接");
  const std::vector<int> awaited = listeners.awaited();
  const auto requests = std::exchange(m_sendrecord, {});
  std::set<int> strayed;
  m_isResend = true;
  for (const auto& [kind, request] : requests) {
    const auto [id, opt] = kind;
    if (request.perhapsAnswered && std::ranges::count(awaited, id) == 0) continue;
    if (request.address != address()) {
      strayed.insert(id);
      continue;
    }
    userop("重新发送协议id=" + std::to_string(id));
    send(id, opt, request.body);
  }
  m_isResend = false;
  for (const int id : strayed) {
    pheadRet = errorcodes::ERROR_OFFLINE_NET_CLOSE;
    listeners.dealFailedMsg(id);
  }
  if (m_sendrecord.empty()) giveUpPushes();
}

// Who waits although every request has been answered, waits for a push that should have followed.
// It is lost, but the server has done what he asked, so he goes on without it.
void QKMessage::giveUpPushes() {
  CMessageHandlerManager& listeners = CMessageHandlerManager::getInstance();
  const std::vector<int> awaited = listeners.awaited();
  endWait(0);
  for (const int id : std::set(awaited.begin(), awaited.end())) {
    const auto askedSince = [id](const auto& record) { return record.first.first == id; };
    if (id == msgType_Login || std::ranges::any_of(m_sendrecord, askedSince)) continue;
    pheadRet = 0;
    listeners.dealFinishMsg(id);
  }
}

// --- the wait ---

void QKMessage::poll(const std::function<void()>& ask) {
  m_polling = true;
  guarded(ask);
  m_polling = false;
}

void QKMessage::showWaitingNet() {
  // Polls must not put off the time-out of what was sent before them, perhaps in another scene.
  if (m_polling && m_bCheckNetTime) return void(getNotiLayer());
  if (!m_polling) m_playerWaits = true;
  if (m_netviewstate == netview_none) {
    m_bCheckNetTime = true;
    showWaiting(false);
    m_startmovietime = now();
  }
  m_lasttime = now();
}

void QKMessage::removeWaitingMovie() {
  m_netviewstate = netview_none;
  m_bCheckNetTime = m_playerWaits = false;
  if (Node* layer = getNotiLayer()) m_dialogs->hideWaiting(*layer);
}

void QKMessage::endWait(int id) {
  removeWaitingMovie();
  if (id == msgType_Login) return;
  m_resendtime = 0;
  m_sendrecord.clear();
}

void QKMessage::checkNetTime() {
  if (!m_bCheckNetTime) return;
  if (now() - m_lasttime > net_overtime) {
    m_bCheckNetTime = false;
    showNetErr();
    if (Node* layer = getNotiLayer()) m_dialogs->hideWaiting(*layer);
    return;
  }
  const bool parts = now() - m_startmovietime >= 1;
  if (parts) EventEmitter::getInstance().emit(ge_stop_xianmen_red_send);
  showWaiting(parts);
}

void QKMessage::showNetErr() {
  if (++m_resendtime <= kSilentResends && m_servertype == server_game) {
    netErrorOk();
    if (m_bCheckNetTime) m_netviewstate = netview_neterror;
    return;
  }
  removeWaitingMovie();
  m_dialogs->showNetworkError([message = Weak<QKMessage>(this)] {
    if (message) message->netErrorOk();
  });
  m_resendtime = 0;
  EventEmitter::getInstance().emit(ge_net_error_warnning);
  m_netviewstate = netview_neterror;
}

void QKMessage::showWaiting(bool parts) {
  Node* layer = getNotiLayer();
  if (layer && m_playerWaits) m_dialogs->showWaiting(*layer, parts);
}

// The running scene's layer for news of the connection. Its timer runs the check, so a new scene
// checks from its first use of the layer.
Node* QKMessage::getNotiLayer() {
  constexpr std::string_view kName = "notiLayer";
  Scene* scene = Director::living() ? Director::living()->runningScene() : nullptr;
  if (!scene) return nullptr;
  if (Node* layer = scene->getChildByName(kName)) return layer;
  const Ref<Layer> layer = make<Layer>();
  layer->setName(kName);
  scene->addChild(layer, kNotiLayerZ);
  layer->scheduleReal("checkNetTime", [](double) {
    if (QKMessage* message = ScriptMgr::current().find<QKMessage>()) message->checkNetTime();
  });
  m_dialogs->addTouchEff(*layer);
  return layer.get();
}

}  // namespace plorx
