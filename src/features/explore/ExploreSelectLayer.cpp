/*
 * Shows the difficulties as a row of cards and turns a tap into a request to prepare or reset a
 * board. It draws from the stored answer at once, then asks the server and draws again. A prepared
 * board is handed on through m_prepared, and comeBack takes the player back to its card. m_chosen
 * remembers the last card used, which refreshView keeps in view. The tutorial is started from the
 * answer, once the cards are up to date.
 */
#include "features/explore/ExploreSelectLayer.h"

#include <algorithm>

#include "engine/controls/Button.h"
#include "features/explore/ExploreData.h"
#include "features/income/ConvertData.h"
#include "features/income/Income.h"
#include "msgexplore.pb.h"
#include "names/originalRes_background_UI.h"
#include "player/Modules.h"
#include "runtime/Bounded.h"
#include "tables/columns/Modes.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/dialogs/CommonRuleLayer.h"
#include "ui/ModulesManager.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/guide/Guidance.h"
#include "widgets/Outdated.h"
#include "widgets/Purchase.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

// kInSight is how many cards the row shows at once; placeOfChosen counts the scroll positions with
// it.
constexpr int kTutorialsBoard = 3, kInSight = 3;
constexpr float kCardGap = 15;

// In the order of the difficulties, so difficulty 1 is at index 0.
constexpr struct {
  const char *title, *word;
  std::string_view picture;
} kLooks[ExploreData::kDifficulties] = {
    {"txt_ExploreSelectLayer_zgcj", "txt_ExploreSelectLayer_jd", res::ts_01},
    {"txt_ExploreSelectLayer_ymml", "txt_ExploreSelectLayer_zd", res::ts_02},
    {"txt_ExploreSelectLayer_xydx", "txt_ExploreSelectLayer_kn", res::ts_03},
    {"txt_ExploreSelectLayer_dhlg", "txt_ExploreSelectLayer_kb", res::ts_04},
    {"txt_ExploreSelectLayer_qsbg", "txt_ExploreSelectLayer_em", res::ts_05},
    {"txt_ExploreSelectLayer_lxhj", "txt_ExploreSelectLayer_dy", res::ts_06},
};

ExploreData& explore() { return ExploreData::getInstance(); }
// Decides the button's look and what a tap does, so the two agree. A closed difficulty has
// progress 0 and is never finished.
bool isFinished(int difficulty) {
  return explore().progressOf(difficulty) >= ExploreData::kLastTile;
}
int currentGuide() { return GuideManager::getInstance().getCurrentGuideId(); }

}  // namespace

// The card of a difficulty.
struct ExploreTableItem : TableItem<int> {
  explicit ExploreTableItem(Ref<Node> root) : TableItem(std::move(root)) {
    ui["Btn_UnLock"].bindBTN("探索难度按钮", [this] { touched(); });
  }

  void setData(const int& difficulty) override {
    const auto& look = kLooks[difficulty - 1];
    const Row row = GameData::getInstance().getExploreSelectCSVFile().getRowDataByKey(difficulty);
    const bool open = explore().isOpen(difficulty);
    ui->setName(fill("difficulty_%d", difficulty));
    ui["Txt_Title"].setText(txt(look.title));
    ui["Txt_NanDu"].setText(txt(look.word));
    ui["Img_Scene"].setPicture(look.picture);
    const int rewards[] = {row.whole(EXPLORE_itemId1), row.whole(EXPLORE_itemId2),
                           row.whole(EXPLORE_itemId3)};
    RewardSlots{"Panel_Reward_", 0.7f}.show(ui, rewards);

    ui["Pnl_Open"].setVisible(open);
    for (const char* part : {"Img_Lock", "Txt_Open"}) ui[part].setVisible(!open);
    // An open card is done here; what follows explains why a card is closed.
    if (open) return showProgress(difficulty);
    // Closed by the table, whatever the player's level. Otherwise the level is what is missing,
    // and the text below names the one required.
    if (row.whole(EXPLORE_opentag) != 1) {
      ui["Txt_Open"].setText(txt("txt_qidai_tip"));
      return;
    }
    ui["Txt_Open"].setColourLine({plainWords(fill(txt("txt_how_level"), row.whole(EXPLORE_level))),
                                  {Color::rgb(0xFFA53C), txt("txt_kekaiqi")}});
  }

  void showProgress(int difficulty) const {
    // Capped so that a tile beyond the last one cannot show more than 100%.
    const int percent = std::min(explore().progressOf(difficulty), ExploreData::kLastTile);
    ui["Txt_Progress"].setText(fill("%d%%", percent));
    ui["Prg_Progress"].setProgress(percent);
    ui["Btn_UnLock"]
        .setSkin(isFinished(difficulty) ? "plain" : "button")
        .setText(
            txt(isFinished(difficulty) ? "txt_exploretableitem_cz" : "txt_exploretableitem_ts"));
  }
};

