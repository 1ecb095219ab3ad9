/*
 * Turns the element tree of a layout file into live nodes. Going down the tree, it creates a node,
 * dresses it with what its element says, fills it with children and then places it in its parent.
 * The size has to be set before the filling, as children are placed against it. Rows, columns and
 * grids make no node: their members become children of the surrounding node and travel as blocks,
 * a box with its nodes, until they have their place. An include starts a second builder linked to
 * the first.
 */
#include "engine/layout/LayoutBuilder.h"

#include <algorithm>

#include "engine/art/Art.h"
#include "engine/controls/Button.h"
#include "engine/controls/CheckBox.h"
#include "engine/controls/Image.h"
#include "engine/controls/ListView.h"
#include "engine/controls/PageView.h"
#include "engine/controls/Panel.h"
#include "engine/controls/ProgressBar.h"
#include "engine/controls/Slider.h"
#include "engine/controls/Text.h"
#include "engine/controls/TextInput.h"
#include "engine/layout/LayoutLoader.h"
#include "engine/nodes/Veil.h"
#include "engine/scene/Touch.h"

namespace plorx {
namespace {

using Kind = LayoutElement::Kind;

Ref<TouchListener> wall() {
  auto listener = make<TouchListener>();
  listener->onBegan = [](Touch&) { return true; };
  listener->wall = true;
  return listener;
}

}  // namespace

void LayoutBuilder::buildInto(Node& root) {
  const LayoutElement& element = m_file.root;
  dress(root, element);
  // The call above takes the Node version of dress, as root is declared a Node. The Widget version
  // also sets the size, so a plain node gets it by hand.
  if (auto* widget = dynamic_cast<Widget*>(&root)) {
    dress(*widget, element);
  } else if (element.size) {
    root.setContentSize(*element.size);
  }
  if (element.block) root.addTouchListener(wall());
  if (element.dim) {
    const auto veil = make<Veil>();
    veil->setMadeByLayout();
    root.addChild(veil, -1);
    m_loader.noteVeil(*veil);
  }
  fill(root, element);
}

void LayoutBuilder::fill(Node& node, const LayoutElement& element) {
  // Items of lists and pages skip place(), so their 'at' and 'z' have no effect here.
  if (element.kind == Kind::List || element.kind == Kind::Pages) {
    for (const LayoutElement& child : element.children) {
      // Row, Column and Grid end the enum, so this comparison catches just these three.
      if (child.kind >= Kind::Row) m_file.fail(child, "a list places its items itself");
      if (element.kind == Kind::List) {
        static_cast<ListView&>(node).addItem(buildNode(child));
      } else {
        static_cast<PageView&>(node).addPage(buildNode(child));
      }
    }
    return;
  }
  Node& holder = element.kind == Kind::Scroll ? static_cast<ScrollView&>(node).inner() : node;
  for (const LayoutElement& child : element.children) {
    if (child.kind >= Kind::Row) {
      place(build(child, holder), child, holder.contentSize());
    } else {
      const Ref<Node> made = buildNode(child);
      place(*made, child, holder.contentSize());
      holder.addChild(made, child.z);
    }
  }
}

Ref<Node> LayoutBuilder::include(const LayoutElement& element) {
  if (!m_loader.exists(element.src)) {
    m_file.fail(element, "there is no layout " + LayoutLoader::pathOf(element.src));
  }
  const LayoutFile& file = m_loader.file(element.src);
  // Follows the builders outward: if menu includes shop and shop includes menu, the builder of
  // shop finds menu's file one step out and stops. The comparison is by address, so the loader has
  // to give one object for one layout.
  for (const LayoutBuilder* builder = this; builder; builder = builder->m_outer) {
    if (&builder->m_file == &file) m_file.fail(element, "'" + element.src + "' holds itself");
  }
  const auto root = make<Panel>();
  LayoutBuilder(m_loader, file, this).buildInto(*root);
  return root;
}

LayoutBuilder::Block LayoutBuilder::build(const LayoutElement& element, Node& parent) {
  if (element.kind >= Kind::Row) {
    std::vector<Block> blocks;
    for (const LayoutElement& child : element.children) blocks.push_back(build(child, parent));
    return arrange(element, std::move(blocks));
  }
  const Ref<Node> node = buildNode(element);
  parent.addChild(node, element.z);
  // Taken before placing, so the element's own 'at' has not counted yet. The bare pointer outlives
  // the local Ref, so the parent has to keep the node.
  return {node->getBoundingBox(), {node.get()}};
}

Ref<Node> LayoutBuilder::buildNode(const LayoutElement& element) {
  const Ref<Node> node = create(element);
  node->setMadeByLayout();
  fill(*node, element);
  return node;
}

Ref<Node> LayoutBuilder::create(const LayoutElement& element) {
  if (element.kind == Kind::Node || element.kind == Kind::Include) {
    const Ref<Node> node = element.kind == Kind::Node ? make<Node>() : include(element);
    // An include is built whole by now, with its content placed by the size of its own root.
    if (element.size) node->setContentSize(*element.size);
    dress(*node, element);
    return node;
  }

  Ref<Widget> widget;
  switch (element.kind) {
    case Kind::Image:
      widget = make<Image>();
      break;
    case Kind::Button: {
      auto button = make<Button>();
      button->setAnswersEnter(element.enter);
      widget = button;
      break;
    }
    case Kind::Text:
    case Kind::Digits:
      widget = createText(element);
      break;
    case Kind::Bar: {
      auto bar = make<ProgressBar>();
      bar->setPercent(element.value);
      if (element.skin && Art::get().theme().findSkin(element.skin->id + "fill")) {
        bar->setFill(element.skin->id + "fill");
      }
      widget = bar;
      break;
    }
    case Kind::Slider: {
      auto slider = make<Slider>();
      slider->setPercent(static_cast<int>(element.value));
      widget = slider;
      break;
    }
    case Kind::Check: {
      auto check = make<CheckBox>();
      check->setSelected(element.value != 0);
      widget = check;
      break;
    }
    case Kind::Input: {
      auto input = make<TextInput>();
      input->setStyle(*element.style);
      input->setPlaceholder(wordsOf(element));
      if (element.value > 0) input->setMaxLength(static_cast<size_t>(element.value));
      input->setMasked(element.masked);
      widget = input;
      break;
    }
    case Kind::Scroll:
    case Kind::List: {
      Ref<ScrollView> view;
      if (element.kind == Kind::List) {
        auto list = make<ListView>();
        list->setGap(element.gap.x);
        view = list;
      } else {
        view = make<ScrollView>();
      }
      if (element.across) view->setDirection(ScrollView::Direction::Horizontal);
      widget = view;
      break;
    }
    case Kind::Pages:
      widget = make<PageView>();
      break;
    default:
      widget = make<Panel>();
      break;
  }
  dress(*widget, element);
  // The cast picks the Node version; without it the Widget version would run twice and name,
  // anchor, scale and the like would be dropped.
  dress(static_cast<Node&>(*widget), element);
  return widget;
}

Ref<Widget> LayoutBuilder::createText(const LayoutElement& element) {
  std::string words = wordsOf(element);
  const Size area = element.size.value_or(Size{});
  const Vec2 align = element.align.value_or(Vec2{0.5f, 0.5f});
  // The result of the last measuring is kept on the element and used again while the words agree;
  // words looked up by name can change between two builds.
  if (words == element.measured.text()) {
    return make<Text>(element.measured, *element.style, area, align);
  }
  auto text = make<Text>(std::move(words), *element.style, area, align);
  // Writes to the shared element through 'mutable', so two builds of one file must not run at the
  // same time.
  element.measured = text->measured();
  return text;
}

// Sets only what differs from the defaults. An include's node was dressed by its own root before,
// and keeps what the include does not mention.
void LayoutBuilder::dress(Node& node, const LayoutElement& element) {
  if (!element.name.empty()) node.setName(element.name);
  if (element.tag != Node::kNoTag) node.setTag(element.tag);
  if (element.anchor) node.setAnchor(*element.anchor);
  if (element.scale != Vec2{1, 1}) node.setScale(element.scale.x, element.scale.y);
  if (element.rotation != 0) node.setRotation(element.rotation);
  if (element.opacity != 255) node.setOpacity(element.opacity);
  if (element.hidden) node.setVisible(false);
}

void LayoutBuilder::dress(Widget& widget, const LayoutElement& element) {
  const bool isText = element.kind == Kind::Text || element.kind == Kind::Digits;
  if (element.size && !isText) widget.setContentSize(*element.size);
  // A skin wins over a picture, and caps are used with a picture only.
  if (element.skin) {
    widget.setSkin(element.skin);
  } else if (!element.src.empty()) {
    if (!widget.setPicture(element.src)) m_file.fail(element, "no picture '" + element.src + "'");
    widget.setCaps(element.caps);
  }
  if (element.touches) widget.setTouches(*element.touches);
  if (element.clip) widget.setClipping(true);
}

std::string LayoutBuilder::wordsOf(const LayoutElement& element) {
  if (element.textName.empty()) return element.text;
  if (auto text = m_loader.text(element.textName)) return std::move(*text);
  m_file.fail(element, "no text '" + element.textName + "'");
}

// Shifts all nodes by the same amount, so the group keeps its inner order: a box at (10, 0) sent
// to (30, 5) adds (20, 5) to each position.
void LayoutBuilder::Block::moveTo(Vec2 lowerLeft) {
  const Vec2 by = lowerLeft - Vec2{box.x, box.y};
  if (by == Vec2{}) return;
  for (Node* node : nodes) node->setPosition(node->position() + by);
  box.x = lowerLeft.x;
  box.y = lowerLeft.y;
}

LayoutBuilder::Block LayoutBuilder::arrange(const LayoutElement& element,
                                            std::vector<Block> blocks) {
  Size largest, sum;
  for (const Block& block : blocks) {
    largest.width = std::max(largest.width, block.box.width);
    largest.height = std::max(largest.height, block.box.height);
    sum.width += block.box.width;
    sum.height += block.box.height;
  }
  const auto count = static_cast<int>(blocks.size());
  const int columns = element.kind == Kind::Row      ? std::max(1, count)
                      : element.kind == Kind::Column ? 1
                                                     : element.columns;
  // Rounds up: 5 items in 3 columns give (5 + 2) / 3 = 2 rows. Columns are at least 1, even for an
  // empty row, so the division holds.
  const int rows = (count + columns - 1) / columns;
  // Without items there are 0 rows and gapsY is -1, which is why the height below takes at least 0
  // gaps.
  const float gapsX = static_cast<float>(columns - 1), gapsY = static_cast<float>(rows - 1);
  // A grid's cells are all as large as the largest; rows and columns pack what they hold.
  Size content{
      element.kind == Kind::Row ? sum.width : largest.width * static_cast<float>(columns),
      element.kind == Kind::Column ? sum.height : largest.height * static_cast<float>(rows)};
  Vec2 gap = element.gap;
  // Three blocks 60 wide in a row 300 wide leave 120 for 2 gaps, so each is 60. Blocks that are
  // wider together than the size get a negative gap and overlap.
  if (element.size && gap == Vec2{}) {  // spread over the size
    if (gapsX > 0) gap.x = (element.size->width - content.width) / gapsX;
    if (gapsY > 0) gap.y = (element.size->height - content.height) / gapsY;
  }
  content.width += gap.x * gapsX;
  content.height += gap.y * std::max(0.f, gapsY);

  Block all{{0, 0, content.width, content.height}, {}};
  Vec2 pen{0, content.height};
  for (int i = 0; i < count; ++i) {
    Block& block = blocks[static_cast<size_t>(i)];
    const Size cell{element.kind == Kind::Row ? block.box.width : largest.width,
                    element.kind == Kind::Column ? block.box.height : largest.height};
    // In a group an element's 'at' gives only a shift from the middle of its cell; the edge is not
    // looked at, and the group's box does not grow with the shift.
    const Vec2 shift = element.children[static_cast<size_t>(i)].at.offset;
    // Centres the block in its cell: with the pen at y 100, a cell 50 high and a block 20 high,
    // the bottom comes to 100 - 35 = 65 and the top to 85.
    block.moveTo(Vec2{pen.x + (cell.width - block.box.width) / 2,
                      pen.y - (cell.height + block.box.height) / 2} +
                 shift);
    all.nodes.insert(all.nodes.end(), block.nodes.begin(), block.nodes.end());
    pen.x += cell.width + gap.x;
    if ((i + 1) % columns == 0) pen = {0, pen.y - cell.height - gap.y};
  }
  return all;
}

void LayoutBuilder::place(Block block, const LayoutElement& element, Size room) {
  // A group has no anchor: two numbers alone give its middle.
  const Vec2 edge = element.at.edge.value_or(Vec2{0.5f, 0.5f});
  // An empty room leaves minus half the box: 100 x 40 at offset (200, 100) gets its lower left
  // corner at (150, 80).
  if (!element.at.edge) room = {};
  block.moveTo(element.at.offset + Vec2{edge.x * (room.width - block.box.width),
                                        edge.y * (room.height - block.box.height)});
}

void LayoutBuilder::place(Node& node, const LayoutElement& element, Size room) {
  Vec2 at = element.at.offset;
  if (const auto& edge = element.at.edge) {
    // The position is that of the anchor. At the edge e of a room 800 wide, a node 100 wide with a
    // central anchor goes to 800 + (0.5 - 1) * 100 = 750, so its right side touches the room's.
    // Scale counts, rotation does not.
    const float width = node.contentSize().width * node.scaleX();
    const float height = node.contentSize().height * node.scaleY();
    at += {edge->x * room.width + (node.anchor().x - edge->x) * width,
           edge->y * room.height + (node.anchor().y - edge->y) * height};
  }
  node.setPosition(at);
}

}  // namespace plorx
