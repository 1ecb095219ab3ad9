#pragma once

#include "features/bonds/ElementChart.h"
#include "records/HeroData.h"
#include "widgets/icons/SkillFigure.h"
#include "widgets/Screen.h"

namespace plorx {

// The protagonist in each of the five elements, and the change from one to another.
class ElementConvertLayer : public Screen {
 public:
  ElementConvertLayer();

 private:
  void showElement(int element);
  void updateButtonState();
  void updateSkill();
  void showSkill(int slot);
  void convert();

  int m_element;  // the one that is shown
  Ref<HeroData> m_preview;
  Ref<SkillFigure> m_figure;
  Ref<ElementChart> m_chart;
};

}  // namespace plorx
