/*
 * Builds sample screens of icons, cells, lists, popups and guides from made-up data.
 * widgetSamples() fills the shared player data and returns names paired with functions; a screen
 * appears when its function is called, which adds nodes to the running scene or opens a popup.
 * award(), levelUp(), finger() and reveal() make such functions from parameters. The player's role
 * is one shared object, so values that a sample writes to it remain for those opened later.
 */
#include <google/protobuf/text_format.h>

#include "engine/controls/Panel.h"
#include "engine/controls/Text.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "gallery/Screens.h"
#include "msgequip.pb.h"
#include "msgincome.pb.h"
#include "msgknapsack.pb.h"
#include "msgteamlevel.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/EquipDataUnit.h"
#include "player/GameRole.h"
#include "player/ItemData.h"
#include "player/ItemTypes.h"
#include "records/HeroData.h"
#include "runtime/Texts.h"
#include "tables/GameData.h"
#include "ui/dialogs/XianYuLessLayer.h"
#include "ui/Grid.h"
#include "ui/QKUI.h"
#include "ui/text/MyFontTools.h"
#include "ui/text/NumberFontTools.h"
#include "ui/WindowsManager.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/cards/CardLooks.h"
#include "widgets/cards/DutyCardPicker.h"
#include "widgets/cards/EnemyHeads.h"
#include "widgets/guide/CPlotLayer.h"
#include "widgets/guide/Guidance.h"
#include "widgets/icons/CommonItemIcon.h"
#include "widgets/icons/CostSlot.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/PlayerHead.h"
#include "widgets/icons/PrizeItemIcon.h"
#include "widgets/icons/PropIconView.h"
#include "widgets/icons/RoleIcon.h"
#include "widgets/icons/SkillFigure.h"
#include "widgets/icons/TreasureIcon.h"
#include "widgets/lists/MyUIWidget.h"
#include "widgets/lists/Pager.h"
#include "widgets/lists/PlayerInfoView.h"
#include "widgets/lists/RankTable.h"
#include "widgets/lists/TaskItem.h"
#include "widgets/popups/CommonBuyEnergyLayer.h"
#include "widgets/popups/GainHeroLayer.h"
#include "widgets/popups/InfoLayerManager.h"
#include "widgets/popups/PopupWindow.h"
#include "widgets/popups/QuantityPopup.h"
#include "widgets/popups/SaleItemLayer.h"
#include "widgets/popups/TeamLayer.h"
#include "widgets/Purchase.h"
#include "widgets/Reactions.h"
#include "widgets/Rewards.h"
#include "widgets/shop/ShopFrame.h"
#include "widgets/team/LoadoutSlot.h"
#include "widgets/team/StandingFigure.h"

