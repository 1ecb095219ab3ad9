#pragma once

#include "features/friends/FriendData.h"
#include "features/friends/FriendDetail.h"
#include "player/AnsDataManager.h"
#include "widgets/Screen.h"

namespace plorx {

class AidPage;

// Friends, strangers to befriend, lent cards, applications and the black list, a tab each.
class FriendLayer : public Screen {
 public:
  FriendLayer();
  ~FriendLayer() override;

 private:
  enum Tab { kFriends = 1, kAdd, kAid, kMessages, kBlack };

  // After `ok` the red points are asked again.
  void reqFriend(FriendData::Opt opt, const FriendRequest& request, View::Call ok);
  // The same for what a tab lists.
  void askList(FriendData::Opt opt, const FriendRequest& request, View::Call ok);
  View::Call thenTips(View::Call ok);
  void askTips();
  void showTips() const;

  void bindButtons();
  void switchTab(Tab tab);
  // Asks for the tab's list and shows it from its top.
  void load();
  // After one tap for all friends: he can tap the other button at once.
  void noteGifts(const char* tip);
  void askPage();
  void showPage(int wanted);
  void turnTo(int page);

  void rowTouched(const FriendEntry& entry, FriendDetail::Control control);
  void settle(FriendData::Opt opt, int gid, bool agreed);
  void search();
  void applyToPage();

  Ref<TableView<FriendDetail>> m_list;
  Ref<AidPage> m_aid;
  View::Call m_askAgain;  // friends or messages
  Tab m_tab = kFriends;
  int m_page = 1;
  bool m_searched = false;
};

}  // namespace plorx
