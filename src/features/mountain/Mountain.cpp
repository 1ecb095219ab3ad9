#include "features/mountain/Mountain.h"

#include "features/mountain/MountainData.h"
#include "msgmountain.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/BattleTeam.h"
#include "records/HeroData.h"
#include "widgets/bar/CommonBar.h"

namespace plorx {

void addMountainRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsMountain>(msgType_Mountain, [](MsgAnsMountain& answer) {
    MountainData::getInstance().setMsgAns(answer);
  });

  BattleTeam::getInstance().provide(BattleTeam::Mountain, [](BattleTeam& team) {
    const MsgAnsMountain& mountain = MountainData::getInstance().getMsgAns();
    team.cards.clear();
    for (const MsgCardUnit& card : mountain.attack_team().card_list()) {
      if (Ref<HeroData> fighter = HeroData::createWithCard(card)) team.cards.push_back(fighter);
    }
    for (const MsgMountainUnit& card :
         mountain.mountain_info().mountain_data().matrix_hp_list().card_list()) {
      team.carried[card.id()] = {card.afterhp(), card.angry()};
    }
  });

  // A logout forgets the bar's sources together with the connection.
  CommonBar::Source coins;
  coins.count = [] { return BarCount{MountainData::getInstance().getGold(), {}}; };
  CommonBar::getInstance().provide(BAR_PIAOMIAOBI, std::move(coins));
}

}  // namespace plorx
