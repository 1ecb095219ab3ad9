#pragma once

#include <pugixml.hpp>

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/FileNumber.h"
#include "engine/base/Geometry.h"

namespace plorx {

// An XML file that a person edits: what is wrong in it is told with file and line.
class XmlFile {
 public:
  // Throws ScriptError when the text is no XML, its root is not called `root`, or its elements are
  // nested deeper than any reader's stack should bear.
  XmlFile(std::string_view text, std::string name, const char* root);

  pugi::xml_node root() const { return m_document.document_element(); }
  const std::string& name() const { return m_name; }
  int lineOf(const pugi::xml_node& node) const { return lineAt(node.offset_debug()); }
  [[noreturn]] void fail(int line, const std::string& what) const;

 private:
  int lineAt(ptrdiff_t offset) const;

  std::string m_name;
  pugi::xml_document m_document;
  std::vector<ptrdiff_t> m_lineEnds;
};

// What stands between blanks.
std::vector<std::string_view> wordsIn(std::string_view text);

// The attributes of one element by their types. Each must be asked for: finish() fails on what is
// left over, since nobody would ever notice a misspelt one.
class Attributes {
 public:
  // `count` takes the place of {i} in every value; 0 leaves it.
  Attributes(const XmlFile& file, const pugi::xml_node& node, int count = 0)
      : m_file(file), m_node(node), m_count(count) {}

  bool has(const char* name) const { return !m_node.attribute(name).empty(); }
  std::string text(const char* name, std::string_view otherwise = {});
  float number(const char* name, float otherwise = 0, Bounds bounds = kAnyPlace);
  // Cuts off a fraction.
  int integer(const char* name, int otherwise = 0, Bounds bounds = kAnyPlace);
  bool flag(const char* name) { return integer(name) != 0; }
  // RRGGBB or RRGGBBAA
  Color color(const char* name, Color otherwise);
  Size size(const char* name, Size otherwise = {});
  // "RRGGBB width"; both stay as they are without the attribute.
  void line(const char* name, Color& color, float& width, float widest = 100);
  std::vector<std::string> words(const char* name);

  float toNumber(std::string_view text, Bounds bounds = kAnyPlace) const;
  Color toColor(std::string_view text) const;
  int lineNumber() const { return m_file.lineOf(m_node); }
  [[noreturn]] void fail(const std::string& what) const;
  void finish() const;

 private:
  // Adds the place to what a reader of numbers has to say.
  template <class Read>
  auto told(Read read) const;

  const XmlFile& m_file;
  pugi::xml_node m_node;
  int m_count;
  std::vector<const char*> m_read;
};

}  // namespace plorx
