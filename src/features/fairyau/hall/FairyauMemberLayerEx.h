#pragma once

#include "widgets/lists/RankTable.h"
#include "widgets/Screen.h"

class MsgMemberList;

namespace plorx {

class MemberTableItem;

// The guild's members and those who apply, and what can be done with each.
class FairyauMemberLayerEx : public Screen {
 public:
  FairyauMemberLayerEx();
  ~FairyauMemberLayerEx() override;

 private:
  enum Tab { MEMBER_BTN = 1, APPLY_BTN };

  void onClose() override;
  void reqListInfo();
  void refreshList();
  void popMenu(const MemberTableItem& row);
  void popInfo(const MemberTableItem& row);
  void appoint(const MsgMemberList& member);
  void fire(const MsgMemberList& member);
  void befriend(const MsgMemberList& member);
  void settle(int gid, bool accepted);

  Ref<RankTableView<MemberTableItem>> m_list;
  int m_tab = MEMBER_BTN;
  Weak<Window> m_menu, m_info;
};

}  // namespace plorx
