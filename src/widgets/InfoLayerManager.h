#pragma once

#include <functional>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Ref.h"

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

  // In the next frame.
  void removeLayer();
  // Fades for a second first.
  void delayRemoveLayer();

 private:
  void show(Ref<Node> layer);
  void showBeside(const Ref<Node>& note, const Spot& spot);
  void dropCurrent();

  Ref<Node> m_current_layer;
  bool m_removing = false;
};

}  // namespace plorx
