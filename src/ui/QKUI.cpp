/*
 * Finds nodes by name in a loaded layout, reports those that are absent or of the wrong kind, and
 * fits content into scroll views. The text variant sets the width and leaves the rest to the node
 * variant. Short number texts and the vibration switch are here as well.
 */
#include "ui/QKUI.h"

#include "engine/base/Guard.h"
#include "engine/base/TypeName.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Text.h"
#include "engine/layout/LayoutLoader.h"
#include "platform/Device.h"
#include "platform/Platform.h"
#include "runtime/AppConfig.h"
#include "runtime/Texts.h"
#include "runtime/Values.h"

namespace plorx {

Ref<Node> QKUI::getUI(std::string_view layout) { return LayoutLoader::get().build(layout); }

// A direct child wins over a deeper node of the same name, even one below an earlier sibling. The
// parent itself is not tested.
Node* QKUI::find(const Node& parent, std::string_view name) {
  if (Node* child = parent.getChildByName(name)) return child;
  for (const Ref<Node>& child : parent.children()) {
    if (Node* found = find(*child, name)) return found;
  }
  return nullptr;
}

void QKUI::missing(const Node& parent, std::string_view name, const Node* found,
                   const std::type_info& wanted) {
  std::string place;
  // Walks up to the root and puts each name in front, so the path reads from the outside in. Nodes
  // without a name are left out.
  for (const Node* node = &parent; node; node = node->parent()) {
    if (!node->name().empty()) place = node->name() + (place.empty() ? "" : " > ") + place;
  }
  const std::string kind = typeName(wanted);
  const std::string subject = "'" + std::string(name) + "'";
  throw ScriptError(place + ": " +
                    (found ? subject + " is a " + typeName(typeid(*found)) + ", not a " + kind
                           : "there is no " + kind + " " + subject));
}

void QKUI::vibrate(double seconds) {
  if (AppConfig::getInstance().gd_vibrate_flag) Platform::current().device->vibrate(seconds);
}

void QKUI::updateScrollViewText(ScrollView& view, Text& text) {
  // The width has to be set before updateScrollViewNode reads the height, because wrapping decides
  // how tall the text is.
  text.setContentSize({view.contentSize().width - 10, 0});
  updateScrollViewNode(view, text);
}

void QKUI::updateScrollViewNode(ScrollView& view, Node& node) {
  // Holds the node while it has no parent. It may already stand in this view, so it is taken out
  // before the view is emptied.
  const Ref<Node> kept(&node);
  view.setInnerSize({view.contentSize().width, node.contentSize().height});
  node.removeFromParent(false);
  view.inner().removeAllChildren();
  const Size room = view.inner().contentSize();
  node.setAnchor({0.5f, 1});
  node.setPosition(room.width / 2, room.height);
  view.inner().addChild(kept);
}

std::string QKUI::semplifyNum(int64_t number) {
  if (number <= 999999) return std::to_string(number);
  // The integer division cuts and does not round: 1234567 becomes 1234, then 123.4.
  const auto tenths = static_cast<double>(number / 1000);
  return numberText(tenths / 10) + txt("txt_defendview_wan");
}

void QKUI::labelSemplifyNumSetString(Text& label, std::optional<int64_t> count) {
  label.setText(semplifyNum(count.value_or(0)));
}

}  // namespace plorx
