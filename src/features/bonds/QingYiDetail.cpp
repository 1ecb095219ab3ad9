/*
 * Shows one affinity with its stars, its next gain and the cost, and lets the player raise it or
 * page to another. Paging replaces m_affinity and calls refresh(), which reads everything anew
 * from QingYiData; a successful raise takes the same path. A second screen, opened from here,
 * lists the sums gained so far. Shortages are found in two places: stones before the request, rank
 * and silver in its answer.
 */
#include "features/bonds/QingYiDetail.h"

#include "engine/controls/Panel.h"
#include "features/bonds/QingYiData.h"
#include "player/ItemTypes.h"
#include "runtime/ErrorCodes.h"
#include "tables/AttributeTexts.h"
#include "tables/columns/Cards.h"
#include "widgets/Answering.h"
#include "widgets/cards/CardLooks.h"
#include "widgets/icons/CostSlot.h"
#include "widgets/icons/FrameIcons.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/lists/Pager.h"
#include "widgets/popups/PopupWindow.h"
#include "widgets/Price.h"
#include "widgets/Reactions.h"

namespace plorx {
namespace {

constexpr int kStars = 5;

// The card id must be one that getCardData() can supply a card for, as the result is dereferenced.
void showHead(const View& place, int cardId) {
  Panel& icon = place.put(createCardIcon());
  icon.setScale(0.82f);
  setCardData(icon, *getCardData(cardId).card);
}

// What all levels so far have added.
class QingYiEffect : public Screen {
 public:
  // The sums are read once, while the screen is built; the affinity is not kept.
  explicit QingYiEffect(const Tie& affinity) : Screen("1fetter/qingYiJiaCheng") {
    bindClose("guanBi_btn", "QingYiEffect guanBi_btn");
    ui["queDing_btn"].bindBTN("QingYiEffect queDing_btn", [this] { close(); });
    ui["qingYi_lbl_1"].setText(txt("txt_qingyi") + ":");
    ui["qingYi_lbl_2"].setText(affinity.name);
    showHead(ui["touXiang_Panel"], affinity.cards.front());
    const std::vector<QingYiData::Gain> gains = QingYiData::getInstance().getGains(affinity.id);
    ui["label_no_effect"].setVisible(gains.empty());
    auto gain = gains.begin();
    for (const View& row : ui.all("gain_")) {
      // Rows left over after the last gain are hidden and skipped, so the end iterator is never
      // dereferenced. With two gains, the third row and those after it disappear.
      if (!row.setVisible(gain != gains.end())->visible()) continue;
      row["jiacheng_lbl"].setText(attributeName(gain->attribute));
      row["shuLiang_lbl"].setText(amountText(gain->attribute, gain->amount));
      ++gain;
    }
  }
};

}  // namespace

QingYiDetail::QingYiDetail(int id, const std::vector<Tie>& active)
    : Screen("1fetter/qingYiXiaoGuo") {
  bindClose("bianBi_btn", "QingYiDetail bianBi_btn");
  ui["qingYi_lbl_1"].setText(txt("txt_qingyi") + ":");
  ui["shengJie_btn"].bindBTN("QingYiDetail shengJie_btn", [this] { raise(); });
  // Added to the parent, which makes it a sibling of this screen and not its child. m_affinity is
  // read at the press, so it is the one then shown.
  ui["xiaoGuo_btn"].bindBTN("QingYiDetail xiaoGuo_btn",
                            [this] { parent()->addChild(make<QingYiEffect>(m_affinity)); });
  const auto turned = [this, active](int index) {
    m_affinity = active.at(static_cast<size_t>(index));
    refresh();
  };
  const int position = positionOf(active, id);
  Pager{ui["zuo_btn"], ui["you_btn"], "QingYiDetail"}.bind(static_cast<int>(active.size()),
                                                           position, turned);
  // Fills m_affinity for the first time; until then it has no cards and refresh() could not run.
  turned(position);
}

void QingYiDetail::refresh() {
  const QingYiData& data = QingYiData::getInstance();
  const int id = m_affinity.id;
  // The first card gets the large face and the last one the small head.
  CardFace{ui["FileNode_1"]}.show(*getCardData(m_affinity.cards.front()).card);
  showHead(ui["kaPaiTouXiang_Panel"], m_affinity.cards.back());
  ui["qingYi_lbl_2"].setText(m_affinity.name).setColor(gradeColor(id));

  // Before the first level the row is empty, which gives 0 stars. At 3, the first three star
  // pictures are the lit ones.
  const int stars = data.getLevel(id).whole(QYUP_SMALL_LVL);
  for (int star = 1; star <= kStars; ++star) {
    ui.at("xin_img_", star).setPicture(star <= stars ? "img_jb_xin_1.png" : "img_jb_xin_2.png");
  }
  // With all five stars lit the next step leads into a new grade, so the captions and the material
  // picture change from raising a level to raising the grade.
  const bool newGrade = stars == kStars;
  ui["xiaoHao_lbl"].setText(txt(newGrade ? "txt_shengpinxiaohao" : "txt_shengjixiaohao"));
  ui["shengJi_lbl"].setText(txt(newGrade ? "txt_shengpin" : "txt_shengji"));
  ui["caiLiao_img"].setPicture(newGrade ? "img_jb_spcl.png" : "img_jb_sjcl.png");

  // The row is empty after the last level. It then selects the text for a finished affinity,
  // blanks the amount and hides the cost node, although the slots below are still filled.
  const Row next = data.getNextLevel(id);
  const int attribute = next.whole(QYUP_ATTR);
  ui["gaiLv_lbl"].setText(next ? attributeName(attribute) + txt("txt_zengjia")
                               : txt("txt_qingyiyijingmanji"));
  ui["shuLiang_lbl_1"].setText(next ? amountText(attribute, next.whole(QYUP_ATTR_VALUE)) : "");
  ui["node_cost"].setVisible(bool(next));
  const QingYiData::Cost cost = data.getCost(id);
  ui["caiLiao_Panel_1"].put(CostSlot::create({cost.mainStones.id, cost.mainStones.count}));
  ui["caiLiao_Panel_2"].put(CostSlot::create({cost.secondStones.id, cost.secondStones.count}));
  showPrice(ui["shuLiang_lbl_6"], ITEM_TYPE_SILVER_VALUE, cost.silver);
}

// Success redraws the screen. The two refusals listed get their own reactions, and other errors go
// to dealErrorCode.
void QingYiDetail::raise() {
  const auto cardTooLow = [this] {
    // Read when the refusal arrives: the level has not risen, so the next level still names the
    // rank that is missing.
    const int rank = QingYiData::getInstance().getNextLevel(m_affinity.id).whole(QYUP_NEED_STAGE);
    const std::string colour = colorName(HeadIcon::frameOfStage(rank));
    TipsHelper::createPopTipsView(fill(txt("txt_ka_pai_xian_jie_ti_sheng_zhi"), colour));
  };
  const auto silverShort = [] { PopupWindow::open(ITEM_TYPE_SILVER_VALUE); };
  const int lacking = QingYiData::getInstance().raise(
      m_affinity.id, onAnswer([this] { refresh(); },
                              answering({{errorcodes::ERROR_FRIENDSHIP_STAGE_LESS, cardTooLow},
                                         {errorcodes::ERROR_FRIENDSHIP_SILVER_LESS, silverShort}},
                                        dealErrorCode)));
  // Here the result is the id of the stone that is short, and no request was sent. The popup is
  // opened for that item with the amount owned.
  if (lacking != 0) PopupWindow::open(lacking, ownedAmount(lacking));
}

}  // namespace plorx