namespace plorx::gallery {
namespace {

// The text messages below can't use these constants and repeat the digits: 22002 in fillPlayer()
// and 111103 in detail(). cells() also has 22002 in a picture name. Change them together.
constexpr int kSword = 111103, kSoulShard = 20002, kTreasurePart = 30003, kPotion = 22002;
constexpr int kTreasure = 40003;

// The caller has to name Message, as it can't be deduced from the text. A repeated field is
// written once per entry, so the four item_list blocks in fillPlayer() give four entries.
template <class Message>
Message read(const char* text) {
  Message message;
  google::protobuf::TextFormat::ParseFromString(text, &message);
  return message;
}

void fillPlayer() {
  GameData::getInstance().readlevel();
  GameRole& role = GameRole::getRole();
  role.teamLevel = 35;
  role.jinqian = 1234567;
  ItemData::getInstance().setAnsKnapsack(read<MsgAnsKnapsack>(R"(opt: 1
    item_list { item_info { item_id: 22011 item_type: 35 item_num: 5 } }
    item_list { item_info { item_id: 22012 item_type: 35 item_num: 12 } }
    item_list { item_info { item_id: 22013 item_type: 35 item_num: 3 } }
    item_list { item_info { item_id: 22002 item_type: 32 item_num: 48 } })"));
}

// The stored answer is replaced before the layer is created, so what the layer reads of it while
// being built is already the sample's.
void offerEnergy() {
  QKMessage::sharedMessage().answer<MsgAnsIncome>(msgType_Income) = read<MsgAnsIncome>(
      "income_info { energy_info { gold: 20 energy: 5 less_times: 2 times_limit: 3 } }");
  WindowsManager::popup(CommonBuyEnergyLayer::create());
}

void add(const Ref<Node>& node, float x, float y) {
  node->setPosition(x, y);
  Director::get().runningScene()->addChild(node);
}

void icons() {
  float x = 90;
  for (const int id :
       {17, 18, kPotion, kSword, kSoulShard, kTreasurePart, 40002, 24101, 30000, 1}) {
    const auto icon = ItemIcon::create(id, 12);
    icon->showItemName();
    add(icon, x, 560);
    x += 108;
  }
  const auto sword = ItemIcon::create(kSword);
  sword->showStrengthLevel(7);
  sword->showDress(true);
  add(sword, 90, 430);
  const auto chosen = ItemIcon::create(kPotion, 3);
  chosen->setIconSelect(true);
  add(chosen, 200, 430);
  const auto shining = ItemIcon::create(kSoulShard, 3);
  shining->addEffect();
  add(shining, 310, 430);
  add(ItemIcon::create(), 420, 430);
  add(PrizeItemIcon::create(plot_box, 1, 2, 12), 530, 430);
  add(PrizeItemIcon::create(plot_money, 1, 1, 30), 640, 430);

  x = 90;
  // Stage 5 takes card 9006 and "Lv.20". After six heads x is 90 + 6 * 108 = 738, where the head
  // with the element goes; the two after it stand at 846 and 954.
  for (const int stage : {1, 5, 9, 13, 17, 21}) {
    const auto head = HeadIcon::createCardWithId(9001 + stage, HeadIcon::frameOfStage(stage));
    head->setLvl("Lv." + std::to_string(stage * 4));
    add(head, x, 300);
    x += 108;
  }
  const auto element = HeadIcon::createCardWithId(9002);
  element->setWuxing("img_shuxing_4.png");
  element->setWuxingLv("3");
  element->setSelect(true);
  add(element, x, 300);
  add(HeadIcon::createCardWithId(HeadIcon::LOCKED), x + 108, 300);
  add(HeadIcon::createCardWithId(9007, 4, false), x + 216, 300);

  x = 90;
  // A vip of 4 makes the arguments 5, 4, 30 and 4. The five icons leave x at 740 for the one
  // created from the id 0 alone.
  for (const int vip : {0, 1, 4, 9, 15}) {
    add(RoleIcon::createRoleIcon(vip + 1, vip, vip * 5 + 10, vip), x, 140);
    x += 130;
  }
  add(RoleIcon::createRoleIcon(0), x, 140);
}

// Older and plainer kinds of the same.
void cells() {
  const auto bare = PropIconView::create();
  bare->setData(kSoulShard, 12);
  const auto unknown = PropIconView::create();
  unknown->setData(PropIconView::ID_RANDOM_ITEM, 1);
  const auto attached = PropsIcon::create();
  attached->setData(kPotion, 5, "经验丹");
  const auto framed = CommonItemIcon::create();
  framed->setItemImgAndFrame("item_22002.png", 32, 3, 2);
  framed->setItemNum(48);
  framed->setItemName("经验丹");
  // Taken once picture, count and name are set, so the two cells next to each other show what a
  // clone carries over.
  const auto copy = framed->clone<CommonItemIcon>();
  float x = 90;
  // The cells aren't of one type, so the list has to name Ref<Node>; from bare braces the compiler
  // could not deduce a common type.
  for (const Ref<Node>& cell : std::initializer_list<Ref<Node>>{bare, unknown, attached}) {
    add(cell, x, 480);
    x += 120;
  }
  add(framed, x + 40, 520);
  add(copy, x + 160, 520);

  PlayerHead head;
  head.setData({.icon = "ui/icon/headIcon/kp01_2_bstx.png", .lvl = 42});
  add(&head.getRoot(), 90, 300);
  const auto golden = RoleIcon::createRoleIcon(3);
  golden->setIconWithModel(RoleIcon::DEFAULT_HEAD);
  add(golden, 290, 350);
  add(HeadIcon::createIconWithModel(2, HeadIcon::FAIRYAU_ICON), 440, 350);

  const auto cost = MyFontTools::getTTF("消耗", {90, 200}, 24, {0, 0.5f});
  MyFontTools::getTTFForLinkUpParent(*cost, "120仙玉", LinkUp_Rigth, {8, 0});
  add(cost, 90, 200);
  add(MyFontTools::getTTFForDimensions("阵法开启后，全队的攻击与防御都会随队伍等级提升。", {},
                                       {220, 120}, 0),
      440, 180);
  add(NumberFontTools::createByFormat("img_shuxing_%s.png", 31524), 600, 200);
  add(createErrorDlg("培养成功，全部属性提升"), 860, 350);
}

void equipmentNote() {
  const auto icon = ItemIcon::create(kSword);
  add(icon, 300, 300);
  icon->addTipLayer();
}

void note() {
  const auto icon = ItemIcon::create(kPotion, 5);
  add(icon, 1080, 580);
  icon->addTipLayer();
}

void prizeNote() {
  const auto icon = PrizeItemIcon::create(plot_box, 1, 2, 12);
  add(icon, 300, 300);
  // The spot is taken from the icon, so the icon must have its position and its parent in the
  // scene before this call.
  InfoLayerManager::getInstance().createPrizeItemTip(plot_box, 12,
                                                     InfoLayerManager::Spot::of(*icon));
}

// The count is captured by value, because the function runs after this call has returned. Items
// repeat after seven while the amounts go on: with a count of 9, the eighth entry is kPotion again
// with 80 and the ninth kSword with 90.
std::function<void()> award(int count) {
  return [count] {
    constexpr int kItems[] = {kPotion, kSword, 17, kSoulShard, 18, kTreasurePart, 8};
    Awards items;
    for (int i = 0; i < count; ++i) items.push_back({kItems[i % 7], (i + 1) * 10});
    showAward(items);
  };
}

// The level selects just the news shown in the layer; the vitality numbers are the same for each
// sample and role.teamLevel stays as it was. The role owns the new message, which replaces that of
// an earlier sample, and it's filled before the layer is made.
std::function<void()> levelUp(int level) {
  return [level] {
    GameRole& role = GameRole::getRole();
    role.teamlevel_info = std::make_unique<MsgTeamLevelInfo>();
    google::protobuf::TextFormat::ParseFromString(
        "old_vitality: 36 now_vitality: 56 old_vitality_limit: 124 now_vitality_limit: 125",
        role.teamlevel_info.get());
    WindowsManager::popup(make<TeamLayer>(
        getModuleNews(GameData::getInstance().getUINumCSVFile(), level), Callback<>()));
  };
}

// Fills the shop frame with as many goods as asked. The items repeat after four and the second
// value after three: index 4 gives kPotion, 17, 6000 and 5. The last flag is true for index 2
// alone. A count of 0 hands showGoods() an empty list, which is the "shop-empty" sample.
struct SampleShop : ShopFrame {
  explicit SampleShop(int count)
      : ShopFrame({"img_sd_xldp.png", txt("txt_shop_desc_4"), "上一页", "下一页"}) {
    constexpr int kItems[] = {kPotion, kSword, kSoulShard, kTreasurePart};
    std::vector<Goods> goods;
    for (int i = 0; i < count; ++i)
      goods.push_back({kItems[i % 4], 16 + i % 3, 1200 * (i + 1), i + 1, i == 2});
    showGoods(goods, {});
    bindRefresh("刷新", [] {});
  }
};

void pieces() {
  const View ui = View(*Director::get().runningScene()).addLayout("pieces");
  std::vector<Ref<HeroData>> cards;
  for (int id = 9001; id <= 9009; ++id) {
    HeroData& card = *cards.emplace_back(HeroData::create(id));
    // The remainders mix the cases within nine cards. 9004 divides by 4, so it gets the tag 3 and
    // the count 999, with XianJie 9, level 36 and fight 49380; 9002 leaves 2 and gets 0 and 7.
    card.isGetTag = id % 4 < 2 ? 3 : 0;
    card.yuanShenShuMu = id % 4 == 0 ? 999 : 7;
    card.XianJie = id - 8995;
    card.heroLevel = id % 100 * 9;
    card.fight = id % 100 * 12345;
  }
  GridView::create(ui["cards"], ui["card"], 2)
      ->show(cards, [](const View& cell, const Ref<HeroData>& card, int index) {
        CardCell{cell}.show(*card);
        CardCell{cell}.setRedPoint(index == 1);
      });
  CardFace{ui["face"]}.show(9001);
  RewardSlots{"reward_", 0.8f}.show(ui, Awards{{17, 5000}, {kSoulShard, 3}, {kSword, 0}});
  EnemyHeads{"enemy_", 0.7f}.show(ui, std::vector{10014, 10022, 10061});
  ui["cost_1"].put(CostSlot::create({17, 2500000}));
  ui["cost_2"].put(CostSlot::create({kPotion, 5}));
  // The layout numbers its widgets from 1 and the states start at 0, so state 0 goes to claim_1
  // and mark_1.
  for (int status = 0; status < 3; ++status)
    showClaimState(ui.at("claim_", status + 1), ui.at("mark_", status + 1), status);
}

void belongings() {
  const View ui = View(*Director::get().runningScene()).addLayout("belongings");
  const TreasureRules first(GameData::getInstance(), kTreasure);
  // Ids run on from kTreasure: index 3 is treasure 40006 with level and growth 45. From index 6 on
  // they are inactive.
  fillGrid(ui["treasures"], ui["treasure"], 4, 8, [](const View& cell, int index) {
    OwnTreasure treasure(kTreasure + index);
    treasure.isActive = index < 6;
    treasure.level = treasure.growth = index * 15;
    TreasureIcon{cell}.show(treasure);
    TreasureIcon{cell}.setChosen(index == 1);
  });
  LoadoutSlot{ui["slot_1"]}.show({.id = 1,
                                  .quality = 3,
                                  .name = first.name(),
                                  .picture = first.picture(),
                                  .corner = "Lv.12",
                                  .cave = 2});
  LoadoutSlot{ui["slot_2"]}.show({}, "选择符箓");
  LoadoutSlot{ui["slot_3"]}.showLocked("12级开启");
  ui["standing"]->addChild(make<StandingFigure>(HeroData::create(9001)));
  const Ref<SkillFigure> figure = SkillFigure::standOn(ui["stage"].as<Widget>());
  // The figure is captured by value, as the pager is handed this function and a reference to the
  // local would dangle after belongings() returns. Index 1 shows hero 9003; it's drawn directly
  // here, and the same index is passed to bind().
  const auto show = [figure](int index) { figure->show(*HeroData::create(9002 + index)); };
  show(1);
  Pager{ui["previous"], ui["next"], "样例"}.bind(3, 1, show);
}

void tasks() {
  const View ui = View(*Director::get().runningScene()).addLayout("tasks");
  std::vector<TaskRow> rows;
  for (const TaskState state :
       {TaskState::Get, TaskState::Start, TaskState::None, TaskState::Finish}) {
    // The progress follows the state: Get and Finish have the full 10/10, Start and None stop at
    // 3/10.
    rows.push_back(
        {.icon = "ui/icon/itemIcon/ty_jinqian.png",
         .name = "斩妖除魔",
         .content = "通关任意主线关卡10次",
         .taskProgress = state == TaskState::Get || state == TaskState::Finish ? "10/10" : "3/10",
         .rewards = {{17, 5000}, {kPotion, 2}},
         .state = state});
  }
  TableView<TaskItem>::create(ui["list"], ui["Pnl_Root"])->showItems(rows);
}

void dutyCards() {
  CardList cards;
  for (int id = 9001; id <= 9007; ++id) {
    HeroData& card = *cards.emplace_back(HeroData::create(id));
    card.isGetTag = 0;
    card.XianJie = id - 8995;
    card.fight = id % 100 * 1234;
    card.heroLevel = id % 100 * 8;
  }
  popup<DutyCardPicker>(cards, GameRole::IN_AID, Callback<int>(), "关闭");
}

void ranking() {
  const View ui = View(*Director::get().runningScene()).addLayout("ranking");
  std::vector<RankRow> rows;
  // The ranks include 0, so the value is divided by rank + 1: rank 0 gives 1234567, rank 4 gives
  // 246913 and rank 9999 gives 123.
  for (const int rank : {1, 2, 3, 4, 9999, 0}) {
    rows.push_back({.rank = rank,
                    .name = "清风道人",
                    .rankVal = 1234567 / (rank + 1),
                    .headId = 3,
                    .vipLvl = rank % 9,
                    .lvl = 60,
                    .sign = "大道五十，天衍四十九"});
  }
  // Index 3 is the row of rank 4; the other rows keep the default type.
  rows[3].ranktype = RankType::XianMengZhanLi;
  RankTableView<>::create(ui["list"], ui["Pnl_Root"])->showItems(rows);
}

void price() {
  askToSpend({txt("txt_ChangeLayer_hf"),
              20,
              txt("txt_20_xianyu"),
              {plainWords(txt("txt_shop_desc_6"))},
              {{txt("txt_battle_desc_22"), 1, 5}}},
             {});
}

// Returns the inner panel for the caller to fill, not the ground behind it. The ground is already
// in the scene and holds the panel as its child, so the panel outlives the temporary reference
// that detail() uses.
Ref<Node> detailPanel(float x) {
  const Ref<Node> ground = make<Panel>();
  static_cast<Panel&>(*ground).setContentSize({400, 520});
  static_cast<Panel&>(*ground).setSkin("dialog");
  add(ground, x, 60);
  const Ref<Node> panel = QKUI::getUI("1bag/itemInfo");
  panel->setPosition(20, 20);
  ground->addChild(panel);
  // The element type is deduced from the first entry, which is why that one spells out std::pair
  // and the others can be bare braces.
  for (const auto& [label, text] : {std::pair{"label_equip_desc_1", "txt_deng_ji"},
                                    {"label_equip_desc_2", "txt_bu_jian"},
                                    {"label_desc_2", "txt_chu_shou_dan_jia"}}) {
    QKUI::need<Text>(*panel, label).setText(txt(text));
  }
  for (const auto& [button, text] : {std::pair{"button_left", "txt_chu_shou"},
                                     {"button_middle", "txt_chu_shou"},
                                     {"button_right", "txt_huo_qu"}}) {
    // The text is looked up inside its button, because the three buttons use the same name for it.
    QKUI::need<Text>(QKUI::need(*panel, button), "label_text").setText(txt(text));
  }
  return panel;
}

void detail() {
  const auto potion = make<ItemDataUnit>();
  potion->item_id = kPotion;
  potion->item_num = 48;
  MyUIWidget::createItemDetailNode1(*detailPanel(140), *potion);
  const EquipDataUnit sword(read<MsgEquipUnit>(R"(cfg_id: 111103 strenth_level: 7
    equip_point_list { equip_point_unit { type: 3 mainpoint: 120 addpoint: 30 } }
    rand_equip_point_list {
      equip_point_unit { type: 12 mainpoint: 250 value_color: 3 }
      equip_point_unit { type: 8 mainpoint: 120 value_color: 2 }
      equip_point_unit { type: 38 mainpoint: 15 value_color: 5 } })"));
  // The grounds are 400 wide, so the one at 140 ends at 540 and this one leaves 60 between them.
  MyUIWidget::createItemDetailNode1(*detailPanel(600), sword);
}

void player() {
  // The nickname has commas, angle brackets and equals signs, as markup would, so the picture
  // shows whether a name is drawn letter for letter.
  PlayerInfoView::pop(
      {.headId = 3,
       .vip = 9,
       .nickName = "a,b><color=FF0000,size=99,content=x>",
       .xmName = "青云仙盟",
       .history_team =
           {{9001, 4, 30}, {9002, 8, 32}, {9003, 9, 35}, {9004, 16, 35}, {9005, 21, 40}}},
      {400, 400});
}

void bar() {
  GameRole& role = GameRole::getRole();
  role.xianyu = 88420;
  role.lingli = 640;
  role.tili = 90;
  role.maxTili = 120;
  const auto bar = CommonBarLayer::create();
  Director::get().runningScene()->addChild(bar);
  // The seven other bars go down from -170 in steps of 60, so the last is at -530.
  float y = -170;
  for (const Bar other : {Bar::Forge, Bar::Plunder, Bar::Arena, Bar::Cave, Bar::Exploration,
                          Bar::Mountain, Bar::Guild}) {
    add(CommonBarLayer::create(CommonBarLayer::STYLE_MAINUI, other), 0, y);
    y -= 60;
  }
  // A frame passes before the touch is aimed at the middle of img_f4. No TouchEnded follows, so
  // the finger is still down when the picture is taken; reveal() queues a release before its own
  // taps for that reason.
  Director::get().step(Director::kFrameInterval);
  Director::get().queueInput(
      {InputEvent::TouchBegan, QKUI::need(*bar, "img_f4").worldBox().center()});
}

std::function<void()> finger(bool dimmed) {
  return [=] {
    const View dialog = View(*Director::get().runningScene()).addLayout("errorcode");
    dialog["Text_1_1"].setText(txt("txt_confirm"));
    pointAt(dialog["btn_ok"], {}).showMengban(dimmed);
  };
}

// Carries the layer to a chosen point of its course. It waits one second, then two before each tap
// and two after the last: no tap makes 3 seconds of scene time, one tap 5 and two taps 7.
std::function<void()> reveal(int taps, bool owned) {
  return [=] {
    const auto layer = GainHeroLayer::create(9001, {}, owned);
    Director::get().runningScene()->addChild(layer, 100);
    // Steps the director by fixed frames instead of waiting, so the point reached doesn't depend
    // on how fast the machine is.
    const auto run = [](double seconds) {
      for (double t = 0; t < seconds; t += Director::kFrameInterval) {
        Director::get().step(Director::kFrameInterval);
      }
    };
    // The sample before this one may have left a finger on the screen.
    Director::get().queueInput({InputEvent::TouchEnded, {}});
    run(1);
    for (int i = 0; i < taps; ++i) {
      run(2);
      // Press and release are queued together, so the next wait begins with a whole tap and no
      // finger stays down.
      Director::get().queueInput({InputEvent::TouchBegan, {568, 320}});
      Director::get().queueInput({InputEvent::TouchEnded, {568, 320}});
    }
    run(2);
  };
}

}  // namespace

// Fills the player once, before a sample can be opened. A name becomes part of a file name, as
// "icons" in screen-icons.png, so two samples with one name would write to the same file. Entries
// such as award(7) are called right here and return the function to keep; calls with fixed
// arguments are wrapped in lambdas so that they wait until the sample is opened.
std::vector<Sample> widgetSamples() {
  fillPlayer();
  return {
      {"icons", icons},
      {"cells", cells},
      {"note-equipment", equipmentNote},
      {"note-item", note},
      {"note-prize", prizeNote},
      {"award-1", award(1)},
      {"award-6", award(6)},
      {"award-7", award(7)},
      {"award-8", award(8)},
      {"award-9", award(9)},
      {"award-12", award(12)},
      {"level", levelUp(1)},
      {"level-opens-1", levelUp(6)},
      {"level-opens-2", levelUp(8)},
      {"ways", [] { PopupWindow::open(17); }},
      {"ways-stages", [] { PopupWindow::open(kSoulShard, 12); }},
      {"recharge", [] { dealErrorCode(306); }},
      {"power", [] { playFightUpAni(12800, 13560); }},
      {"shop", [] { popup<SampleShop>(8); }},
      {"shop-empty", [] { popup<SampleShop>(0); }},
      {"buy", [] { BuyPopup::open({kSword, ITEM_TYPE_GOLD_VALUE, 2400}, {}); }},
      {"price", price},
      {"price-recharge", [] { askToRecharge(txt("txt_gold_not_enough")); }},
      {"price-short", [] { WindowsManager::popup(XianYuLessLayer::create()); }},
      {"quantity", [] { popup<QuantityPopup>(QuantityPopup::SELL, kPotion, Callback<int>()); }},
      {"pieces", pieces},
      {"belongings", belongings},
      {"tasks", tasks},
      {"duty", dutyCards},
      {"ranking", ranking},
      {"energy", offerEnergy},
      {"sale", [] { SaleItemLayer::createSaleItemLayer(); }},
      {"detail", detail},
      {"player", player},
      {"bar", bar},
      {"plot-left", [] { CPlotLayer::createCPlotLayer(1, {}); }},
      {"plot-right", [] { CPlotLayer::createCPlotLayer(10, {}); }},
      {"plot-fairy", [] { CPlotLayer::createCPlotLayer(4, {}); }},
      {"guide-words",
       [] { GuideTip::addGuideTipWithContent("选择一张符箓，在战斗中施放，可以扭转战局。", {}); }},
      {"guide-finger", finger(false)},
      {"guide-finger-dimmed", finger(true)},
      {"card-summoned", reveal(0, false)},
      {"card-face", reveal(1, false)},
      {"card-new", reveal(2, false)},
      {"card-owned", reveal(2, true)},
  };
}

}  // namespace plorx::gallery
