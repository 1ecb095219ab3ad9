/*
 * Connects message types of the server connection with the stores that keep their content. Most
 * answers go whole into one store; stage answers are split between several, and income answers are
 * picked apart into single values. What an answer changes is stored before any event tells of it.
 */
#include "player/PlayerAnswers.h"

#include "engine/scene/Director.h"
#include "msgcard.pb.h"
#include "msgequip.pb.h"
#include "msgincome.pb.h"
#include "msginstance.pb.h"
#include "msgknapsack.pb.h"
#include "msgmatrix.pb.h"
#include "msgtrump.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/AnsDataManager.h"
#include "player/CardData.h"
#include "player/CleanItemData.h"
#include "player/GameRole.h"
#include "player/InstanceData.h"
#include "player/ItemData.h"
#include "player/LevelDataManager.h"
#include "player/MatrixData.h"
#include "player/TreasureData.h"

namespace plorx {
namespace {

// First the stages take their enemies out of the answer: those are nearly all of a veteran's first
// one, and InstanceData would copy them for nobody.
void dealMsgInstance(MsgAnsInstance& answer) {
  LevelDataManager& levels = LevelDataManager::getInstance();
  if (answer.has_chapter_info()) levels.saveSection(*answer.mutable_chapter_info(), plot_normal);
  if (answer.has_elite_info()) levels.saveSection(*answer.mutable_elite_info(), plot_elite);
  InstanceData::getInstance().setInstanceMsg(answer);
  // Both kinds of sweep, normal and elite, also hand their answer to CleanItemData; other stage
  // operations stop at InstanceData.
  if (answer.opt() == InstanceData::SWEEP || answer.opt() == InstanceData::SWEEP_ELITE) {
    CleanItemData::getInstance().takeSweep(answer);
  }
}

void dealMsgIncome(MsgAnsIncome& answer) {
  constexpr int kCollectWakan = 8;
  const MsgIncomeInfo& income = answer.income_info();
  const MsgIncomeSkillPoint& price = income.skill_point_info();
  AnsDataManager& hub = AnsDataManager::getInstance();
  // 0 counts as not told: cost and points are checked separately, and each keeps its earlier value
  // when the answer brings none.
  if (price.gold() != 0) hub.income_skill_cost = price.gold();
  if (price.skill_point() != 0) hub.income_skill_point = price.skill_point();
  // The tick is taken only from the answer to this operation, and only if it is really there.
  if (answer.opt() == kCollectWakan && income.wakan_extra().has_tick_info()) {
    GameRole::getRole().takeTick(income.wakan_extra().tick_info());
  }
}

}  // namespace

// The handlers look up their store when an answer arrives, so adding the routes neither creates a
// store nor ties the connection to one instance.
void addPlayerRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsTrump>(
      msgType_Trump, [](MsgAnsTrump& answer) { TreasureData::getInstance().setAnsMsg(answer); });
  connection.addRoute<MsgAnsKnapsack>(msgType_Napsack, [](MsgAnsKnapsack& answer) {
    ItemData::getInstance().setAnsKnapsack(answer);
  });
  connection.addRoute<MsgAnsEquip>(msgType_Equip, [](MsgAnsEquip& answer) {
    ItemData::getInstance().setAnsEquip(answer);
    // Comes after the answer is stored, so that listeners who ask ItemData find the new equipment.
    Director::get().events().dispatch(kEquipmentEvent);
  });
  connection.addRoute<MsgAnsCard>(
      msgType_Card, [](MsgAnsCard& answer) { CardData::getInstance().setAnsMsg(answer); });
  connection.addRoute<MsgAnsInstance>(msgType_Instance, dealMsgInstance);
  connection.addRoute<MsgAnsMatrix>(
      msgType_Matrix, [](MsgAnsMatrix& answer) { MatrixData::getInstance().setAnsMsg(answer); });
  connection.addRoute<MsgAnsIncome>(msgType_Income, dealMsgIncome);
}

}  // namespace plorx
