/*
 * Runs the screen of the card adventure on top of RiskData. Loading asks for the state and then
 * draws events, card and gains from the answer that RiskData keeps. Sending a card and harvesting
 * are requests of their own, and after each only the parts that it can change are drawn again.
 * Both also hand a full reload to outdated().
 */
#include "features/cave/CaveRiskLayer.h"

#include "engine/controls/ListView.h"
#include "engine/nodes/Armature.h"
#include "msgrisk.pb.h"
#include "records/HeroData.h"
#include "tables/columns/Units.h"
#include "tables/Rows.h"
#include "ui/Tell.h"
#include "ui/text/RichLabel.h"
#include "ui/text/RichLabelHelper.h"
#include "widgets/cards/DutyCardPicker.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/Outdated.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

Ref<ItemIcon> iconOf(const MsgItemUnit& item) {
  return ItemIcon::create(item.item_id(), item.item_num());
}

}  // namespace

CaveRiskLayer::CaveRiskLayer() : Screen("1cave/maoXian") {
  bindClose("button_close", "关闭冒险界面");
  ui["send_btn"].bindBTN("派遣", [this] { chooseCard(); });
  ui["change_btn"].bindBTN("更换", [this] { chooseCard(); });
  ui["harvest_btn"].bindBTN("收获", [this] {
    m_risk.riskReqOpt(RiskData::GET_PROFIT,
                      onAnswer([this] { harvested(); }, outdated([this] { load(); })));
  });
  load();
}

void CaveRiskLayer::load() {
  m_risk.riskReqOpt(RiskData::GET_INFO, toShow([this] {
                      ui["harvest_btn"].setVisible(true);
                      showEvents();
                      showCard();
                      showGains();
                    }));
}

void CaveRiskLayer::chooseCard() {
  const auto send = [this](int card) {
    // The events are left alone here: a new card changes the figure and the gains, and the log is
    // drawn again on a load or a harvest.
    const auto sent = [this] {
      tell("txt_sendcardsuccess");
      showCard();
      showGains();
    };
    m_risk.sendCard(card, onAnswer(sent, outdated([this] { load(); })));
  };
  popup<DutyCardPicker>(dutyCards(), GameRole::IN_RISK, Callback<int>{this, send},
                        "关闭冒险派遣卡牌");
}

void CaveRiskLayer::harvested() {
  const Awards items = awardsOf(m_risk.getMsgAns().item_list());
  // Both ways out of a harvest end in this redraw. With no items it runs at once after the
  // message, otherwise it is handed to showAward together with the items.
  const Callback<> show{this, [this] {
                          showEvents();
                          showGains();
                        }};
  if (items.empty()) {
    tell("txt_no_obtain_objects");
    return show();
  }
  showAward(items, show);
}

void CaveRiskLayer::showCard() {
  const int card = m_risk.getMsgAns().card();
  // The stage is emptied before the early return below, so that no former figure stays when nobody
  // is on the adventure.
  ui["stage"]->removeAllChildren();
  ui["nobody_img"].setVisible(card <= 0);
  ui["send_btn"].setVisible(card <= 0);
  ui["change_btn"].setVisible(card > 0);
  if (card <= 0) return;
  const Row unit = unitRow(card);
  const Ref<Armature> figure = Armature::create(unit.text(KPJC_DongHuaZiYuan));
  ui["stage"]->addChild(figure);
  // The table's scale is divided by 100: a value of 100 draws the figure at factor 1, and 200 at
  // factor 2.
  figure->setScale(static_cast<float>(unit.number(KPJC_ANI_SCALE, 100) / 100));
  figure->play("wait", Armature::Loop::Forever);
}

void CaveRiskLayer::showGains() {
  const MsgAnsRisk& risk = m_risk.getMsgAns();
  ListView& gains = ui["gains"].clear().as<ListView>();
  for (const MsgItemUnit& item : risk.will_item_list()) gains.addItem(iconOf(item));
  ui["label_no_gains"].setVisible(risk.will_item_list().empty());
  ui["chance_pos"].clear();
  // There is room for one soul, so the first of the list is shown and further ones are not.
  if (!risk.will_soul_list().empty()) ui["chance_pos"].put(iconOf(risk.will_soul_list(0)));
}

void CaveRiskLayer::showEvents() {
  ListView& list = ui["events"].clear().as<ListView>();
  const float width = list.contentSize().width;
  for (const std::string& line : m_risk.logLines()) {
    const Ref<RichLabel> label = RichLabelHelper::createRichLabelByString(line, width);
    // The label is made as wide as the list, while its height stays what the wrapped text needs.
    label->setContentSize({width, label->contentSize().height});
    list.addItem(label);
  }
  list.jumpToTop();
  ui["label_empty"].setVisible(list.items() == 0);
}

}  // namespace plorx
