#pragma once

#include <string>
#include <vector>

#include "widgets/Screen.h"

namespace plorx {

// For a card that stands by its middle: to the right of a head, given in world space, and below it
// where there is room.
void placeBesideHead(Node& card, Vec2 head);
// Hears every touch that none of the layer's own controls takes, and lets it pass.
void onAnyTouch(Node& layer, std::function<void()> began);

// A small card beside a player's head in a list: who he is, his guild and his team; or the same of
// a guild. The next touch anywhere closes it and still reaches what lies below.
class PlayerInfoView : public Screen {
 public:
  struct Card {
    int id, stage, level;
  };
  enum class Form { BestTeam, CurrentTeam, RecordTime, Guild };
  struct Data {
    int headId = 0, vip = 0;
    std::string nickName = {}, xmName = {};  // no guild: ""
    std::vector<Card> history_team = {};
    int title = 0;
    Form form = Form::BestTeam;
    int64_t recordTime = 0;
    // Of a guild, whose emblem is `headId` and whose name is `xmName`.
    int members = 1, memberLimit = 50;
    std::string notice = {};
  };

  // Of a message's list of cards.
  template <class List>
  static std::vector<Card> teamOf(const List& cards) {
    std::vector<Card> team;
    for (const auto& card : cards) team.push_back({card.id(), card.stage(), card.level()});
    return team;
  }

  explicit PlayerInfoView(const Data& data);
  // Above everything, beside the head that was tapped, given in world space.
  static Ref<PlayerInfoView> pop(const Data& data, Vec2 head);

  void setCloseCallback(Callback<> closed) { m_closed = std::move(closed); }

 private:
  void showPlayer(const Data& data);
  void showGuild(const Data& data);
  void addTeam(const std::vector<Card>& team);

  Callback<> m_closed;
};

}  // namespace plorx
