/*
 * Claims a tip's award, then those of overdue tips one by one, and shows them together. The answer
 * to each request records the tip, adds its items to the gathered ones and either polls the next
 * claim or calls show. A refusal ends the chain in show as well, so what came before it still
 * reaches the player.
 */
#include "features/city/TipAwardClaims.h"

#include <utility>

#include "net/Poll.h"
#include "player/guide/GuideData.h"
#include "player/guide/GuideManager.h"
#include "player/Modules.h"
#include "runtime/Bounded.h"
#include "runtime/Find.h"
#include "runtime/Texts.h"
#include "widgets/Screen.h"

namespace plorx {

void TipAwardClaims::claim(int tip) {
  if (!m_underWay) claimNext(tip);
}

// But for the one whose award has just come: the answer may say nothing of the tip itself, which
// would then be claimed without end.
int TipAwardClaims::overdueTip() const {
  const int tip = GuideManager::getInstance().overdueTip();
  return tip == m_lastTip ? 0 : tip;
}

void TipAwardClaims::claimNext(int tip) {
  const auto given = [this, tip, ticket = m_underWay.begin()] {
    m_tips.push_back(m_lastTip = tip);
    // Awards are merged by item id: 5 of an item from one tip and 3 from the next become one entry
    // of 8.
    for (const auto& [id, count] : GuideData::getInstance().getTiptypeItem()) {
      AwardItemStruct* same = findIn(m_awards, &AwardItemStruct::item_id, id);
      same ? void(same->item_count = boundedSum(same->item_count, count))
           : m_awards.push_back({id, count});
    }
    const int next = overdueTip();
    next != 0 ? poll([this, next] { claimNext(next); }) : show();
  };
  const auto refused = [this](int code) {
    CCMessageBoxForErrno(code);
    show();
  };
  GuideData::getInstance().clearPrizeItem();
  GuideData::getInstance().reqGuide(GuideData::GetAward, tip, onAnswer(*this, given, refused));
}

void TipAwardClaims::show() {
  // The exchange empties the list for the next round. A first claim that is refused leaves it
  // empty, and no popup opens.
  const std::vector<int> tips = std::exchange(m_tips, {});
  if (tips.empty()) return;
  GuideData::getInstance().clearPrizeItem();
  const Ref<CommonAwardLayer> popup = showAward(std::exchange(m_awards, {}), m_closed);
  if (!popup) return;
  const std::string name = getModuleName(tips.front());
  popup->setNote(tips.size() == 1 ? fill(txt("txt_tip_award_fmt"), name)
                                  : plorx::fill(txt("txt_tip_awards_fmt"), name, tips.size()));
}

}  // namespace plorx
