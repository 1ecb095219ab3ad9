/*
 * Finds the reaction to an error code. The code must have a row in the error table and must still
 * be news to the player; then the switch picks an offer, a window or a text. Cases that return
 * have dealt with the code, and those that break end at the tip with the table's text.
 */
#include "widgets/MessageErrno.h"

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "net/QKMessage.h"
#include "player/AnsDataManager.h"
#include "player/ItemTypes.h"
#include "runtime/ErrorCodes.h"
#include "runtime/Fill.h"
#include "runtime/Texts.h"
#include "tables/columns/System.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "ui/ModulesManager.h"
#include "ui/Tell.h"
#include "ui/TipsHelper.h"
#include "widgets/popups/PopupWindow.h"
#include "widgets/Purchase.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

void offerSkillPoints() {
  constexpr int kBuySkillPoints = 6;
  constexpr Color kPlain{0xFF, 0xFF, 0xFF}, kPrice{220, 255, 255};
  const AnsDataManager& prices = AnsDataManager::getInstance();
  CommonDialogRichText::addCommonDialogRich(
      {{{kPlain, txt("txt_skillpoint_less")},
        redIfShort({kPrice, std::to_string(prices.income_skill_cost)}, prices.income_skill_cost),
        {kPlain, fill(txt("txt_xianyu_buy_skillpoint_fmt"), prices.income_skill_point)}}},
      [] {
        // The dialog goes before the answer comes.
        AnsDataManager::getInstance().reqIncome(kBuySkillPoints,
                                                onAnswer(*Director::get().runningScene(), {}));
      });
}

}  // namespace

void CCMessageBoxForErrno(int code) {
  using namespace errorcodes;
  const Row error = GameData::getInstance().getErrorCSVFile().getRowDataByKey(code);
  // Codes handled in the switch need a row as well, since a code without one ends here, before
  // tellOf() is asked.
  if (!error) return;
  const QKMessage::Known known = QKMessage::sharedMessage().tellOf(code);
  if (known == QKMessage::Known::NoNews) return;
  switch (code) {
    case ERROR_CARD_SKILL_UP_LESS_POINT:
      return offerSkillPoints();
    case ERROR_SILVER_LESS:
      PopupWindow::open(ITEM_TYPE_SILVER_VALUE);
      return;
    case ERROR_GOLD_LESS:
      return askToRecharge(txt("txt_gold_not_enough"));
    case ERROR_CARD_STAGE_UP_LESS_WAKAN:
    case ERROR_TRUMP_LESS_WAKAN:
      return tell("txt_battle_desc_18");
    case ERROR_CARD_LEVEL_LIMIT_SKILL_LVL:
      return tell("txt_level_up_fail");
    case ERROR_INSTANCE_VITALITY_LESS:
    case ERROR_EXPLORE_VITALITY_LESS:
    case ERROR_ACTIVITY_ONE_CHALLENGE_VITALITY_NOT:
      if (openModule(MODULE_GMTL)) return;
      break;  // Where stamina is not for sale, the player still learns what is short.
    case ERROR_INSTANCE_SWAP_ITEM_LESS:
      return tell("txt_battle_desc_19");
    case ERROR_SHOP_DAOJU_YIXIAJIA:
      return tell("txt_battle_desc_20");
    default:
      break;
  }
  // Only the tip depends on this. The offers and texts above come even if the connection has
  // already shown something, since they give a way out or a reason of their own.
  if (known == QKMessage::Known::Nothing)
    TipsHelper::createPopTipsView(error.text(ERROR_Hint_Content));
}

}  // namespace plorx