ExploreSelectLayer::ExploreSelectLayer(Callback<int> prepared)
    : Screen("1explore/rukou"), m_prepared(std::move(prepared)) {
  m_cards = TableView<ExploreTableItem>::create(ui["SV_Root"], ui["Pnl_Root"],
                                                ScrollView::Direction::Horizontal);
  m_cards->setAlignInverval({kCardGap, 0});
  m_cards->setScrollHandler([this] { showArrows(); });
  // The state is looked up at the tap, so a card whose board has been finished or reset since it
  // was drawn still does the right thing.
  m_cards->touchItemCallback_ = [this](ExploreTableItem& card, int) {
    isFinished(card.entry()) ? resetExploreCB(card.entry()) : exploreBtnCB(card.entry());
  };
  ui["Btn_Left"].bindBTN("向左", [this] { m_cards->scrollItemOffset(-1); });
  ui["Btn_Right"].bindBTN("向右", [this] { m_cards->scrollItemOffset(1); });
  ui["ruleBtn"].bindBTN("规则", [] { popup<CommonRuleLayer>(rule_tansuo); });
  // Kept because the tutorial points at this button when it leads the player out.
  m_back = View(CommonBarLayer::addTo(*this, [] { goToCity(); }, Bar::Exploration).getQuitButton());
  // Draws what is already stored; the server is asked after that, from a timer.
  refreshView();
  ui.after("ask", 0, [this] { askDaily([this] { sendExploreReq(); }); });
}

ExploreSelectLayer::~ExploreSelectLayer() = default;

void ExploreSelectLayer::sendExploreReq() {
  explore().sendReq(ExploreData::INFO, 0, toShow([this] {
                      refreshView();
                      // The answer may come while a board covers the list, and then the tutorial
                      // must not start.
                      if (visible() && currentGuide() == ForceType_explore) guide();
                    }));
}

void ExploreSelectLayer::comeBack(int difficulty) {
  // Set first, because placeOfChosen works from it.
  m_chosen = difficulty;
  m_cards->setOffset(placeOfChosen());  // his next tap would stop a list that glides there
  refreshView();
  sendExploreReq();
}

void ExploreSelectLayer::refreshView() {
  m_cards->showItems({1, 2, 3, 4, 5, 6});
  ui["text_guard_challenge_count"].setText(explore().getAnsMsg().reset_num());
  // Before a card has been chosen the row stays where the player left it.
  if (m_chosen > 0) m_cards->scrollToOffset(placeOfChosen());
  showArrows();
}

// In the middle, unless it is the first or the last one.
Vec2 ExploreSelectLayer::placeOfChosen() const {
  // With six cards and three in sight there are 3 steps to scroll. Difficulty 4 has 4 - 2 = 2
  // cards to its left and gets 2/3 of minOffset; 1 is held at 0 and 6 at 3, the two ends. The cast
  // to float keeps the division from dropping the fraction.
  constexpr int kMost = ExploreData::kDifficulties - kInSight;
  const auto before = static_cast<float>(std::clamp(m_chosen - 2, 0, kMost));
  return m_cards->minOffset() * (before / kMost);
}

void ExploreSelectLayer::showArrows() {
  // The offset runs from 0 at the left end down to the negative minOffset at the right. One unit
  // of slack hides an arrow that rounding would leave on.
  const float x = m_cards->offset().x;
  ui["Btn_Left"].setVisible(x < -1);
  ui["Btn_Right"].setVisible(x > m_cards->minOffset().x + 1);
}

void ExploreSelectLayer::exploreBtnCB(int difficulty) {
  // With a limit of 0 no board is requested; the purchase of move power opens instead.
  if (ConvertData::getInstance().movePoints().limit == 0) return buyMovePower();
  m_chosen = difficulty;
  explore().sendReq(ExploreData::PREPARE, difficulty,
                    onAnswer([this, difficulty] { m_prepared(difficulty); }));
}

void ExploreSelectLayer::resetExploreCB(int difficulty) {
  m_chosen = difficulty;
  // Checked against the stored answer before a price is shown, so a refusal costs no request.
  if (const std::string why = explore().whyNotReset(); !why.empty()) {
    return TipsHelper::createPopTipsView(why);
  }
  // Runs once the player has agreed to the price. The second handler asks for the state again
  // instead of redrawing the old one.
  const auto reset = [this, difficulty] {
    explore().sendReq(ExploreData::RESET, difficulty,
                      onAnswer([this] { refreshView(); }, outdated([this] { sendExploreReq(); })));
  };
  const MsgAnsExplore& known = explore().getAnsMsg();
  // The second line shows resets used out of the total: with 3 in total and 1 left it reads 2/3.
  askToSpend({{plainWords(txt("txt_cost_ornot")), jadeWords(explore().resetPrice(difficulty)),
               nameWords(txt("txt_xianyu")), plainWords(txt("txt_reset_explore_difficult"))},
              {plainWords(txt("txt_ExploreSelectLayer_kczcs")),
               amountWords(boundedDifference(known.total_reset_num(), known.reset_num())),
               nameWords("/"), plainWords(std::to_string(known.total_reset_num()))}},
             {this, reset});
}

void ExploreSelectLayer::guide() {
  // With that board on its last tile this part of the tutorial is reported as done, and the way
  // out is shown.
  if (explore().stepOf(kTutorialsBoard) == ExploreData::kLastTile) {
    reportGuide(ForceType_explore);
    pointAt(m_back);
    return;
  }
  // The row goes back to its start so that the first card is in sight when it is pointed at.
  m_cards->setOffset({});
  pointAt(m_cards->itemOf(0)->ui["Btn_UnLock"], {this, [this] { exploreBtnCB(1); }})
      .setLocalZ(localZ());  // behind the box of a refusal that has led back here
}

void ExploreSelectLayer::scheduleQuite() {
  if (isModuleOpen(MODULE_TS)) return;
  ui.after("quit", 0.1, [this] {
    // The guide is looked up when the delay ends, not when the board was left, so a change in
    // between counts.
    if (currentGuide() == ForceType_explore + 1) pointAt(m_back);
  });
}

}  // namespace plorx
