/*
 * Lets the player feed experience potions to several cards and sends everything as one request
 * when the panel closes. Until then a tap only moves potions from the count left into a card's
 * meal, and moveBars lets the shown level catch up with it. If the bag changes meanwhile, follow
 * fits the meals to what is still owned.
 */
#include "features/bag/PotionPanel.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "msgcard.pb.h"
#include "player/CardData.h"
#include "player/CardDataManager.h"
#include "player/CardGrowth.h"
#include "player/Holdings.h"
#include "player/ItemData.h"
#include "player/RoleRequest.h"
#include "records/HeroData.h"
#include "tables/GameData.h"
#include "ui/Grid.h"
#include "ui/HoldToRepeat.h"
#include "ui/Tell.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {
namespace {

constexpr HoldToRepeat kFeeding{0.32, HoldToRepeat::OnRelease};
// A bar takes this many runs of moveBars to reach its new value.
constexpr int kBarSteps = 18;

}  // namespace

PotionPanel::PotionPanel(int potionId, Callback<> fed)
    : Screen("1bag/huoqutujing"),
      m_potionId(potionId),
      m_experience(experienceOfPotion(GameData::getInstance(), potionId)),
      m_left(ownedAmount(potionId)),
      m_fed(std::move(fed)),
      m_grid(GridView::create(ui["lv_hero"], ui["node_cell"], 2)),
      m_icon(&ui["node_item_place"].put(ItemIcon::create(potionId))) {
  m_icon->showTip(false);
  ui["label_name"].setText(m_icon->getItemName());
  ui["label_detail_desc"].setText(fill(txt("txt_add_exp_fmt"), m_experience));
  showLeft();

  for (const Ref<HeroData>& card : CardDataManager::sharedManager().usable()) {
    m_meals.push_back({card});
  }
  // Highest level first, then most experience; equal cards keep their order. It must be done
  // before the grid is shown, because cells and taps refer to a meal by its index from then on.
  std::ranges::stable_sort(m_meals, std::greater(), [](const Meal& meal) {
    return std::pair(meal.card->heroLevel, meal.card->JingYan);
  });
  m_grid->show(m_meals, [this](const View& cell, const Meal&, int index) {
    showCard(cell, static_cast<size_t>(index));
  });
  ui["button_close"].bindBTN("关闭", [this] { finish(); });
  ui.every("bars", 0, [this] { moveBars(); });
  on(kBagChangedEvent, [this] { follow(); });
}

// Works out level and bar from the card's present state plus the given experience, with the team's
// level passed in as well. The card itself is not changed.
LevelState PotionPanel::after(const Meal& meal, int64_t experience) {
  return predictLevel(GameData::getInstance(), meal.card->heroLevel, meal.card->JingYan, experience,
                      GameRole::getRole().teamLevel);
}

void PotionPanel::showCard(const View& cell, size_t index) {
  HeroData& card = *m_meals[index].card;
  cell["node_icon_place"].put(HeadIcon::createCardWithHero(&card));
  cell["image_hero_type"].setPicture(fill("img_ty_zhiye_%d.png", card.job_locate));
  cell["label_hero"].setText(card.getHeroName());
  showGrowth(cell, m_meals[index]);
  kFeeding.bind(cell, [this, index](int) { return feed(m_meals[index]); });
}

void PotionPanel::showGrowth(const View& cell, const Meal& meal) {
  const LevelState state = after(meal, std::llround(meal.shown));
  cell["label_level"].setText(fill("Lv.%d", state.level));
  cell["loading_bar"].setProgress(state.exp, state.need);
  cell["label_bar"].setText(fill("%d/%d", state.exp, state.need));
}

void PotionPanel::showLeft() {
  ui["label_count"].setText(m_left);
  m_icon->setCount(m_left);
}

bool PotionPanel::feed(Meal& meal) {
  // By what has been counted, not by the bar: that lags behind quick taps.
  const bool full = after(meal, experienceOf(meal)).full;
  if (full || m_left <= 0) {
    tell(full ? "txt_jing_yan_yi_man" : "txt_dao_ju_yi_yong_wan");
    return false;
  }
  --m_left;
  ++meal.potions;
  meal.stepsLeft = kBarSteps;
  showLeft();
  return true;
}

// Another device of his may have used some. Nobody gets what is not there: the server would refuse
// it all, and the panel could not close.
void PotionPanel::follow() {
  m_left = ownedAmount(m_potionId);
  // Meals are served in list order until the potions run out: with 5 owned and meals of 3 and 4,
  // the first keeps 3, the second drops to 2 and none are left. Only a meal that was cut has its
  // bar set moving again.
  for (Meal& meal : m_meals) {
    const int held = std::min(meal.potions, m_left);
    if (std::exchange(meal.potions, held) != held) meal.stepsLeft = kBarSteps;
    m_left -= held;
  }
  showLeft();
}

void PotionPanel::moveBars() {
  int index = -1;
  for (Meal& meal : m_meals) {
    ++index;
    if (meal.stepsLeft == 0) continue;
    // Dividing the remaining gap by the remaining steps gives an even pace: a gap of 90 over 18
    // steps adds 5, then 85 over 17 adds 5 again. The last step divides by 1 and closes the gap.
    meal.shown += (static_cast<double>(experienceOf(meal)) - meal.shown) / meal.stepsLeft--;
    // A card without a cell at the moment still has its value advanced, just not drawn.
    if (const View cell = m_grid->cellOfEntry(index)) showGrowth(cell, meal);
    if (meal.stepsLeft == 0 && after(meal, experienceOf(meal)).full) {
      tell("txt_jing_yan_yi_man");
    }
  }
}

// Cards that got nothing are left out of the request. If that leaves it empty, the panel closes at
// once without asking the server; otherwise it waits for the answer.
void PotionPanel::finish() {
  MsgReqCard message = roleRequest<MsgReqCard>(CardData::LEVEL_UP);
  for (const Meal& meal : m_meals) {
    if (meal.potions == 0) continue;
    MsgCardLevelUp& entry = *message.add_level_list();
    entry.set_card_id(meal.card->getObjectId());
    MsgItemUnit& potions = *entry.add_item_list();
    potions.set_item_id(m_potionId);
    potions.set_item_num(meal.potions);
  }
  if (message.level_list().empty()) return close();
  CardData::getInstance().sendReq(message, onAnswer([this] { closeAfter(m_fed); }));
}

}  // namespace plorx
