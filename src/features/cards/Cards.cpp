#include "features/cards/Cards.h"

#include "features/cards/ElementData.h"
#include "features/cards/NameBook.h"
#include "features/cards/QingYiData.h"
#include "msgchange.pb.h"
#include "msgfriendship.pb.h"
#include "msgnamebook.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"

namespace plorx {

void addCardsRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsChange>(
      msgType_Change, [](MsgAnsChange& answer) { ElementData::getInstance().setMsgAns(answer); });
  connection.addRoute<MsgAnsFriendship>(msgType_Friendship, [](MsgAnsFriendship& answer) {
    QingYiData::getInstance().setFriendshipMsgData(answer);
  });
  connection.addRoute<MsgAnsNameBook>(
      msgType_NameBook, [](MsgAnsNameBook& answer) { NameBook::getInstance().setMsgAns(answer); });
}

bool cardHasTips(const HeroData& /*card*/, bool /*owned*/) { return false; }

}  // namespace plorx
