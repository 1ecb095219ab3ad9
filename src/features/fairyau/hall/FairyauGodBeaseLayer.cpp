/*
 * Shows the guild's beast with its level, its attributes, three ways to feed it and four chests.
 * One request brings all of that, and the screen is redrawn from the answer. A feeding passes a
 * refusal check and a question before it is sent, while a chest is either previewed or opened.
 * Both show their award and then meet in afterReward, which plays the eating movement, updates the
 * hall and asks for the beast again.
 */
#include "features/fairyau/hall/FairyauGodBeaseLayer.h"

#include <map>

#include "engine/nodes/Armature.h"
#include "features/fairyau/FairyauCustomDialogView.h"
#include "features/fairyau/FairyauData.h"
#include "features/fairyau/FairyauScene.h"
#include "features/fairyau/hall/FairyauMainLayer.h"
#include "features/vip/VipData.h"
#include "msgfairyau.pb.h"
#include "player/ItemTypes.h"
#include "tables/columns/Fairyau.h"
#include "tables/GameData.h"
#include "tables/SceneResources.h"
#include "ui/dialogs/CommonRuleLayer.h"
#include "ui/WhyNot.h"
#include "widgets/Outdated.h"
#include "widgets/popups/CommonPreview.h"
#include "widgets/Price.h"
#include "widgets/Purchase.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

// The chests stand at 10, 20, 30 and 40 feedings on a bar that is full at 50, so 25 feedings fill
// half of it.
constexpr int kFullBar = 50, kChests = 4, kFeedingsPerChest = 10, kItemsOfChest = 3;
// These are compared with the numbers in the answer, so their order must not change. Shut has to
// be 0, because entryOf gives 0 for a missing chest.
enum ChestState { kShut, kClaimable, kClaimed };
constexpr Color kWhite{255, 255, 255}, kYellow = Color::rgb(0xF0C97A);

// The strings are, in order, the names of two nodes, a text key and the movement of the beast. The
// currency serves both the price and the check of what the player holds.
struct Feeding {
  const char *button, *cost, *question, *movement;
  int currency;
};
// A feeding's number is its place here plus 1, and the same number goes into the request and picks
// entries from the answer. Reordering the rows would pair buttons with the wrong costs.
constexpr Feeding kFeedings[] = {{"Button_Money", "Text_Money_Cost", "txt_coin_weiyang",
                                  "wy_eat_xia_end", ITEM_TYPE_SILVER_VALUE},
                                 {"Button_XianYu", "Text_XianYu_Cost", "txt_xianyu_weiyang",
                                  "wy_eat_fish", ITEM_TYPE_GOLD_VALUE},
                                 {"Button_Vip", "Text_XianYu_Cost_0", "txt_xianyu_weiyang",
                                  "wy_eat_meat", ITEM_TYPE_GOLD_VALUE}};

const MsgBlessData& beastData() { return FairyauData::getInstance().getMsgAns().bless_data(); }

// From 1; one that is missing is 0 or empty.
template <class List>
typename List::value_type entryOf(const List& list, int position) {
  // With two entries, position 2 reads index 1 and position 3 gives a default value. Positions
  // below 1 are not caught, so callers count from 1.
  return position <= list.size() ? list.Get(position - 1) : typename List::value_type{};
}

void previewChest(int chest) {
  const Row row = GameData::getInstance().getFairyauBlessCSFile().getRowDataByKey(chest);
  std::vector<CommonPreview::Entry> entries;
  for (const auto [id, count] : row.items(FBLESS_ITEM_ID_1, kItemsOfChest)) {
    entries.push_back({id, count});
  }
  loadResourceForScene(ui_mountain);
  popup<CommonPreview>(entries).setTitle(COMMON_PERVIEW_REWARD);
}

}  // namespace

FairyauGodBeaseLayer::FairyauGodBeaseLayer() : Screen("1fairyau/weiYang") {
  ui["Button_Close"].bindBTN("关闭", [] { FairyauScene::running().remove(FairyauScene::BEAST); });
  ui["Button_Rule"].bindBTN("规则",
                            [this] { addChild(CommonRuleLayer::create(rule_xianmengweiyang)); });
  // Each handler copies the counter, so the three buttons keep 1, 2 and 3 although it moves on.
  for (int feeding = 1; const Feeding& way : kFeedings) {
    ui[way.button].bindBTN(way.button, [this, feeding] { askToFeed(feeding); });
    ++feeding;
  }
  for (int chest = 1; chest <= kChests; ++chest) {
    ui.at("Text_Box_", chest).setText(chest * kFeedingsPerChest);
    ui.at("Image_Box_", chest).bindTouch("喂养宝箱", [this, chest] { tapChest(chest); });
  }
  askDaily([this] { msgReq(); });
  on(kVipLevelEvent, [this] { showCosts(beastData()); });  // one feeding is for VIPs
}

FairyauGodBeaseLayer::~FairyauGodBeaseLayer() = default;

// --- what is shown ---

void FairyauGodBeaseLayer::msgReq() {
  FairyauData::getInstance().reqFairyau(FairyauData::GET_BLESS_INFO, toShow([this] {
                                          showChests(beastData());
                                          // The figure is made with the first answer only. Later
                                          // ones leave it alone, so a movement that is running is
                                          // not cut off.
                                          if (!m_figure) showFigure();
                                          showCosts(beastData());
                                          showMonsterInfo(beastData());
                                        }));
}

