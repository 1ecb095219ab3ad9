#pragma once

#include <functional>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace plorx {

class Node;

// The note beside something that the player holds his finger on: what it is and what it does. There
// is one at a time.
class InfoLayerManager : public Owner {
 public:
  // What a note stands beside, in world space.
  struct Spot {
    Vec2 middle;
    Size size;
    // The place of a node's anchor point, and its size as its own scale makes it.
    static Spot of(const Node& node);
  };

  static InfoLayerManager& getInstance();
  ~InfoLayerManager() override;

  void createItemInfoLayer(int itemId, const Spot& beside);
  // Its middle stands on the point.
  void createCardInfoLayer(int cardId, Vec2 at);
  // `stageKind` is plot_money or plot_box.
  void createPrizeItemTip(int stageKind, int level, const Spot& beside);
  // Shows the labels for 2 seconds, placed from the lower left corner of a small dark window.
  void floatWindowWithLbls(const std::vector<Ref<Node>>& labels, Vec2 at);

  // Where a node's middle stands when it opens to the upper right of a point, back inside the
  // screen's right and upper edge.
  static Vec2 adjustPos(const Node& node, Vec2 point);

  // For a note with a button of its own: closes it, and then runs what was set.
  void setOKBtnInfo(std::function<void()> confirmed) { m_confirmed = std::move(confirmed); }
  void ok_button_callBack();

  // In the next frame.
  void removeLayer();
  // Fades for a second first.
  void delayRemoveLayer();

 private:
  void show(Ref<Node> layer);
  void showBeside(const Ref<Node>& note, const Spot& spot);
  void dropCurrent();

  Ref<Node> m_current_layer;
  std::function<void()> m_confirmed;
  bool m_removing = false;
};

}  // namespace plorx
