#pragma once

#include <vector>

#include "engine/controls/ScrollView.h"

namespace plorx {

// Shows one page at a time; a drag or a flick turns to the next one.
class PageView : public ScrollView {
 public:
  PageView() { setDirection(Direction::Horizontal); }

  // Each page gets the size of the view. Pages count from 0.
  void addPage(Ref<Node> page) { insertPage(pages(), std::move(page)); }
  void insertPage(int index, Ref<Node> page);
  void removeAllPages();
  int pages() const { return static_cast<int>(m_pages.size()); }
  Node* page(int index) const;

  // The page shown, or the one to which it is turning; 0 without pages.
  int current() const { return m_current; }
  // Turns to the page; a number beyond the ends takes the nearest.
  void scrollToPage(int index);
  void jumpToPage(int index);
  // Called with the new current page, also when code turns it.
  void setTurnHandler(std::function<void(int page)> handler) { m_onTurn = std::move(handler); }
  void setContentSize(Size size) override;

 protected:
  void touched(TouchEvent event, Touch& touch) override;
  std::optional<Vec2> landing(Vec2 velocity) override;
  void roll(Vec2 by) override;
  Ref<Node> newOfSameKind() const override { return make<PageView>(); }
  void copyLooks(const Node& from) override;

 private:
  void arrange();
  void turnTo(int index);
  Vec2 offsetOf(int index) const { return {-contentSize().width * static_cast<float>(index), 0}; }

  std::vector<Ref<Node>> m_pages;
  int m_current = 0;
  float m_wayLeft = 0;  // of a turning page, when the finger came down on it
  float m_rolled = 0;
  std::function<void(int)> m_onTurn;
};

}  // namespace plorx
