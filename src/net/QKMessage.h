#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"

namespace google::protobuf {
class Message;
}

namespace plorx {

class NetDialogs;
class Node;

// The one connection, to the account server or to a game server. Sends requests, shows the waiting
// layer, sends again what gets no answer, and brings each answer first to its family's handler and
// then to those who wait for it. Screens ask through request() of Request.h.
class QKMessage : public Owner {
 public:
  using Message = google::protobuf::Message;
  enum ServerType { server_account = 1, server_game = 2 };

  // The work under this name is done once for each new instance, before it is first used: the
  // program defines it at ScriptMgr and adds all routes there.
  static constexpr std::string_view kRoutes = "src.AnsData.routes";

  QKMessage();
  ~QKMessage() override;
  static QKMessage& sharedMessage();

  // --- answers ---
  // Who stores the answers of an id: one or several, in the order in which they were added, all
  // before the listeners.
  template <class Answer>
  void addRoute(int id, std::function<void(Answer&)> handler) {
    addRoute(id, Answer::default_instance(), [handler = std::move(handler)](Message& answer) {
      handler(static_cast<Answer&>(answer));
    });
  }
  // The last successful answer of an id, empty before the first. The object stays the same.
  template <class Answer>
  Answer& answer(int id) {
    return static_cast<Answer&>(answer(id, Answer::default_instance()));
  }
  // Result code of the last answer of any id; 0 is success.
  int getErrorCode() const { return pheadRet; }
  int pheadRet = 0;
  int msgtype = 0;  // the last answer's

  // --- the server ---
  // For the next connection. An empty address and port 0 leave what is set.
  void setIP(std::string_view address);
  void setPort(int port);
  // Closes the connection; the next request opens a new one. Those who wait go on waiting, or are
  // forgotten as well.
  void closeServer(bool removeIndicate = false);
  // Back to the account server.
  void logout();
  ServerType serverType() const { return m_servertype; }
  void setServerType(ServerType type) { m_servertype = type; }
  const std::string& getToken() const { return m_token; }
  void setToken(std::string_view token) { m_token = token; }
  bool hasServerToken() const { return !m_token.empty(); }

  // --- requests ---
  void sendMsgTypeAndMessage(int id, const Message& body);
  // What `ask` sends is nothing that the player has asked for: no waiting layer takes his taps
  // meanwhile. It is still sent again when no answer comes.
  void poll(const std::function<void()>& ask);
  // Starts the wait or goes on with it; every request does.
  void showWaitingNet();
  void removeWaitingMovie();
  // Nobody waits for an answer any more.
  void endWait(int id);

  void setDialogs(std::unique_ptr<NetDialogs> dialogs);
  NetDialogs& dialogs() const { return *m_dialogs; }

  // A whole package, as the socket gives it.
  void decodeChar(std::string_view head, std::string_view body);

 private:
  using Handler = std::function<void(Message&)>;
  struct Slot {
    std::unique_ptr<Message> answer;
    std::unique_ptr<Message> incoming;  // read first, so that a damaged body costs nothing
    std::vector<Handler> handlers;
  };
  struct Request {
    std::string body, address;
    bool perhapsAnswered = false;  // its id has come since, under an opt that nobody has sent
  };

  void addRoute(int id, const Message& kind, Handler handler);
  Message& answer(int id, const Message& kind);
  Slot* findSlot(int id);

  void send(int id, int opt, std::string body);
  void dropAnswered(int id, int opt);
  void netErrorOk();
  void giveUpPushes();
  void toAccountServer();
  std::string address() const;

  void checkNetTime();
  void showNetErr();
  Node* getNotiLayer();
  void showWaiting(bool parts);

  void fail(int id);
  void showCode(int id);
  std::string codeText(int id) const;

  std::map<int, Slot> m_routeTable;  // made on first use
  std::unique_ptr<NetDialogs> m_dialogs;

  std::string m_ip, m_token;
  int m_port = 0;
  ServerType m_servertype = server_account;

  enum { netview_none, netview_neterror } m_netviewstate = netview_none;
  bool m_bCheckNetTime = false;
  bool m_polling = false;
  bool m_playerWaits = false;                    // for more than polls
  int64_t m_startmovietime = 0, m_lasttime = 0;  // whole seconds
  int m_resendtime = 0;                          // time-outs in a row
  int m_sendnum = 0;
  bool m_isResend = false;
  std::map<std::pair<int, int>, Request> m_sendrecord;  // unanswered; the last of each id and opt
};

}  // namespace plorx