void FairyauGodBeaseLayer::showChests(const MsgBlessData& beast) {
  ui["Text_Percent"].setText(beast.bless_num());
  ui["LoadingBar_Percent"].setProgress(beast.bless_num(), kFullBar);
  // A claimed chest no longer takes touches. A shut one still does, since a tap on it shows what
  // it holds.
  for (int chest = 1; chest <= kChests; ++chest) {
    const int state = entryOf(beast.reward_stage(), chest);
    ui.at("Node_Light_", chest).showEffect("qx_baoxiang", state == kClaimable);
    ui.at("Image_Box_", chest)
        .setPicture(state == kClaimed ? "btn_ty_jinxiang2.png" : "btn_ty_jinxiang1.png")
        .setTouchable(state != kClaimed);
  }
}

void FairyauGodBeaseLayer::showFigure() {
  m_figure = Armature::create("wy_px_");
  ui["Panel_Ani"]->addChild(m_figure);
  m_figure->play("wy_wait_", Armature::Loop::Forever);
  m_figure->setFrameEvent([this](const std::string&, const std::string& event, int, int) {
    // This must be tested before the prefix, because "wy_eat_finish_end" begins with "wy_eat_"
    // too. Otherwise the finish would start over and the beast would never get back to waiting.
    if (event == "wy_eat_finish_end") {
      m_figure->play("wy_wait_", Armature::Loop::Forever);
    } else if (event.starts_with("wy_eat_")) {
      m_figure->play("wy_eat_finish", Armature::Loop::Once);
    }
  });
}

void FairyauGodBeaseLayer::showCosts(const MsgBlessData& beast) {
  for (int feeding = 1; const Feeding& way : kFeedings) {
    showPrice(ui[way.cost], way.currency, entryOf(beast.consume(), feeding++));
  }
  // An empty reason means that the feeding is allowed. The lock and the cost take turns, so
  // exactly one of the two panels is visible.
  const bool locked = !FairyauData::getInstance().whyNotBless(FairyauData::VIP_RAISE).empty();
  ui["Panel_Vip_Lock"].setVisible(locked);
  ui["Panel_Vip_Cost"].setVisible(!locked);
  ui["Text_Vip"].setText(beast.vip_limit());
}

void FairyauGodBeaseLayer::showMonsterInfo(const MsgBlessData& beast) {
  const std::map<int, const char*> kNames{{1, "txt_gobease_hp"},
                                          {3, "txt_gobease_wg"},
                                          {4, "txt_gobease_wf"},
                                          {5, "txt_gobease_fg"},
                                          {6, "txt_gobease_ff"}};
  const View info = ui["node_xinxi"];
  info.setVisible(true);
  info["Text_Lvl_Val"].setText(beast.animal_level());
  info["Text_Exp_Val"].setText(fill("%d/%d", beast.animal_exp(), beast.need_exp()));
  for (int row = 1; const MsgAttrUnit& attribute : beast.attr_list().key_value()) {
    const auto name = kNames.find(attribute.attr_key());
    // An attribute without a name here is skipped and uses up no row: keys 1, 2 and 4 fill rows 1
    // and 2. The number of names is also the limit for rows, which makes five.
    if (name == kNames.end() || row > std::ssize(kNames)) continue;
    info.at("Text_Attr_", row).setText(txt(name->second));
    info.at("Text_Attr_Val_", row++).setText(attribute.attr_value());
  }
}

// --- feedings and chests ---

void FairyauGodBeaseLayer::askToFeed(int feeding) {
  m_feeding = feeding;
  if (refuseFor(FairyauData::getInstance().whyNotBless(feeding))) return;
  // The message for an attribute is used as a plain pair here: a key of 3 and a value of 10 are
  // shown as 3/10.
  const MsgAttrUnit times = entryOf(beastData().bless_times(), feeding);
  const int cost = entryOf(beastData().consume(), feeding);
  const Feeding& way = kFeedings[feeding - 1];
  FairyauCustomDialogView::ask(
      {{kWhite, txt("txt_is_cast")},
       redIfShort({kYellow, std::to_string(cost)}, cost, amountHeld(way.currency)),
       {kWhite, txt(way.question)}},
      {{kWhite, txt("txt_shengyu_weiyang_time")},
       {kYellow, fill("%d/%d", times.attr_key(), times.attr_value())}},
      {this, [this, feeding] { feed(feeding); }});
}

void FairyauGodBeaseLayer::feed(int feeding) {
  const auto fed = [this, feeding] {
    // The award is in the entry for this feeding in the answer that has just come. The follow-up
    // waits in the callback, so that the refresh does not start before the award is shown.
    showAward(awardsOf(entryOf(beastData().bless_list(), feeding).item_info()),
              {this, [this] { afterReward(); }});
  };
  FairyauData::getInstance().bless(feeding, onAnswer(fed, outdated([this] { msgReq(); })));
}

void FairyauGodBeaseLayer::tapChest(int chest) {
  // A shut chest, or one that the answer does not list, is only previewed and sends no request.
  if (entryOf(beastData().reward_stage(), chest) == kShut) return previewChest(chest);
  const auto opened = [this, chest] {
    showAward(awardsOf(entryOf(beastData().reward_list(), chest).item_info()),
              {this, [this] { afterReward(); }});
  };
  FairyauData::getInstance().openChest(chest, onAnswer(opened, outdated([this] { msgReq(); })));
}

void FairyauGodBeaseLayer::afterReward() {
  // Until a feeding button has been pressed the number is 0, which would index before the start of
  // the table. The figure is missing until the first answer has come.
  if (m_feeding != 0 && m_figure) {
    m_figure->play(kFeedings[m_feeding - 1].movement, Armature::Loop::Once);
  }
  // The requests run one after the other: the guild data first, for the capital in the hall if
  // that is shown, and then the beast's own data.
  const auto told = [this] {
    if (FairyauMainLayer* hall = FairyauMainLayer::shown()) hall->refreshCapital();
    msgReq();
  };
  FairyauData::getInstance().reqFairyau(FairyauData::GET_INFO, onAnswer(told));
}

}  // namespace plorx
