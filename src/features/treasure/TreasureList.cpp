/*
 * Lays the listed treasures out as lines of a table and finds them again by id. rebuild() makes
 * the lines, and the lookups search those same lines, so they know a treasure only after a
 * rebuild. Rows are filled as the table asks for them; the chosen id is therefore kept in m_marked
 * and applied to rows that are shown later. Taps travel from a frame through the row to the
 * callback given to the constructor.
 */
#include "features/treasure/TreasureList.h"

#include <algorithm>

#include "widgets/icons/TreasureIcon.h"

namespace plorx {
namespace {

constexpr size_t kColumns = 3;

// A section's heading, or some of its treasures.
struct Line {
  // 1 or 2 picks the picture of a section; 0 marks a line of treasures.
  int heading = 0;
  std::vector<OwnTreasure> treasures;
};

}  // namespace

struct TreasureList::Row : TableItem<Line> {
  explicit Row(Ref<Node> root) : TableItem(std::move(root)), frames(ui.all("frame_", kColumns)) {}

  void setData(const Line& line) override {
    for (const int section : {1, 2}) {
      ui.at("heading_", section).setVisible(section == line.heading);
    }
    for (size_t i = 0; i < frames.size(); ++i) {
      const View& frame = frames[i].setVisible(i < line.treasures.size());
      // The last line of a section can hold fewer than three; its spare frames are hidden and must
      // not be read from the vector.
      if (i >= line.treasures.size()) continue;
      const int id = line.treasures[i].id();
      // buttonOf() finds the frame by this name, so it must be set anew whenever the row gets
      // another line.
      frame->setName(std::to_string(id));
      frame["chuMo_pnl"].bindTouch(fill("trump touchPnl trumpId%d", id),
                                   [this, id] { touched(id); });
      TreasureIcon{frame}.show(line.treasures[i]);
    }
  }
  void mark(int id) const {
    for (size_t i = 0; i < entry().treasures.size(); ++i) {
      TreasureIcon{frames[i]}.setChosen(entry().treasures[i].id() == id);
    }
  }

  const std::vector<View> frames;
};

TreasureList::TreasureList(const View& screen, std::function<void(int id)> tapped) {
  const View sample = screen["sample_row"];
  const Size row = sample->contentSize(), heading = sample["heading_1"]->contentSize();
  m_rows = TableView<Row>::create(screen["gunDong_scroll"], sample);
  m_rows->itemSizeCallback_ = [this, row, heading](int line) {
    return m_rows->entries()[static_cast<size_t>(line)].heading > 0 ? heading : row;
  };
  // A row that comes into sight after mark() ran would otherwise keep the frame state of its
  // former line.
  m_rows->updateItemCallback_ = [this](const Row& shown) { shown.mark(m_marked); };
  m_rows->touchItemCallback_ = [tapped = std::move(tapped)](Row&, int id) { tapped(id); };
}

TreasureList::~TreasureList() = default;

// Each section gives a heading line and then its treasures in lines of three: seven make lines of
// 3, 3 and 1. An empty section still keeps its heading.
void TreasureList::rebuild() {
  using enum OwnTreasure::Section;
  std::vector<Line> lines;
  for (int heading = 1; const auto section : {Combinations, Regulars}) {
    lines.push_back({.heading = heading++});
    const std::vector<OwnTreasure> treasures = OwnTreasure::listed(section);
    for (size_t i = 0; i < treasures.size(); ++i) {
      // Opens a line at 0, 3, 6 and so on, which also keeps the first treasure out of the
      // heading's line.
      if (i % kColumns == 0) lines.emplace_back();
      lines.back().treasures.push_back(treasures[i]);
    }
  }
  m_rows->showItems(std::move(lines));
}

int TreasureList::lineOf(int id) const {
  const auto has = [id](const Line& line) {
    return std::ranges::find(line.treasures, id, &OwnTreasure::id) != line.treasures.end();
  };
  const auto found = std::ranges::find_if(m_rows->entries(), has);
  return found == m_rows->entries().end() ? -1
                                          : static_cast<int>(found - m_rows->entries().begin());
}

void TreasureList::mark(int id) {
  m_marked = id;
  for (int line = 0; line < m_rows->rows(); ++line) {
    // Lines without a row at the moment give null; they are marked when the table fills them.
    if (const Row* row = m_rows->itemOf(line)) row->mark(id);
  }
}

void TreasureList::scrollTo(int id) const {
  const int line = lineOf(id);
  if (line >= 0) m_rows->scrollToRow(line);
}

View TreasureList::buttonOf(int id) const {
  // has() comes first, so that itemOf() is not asked for line -1.
  const Row* row = has(id) ? m_rows->itemOf(lineOf(id)) : nullptr;
  return row ? row->ui[std::to_string(id)]["chuMo_pnl"] : View();
}

}  // namespace plorx
