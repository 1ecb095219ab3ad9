#pragma once

#include <string>

#include "ui/dialogs/Dialog.h"
#include "widgets/Rewards.h"

namespace plorx {

// How an event has turned out: some words, a row of items, and OK.
class RewardView : public Dialog {
 public:
  RewardView(const std::string& text, const Awards& items, Callback<> then);

  void setRichText(const std::string& markup) { ui["equipName_lbl"].setRichText(markup); }
};

}  // namespace plorx
