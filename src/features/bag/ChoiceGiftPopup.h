#pragma once

#include "ui/dialogs/Dialog.h"

namespace plorx {

// Asks which of a choice gift's options the player wants. They count from 1, without gaps.
class ChoiceGiftPopup : public Dialog {
 public:
  ChoiceGiftPopup(int giftId, Callback<int> chosen);

 private:
  void choose(int option);

  int m_option = 0;
};

}  // namespace plorx
