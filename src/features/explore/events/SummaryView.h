#pragma once

#include "ui/dialogs/Dialog.h"

class MsgAnsExplore;

namespace plorx {

// A finished board: how often each event was met, and its rewards.
class SummaryView : public Dialog {
 public:
  SummaryView(const MsgAnsExplore& finish, Callback<> closed);

 private:
  void showRecord(const MsgAnsExplore& finish) const;
};

}  // namespace plorx
