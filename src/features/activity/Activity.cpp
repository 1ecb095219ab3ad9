/*
 * Connects the activities to the connection and to the windows. Answers that may carry part of a
 * state go to ActivityData::merge, which adds them to what is held, while the first charge has a
 * store of its own. addActivity registers the popups by module id.
 */
#include "features/activity/Activity.h"

#include "features/activity/ActivityData.h"
#include "features/activity/ActivitySelectLayer.h"
#include "features/activity/DiscountShopLayer.h"
#include "features/activity/FirstChargeData.h"
#include "features/activity/FirstChargeLayer.h"
#include "msgactred.pb.h"
#include "msgchargerank.pb.h"
#include "msgconsumerank.pb.h"
#include "msgdayscharge.pb.h"
#include "msgdaysconsume.pb.h"
#include "msgfirst.pb.h"
#include "msgwelfare.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {
namespace {

// The id goes along with the answer because merge chooses its rules by it. The handler outlives
// this call, so it holds a copy.
template <class Answer>
void addMerged(QKMessage& connection, int id) {
  connection.addRoute<Answer>(
      id, [id](Answer& answer) { ActivityData::getInstance().merge(id, answer); });
}

}  // namespace

// The other events' answers carry their whole state: the connection keeps the last one.
void addActivityRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsFirst>(msgType_FirstCharge, [](MsgAnsFirst& answer) {
    FirstChargeData::getInstance().setMsgAns(answer);
  });
  addMerged<MsgAnsWelfare>(connection, msgType_Welfare);
  addMerged<MsgAnsActRed>(connection, msgType_ActRed);
  addMerged<MsgAnsChargeRank>(connection, msgType_Rechagre_Rank);
  addMerged<MsgAnsConsumeRank>(connection, msgType_Consume_Rank);
  addMerged<MsgAnsDaysCharge>(connection, msgType_Recharge_Continu);
  addMerged<MsgAnsDaysConsume>(connection, msgType_Consume_Continu);
}

void addActivity() {
  ModulesManager& modules = ModulesManager::getInstance();
  // The argument is a tab's position, counted from 1; ActivitySelectLayer turns one that is out of
  // range into 1.
  modules.addPopup(MODULE_ACTIVITY,
                   [](auto& request) { return make<ActivitySelectLayer>(request.first(1)); });
  modules.addPopup<DiscountShopLayer>(MODULE_DISCOUNTSHOP);
  modules.addPopup<FirstChargeLayer>(MODULE_SC);
}

}  // namespace plorx
