#pragma once

#include <memory>
#include <span>
#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsFairyau;
class MsgFairyauData;
class MsgFairyauList;
class MsgFairyauShop;
class MsgMemberList;
class MsgReqFairyau;

namespace plorx {

struct DayLog;

// The guild family: the own guild, the guilds to join, members, shop, beast and log. Tasks,
// dungeon, spoils and castles have managers of their own beside it.
class FairyauData : public Owner {
 public:
  enum Opt {
    GET_INFO = 1,
    CREATE,
    SEARCH,
    JOIN,
    MEMBER_LIST,
    ORDER,
    FIRE,
    JOIN_DEAL,
    FAIRYAU_UP,
    FAIRYAU_SYS,
    MODIFY_NOTICE,
    JURISDIC_SYS,
    GET_SHOP_INFO,
    BUY_SHOP_ITEM,
    RENOVATE_SHOP,
    GET_BLESS_INFO,
    BLESS,
    RECEIVE_BLESS_GIFT,
    GET_DAILY_RECORD,
    QUIT_FAIRYAU,
    GET_RED_LIST,
  };
  enum RedPoint {
    RED_TEAM_TASK = 1,
    RED_PERSONAL_TASK,
    RED_APPLICATION,
    RED_GOD_BEAST,
    RED_TERRITORY,
    RED_COPY
  };
  enum Position { MEMBER = 0, ELDER = 7, DEPUTY = 8, LEADER = 9 };
  // What a guild asks of who wants in; a higher number is the lowest team level.
  enum JoinRule { JOIN_CLOSED, JOIN_BY_APPLICATION };
  enum Feeding { GOLD_RAISE = 1, XIANYU_RAISE, VIP_RAISE };

  FairyauData();
  ~FairyauData() override;
  static FairyauData& getInstance();

  // --- requests ---
  // For the operations that need nothing but their number.
  void reqFairyau(Opt opt = GET_INFO, const Reply& reply = {});
  void fairyauMsgReq(const MsgReqFairyau& message, const Reply& reply = {});
  // Nobody waits for them. `told` runs only after a success: a refusal changes nothing and needs no
  // way out.
  void reqRedPoints(const Owner& asker, std::function<void()> told);
  void create(const std::string& name, int icon, const Reply& reply);
  void search(const std::string& name, const Reply& reply);
  void join(int fairyau_id, const Reply& reply);
  void appoint(int gid, int position, const Reply& reply);
  void fire(int gid, const Reply& reply);
  void settleApplication(int gid, bool accepted, const Reply& reply);
  void changeSettings(int icon, int join_level_limit, const Reply& reply);
  void changeNotice(const std::string& notice, const Reply& reply);
  void changeRights(std::span<const int32_t> open_right, const Reply& reply);
  void buy(const MsgFairyauShop& goods, const Reply& reply);
  void bless(int feeding, const Reply& reply);
  void openChest(int chest, const Reply& reply);  // 1 to 4

  // --- answers ---
  void setNewMsgAns(const MsgAnsFairyau& answer);
  const MsgAnsFairyau& getMsgAns() const { return *m_msg; }
  // What has happened in the guild, as rich text.
  DayLog getGuildLog() const;
  const MsgFairyauData& guild() const;        // empty outside any guild
  const MsgFairyauList& getBaseData() const;  // id, name and level of the own guild
  bool isMember() const;
  bool hasRedPoint(int kind) const;
  // The guild's funds. Walls are paid from them as well.
  int getFairyauMoney() const { return m_money; }
  void setFairyauMoney(int money) { m_money = money; }

  // --- may I? ---
  // Why not, as a text for the player; empty when he may.
  std::string whyNotEnter() const;  // tasks, beast, shop, dungeon, territory
  std::string whyNotJoin(const MsgFairyauList& wanted) const;
  std::string whyNotAppoint() const;
  std::string whyNotFire(const MsgMemberList& member) const;
  std::string whyNotBuy(const MsgFairyauShop& goods) const;
  std::string whyNotRefreshShop() const;
  std::string whyNotBless(int feeding) const;

 private:
  int ownPosition() const;
  void tellRole() const;

  std::unique_ptr<MsgAnsFairyau> m_msg;
  int m_money = 0;
};

}  // namespace plorx
