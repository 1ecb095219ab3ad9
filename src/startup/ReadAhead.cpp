/*
 * Keeps a queue of small tasks that load tables, layouts, figures and pictures before they are
 * needed, and runs some of them in each step(). Tasks may append others: the first one reads
 * res/ahead.txt and queues its entries, and a layout queues the pictures it shows. A task that
 * fails with a ScriptError is logged and the queue goes on.
 */
#include "startup/ReadAhead.h"

#include <google/protobuf/message.h>

#include <filesystem>
#include <sstream>

#include "engine/base/Guard.h"
#include "engine/layout/LayoutFile.h"
#include "engine/layout/LayoutLoader.h"
#include "net/MessageFamily.h"
#include "platform/Clocks.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"
#include "startup/PictureLoading.h"
#include "tables/TableCache.h"

namespace fs = std::filesystem;

namespace plorx {
namespace {

constexpr double kSeconds = 0.004;  // a frame

// The results are dropped: asking makes protobuf prepare the descriptors now instead of at first
// use.
void describeMessages() {
  for (const MessageFamily& family : MessageFamily::list()) family.answer->GetDescriptor();
}

// Of all files with that extension, without it.
std::vector<std::string> namesBelow(const std::string& folder, std::string_view extension) {
  const fs::path root = Platform::current().files->installed() + folder;
  std::vector<std::string> names;
  std::error_code error;
  // An error ends the walk with the names found so far; a missing folder gives none.
  for (fs::recursive_directory_iterator file(root, error), end; !error && file != end;
       file.increment(error)) {
    // Subfolders stay part of the name: a/b.csv below the root becomes a/b.
    fs::path name = file->path().lexically_relative(root);
    if (name.extension() == extension) names.push_back(name.replace_extension());
  }
  return names;
}

}  // namespace

ReadAhead::ReadAhead() : m_steps{[this] { readList(); }, describeMessages} {}

void ReadAhead::step() {
  const Clocks& clocks = *Platform::current().clocks;
  const double end = clocks.monotonic() + kSeconds;
  // Each call runs one task at least. The clock is read only between tasks, so a long one can
  // overrun the 4 ms.
  do {
    next();
  } while (!isDone() && clocks.monotonic() < end);
}

void ReadAhead::readList() {
  std::istringstream lines(Platform::current().files->read("res/ahead.txt").value_or(""));
  for (std::string line, kind, name; std::getline(lines, line);) {
    // A line needs two words, kind and name; shorter ones are passed over, and further words are
    // ignored.
    if (line.starts_with('#') || !(std::istringstream(line) >> kind >> name)) continue;
    m_steps.push_back([=, this] { read(kind, name); });
  }
}

// Called before the first step(), this task stands behind readList(), so what it finds is queued
// after the entries of the list.
void ReadAhead::addRest() {
  m_steps.push_back([this] {
    for (const std::string& sheet : namesBelow("res/tables/", ".csv")) {
      m_steps.push_back([=, this] { read("table", sheet); });
    }
    for (const std::string& layout : namesBelow(LayoutLoader::kFolder, LayoutLoader::kExtension)) {
      // Goes past read(), so these layouts are loaded without queueing their pictures.
      if (layout != "theme") m_steps.push_back([=] { LayoutLoader::get().file(layout); });
    }
  });
}

void ReadAhead::read(const std::string& kind, const std::string& name) {
  if (kind == "table") {
    ScriptMgr::current().get<TableCache>().get(name);
  } else if (kind == "layout") {
    // Only a new name is followed, so a shared layout is walked once and layouts that include each
    // other come to an end.
    if (m_layouts.insert(name).second) addPartsOf(LayoutLoader::get().file(name).root);
  } else if (kind == "figure") {
    Art::get().armatures().get(name);
  } else {
    throw ScriptError("'" + kind + "' is no table, layout or figure");
  }
}

// Three tasks taken and nine waiting give 0.25. The constructor's two tasks keep the sum above
// zero.
double ReadAhead::share() const {
  return static_cast<double>(m_taken) / static_cast<double>(m_taken + m_steps.size());
}

// A hidden element loses only its own picture, its children are still visited. An include is read
// within the same task.
void ReadAhead::addPartsOf(const LayoutElement& element) {
  if (element.kind == LayoutElement::Kind::Include) {
    read("layout", element.src);
  } else if (!element.src.empty() && !element.hidden) {
    m_steps.push_back([picture = element.src] { paintBackground(picture); });
  }
  for (const LayoutElement& child : element.children) addPartsOf(child);
}

void ReadAhead::next() {
  if (m_steps.empty()) return;
  // Taken out and counted before it runs, so a task that throws does not come up again.
  const std::function<void()> next = std::move(m_steps.front());
  m_steps.pop_front();
  ++m_taken;
  try {
    next();
  } catch (const ScriptError& error) {
    cclog("not read ahead:", error.what());
  }
}

}  // namespace plorx
