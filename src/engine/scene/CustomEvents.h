#pragma once

#include <any>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"

namespace plorx {

// Named events between screens. Listeners of a name are called at once, by priority and then in the
// order in which they came; one that comes during an event hears the next one.
class CustomEvents {
 public:
  using Call = std::function<void(const std::any& data)>;
  using Id = uint64_t;

  Id listen(std::string_view name, const Owner& owner, Call call, int priority = 0);
  void remove(Id id);
  void removeOwner(const Owner& owner);

  void dispatch(std::string_view name, const std::any& data = {});
  // Lets go of the calls of owners that are gone, and so of what they hold.
  void prune();
  // Listeners whose owner still lives.
  int count() const;

 private:
  struct Listener {
    Id id;
    int priority;
    Call call;
    const Owner* ownerId;
    std::weak_ptr<const void> owner;
    bool removed = false;
    bool ended() const { return removed || owner.expired(); }
  };
  template <class Match>
  void removeIf(Match match);

  std::map<std::string, std::vector<std::shared_ptr<Listener>>, std::less<>> m_listeners;
  Id m_lastId = 0;
};

}  // namespace plorx
