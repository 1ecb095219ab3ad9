#pragma once

#include <optional>
#include <string>
#include <vector>

#include "widgets/Screen.h"

namespace plorx {

enum class AccountChange;
struct ChannelProfile;

// The first screen on which the player can act: it logs him in at the account server, shows the
// chosen game server, and on "enter" brings him there, to a new role or to his own.
class LoginScene : public SceneScreen {
 public:
  // Without `login` the held account answer is shown again, and nothing is asked.
  explicit LoginScene(bool login);

 private:
  void onEnter() override;
  void onExit() override;

  // --- store ---
  bool needsStoreLogin() const;
  void initSdk();
  void loginWithSdk(const std::vector<int>& subPlatform = {});
  void loginCallback(const std::vector<std::string>& values);
  void realNameStep();

  // --- account server ---
  void getServerList();
  void gotServerList();
  void listRefused(int code);
  void updateSprite();
  void selectServer(int index);
  // For the dialogs of the account. Another player has his own servers, which are asked for.
  Callback<AccountChange> accountChanged();
  static int preselectedServer();
  // That one, unless it is the former player's choice and the device's player has a role elsewhere.
  static int ownServer(int index);
  void updateCurrentServerName();
  void updateAccountState();
  void finishStoreVariant();

  // --- controls ---
  void bindControls();
  void showGuideSwitch();  // of development builds
  // True when the road must first be taken up again: a store login or a server list is missing.
  bool resumed();
  void enter();
  void openAccountDialog();
  void openServerList();

  // --- game server ---
  void enterServer();
  void getRoleBrief();
  void roleBriefCB();
  void load_com_res_ok();

  const ChannelProfile* m_profile;
  std::vector<std::string> m_channelValues;
  std::optional<int> m_pickedZone;  // outlasts a new list
  bool m_connecting = false, m_shown = false;
  bool m_realNameAsked = false, m_noticesShown = false;
};

}  // namespace plorx
