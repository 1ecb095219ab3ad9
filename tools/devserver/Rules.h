#pragma once

#include <functional>
#include <map>
#include <span>
#include <string>
#include <type_traits>
#include <typeindex>
#include <utility>
#include <vector>

namespace google::protobuf {
class Message;
}

namespace plorx::devserver {

class Visit;
using google::protobuf::Message;

// What the families have plugged in. Each families/<Name>.cpp has one `void add<Name>(Rules&)`,
// which the build finds by the name of the file.
class Rules {
 public:
  using Answerer = std::function<void(Visit&, const Message& request, Message& answer)>;
  using Listener = std::function<void(Visit&, const void* event)>;

  // How the ledger keeps something that does not lie in the bag.
  struct Keeper {
    std::function<int(Visit&, int item)> amount;
    std::function<void(Visit&, int item, int change)> add;  // never takes more than there is
    int lessCode;                                           // the refusal when it is short
    std::function<int(Visit&)> room = {};                   // for how many more; empty: for all
  };
  // The numbers in the order's text, whatever stands between them.
  using Arguments = std::span<const int>;
  struct Order {
    std::string help;
    size_t least;  // of arguments
    std::function<void(Visit&, Arguments)> carryOut;
  };

  Rules();

  // For all operations of an id that have no rule of their own.
  template <class Request, class Answer>
  void answer(int id, void (*rule)(Visit&, const Request&, Answer&)) {
    answer(id, {kAnyOpt}, rule);
  }
  template <class Request, class Answer>
  void answer(int id, std::initializer_list<int> opts,
              void (*rule)(Visit&, const Request&, Answer&)) {
    addAnswerer(id, opts, Request::default_instance(), Answer::default_instance(),
                [rule](Visit& visit, const Message& request, Message& answer) {
                  rule(visit, static_cast<const Request&>(request), static_cast<Answer&>(answer));
                });
  }
  // These only ask for what is known of the player: the family's state.
  void tellState(int id, std::initializer_list<int> opts);

  // With a function of the visit, or of the visit and the event.
  template <class Event, class Function>
  void on(Function function) {
    m_listeners[typeid(Event)].push_back([function](Visit& visit, const void* event) {
      if constexpr (std::is_invocable_v<Function, Visit&>) {
        function(visit);
      } else {
        function(visit, *static_cast<const Event*>(event));
      }
    });
  }

  // All items of a small type, or one item whatever its type.
  void keepType(int type, Keeper keeper);
  void keepItem(int item, Keeper keeper);
  void order(int opt, Order order);

  // Each is null where nothing is plugged in. An empty answerer tells the state.
  const Answerer* answerer(int id, int opt) const;
  const Keeper* keeper(int item, int type) const;
  const std::map<int, Order>& orders() const { return m_orders; }
  std::span<const Listener> listeners(std::type_index event) const;

 private:
  static constexpr int kAnyOpt = -1;
  void addAnswerer(int id, std::initializer_list<int> opts, const Message& request,
                   const Message& answer, const Answerer& answerer);

  std::map<std::pair<int, int>, Answerer> m_answerers;  // by id and opt
  std::map<std::type_index, std::vector<Listener>> m_listeners;
  std::map<int, Keeper> m_types, m_items;
  std::map<int, Order> m_orders;
};

}  // namespace plorx::devserver
