#pragma once

#include "widgets/Screen.h"

namespace plorx {

// Who may join, as the settings' arrows step through it.
struct JoinRuleChoice {
  enum Option { CLOSED, BY_APPLICATION, BY_LEVEL };

  int option = BY_APPLICATION;
  int level = 28;
  int openLevel = 0;  // of the guild's module

  // A stored level below the open level leaves the one that was shown last.
  void open(int storedRule, int moduleLevel);
  // Steps are -1 and 1.
  void stepOption(int step);
  void stepLevel(int step);
  // For the request.
  int rule() const;
};

// What officers can do: level, settings, notice and rights, each in a dialog of its own. The server
// alone checks who may.
class FairyauManageLayer : public Screen {
 public:
  FairyauManageLayer();

 private:
  View openDialog(std::string_view layout);
  // Tells the success and closes the dialog.
  Reply done(std::string tip);
  void openUpgrade();
  void openSettings();
  void showSettings(const View& dialog) const;
  void openNotice();
  void openRights();

  Weak<Window> m_dialog;
  JoinRuleChoice m_rule;
  int m_emblem = 0;
};

}  // namespace plorx
