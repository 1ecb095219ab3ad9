#pragma once

#include "ui/View.h"

namespace plorx {

// The head of the board: move power with its note, and the progress.
class ExploreTopWidget {
 public:
  explicit ExploreTopWidget(const View& panel);

  void setJinDuData(int percent) const;
  // Asks the server, and shows what is known after its answer.
  void getMovePower() const;
  void addMovePowerCB() const;

 private:
  void showMovePower() const;
  void showNote() const;

  View ui;
};

}  // namespace plorx
