#pragma once

#include <memory>

#include "ui/TableView.h"

class MsgFriendUnit;

namespace plorx {

struct FriendEntry {
  std::shared_ptr<MsgFriendUnit> unit;  // a copy, in which the screen notes what has been done
  const char* panel;                    // with the buttons of its tab
};

// Head, name and power, in a row or in the popup of a friend.
void showFriendBasics(const View& ui, const View& head, const MsgFriendUnit& unit);

// A player in any list of the friends screen, on "1friend/information".
class FriendDetail : public TableItem<FriendEntry> {
 public:
  enum Control { kHead, kGive, kTake, kApply, kAgree, kRefuse, kPardon };

  explicit FriendDetail(Ref<Node> root);

  void setData(const FriendEntry& entry) override;
};

}  // namespace plorx
