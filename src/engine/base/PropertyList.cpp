/*
 * Walks the XML tree of a property list and builds the matching JSON value, calling valueOf()
 * again for what lies inside arrays and dicts. What is out of form goes to XmlFile::fail() with
 * its line.
 */
#include "engine/base/PropertyList.h"

#include <nlohmann/json.hpp>

#include "engine/base/XmlFile.h"

namespace plorx {
namespace {

nlohmann::json valueOf(const XmlFile& file, const pugi::xml_node& node) {
  const std::string kind = node.name();
  // Data and dates stay text, not decoded.
  if (kind == "string" || kind == "data" || kind == "date") return node.child_value();
  if (kind == "integer") return node.text().as_llong();
  if (kind == "real") return node.text().as_double();
  if (kind == "true" || kind == "false") return kind == "true";
  if (kind == "array") {
    auto list = nlohmann::json::array();
    for (const pugi::xml_node& item : node.children()) list.push_back(valueOf(file, item));
    return list;
  }
  if (kind != "dict") file.fail(file.lineOf(node), "<" + kind + "> is no value");
  auto entries = nlohmann::json::object();
  // Keys and values are siblings in turn. The body moves key on to the value, and the loop's step
  // then reaches the next key. A key that comes twice keeps its later value.
  for (pugi::xml_node key = node.first_child(); key; key = key.next_sibling()) {
    const pugi::xml_node value = key.next_sibling();
    if (std::string_view(key.name()) != "key" || !value) {
      file.fail(file.lineOf(key), "a key and its value are wanted");
    }
    entries[key.child_value()] = valueOf(file, value);
    key = value;
  }
  return entries;
}

}  // namespace

nlohmann::json readPropertyList(std::string_view text, const std::string& file) {
  const XmlFile source(text, file, "plist");
  return valueOf(source, source.root().first_child());
}

}  // namespace plorx
