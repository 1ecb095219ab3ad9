/*
 * Builds the veil from a layout, starts its turning sign and returns the parts, with which the
 * caller changes the hint and removes the layer.
 */
#include "startup/LoadingLayer.h"

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "ui/QKUI.h"
#include "ui/Waiting.h"

namespace plorx {

LoadingLayer showLoadingLayer(const std::string& hint) {
  constexpr int kAboveDialogs = 10000000;
  const Ref<Node> layer = QKUI::getUI("waitingnet");
  const LoadingLayer parts{layer, &QKUI::need<Text>(*layer, "hint_txt")};
  parts.hint->setText(hint);
  spin(QKUI::need(QKUI::need(*layer, "juhua"), "juhua"));
  // The layer joins the scene that runs now, so there must be one.
  Director::get().runningScene()->addChild(layer, kAboveDialogs);
  return parts;
}

}  // namespace plorx
