// The six buttons of the treasure house. The server compares the prices and rolls the dice.
#include "engine/controls/Button.h"
#include "features/treasure/TrumpLayer.h"
#include "player/AnsDataManager.h"
#include "player/GameRole.h"
#include "player/ItemTypes.h"
#include "player/TreasureData.h"
#include "runtime/ErrorCodes.h"
#include "ui/HoldToRepeat.h"
#include "ui/QKUI.h"
#include "ui/ScreenTools.h"
#include "ui/Tell.h"
#include "widgets/Answering.h"
#include "widgets/guide/Guidance.h"
#include "widgets/popups/PopupWindow.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

// It stays open until its caller closes it, and the back key does not.
class JadeConfirmation : public Screen {
 public:
  // `sure` receives the dialog itself, so the caller can keep it open while a request runs and
  // close it when the answer is good.
  JadeConfirmation(int price, Callback<JadeConfirmation&> sure)
      : Screen("1magickeyHouse/confirmDlg") {
    ui["content_lbl"].setColourLine(
        priceWords(txt("txt_consume_gold_to_break"), price, txt("txt_xianyu")));
    ui["cancle_btn"].bindBTN("trump popGoldConfirmDlg cancel", [this] { close(); });
    ui["sure_btn"].bindBTN("trump popGoldConfirmDlg sure_btn", [this, sure] { sure(*this); });
    // An empty handler takes the back key, which leaves the cancel button as the player's own way
    // out.
    bindBack([] {});
  }
};

int activeOf(const OwnTreasure& treasure) { return treasure.isActive; }
int levelOf(const OwnTreasure& treasure) { return treasure.level; }
int growthOf(const OwnTreasure& treasure) { return treasure.growth; }

// Checked before each request of a held finger. The price is that of the step from the current
// level, so at level 7 it reads levelPrice(7), and a price equal to the spirit power held still
// passes.
bool canLevelUp(const OwnTreasure& treasure) {
  const GameRole& role = GameRole::getRole();
  return treasure.levelLimit(treasure.level, role.teamLevel) == TreasureRules::LevelLimit::None &&
         treasure.levelPrice(treasure.level).spiritPower <= role.lingli;
}

}  // namespace

// One request and how to judge it: `masks` puts the waiting mask up until the answer comes, and
// `raises` is read before the request and again after the answer.
struct TrumpLayer::Action {
  TreasureData::Opt opt;
  bool masks;
  int (*raises)(const OwnTreasure&);  // what is higher after a success
};

// Wires the buttons to act(), which sends the request and judges the answer; what differs between
// them is the Action and what plays on success. The two jade and spirit level-ups share one
// handler, which takes the option as its argument.
void TrumpLayer::bindActions() {
  ui["keJiHuo_btn"].bindBTN("trump activeBtn", [this] { activate(); });

  const auto levelUp = [this](TreasureData::Opt opt) {
    return [this, opt] {
      act({opt, false, levelOf}, [this](const OwnTreasure&) { playUpgradeArm(ui["light_pnl"]); });
    };
  };
  // A finger that stays raises it level by level, as far as his spirit power goes.
  const View spirit = ui["pane_2"]["lingLi_btn"];
  const View::Call withSpirit = levelUp(TreasureData::LEVEL_UP);
  // The click also arrives after a hold, so it sends a request only when the hold has sent none;
  // otherwise lifting the finger would buy one level more than was asked for.
  QKUI::bindBTN(spirit.as<Button>(), *this, "trump linLiUpBtn", true).cb_click =
      [this, withSpirit](Button&) {
        if (m_heldTo == 0) withSpirit();
      };
  HoldToRepeat{0.2, HoldToRepeat::OnPress}.bind(spirit, [this, withSpirit](int repeat) {
    // The press itself clears what an earlier hold left in m_heldTo; without that, the click of a
    // later plain tap would be swallowed.
    if (HoldToRepeat::isTap(repeat)) {
      m_heldTo = 0;
      return true;
    }
    const OwnTreasure treasure(m_chosen);
    // If this stops a hold before its first request, m_heldTo is still 0 and the click goes
    // through, so a refusal can tell the player what is lacking.
    if (!canLevelUp(treasure)) return false;
    const int next = treasure.level + 1;
    // Asks once for each level, however many repeats pass before the answer. At level 7 the first
    // repeat stores 8 and sends; later ones find 8 again and wait until the treasure reads level
    // 8, when 9 is asked for. A refused level is not asked for again in the same hold.
    if (std::exchange(m_heldTo, next) != next) withSpirit();
    return true;
  });
  ui["pane_2"]["xianYu_btn"].bindBTN("trump xianYuUpBtn",
                                     levelUp(TreasureData::LEVEL_UP_WITH_GOLD));

  ui["chengZhang_btn"].bindBTN("trump chengzhangBtn", [this] {
    act({TreasureData::GROW, true, growthOf}, [this](const OwnTreasure&) {
      playLightAni(ui["growth"]["light_1"], "zxzl_kpsj_8.png");
      playLightAni(ui["growth"]["light_2"], "zxzl_sp.png");
    });
  });

  ui["tuPo_btn"].bindBTN("trump tuPoBtn", [this] {
    act(
        {TreasureData::GROW, true, growthOf},
        [before = OwnTreasure(m_chosen).attributeCount()](const OwnTreasure& now) {
          celebrateBreakThrough(now.id(), before);
        },
        [this](int code) {
          // Code 0 here means that the request went through but growth did not rise, so the roll
          // was lost. act() redraws only after a success, hence the refresh here; real errors are
          // left to dealError.
          if (code != 0) return;
          refresh();
          tell("txt_tu_po_fail");
        });
  });
  ui["breakThrough"]["xianYu_btn"].bindBTN(
      "trump goldTuPoBtn", [this] { askForJade({TreasureData::GROW_WITH_GOLD, true, growthOf}); });
}

