#include "engine/base/XmlFile.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <iterator>
#include <sstream>

#include "engine/base/Guard.h"

namespace plorx {
namespace {

struct DepthCheck : pugi::xml_tree_walker {
  bool for_each(pugi::xml_node& node) override {
    constexpr int kDeepest = 100;
    tooDeep = node;
    return depth() <= kDeepest;
  }
  pugi::xml_node tooDeep;
};

}  // namespace

XmlFile::XmlFile(std::string_view text, std::string name, const char* root)
    : m_name(std::move(name)) {
  for (size_t at = text.find('\n'); at != text.npos; at = text.find('\n', at + 1)) {
    m_lineEnds.push_back(static_cast<ptrdiff_t>(at));
  }
  const auto result = m_document.load_buffer(text.data(), text.size());
  if (!result) fail(lineAt(result.offset), result.description());
  if (std::strcmp(this->root().name(), root) != 0) {
    fail(lineOf(this->root()), "the root is not <" + std::string(root) + ">");
  }
  DepthCheck check;
  if (!m_document.traverse(check)) fail(lineOf(check.tooDeep), "nested too deeply");
}

int XmlFile::lineAt(ptrdiff_t offset) const {
  const auto end = std::lower_bound(m_lineEnds.begin(), m_lineEnds.end(), offset);
  return 1 + static_cast<int>(end - m_lineEnds.begin());
}

void XmlFile::fail(int line, const std::string& what) const {
  throw ScriptError(m_name + ":" + std::to_string(line) + ": " + what);
}

void Attributes::fail(const std::string& what) const {
  m_file.fail(lineNumber(), "<" + std::string(m_node.name()) + "> " + what);
}

std::string Attributes::text(const char* name, std::string_view otherwise) {
  const pugi::xml_attribute attribute = m_node.attribute(name);
  if (!attribute) return std::string(otherwise);
  m_read.push_back(attribute.name());
  std::string value = attribute.value();
  if (m_count > 0) {
    for (size_t at; (at = value.find("{i}")) != value.npos;) {
      value.replace(at, 3, std::to_string(m_count));
    }
  }
  return value;
}

float Attributes::toNumber(std::string_view text) const {
  float value = 0;
  const char* end = text.data() + text.size();
  const auto result = std::from_chars(text.data(), end, value);
  if (result.ec != std::errc() || result.ptr != end || !std::isfinite(value)) {
    fail("'" + std::string(text) + "' is no number");
  }
  return value;
}

Color Attributes::toColor(std::string_view text) const {
  uint32_t value = 0;
  const char* end = text.data() + text.size();
  if ((text.size() != 6 && text.size() != 8) ||
      std::from_chars(text.data(), end, value, 16).ptr != end) {
    fail("'" + std::string(text) + "' is no colour");
  }
  return text.size() == 6 ? Color::rgb(value) : Color::rgb(value >> 8, static_cast<uint8_t>(value));
}

float Attributes::number(const char* name, float otherwise) {
  return has(name) ? toNumber(text(name)) : otherwise;
}

int Attributes::integer(const char* name, int otherwise) {
  return static_cast<int>(number(name, static_cast<float>(otherwise)));
}

Color Attributes::color(const char* name, Color otherwise) {
  return has(name) ? toColor(text(name)) : otherwise;
}

std::vector<std::string> Attributes::words(const char* name) {
  std::istringstream stream(text(name));
  return {std::istream_iterator<std::string>(stream), {}};
}

void Attributes::line(const char* name, Color& color, float& width) {
  if (!has(name)) return;
  const std::vector<std::string> parts = words(name);
  if (parts.size() != 2) fail(std::string(name) + " wants a colour and a width");
  color = toColor(parts[0]);
  width = toNumber(parts[1]);
}

Size Attributes::size(const char* name, Size otherwise) {
  if (!has(name)) return otherwise;
  const std::vector<std::string> parts = words(name);
  if (parts.size() != 2) fail(std::string(name) + " wants two numbers");
  constexpr float kMost = 10'000;  // ten windows: a skin is painted in its full height
  const Size size{toNumber(parts[0]), toNumber(parts[1])};
  if (!(std::max(size.width, size.height) <= kMost)) fail(std::string(name) + " is too large");
  return size;
}

void Attributes::finish() const {
  for (const pugi::xml_attribute& attribute : m_node.attributes()) {
    if (std::find(m_read.begin(), m_read.end(), attribute.name()) == m_read.end()) {
      fail("has no attribute '" + std::string(attribute.name()) + "'");
    }
  }
}

}  // namespace plorx
