#pragma once

#include <string>
#include <vector>

#include "widgets/Screen.h"

namespace plorx {

// A small card beside a player's head in a list: who he is, his guild and his strongest team. The
// next touch anywhere closes it and still reaches what lies below.
class PlayerInfoView : public Screen {
 public:
  struct Card {
    int id, stage, level;
  };
  struct Data {
    int headId = 0, vip = 0;
    std::string nickName = {}, xmName = {};  // no guild: ""
    std::vector<Card> history_team = {};
  };

  explicit PlayerInfoView(const Data& data);
  // Above everything, beside the head that was tapped, given in world space.
  static Ref<PlayerInfoView> pop(const Data& data, Vec2 head);

  void setCloseCallback(Callback<> closed) { m_closed = std::move(closed); }

 private:
  void addTeam(const std::vector<Card>& team);

  Callback<> m_closed;
};

}  // namespace plorx
