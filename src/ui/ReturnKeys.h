#pragma once

#include <functional>
#include <vector>

#include "engine/base/Ref.h"

namespace plorx {

class Node;

// The phone's back key: of the nodes that are shown, the one that was bound last hears it.
class ReturnKeys : public Owner {
 public:
  // Listens on a fresh overlay above every scene.
  ReturnKeys();
  static ReturnKeys& getInstance();

  void bind(Node& node, std::function<void()> handler);
  void unbind(const Node& node);
  // One press of the key.
  void excuteReturn();

  // False when the store's SDK takes the key.
  std::function<bool()> isContinueDealEvent;

 private:
  friend class GuideMark;
  struct Entry {
    Weak<Node> node;
    const Node* identity;
    std::function<void()> handler;
  };

  bool isContinue();
  void openQuitDialog();

  std::vector<Entry> returnEventList;
  int ForceGuideTipCount = 0;
  Weak<Node> m_quitDialog;
};

// For as long as the node lives, in place of its earlier handler.
void bindReturnKey(Node& node, std::function<void()> handler);
void removeReturnKeyBind(const Node& node);

// Lives in every tutorial tip and story dialogue: while there is one, the back key closes news, or
// offers to quit.
class GuideMark {
 public:
  GuideMark();
  ~GuideMark();
  GuideMark(const GuideMark&) = delete;
  GuideMark& operator=(const GuideMark&) = delete;

 private:
  Weak<ReturnKeys> m_keys;
};

}  // namespace plorx
