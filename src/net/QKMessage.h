#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"

namespace google::protobuf {
class Message;
}

namespace plorx {

// Custom event: a game server answers again over a new connection. What it has sent unasked over
// the lost one may not have arrived.
inline constexpr const char* kReconnectedEvent = "reconnected";
// Custom event: the server has refused what the player asked for, and was not just unable to do it.
// Its data is the message id. What the client shows may be out of date.
inline constexpr const char* kRefusedEvent = "refused";

class NetDialogs;
class ServerWait;
class Unanswered;
class WrittenTexts;
struct SentRequest;

// The one connection, to the account server or to a game server. Sends requests, sends again what
// gets no answer, and brings each answer first to its family's handler and then to those who wait
// for it. Screens ask through request() of Request.h.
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
  Message& answer(int id);
  // Result code of the last answer of any id; 0 is success.
  int getErrorCode() const { return pheadRet; }
  int pheadRet = 0;
  int msgtype = 0;  // the last answer's
  // For who is about to tell the player why something is refused: what he knows of it. From then on
  // he has been told. What none of those who wait tells him is shown in a tip.
  enum class Known {
    Nothing,
    All,     // a dialog says it already
    NoNews,  // he has not asked for it: a poll is refused
  };
  Known tellOf(int code);
  bool isPollRefused() const { return m_refusal && m_refusal->polled; }
  // For who asks once more, later, for what a busy server refuses just now. It may refuse a repeat
  // because it has the first copy in hand: what `ask` sends is then a repeat, too, so that it is
  // not carried out twice.
  std::function<void()> onceMore(std::function<void()> ask) const;
  // For who goes on only when the player has read why: in the dialog that says so already, or else
  // in a new one.
  void tellRefusal(std::function<void()> read);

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
  // With the number that the registry of those who wait has given to the asker.
  void sendMsgTypeAndMessage(int id, const Message& body, int asker = 0);
  // What `ask` sends is nothing that the player has asked for: no waiting layer takes his taps
  // meanwhile, and no dialog tells of a refusal. It is still sent again when no answer comes.
  // Returns the poll's number.
  int poll(const std::function<void()>& ask);
  bool isPolling() const { return m_polling != 0; }
  // Nobody waits for an answer any more.
  void endWait(int id);
  // No waiting layer takes his taps any more, though answers are still on their way.
  void letPlayerGo();

  void setDialogs(std::unique_ptr<NetDialogs> dialogs);

  // A whole package, as the socket gives it.
  void decodeChar(std::string_view head, std::string_view body);

 private:
  using Handler = std::function<void(Message&)>;
  struct Slot {
    std::unique_ptr<Message> answer;
    std::unique_ptr<Message> incoming;  // read first, so that a damaged body costs nothing
    std::vector<Handler> handlers;
  };

  void addRoute(int id, const Message& kind, Handler handler);
  Message& answer(int id, const Message& kind);
  Slot* findSlot(int id);

  void send(SentRequest request, bool again);
  void sendSilentAgain();
  void giveUpPushes();
  void toAccountServer();
  std::string address() const;

  void fail(int id);
  void cutOff(int id);
  void refuse(int id);
  void showCode();
  std::string codeText() const;

  std::map<int, Slot> m_routeTable;  // made on first use

  std::string m_ip, m_token;
  int m_port = 0;
  ServerType m_servertype = server_account;

  std::unique_ptr<ServerWait> m_wait;
  std::unique_ptr<WrittenTexts> m_writtenTexts;
  std::unique_ptr<Unanswered> m_unanswered;
  struct Refusal {
    int id;
    bool polled = false, repeated = false;
    int told = 0;  // the code that the player knows of
  };
  std::optional<Refusal> m_refusal;  // while those who wait hear of it
  int m_polls = 0;                   // so far
  int m_polling = 0;                 // the number of the one that is being sent
  bool m_repeating = false;          // the server may have carried out what is being sent
  bool m_offlineTold = false;        // of a forced logout, and he has asked for nothing since
  bool m_reconnected = false;        // and not yet answered
  bool m_makesUp = false;  // what a lost push has told has been asked for, and he nothing since
  int m_connection = 0;    // the last one that something was sent over
  int m_sendnum = 0;       // of what has been sent again
};

}  // namespace plorx
