#include "features/treasure/TreasureList.h"

#include <algorithm>

#include "engine/controls/ScrollView.h"
#include "widgets/icons/TreasureIcon.h"

namespace plorx {
namespace {

constexpr int kColumns = 3;

}  // namespace

TreasureList::TreasureList(View screen, std::function<void(int id)> tapped)
    : m_screen(screen), m_scroll(screen["gunDong_scroll"]), m_tapped(std::move(tapped)) {}

void TreasureList::rebuild() {
  using enum OwnTreasure::Section;
  const std::vector<OwnTreasure> sections[] = {OwnTreasure::listed(Combinations),
                                               OwnTreasure::listed(Regulars)};
  const Size frame = m_screen["frame_sample"]->contentSize();
  const float heading = m_scroll["icon_pnl_1"]->contentSize().height;
  const auto heightOf = [&](const std::vector<OwnTreasure>& section) {
    return heading + frame.height * static_cast<float>((section.size() + kColumns - 1) / kColumns);
  };
  ScrollView& scroll = m_scroll.as<ScrollView>();
  const float width = scroll.contentSize().width, gap = (width - kColumns * frame.width) / 2;
  scroll.setInnerSize({width, heightOf(sections[0]) + heightOf(sections[1])});

  std::map<int, View> left = std::exchange(m_frames, {});
  float top = scroll.inner().contentSize().height;
  for (int number = 1; const std::vector<OwnTreasure>& section : sections) {
    m_scroll.at("icon_pnl_", number++).setVisible(true)->setPosition(0, top - heading);
    for (int place = 0; const OwnTreasure& treasure : section) {
      auto kept = left.extract(treasure.id());
      const View cell = m_frames[treasure.id()] = kept ? kept.mapped() : makeFrame(treasure.id());
      TreasureIcon{cell}.show(treasure);
      cell->setPosition(static_cast<float>(place % kColumns) * (frame.width + gap),
                        top - heading - static_cast<float>(place / kColumns + 1) * frame.height);
      ++place;
    }
    top -= heightOf(section);
  }
  for (const auto& [id, cell] : left) cell->removeFromParent();
}

View TreasureList::makeFrame(int id) const {
  const View cell = m_scroll.addItem(m_screen["frame_sample"]);
  cell->setName(std::to_string(id));
  cell["chuMo_pnl"].bindTouch(fill("trump touchPnl trumpId%d", id), [this, id] { m_tapped(id); });
  return cell;
}

void TreasureList::mark(int id) const {
  for (const auto& [shown, cell] : m_frames) TreasureIcon{cell}.setChosen(shown == id);
}

void TreasureList::scrollTo(int id) const {
  if (!m_frames.contains(id)) return;
  ScrollView& scroll = m_scroll.as<ScrollView>();
  const Rect box = m_frames.at(id)->getBoundingBox();
  scroll.setOffset(
      {0, std::clamp(scroll.offset().y, -box.y, scroll.contentSize().height - box.maxY())});
}

View TreasureList::buttonOf(int id) const {
  return m_frames.contains(id) ? m_frames.at(id)["chuMo_pnl"] : View();
}

}  // namespace plorx
