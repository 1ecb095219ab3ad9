/*
 * Connects the fortune to the program: each MsgAnsDivine that arrives is stored in DivineData,
 * which then notifies its listeners, and MODULE_ZHANBU is registered to open DivineLayer as a
 * popup.
 */
#include "features/divine/Divine.h"

#include "features/divine/DivineData.h"
#include "features/divine/DivineLayer.h"
#include "msgdivine.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {

void addDivineRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsDivine>(
      msgType_Divine, [](MsgAnsDivine& answer) { DivineData::getInstance().setMsgAns(answer); });
}

void addDivine() { ModulesManager::getInstance().addPopup<DivineLayer>(MODULE_ZHANBU); }

}  // namespace plorx
