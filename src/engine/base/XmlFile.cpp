/*
 * Parses an XML text and reads the attributes of its elements by type, reporting errors as
 * ScriptError with name and line. The constructor collects the line ends before it parses, because
 * lineAt() needs them even for a syntax error. Per element, the getters that take a name go
 * through text(), which notes the attributes it finds; finish() comes last and fails on those not
 * noted. Readers of values run inside told(), which adds the place to their message.
 */
#include "engine/base/XmlFile.h"

#include <algorithm>
#include <cstring>

#include "engine/base/Guard.h"

namespace plorx {
namespace {

// The root element has depth 0. Returning false ends the walk and makes traverse() false, and
// tooDeep then still holds the node at which it stopped.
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

std::vector<std::string_view> wordsIn(std::string_view text) {
  constexpr const char* kBlank = " \t\r\n";
  std::vector<std::string_view> words;
  for (size_t at = text.find_first_not_of(kBlank); at != text.npos;) {
    // The last word has no blank after it, so npos is cut down to the size. The views point into
    // `text`, which must outlive them.
    const size_t end = std::min(text.find_first_of(kBlank, at), text.size());
    words.push_back(text.substr(at, end - at));
    at = text.find_first_not_of(kBlank, end);
  }
  return words;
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

template <class Read>
auto Attributes::told(Read read) const {
  try {
    return read();
  } catch (const ScriptError& error) {
    fail(error.what());
  }
}

float Attributes::toNumber(std::string_view text, Bounds bounds) const {
  return told([&] { return static_cast<float>(bounds.read(text)); });
}

Color Attributes::toColor(std::string_view text) const {
  return told([&] { return readColor(text); });
}

float Attributes::number(const char* name, float otherwise, Bounds bounds) {
  return has(name) ? toNumber(text(name), bounds) : otherwise;
}

// The cast goes towards zero: 2.9 gives 2 and -2.9 gives -2.
int Attributes::integer(const char* name, int otherwise, Bounds bounds) {
  return has(name) ? static_cast<int>(number(name, 0, bounds)) : otherwise;
}

Color Attributes::color(const char* name, Color otherwise) {
  return has(name) ? toColor(text(name)) : otherwise;
}

std::vector<std::string> Attributes::words(const char* name) {
  const std::string value = text(name);
  const std::vector<std::string_view> words = wordsIn(value);
  return {words.begin(), words.end()};
}

void Attributes::line(const char* name, Color& color, float& width, float widest) {
  if (!has(name)) return;
  const std::vector<std::string> parts = words(name);
  if (parts.size() != 2) fail(std::string(name) + " wants a colour and a width");
  color = toColor(parts[0]);
  width = toNumber(parts[1], {0, widest});
}

Size Attributes::size(const char* name, Size otherwise) {
  if (!has(name)) return otherwise;
  const std::vector<std::string> parts = words(name);
  if (parts.size() != 2) fail(std::string(name) + " wants two numbers");
  constexpr Bounds kSide{0, 10'000};
  constexpr float kMost =
      10 * kWorldSize.width * kWorldSize.height;  // a skin is painted as a whole
  const Size size{toNumber(parts[0], kSide), toNumber(parts[1], kSide)};
  if (size.width * size.height > kMost) fail(std::string(name) + " is too large");
  return size;
}

// Compares pointers, not letters: text() noted the document's own name pointer, which the same
// attribute returns here again. A second attribute of the same name has another pointer and so
// fails. has() alone notes nothing.
void Attributes::finish() const {
  for (const pugi::xml_attribute& attribute : m_node.attributes()) {
    if (std::find(m_read.begin(), m_read.end(), attribute.name()) == m_read.end()) {
      fail("has no attribute '" + std::string(attribute.name()) + "'");
    }
  }
}

}  // namespace plorx
