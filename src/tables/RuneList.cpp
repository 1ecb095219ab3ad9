/*
 * Builds the player's list of runes in steps. loadOfudaData collects the matching items and starts
 * a timer, and each call of makeNext then adds one rune. Once all are made, it stops the timer,
 * sorts the list and chooses the current rune.
 */
#include "tables/RuneList.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "runtime/EventEmitter.h"
#include "runtime/GlobalEvents.h"
#include "tables/columns/Items.h"
#include "tables/QKCSVFile.h"

namespace plorx {

void RuneList::loadOfudaData(const QKCSVFile& items) {
  m_runes.clear();
  m_kinds.clear();
  curRuneId = 0;
  for (int i = 0; i < items.getRows(); ++i) {
    const Row row = *items.getRowData(i);
    if (row.number(DAOJU_LeiBie) != kItemType) continue;
    m_kinds.push_back({row.whole(DAOJU_Id), row.whole(DAOJU_PinZhi)});
  }
  m_making = Timer(0, [this](double) { makeNext(); });
}

void RuneList::makeNext() {
  if (m_runes.size() < m_kinds.size()) {
    // The number of runes made so far is also the index of the next kind, so the list may only be
    // sorted once it is complete.
    const Kind kind = m_kinds[m_runes.size()];
    // Counts the rune about to be made: four kinds report 0.25, 0.5, 0.75 and 1.
    const double done = static_cast<double>(m_runes.size() + 1) / m_kinds.size();
    EventEmitter::getInstance().emit(ge_load_ofuda, done);
    m_runes.push_back(make<Rune>(kind.id, kind.quality));
    return;
  }
  m_making.stop();
  orderMyOfudaForNumPinZhi(m_runes);
  // A choice made while the list was still growing is kept.
  if (curRuneId == 0 && !m_runes.empty()) curRuneId = m_runes.front()->o_id;
  createOfudaOver = true;
}

Ref<Rune> RuneList::getOfudaById(int id) const {
  const auto found =
      id < 0 ? m_runes.begin()
             : std::ranges::find(m_runes, id, [](const auto& rune) { return rune->o_id; });
  return found == m_runes.end() ? nullptr : *found;
}

void RuneList::reSetOfuda(int id, int type, int count) {
  if (type != kItemType || id < 0) return;
  if (const Ref<Rune> rune = getOfudaById(id)) rune->o_num = count;
}

void orderMyOfudaForNumPinZhi(std::vector<Ref<Rune>>& runes) {
  const auto rank = [](const Ref<Rune>& rune) { return std::tuple(rune->o_num, rune->o_pinZhi); };
  for (size_t i = 0; i < runes.size(); ++i) {
    for (size_t j = i + 1; j < runes.size(); ++j) {
      // The count decides before the quality: two of quality 1 come before one of quality 5. Equal
      // runes can swap: A and B with one each, then C with two, end as C, B, A. Another sorting
      // method could leave a different rune in front.
      if (rank(runes[j]) > rank(runes[i])) std::swap(runes[i], runes[j]);
    }
  }
}

}  // namespace plorx
