/*
 * Shows the current tip in the one of three frames that fits its state, and acts on taps. A
 * repeating check compares the tip's id and state with the pair last drawn and redraws upon a
 * difference. A tap looks the tip up anew: an open one brings a dialog of what it gives, a
 * finished one has its award claimed through the city's guide.
 */
#include "features/city/TipGuideLayer.h"

#include <algorithm>

#include "features/city/CityGuide.h"
#include "features/city/CityScene.h"
#include "tables/columns/System.h"
#include "tables/GameData.h"
#include "ui/dialogs/Dialog.h"
#include "widgets/guide/Guidance.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

constexpr int kFrames = 3;

// What a new function gives, with the offer to go there.
class AwardDetailLayer : public Dialog {
 public:
  AwardDetailLayer(const TipGuideObject& tip, Callback<> go)
      : Dialog("1commonresource/jiesuoxingonneng") {
    setName("AwardDetailLayer");
    ui["label_name"].setText(tip.getTipName());
    ui["label_purpose"].setText(GameData::getInstance()
                                    .getUINumCSVFile()
                                    .getRowDataByKey(tip.getGuideId())
                                    .text(UINUM_unlockDesc));
    showRow(tip.next_item_list, "");
    showRow(tip.next_aux_item_list, "_0");
    bindClose("button_skip", "新功能解锁 稍等");
    // The manager is told to follow the tip before go runs, which for this layer means CityGuide's
    // startTipGuide.
    bindAnswer("button_togo", "新功能解锁 前往", [go = std::move(go)] {
      GuideManager::getInstance().followTipGuide();
      go();
    });
  }

 private:
  // Around the middle one of five places, with a free one between two.
  void showRow(const TipGuideObject::Items& items, const char* row) const {
    const int count = std::min(static_cast<int>(items.size()), 3);
    for (int i = 0; i < count; ++i) {
      const auto& [id, amount] = items[static_cast<size_t>(i)];
      // The first index is 4 - count and each further one adds 2: one item goes to 3, two to 2 and
      // 4, three to 1, 3 and 5.
      ui["Node_" + std::to_string(4 - count + 2 * i) + row].put(ItemIcon::create(id, amount));
    }
  }
};

}  // namespace

TipGuideLayer::TipGuideLayer(View mainUi) : ui(std::move(mainUi)) {
  for (int i = 0; i < kFrames; ++i) {
    ui.at("image_fight_frame_", i).bindTouch("提示", [this] { getClickCB(); });
  }
  checkGuideStatus();
  // Answers and new levels move the tips on at any time.
  ui.every("tip", 0, [this] {
    if (currentTip() != m_shown) checkGuideStatus();
  });
}

std::pair<int, int> TipGuideLayer::currentTip() {
  const TipGuideObject* tip = GuideManager::getInstance().getCurrentTipGuide();
  return tip ? std::pair<int, int>{tip->getGuideId(), tip->state} : std::pair{0, 0};
}

void TipGuideLayer::checkGuideStatus() {
  m_shown = currentTip();
  m_frame = {};
  for (int i = 0; i < kFrames; ++i) {
    // The frames follow the state values upward from tipGuide_Frozen, so frame 0 belongs to a
    // frozen tip. A state outside these three hides them all and leaves m_frame empty.
    const bool shown = m_shown.second == TipGuideObject::tipGuide_Frozen + i;
    const View frame = ui.at("image_fight_frame_", i).setVisible(shown);
    if (shown) m_frame = frame;
  }
  if (!m_frame) return;

  const TipGuideObject& tip = *GuideManager::getInstance().getCurrentTipGuide();
  m_frame["label_desc"].setText(tip.getTipName());
  if (tip.state == TipGuideObject::tipGuide_Frozen) {
    m_frame["label_level"].setText(txt("txt_zuokuohao") + std::to_string(tip.getActiveLevel()) +
                                   txt("txt_ji_youkuohao"));
  } else {
    m_frame["node_glow"].showEffect("xs_shanguang");
  }
}

void TipGuideLayer::clickguide() {
  if (m_frame && GuideManager::getInstance().isShowRightUpGuide()) pointAt(m_frame);
}

void TipGuideLayer::getClickCB() {
  // Read at the tap rather than kept from the last drawing, as the tip may have moved on. A frozen
  // tip matches neither branch below, so tapping it does nothing.
  const TipGuideObject* tip = GuideManager::getInstance().getCurrentTipGuide();
  CityScene* city = CityScene::shown();
  if (!tip || !city) return;
  CityGuide& guide = city->guide();
  if (tip->state == TipGuideObject::tipGuide_Open) {
    popup<AwardDetailLayer>(*tip, Callback<>{&guide, [&guide] { guide.startTipGuide(); }});
  } else if (tip->state == TipGuideObject::tipGuide_Finish) {
    guide.claimTipAward(tip->getGuideId());
  }
}

}  // namespace plorx