void TrumpLayer::activate() {
  // Hidden at once because no mask covers this request, and a second tap would send it again. A
  // refusal brings it back through showActiveBtn, provided the treasure can still be activated.
  ui["keJiHuo_btn"].setVisible(false);
  act(
      {TreasureData::ACTIVATE, false, activeOf},
      [this](const OwnTreasure& now) {
        celebrateActivation(View(*this), now.id());
        // The player may have chosen another treasure or tab while waiting, so the activated one
        // is chosen again, its first tab opened and its row scrolled into sight.
        choose(now.id());
        showTab(kAttributes);
        m_list.scrollTo(now.id());
        reportIfCurrent(ForceType_trumpgrow);
      },
      [this](int code) {
        showActiveBtn();
        refusedInGuide(ForceType_trumpgrow, code);
      });
}

void TrumpLayer::askForJade(const Action& action) {
  const OwnTreasure treasure(m_chosen);
  const auto sure = [this, action, before = treasure.attributeCount()](JadeConfirmation& question) {
    // The question stays open after a refusal, so the player can try again. The weak reference
    // covers a dialog that was cancelled before the answer came.
    act(action, [before, question = Weak<JadeConfirmation>(&question)](const OwnTreasure& now) {
      if (question) question->close();
      celebrateBreakThrough(now.id(), before);
    });
  };
  popup<JadeConfirmation>(treasure.nextStep().jade, Callback<JadeConfirmation&>{this, sure});
}

// Sends one request for the chosen treasure and sorts the answer into success or failure. Success
// needs both code 0 and a higher value of `raises`: growth 5 that is still 5 after code 0 goes to
// `failed` with 0.
void TrumpLayer::act(const Action& action, std::function<void(const OwnTreasure&)> succeeded,
                     Refused failed) {
  // The id and the old value are copied into the answer's handler, so the comparison stays with
  // this treasure even if another is chosen meanwhile.
  const int id = m_chosen, before = action.raises(OwnTreasure(id));
  const auto answered = [=, this](int code) {
    if (action.masks) hideMask();
    // Built anew, since the values from before the request say nothing about the result.
    if (const OwnTreasure now(id); code == 0 && action.raises(now) > before) {
      refresh();
      return succeeded(now);
    }
    if (failed) failed(code);
    dealError(id, code);
  };
  if (action.masks) showMask();
  // Both outcomes meet in one handler, and a good answer passes 0 as its code.
  AnsDataManager::getInstance().reqMagic(action.opt, id,
                                         onAnswer([answered] { answered(0); }, answered));
}

// Maps the codes for missing goods to a popup about the item that is lacking. Both fragment codes
// lead to the item that paidFragment names for this treasure.
void TrumpLayer::dealError(int id, int code) {
  enum { kFragmentsLess = 352, kUniversalFragmentsLess = 360 };
  const auto waysTo = [](int item) {
    // The amount is counted when the popup opens, not when the table of reactions is built.
    return [item] { PopupWindow::open(item, ownedAmount(item)); };
  };
  const View::Call waysToFragments = waysTo(OwnTreasure(id).paidFragment());
  answering({{errorcodes::ERROR_WORLD_EARTH_LESS, waysTo(ITEM_TYPE_WORLD_EARTH)},
             {errorcodes::ERROR_TRUMP_LESS_WAKAN, waysTo(ITEM_TYPE_WAKAN)},
             {kFragmentsLess, waysToFragments},
             {kUniversalFragmentsLess, waysToFragments}})(code);
}

}  // namespace plorx
