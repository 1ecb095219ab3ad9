/*
 * Plays the client for the tests by handing requests straight to a World. A request goes from text
 * to a message and its bytes, and whatever the server sends back is gathered in m_received, from
 * which got() and ids() read. Each new receiver empties that list, so results have to be read
 * before the next request or with().
 */
#include "Session.h"

#include "msgdivine.pb.h"
#include "msghead.pb.h"
#include "msglogin.pb.h"
#include "msgregister.pb.h"
#include "net/MessageFamily.h"

namespace plorx::devserver {

// The clock reads the member on every call, so a test moves the server's time by changing now.
Session::Session(Zone zone, const std::string& folder, const std::string& looks)
    : m_zone(zone),
      m_world({.installed = PLORX_SOURCE_DIR,
               .answers = PLORX_SOURCE_DIR "/tools/devserver/answers",
               .players = folder,
               .clock = [this] { return now; }}) {
  send(msgType_RoleBrief, "device_code: '1'");
  // The login needs the gid that this answer brings.
  gid = ask<MsgAnsRegister>(msgType_Register, "device_code: '1' nick_name: '甲乙' " + looks).gid();
  EXPECT_EQ(send(msgType_Login, fmt::format("device_code: '1' gid: {}", gid)), 0);
}

World::Send Session::receiver() {
  // Cleared here and not on arrival, because one request can bring several messages.
  m_received.clear();
  return [this](const PBMsgHead& head, const std::string& body) {
    // The latest token is kept and goes into the head of each later request.
    if (head.has_token()) token = head.token();
    m_received.push_back({head.msgid(), head.msgret(), body});
  };
}

int Session::send(int id, const std::string& request, int msgact) {
  // The id alone decides the message type, so it must belong to a family that has a request.
  const std::unique_ptr<Message> message(MessageFamily::find(id)->request->New());
  m_world.files().parse(request, "the request", gid, now, *message);
  PBMsgHead head;
  head.set_msgid(id);
  head.set_token(token);
  if (msgact > 0) head.set_msgact(msgact);
  m_world.answer(m_zone, head, message->SerializeAsString(), receiver());
  // The first message carries the result code. If none came, at() throws.
  return m_received.at(0).code;
}

int Session::order(int opt, const std::string& text) {
  return send(msgType_Gm, fmt::format("opt: {} request: '{}'", opt, text));
}

void Session::with(const std::function<void(Visit&)>& action) {
  m_world.act(m_zone, m_world.player("1", m_zone), action, receiver());
}

int Session::amount(int item) {
  int amount = 0;
  // Drops what is sent, so that reading an amount leaves the results of the last request in place.
  m_world.act(
      m_zone, m_world.player("1", m_zone), [&](Visit& visit) { amount = visit.amount(item); },
      [](const PBMsgHead&, const std::string&) {});
  return amount;
}

int Session::seekFortune(Favour module, bool favoured) {
  // Ends only when the fortune is as wanted, so the wish must be one that can come true.
  while (true) {
    const auto bonuses = ask<MsgAnsDivine>(msgType_Divine, "opt: 1").divine_info().divine_list();
    const auto* bonus = findIn(bonuses, &MsgDivineUnit::module_id, static_cast<int>(module));
    if ((bonus != nullptr) == favoured) return bonus ? bonus->value() : 0;
    with([](Visit& visit) { ++visit.today("divine.redraws"); });
  }
}

std::vector<int> Session::ids() const {
  std::vector<int> ids;
  for (const Received& received : m_received) ids.push_back(received.id);
  return ids;
}

std::string Session::body(int id, int nth) const {
  for (const Received& received : m_received) {
    // The count goes down only when the id matches: nth 1 passes over the first such message and
    // returns the second.
    if (received.id == id && nth-- == 0) return received.body;
  }
  ADD_FAILURE() << "no answer " << id << " has come";
  return {};
}

}  // namespace plorx::devserver
