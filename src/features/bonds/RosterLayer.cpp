/*
 * Draws the name book as a shelf of stages and a sky with the five points of one stage. Nothing is
 * built until NameBook has been loaded; a failed load closes the screen. After that, refresh()
 * derives all that is shown from the number of points reached, and showStage() redraws the sky for
 * the stage chosen. Points are numbered through all stages from 1, and that number is also the
 * table row reached with them. Training compares the count before and after to tell success from a
 * lack of material.
 */
#include "features/bonds/RosterLayer.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/controls/ListView.h"
#include "features/bonds/NameBook.h"
#include "tables/columns/Cards.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"
#include "tables/Rows.h"
#include "ui/BarSystem.h"
#include "ui/QKUI.h"
#include "ui/Tell.h"
#include "widgets/icons/CostSlot.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

constexpr int kPoints = NameBook::kPoints;
constexpr double kTotalsLinger = 2;

// Listed in stage order. The length of this list sets the number of stages for the whole screen.
constexpr std::array kStageNames{"txt_baopu",    "txt_xuanwei",  "txt_zhenju",   "txt_changwu",
                                 "txt_qizhen",   "txt_wuyuan",   "txt_cuixu",    "txt_tixuan",
                                 "txt_mingzhen", "txt_kangcang", "txt_xuanji",   "txt_qianxu",
                                 "txt_cuiwen",   "txt_qiyun",    "txt_fengxuan", "txt_cengxu",
                                 "txt_dehui",    "txt_xuanheng", "txt_kuyu",     "txt_tiansui"};
constexpr int kStages = kStageNames.size();

// The column holds a running sum and not the gain of one point.
struct BookAttribute {
  int column;
  const char *name, *totalLabel;
  const char *gainName, *gainLabel;  // in the popup
};
constexpr BookAttribute kAttributes[] = {
    {NAME_BOOK_PHYSICAL_ATTACKS_LEVEL, "txt_wu_gong", "physical", "txt_gobease_wg", "Text_2"},
    {NAME_BOOK_SPELL_ATTACKS_LEVEL, "txt_fa_gong", "phy_def", "txt_gobease_fg", "Text_2_0"},
    {NAME_BOOK_PHYSICAL_DEFENSE_LEVEL, "txt_wu_fang", "spell", "txt_gobease_wf", "Text_2_0_0"},
    {NAME_BOOK_MAGIC_DEFENSE_LEVEL, "txt_fa_fang", "spell_def", "txt_gobease_ff", "Text_2_0_0_0"},
    {NAME_BOOK_HP_LEVEL, "txt_qi_xue", "hp", "txt_qi_xue", "Text_2_0_0_0_0"},
};

int reached() { return NameBook::getInstance().currentRow(); }
// The stage in which the next point lies; the last one in the end.
int openStage() { return std::min(reached() / kPoints + 1, kStages); }

Row rowOf(int point) {
  return GameData::getInstance().get_card_name_book_conf_CSVFile().getRowData(point).value_or(
      Row());
}
int gainOf(int point, const BookAttribute& attribute) {
  // With a sum of 20 in row 6 and 30 in row 7, point 7 gains 10.
  return rowOf(point).whole(attribute.column) - rowOf(point - 1).whole(attribute.column);
}
// The item stands in the row from which the step is taken.
AwardItemStruct itemOf(int point) {
  const Row before = rowOf(point - 1);
  return {before.whole(NAME_BOOK_GAIN_ITEM_ID), before.whole(NAME_BOOK_GAIN_ITEM_NUM)};
}

// Takes the first attribute that grows, in table order. Only a point that raises none is described
// by its item.
std::string rewardText(int point) {
  for (const BookAttribute& attribute : kAttributes) {
    const int gain = gainOf(point, attribute);
    if (gain != 0) return fill("%s+%d", txt(attribute.name), gain);
  }
  const auto [item, count] = itemOf(point);
  const Row row = itemRow(item);
  return fill("%s+%d", row.text(DAOJU_MingZi), count);
}

// From left to right, up and down in a figure that is the stage's own.
Vec2 placeOf(int stage, int place, Size sky) {
  // Depends on nothing but its arguments, so a point and the ends of its lines can be computed
  // separately and still meet.
  const auto at = static_cast<float>(place), figure = static_cast<float>(stage);
  const float swing = std::sin(figure * 1.9f + at * (1.3f + 0.6f * static_cast<float>(stage % 4)));
  // In a sky 500 wide, places 1 to 5 lie at x 50, 150, 250, 350 and 450. The sine runs from -1 to
  // 1, which spreads y over the full height.
  return {sky.width * (at - 0.5f) / kPoints, sky.height * (0.5f + 0.5f * swing)};
}

void stretch(Node& line, Vec2 from, Vec2 to) {
  const Vec2 way = to - from;
  line.setPosition(from);
  // The width becomes the distance and the height stays. A way of (30, 40) gives a width of 50 and
  // a rotation of about -53.1 degrees.
  line.setContentSize({std::hypot(way.x, way.y), line.contentSize().height});
  line.setRotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
}

}  // namespace

RosterLayer::RosterLayer() : Screen("1lliangjiemingce/mingce") {
  bindBack("Button_6", "关闭", [this] { closeBarSystem(*this); });
  NameBook::getInstance().load(
      onAnswer([this] { build(); }, [this](int) { closeBarSystem(*this); }));
}

