/*
 * Turns a layout's name into a parsed file, and that file into nodes. build(), buildInto() and
 * timeline() go through file(), which reads and parses a layout on its first use and hands out the
 * kept object afterwards. Apart from the files, the loader holds weak references to veils, from
 * which shownVeils() picks those in sight.
 */
#include "engine/layout/LayoutLoader.h"

#include <algorithm>

#include "engine/base/FileSource.h"
#include "engine/base/Guard.h"
#include "engine/controls/Panel.h"
#include "engine/layout/LayoutBuilder.h"

namespace plorx {
LayoutLoader::LayoutLoader(Art& art) : m_art(art) {}
LayoutLoader::~LayoutLoader() = default;

LayoutLoader& LayoutLoader::get() { return Art::get().cache<LayoutLoader>(Art::get()); }

bool LayoutLoader::exists(std::string_view name) const {
  return m_files.contains(name) ||
         (m_art.files() && !m_art.files()->fullPath(pathOf(name)).empty());
}

// The reference points into m_files and ends with clear(), so it must not be held across one. A
// failed read throws before anything is stored, so a later call tries the path again.
const LayoutFile& LayoutLoader::file(std::string_view name) {
  if (const auto known = m_files.find(name); known != m_files.end()) return *known->second;
  const std::string path = pathOf(name);
  const auto xml = m_art.files() ? m_art.files()->read(path) : std::nullopt;
  if (!xml) throw ScriptError("there is no layout " + path);
  auto file = std::make_unique<const LayoutFile>(*xml, path, m_art.theme());
  return *m_files.emplace(name, std::move(file)).first->second;
}

Ref<Node> LayoutLoader::build(std::string_view name) {
  const auto root = make<Panel>();
  buildInto(*root, name);
  return root;
}

void LayoutLoader::buildInto(Node& root, std::string_view name) {
  LayoutBuilder(*this, file(name)).buildInto(root);
  if (root.name().empty()) root.setName(name);  // so that an error can tell where it happened
}

std::shared_ptr<const TimelineData> LayoutLoader::timeline(std::string_view name) {
  return file(name).timeline;
}

std::optional<std::string> LayoutLoader::text(std::string_view name) const {
  // Without a lookup the name itself serves as the text.
  return m_texts ? m_texts(name) : std::string(name);
}

void LayoutLoader::noteVeil(const Node& veil) { m_veils.emplace_back(&veil); }

std::vector<const Node*> LayoutLoader::shownVeils() {
  // Dead references go first, since the loop below dereferences each one without a check.
  std::erase_if(m_veils, [](const Weak<const Node>& veil) { return !veil; });
  std::vector<const Node*> shown;
  for (const Weak<const Node>& veil : m_veils) {
    if (veil->onStage() && veil->shown()) shown.push_back(veil.get());
  }
  return shown;
}

void LayoutLoader::clear() { m_files.clear(); }

}  // namespace plorx
