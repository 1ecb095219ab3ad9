/*
 * Lets the player spread free stones over five kinds and shows the damage reduction that results.
 * Taps change m_plan on the client alone; arrange() sends the whole plan, and reset() asks for
 * payment and then has the server clear it. Answers to both replace the plan, while a mere reload
 * is merged into the one being edited. The controls do nothing until the first answer has created
 * the plan.
 */
#include "features/fairyau/territory/FazhenLayer.h"

#include <fmt/format.h>

#include "features/fairyau/FairyauData.h"
#include "msgcastle.pb.h"
#include "widgets/Outdated.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

using Castles = FairyauCastleData;

constexpr int kKinds = 5;
// In the order of the sums from damageReduction(), which are matched to these labels by index
// alone.
constexpr const char* kReductions[] = {
    "Text_wushang_val",   "Text_fashang_val",  "Text_jinshang_val", "Text_mushang_val",
    "Text_shuishang_val", "Text_huoshang_val", "Text_tushang_val"};

}  // namespace

FazhenLayer::FazhenLayer() : CastlePopup("1fairyauTerritory/fazhen") {
  ui["Text_keyonzhenshi_0"].setText(fill("%s:", txt("txt_keyongzhenshi")));
  ui["Text_shuoming_2_0"].setText(fill("(%s)", txt("txt_xmdjjdzfdj")));
  for (int kind = 1; kind <= kKinds; ++kind) {
    ui.at("Image_icon_", kind).bindTouch("阵石", [this, kind] { tapStone(kind); });
  }
  ui["Btn_buzhen"].bindBTN("布阵", [this] { arrange(); });
  ui["Btn_Chongzhi"].bindBTN("重置", [this] { reset(); });
  askStones();
}

void FazhenLayer::askStones() {
  const auto told = [this] {
    // The first answer creates the plan. Later ones go through follow() instead, so the plan
    // object under the player's hands is not replaced.
    if (!m_plan) return takeAnswer();
    m_plan->follow(answer().stone_info());
    show();
  };
  castles().reqCastle(Castles::GetStones, toShow(told));
}

void FazhenLayer::takeAnswer() {
  m_plan.emplace(answer().stone_info());
  show();
}

// Needs m_plan to be set; the callers see to that.
void FazhenLayer::show() const {
  ui["Text_dengji_val"].setText(answer().stone_info().level());
  ui["Text_zhenshi_val"].setText(answer().stone_info().stone_count());
  const std::vector<int32_t>& stones = m_plan->stones();
  ui["Text_zhenshi_count"].setText(m_plan->free());
  for (int kind = 1; kind <= kKinds; ++kind) {
    ui.at("Image_iconbg_", kind).setVisible(m_plan->free() != 0);
    ui.at("Image_icon_", kind).setTouchable(m_plan->free() != 0);
    // The server may list fewer kinds than the layout has; the labels of the others stay as they
    // are.
    if (kind > std::ssize(stones)) continue;
    ui.at("Text_shuliang_", kind).setText(stones[static_cast<size_t>(kind - 1)]);
  }
  const auto sums = Castles::damageReduction(stones);
  for (size_t i = 0; i < sums.size(); ++i) {
    // The sums are in hundredths of a percent: 1250 is divided by 100 and shown as 12.5%. Zero and
    // below become a plain 0.
    ui[kReductions[i]].setText(sums[i] > 0 ? fmt::format("{:.1f}%", sums[i] / 100.0) : "0");
  }
}

void FazhenLayer::tapStone(int kind) {
  if (!m_plan) return;
  if (m_plan->free() <= 0) return tell("txt_zhenshiyiyongwan");
  m_plan->add(kind);
  show();
}

void FazhenLayer::arrange() {
  // Nothing is sent without a change or while an earlier request still holds its ticket. The
  // callback carries that ticket, so a double tap does not send the plan twice.
  if (!m_plan || !m_plan->changed() || m_arranging) return;
  const auto arranged = [this, ticket = m_arranging.begin()] {
    tell("txt_buzhenchenggong");
    takeAnswer();
  };
  // The second callback reloads the stones, so the plan can catch up with the server.
  castles().placeStones(m_plan->stones(), onAnswer(arranged, outdated([this] { askStones(); })));
}

void FazhenLayer::reset() {
  if (!m_plan) return;
  const auto send = [this] {
    // Taking the answer builds a new plan, and stones that were placed but not sent are gone with
    // the old one.
    castles().reqCastle(Castles::ResetStones, onAnswer([this] {
                          tell("txt_reset_success");
                          takeAnswer();
                        }));
  };
  askToSpend({.before = txt("txt_ChangeLayer_hf"),
              .price = answer().stone_info().consume_gold(),
              .currency = txt("txt_xm_xmzji"),
              .after = {plainWords(txt("txt_chongzhi"))},
              .held = FairyauData::getInstance().getFairyauMoney()},
             {this, send});
}

}  // namespace plorx
