#pragma once

#include <vector>

#include "engine/layout/LayoutFile.h"

namespace plorx {

class LayoutLoader;

// Makes the nodes of one layout file and puts them in their places.
class LayoutBuilder {
 public:
  // `outer` builds the layout that includes this one.
  LayoutBuilder(LayoutLoader& loader, const LayoutFile& file, const LayoutBuilder* outer = nullptr)
      : m_loader(loader), m_file(file), m_outer(outer) {}

  void buildInto(Node& root);

 private:
  // What stands as one in a row: a node, or a row inside a row.
  struct Block {
    Rect box;
    std::vector<Node*> nodes;
    void moveTo(Vec2 lowerLeft);
  };

  Block build(const LayoutElement& element, Node& parent);
  void fill(Node& node, const LayoutElement& element);
  Ref<Node> include(const LayoutElement& element);
  Ref<Node> buildNode(const LayoutElement& element);
  Ref<Node> create(const LayoutElement& element);
  Ref<Widget> createText(const LayoutElement& element);
  void dress(Node& node, const LayoutElement& element);
  void dress(Widget& widget, const LayoutElement& element);
  std::string wordsOf(const LayoutElement& element);
  Block arrange(const LayoutElement& element, std::vector<Block> blocks);
  static void place(Block block, const LayoutElement& element, Size room);
  static void place(Node& node, const LayoutElement& element, Size room);

  LayoutLoader& m_loader;
  const LayoutFile& m_file;
  const LayoutBuilder* m_outer;
};

}  // namespace plorx
