#pragma once

#include <string>
#include <string_view>

namespace plorx {

// How a type of event is shown. An unknown type has a plain tile and nothing else.
struct EventInfo {
  std::string name, description;
  std::string_view icon;
  std::string_view picture;  // announces the event; some have none

  static EventInfo of(int type);
};

}  // namespace plorx
