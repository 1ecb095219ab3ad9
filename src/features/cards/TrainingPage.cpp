/*
 * Shows a card's element level, the steps done within it and the cost of the next step, and sends
 * one training request per tap. trainingIndex() joins level and step into the key used for both
 * the value rows and the cost. refresh() draws from these, and train() works the cost out again
 * before sending. An empty cost means that training is complete: the cost disappears, the button
 * is disabled and train() returns at once.
 */
#include "features/cards/CardPages.h"
#include "msgcard.pb.h"
#include "player/CardGrowth.h"
#include "player/RoleRequest.h"
#include "records/HeroData.h"
#include "tables/columns/Cards.h"
#include "tables/GameData.h"
#include "widgets/icons/CostSlot.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

// All steps of one element level have the same values. Empty above the highest.
Row valuesOfLevel(int level) {
  return GameData::getInstance().get_card_element_up_conf_CSVFileCSVFile().getRowDataByKey(
      trainingIndex(level, 1));
}

int columnOf(int attribute) {
  switch (attribute) {
    case ENM_ATTR_PHY_ATK:
      return ELEMENT_UP_PHYSICAL_ATTACKS_LEVEL;
    case ENM_ATTR_MAG_ATK:
      return ELEMENT_UP_SPELL_ATTACKS_LEVEL;
    case ENM_ATTR_PHY_DEF:
      return ELEMENT_UP_PHYSICAL_DEFENSE_LEVEL;
    case ENM_ATTR_MAG_DEF:
      return ELEMENT_UP_MAGIC_DEFENSE_LEVEL;
    // Whatever is not one of the four above reads the HP column, so a further main attribute would
    // need its own case.
    default:
      return ELEMENT_UP_HP_LEVEL;
  }
}

class TrainingPage : public CardPage {
 public:
  explicit TrainingPage(int cardId) : CardPage("card/training", cardId) {
    ui["image_element"].setPicture(pictureOf(ElementSprieteTable, card().wuXing));
    ui["button_train"].bindBTN("修炼", [this] { train(); });
  }

  void refresh() override {
    const HeroData& hero = card();
    ui["label_level"].setText(fill(txt("txt_card_element_fmt"), hero.wuXingDengJi));
    for (int step = 1; step <= kTrainingSteps; ++step) {
      ui.at("step_", step)
          .setPicture(step <= hero.wuXingZiDengJi ? "img_jb_xin_1.png" : "img_jb_xin_2.png");
    }
    // Above the highest level the second row is empty, which is tested below and shown as a dash.
    const Row now = valuesOfLevel(hero.wuXingDengJi), next = valuesOfLevel(hero.wuXingDengJi + 1);
    showMainAttributes(ui["values"], ui["sample"], 1, [&](const View& row, int attribute) {
      const int column = columnOf(attribute);
      row["label_value"].setText(fill("+%d", now.whole(column)));
      row["label_next"].setText(next ? fill("+%d", next.whole(column)) : "-");
    });

    const std::optional<TrainingCost> step = cost();
    // These three are set before the return, so that a completed card also gets its button, cost
    // and label put right.
    ui["button_train"].setEnabled(step.has_value());
    ui["node_cost"].setVisible(step.has_value());
    ui["label_complete"].setVisible(!step);
    if (!step) return;
    ui["bar_luck"].setProgress(hero.lucky_value, step->luck);
    ui["label_luck"].setText(fill("%d/%d", hero.lucky_value, step->luck));
    ui["node_stones"].put(CostSlot::create({step->stoneItem, step->stones}));
  }

 private:
  std::optional<TrainingCost> cost() const {
    return trainingCost(GameData::getInstance(), m_cardId,
                        trainingIndex(card().wuXingDengJi, card().wuXingZiDengJi),
                        card().lucky_value);
  }

  void train() {
    const std::optional<TrainingCost> step = cost();
    if (!step) return;
    // With too few stones nothing is sent; the player is shown where to get them.
    if (ownedAmount(step->stoneItem) < step->stones) return showObtainWays(step->stoneItem);
    MsgReqCard message = roleRequest<MsgReqCard>(CardData::TRAIN_ELEMENT);
    message.set_card_id(m_cardId);
    // Training travels in the same message as potions do, with the stones as its one item.
    MsgCardLevelUp& meal = *message.add_level_list();
    meal.set_card_id(m_cardId);
    MsgItemUnit& stones = *meal.add_item_list();
    stones.set_item_id(step->stoneItem);
    stones.set_item_num(step->stones);
    CardData::getInstance().sendReq(message, onAnswer({}));
  }
};

}  // namespace

Ref<CardPage> makeTrainingPage(int cardId) { return make<TrainingPage>(cardId); }

}  // namespace plorx