// Meant to run once, since it appends to the shelf and to m_books. The books must exist before
// refresh() and the scrolling below.
void RosterLayer::build() {
  ui["node_book"].setVisible(true);
  const View shelf = ui["ScrollView_2"];
  for (int stage = 1; stage <= kStages; ++stage) {
    const View book = m_books.emplace_back(shelf.addItem(ui["Image_item"]));
    book->setName(fill("book_%d", stage));
    // The book has just been added, so size minus one is the index of this stage.
    book["Text_1"].setText(txt(kStageNames.at(m_books.size() - 1)));
    book.bindTouch("量劫", [this, stage] {
      // Judged at the touch and not at building, so newly opened stages respond. Before the first
      // point no book does.
      if (reached() > 0 && stage <= openStage()) showStage(stage);
    });
  }
  ui["Button_7"].bindBTN("激活", [this] { train(); });
  ui["Button_1"].bindHold(
      [this] { showTotals(); },
      [this] { ui.after("totals", kTotalsLinger, [this] { ui["Image_4"].setVisible(false); }); });
  refresh();

  auto& list = shelf.as<ListView>();
  // Scrolls the open stage to the front, taking all books to be as wide as the first. At stage 4
  // with books 100 wide that is -300, or the list's lowest offset if that is nearer to 0.
  const float before = m_books.front()->contentSize().width * static_cast<float>(openStage() - 1);
  list.setOffset({std::max(-before, list.minOffset().x), 0});
}

void RosterLayer::refresh() {
  int stage = 0;
  for (const View& book : m_books) {
    const bool open = ++stage <= openStage();
    book["Image_288"].setPicture(open ? "img_lmc_dajie_white.png" : "img_lmc_dajie_grey.png");
    book["Image_290"].setVisible(open);
    book["Image_291"].setVisible(!open);
  }
  // Must come before the lines on completion: showStage() hides the sign for a full book and shows
  // the sky, and those lines then set both again.
  showStage(openStage());
  const NameBook& book = NameBook::getInstance();
  ui["mid_manJi"].setVisible(book.isComplete());
  ui["node_sky"].setVisible(!book.isComplete());
  const ItemCount cost = book.getCost();
  ui["Text_4"].put(CostSlot::create({cost.id, cost.count}));
}

void RosterLayer::showStage(int stage) {
  ui["mid_manJi"].setVisible(false);
  ui["node_sky"].setVisible(true);
  ui["label_stage"].setText(txt(kStageNames.at(static_cast<size_t>(stage - 1))));
  // Stage 2 ends at point 10, so training is offered there at 9 points and no longer at 10.
  ui["node_train"].setVisible(reached() < stage * kPoints);
  for (int place = 1; place <= kPoints; ++place) showPoint(stage, place);
  int number = 0;
  for (const View& book : m_books) book.showEffect("ljmc_xz", ++number == stage);
}

void RosterLayer::showPoint(int stage, int place) {
  // Place 2 of stage 3 is point 12.
  const int number = (stage - 1) * kPoints + place;
  const bool lit = number <= reached();
  const Size sky = ui["node_sky"]->contentSize();
  const View point = ui.at("point_", place);
  point->setPosition(placeOf(stage, place, sky));
  point.showEffect("ljmc_djh", number == reached() + 1);
  // Only points gained while this screen has been open glow.
  point["node_glow"].showEffect("ljmc_jh", m_trained.contains(number));
  point["dengJi_img"]
      .setPicture(fill("img_kp_peiyangdengji_%d.png", lit ? 1 : 2))
      .bindHold([=, this] { showReward(point, number); },
                [=, this] {
                  ui["bubble"].setVisible(false);
                  point["guangxiao_img"].setVisible(false);
                });
  // Five points have four lines, each drawn with the point at its right end. A line is lit when
  // that point is.
  if (place == 1) return;
  const View line = ui.at("line_", place - 1).setSkin(lit ? "starline" : "hairline");
  stretch(line.node(), placeOf(stage, place - 1, sky), point->position());
}

void RosterLayer::showReward(const View& point, int number) {
  const View bubble = ui["bubble"].setVisible(true);
  bubble["Text_1_0"].setText(rewardText(number));
  bubble->setPosition(point->position() + Vec2{0, 50});
  point["guangxiao_img"].setVisible(number <= reached());
}

void RosterLayer::showTotals() {
  // Cancels a wait still running from an earlier hold, which would otherwise hide the panel while
  // it is held again.
  ui.stop("totals");
  const View panel = ui["Image_4"].setVisible(true);
  for (const BookAttribute& attribute : kAttributes) {
    panel[attribute.totalLabel].setText(
        fill("%s+%d", txt(attribute.name), rowOf(reached()).whole(attribute.column)));
  }
}

void RosterLayer::train() {
  // The count from before the request is kept, because an answer without an error may still bring
  // no new point.
  const auto trained = [this, before = reached()] {
    if (reached() > before) {
      // Comes before refresh(), which needs the point in m_trained to draw its glow.
      celebrate(reached());
    } else {
      tell("txt_pei_yang_cai_liao_bu_zu");
    }
    refresh();
  };
  NameBook::getInstance().train(onAnswer(trained, {}));
}

void RosterLayer::celebrate(int point) {
  m_trained.insert(point);
  // Point 10 gives 9 % 5 + 1 = 5 and point 11 gives 1.
  const int place = (point - 1) % kPoints + 1;
  ui.at("point_", place)["node_burst"].clear().put(QKUI::createOneTimesEffect("ljmc_bk", 0, 6));
  // The last point of a stage shows its item as an award. The other points get the popup with all
  // five attributes, including those that gained 0.
  if (place == kPoints) {
    showAward({itemOf(point)});
    return;
  }
  const Ref<CommonAwardLayer> gains = CommonAwardLayer::create();
  gains->reloadData();
  const View lines = gains->ui["Panel_2"].setVisible(true);
  for (const BookAttribute& attribute : kAttributes) {
    lines[attribute.gainLabel].setText(
        fill("%s+%d", txt(attribute.gainName), gainOf(point, attribute)));
  }
  WindowsManager::popup(gains);
}

}  // namespace plorx
