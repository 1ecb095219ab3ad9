#pragma once

#include "tables/Row.h"
#include "ui/Callback.h"
#include "ui/ReturnKeys.h"
#include "ui/Window.h"

namespace plorx {

// A story dialogue of up to five lines, one for each tap. Roads tap CPlotLayer/Panel_1.
class CPlotLayer : public Window {
 public:
  // Over the running scene; `finish` runs once, and at once for a plot without lines. With a
  // guide's id, the current guide's words come between the last line and `finish`.
  static void createCPlotLayer(int plotId, Callback<> finish, int guideTipId = 0);
  // One stands in the running scene.
  static bool isPlaying();

  CPlotLayer(int plotId, Callback<> finish, int guideTipId);

 private:
  void next();
  // False when there is no such line.
  bool showLine(int line);

  GuideMark m_mark;
  Row m_plot;
  Callback<> m_finish;
  int m_guideTipId;
  int m_nextLine = 0;
};

}  // namespace plorx
