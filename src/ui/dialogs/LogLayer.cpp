/*
 * Fills a scrolling list with a heading for each day and a row for each of its lines, in the order
 * of the log. The list is cleared first, so setLogData() can be called again with a new log.
 */
#include "ui/dialogs/LogLayer.h"

namespace plorx {

LogLayer::LogLayer(std::string closeOpname) : Window("1fairyau/riZhi") {
  // m_close is looked up on the click, so a callback set after construction still takes the place
  // of close().
  bindBack("Button_2", std::move(closeOpname), [this] { m_close ? m_close() : close(); });
}

void LogLayer::setTitle(std::string_view picture) { ui["Image_Title"].setPicture(picture); }

void LogLayer::setLogData(const DayLog& log) {
  ui["Text_47_0_4_0"].setVisible(log.days.empty());
  if (log.days.empty()) return;
  const View list = ui["ScrollView_1"].clear();
  const View heading = ui["day_lbl"], sample = ui["logcontent_panel"];
  for (const DayLog::Day& day : log.days) {
    list.addItem(heading)["day_txt"].setText(day.name);
    for (const DayLog::Line& line : day.lines) {
      const View row = list.addItem(sample);
      row["time_lbl"].setText(line.time);
      // Only text with a "<" needs the markup reader; the rest is set as plain text.
      if (line.text.find('<') == std::string::npos) {
        row["content_lbl"].setText(line.text);
      } else {
        row["content_lbl"].setRichText(line.text);
      }
    }
  }
}

}  // namespace plorx
