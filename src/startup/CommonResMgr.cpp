/*
 * Works through three lists in turn, each begun when the one before is complete: sheets, icons,
 * others. m_state tells start_load() whether to begin, to leave it to the running load or only to
 * report. The registry owns the object, and releasing it there lets go of the sheets and textures
 * it holds.
 */
#include "startup/CommonResMgr.h"

#include "engine/art/Art.h"
#include "engine/controls/Text.h"
#include "engine/scene/Node.h"
#include "runtime/EventEmitter.h"
#include "runtime/Fill.h"
#include "runtime/GlobalEvents.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "ui/Scenes.h"

namespace plorx {
namespace {
constexpr const char* kIconFolder = "ui/icon/";
constexpr const char* kIconMissing = "缺失了图片了，请运行根目录下的更新icon列表.bat刷新列表即可";
constexpr const char* kPictureMissing = "缺失了图片了，请检查藏宝阁,商店，福利等地方的图片";
}  // namespace

CommonResMgr& CommonResMgr::getInstance() { return ScriptMgr::current().get<CommonResMgr>(); }

CommonResMgr::CommonResMgr() = default;

CommonResMgr::~CommonResMgr() {
  // These are the sheets retained by loadSheets(); the single textures go with their Refs.
  for (const std::string& sheet : m_sheets) g_releasePlist(sheet);
}

void CommonResMgr::start_load() {
  if (m_state == State::Loading) return;
  if (m_state == State::Loaded) {
    nexttick(*this, [] { EventEmitter::getInstance().emit(ge_load_comm_res_ok); });
    return;
  }
  // Set before the lists are begun: if all are empty, finish() runs within this call and sets
  // Loaded.
  m_state = State::Loading;
  m_loading = showLoadingLayer(txt("txt_cshjs_zzjjzy"));
  loadSheets();
}

void CommonResMgr::loadAll(const std::vector<std::string>& pictures,
                           std::function<void(Ref<Texture>, const std::string&)> arrived,
                           std::function<void()> then) {
  // For an empty list no callback would come, and the chain would stop here.
  if (pictures.empty()) return then();
  const auto count = std::make_shared<size_t>(0);
  const size_t total = pictures.size();
  for (const std::string& picture : pictures) {
    Art::get().textures().load(picture, *this, [=, this](Ref<Texture> texture) {
      arrived(texture, picture);
      // This also counts the picture, so it must stand before the comparison; the last list's
      // then() clears m_loading, which is still needed here. The first of three pictures shows 33,
      // and each list counts from the start.
      m_loading.hint->setText(
          fill(txt("txt_cshjs_zzjjzy_percent"), static_cast<int>(100 * ++*count / total)));
      if (*count == total) then();
    });
  }
}

void CommonResMgr::keep(Ref<Texture> texture, const std::string& missing) {
  if (texture) {
    m_png_textures.push_back(std::move(texture));
  } else {
    // A missing picture is only logged; it has its place in the count all the same.
    cclog(missing);
  }
}

void CommonResMgr::loadSheets() {
  std::vector<std::string> pictures;
  for (const std::string& sheet : m_lists.sheets) pictures.push_back(sheet + ".png");
  loadAll(
      pictures, [](Ref<Texture>, const std::string&) {},
      [this] {
        // The plists are added only when the pictures of all sheets have been dealt with.
        for (const std::string& sheet : m_lists.sheets) {
          m_sheets.push_back(sheet + ".plist");
          g_addAndRetainPlist(m_sheets.back());
        }
        loadIcons();
      });
}

void CommonResMgr::loadIcons() {
  std::vector<std::string> pictures;
  for (const std::string& icon : m_lists.icons) pictures.push_back(kIconFolder + icon);
  loadAll(
      pictures, [this](Ref<Texture> texture, const std::string&) { keep(texture, kIconMissing); },
      [this] { loadOthers(); });
}

void CommonResMgr::loadOthers() {
  loadAll(
      m_lists.others,
      [this](Ref<Texture> texture, const std::string&) { keep(texture, kPictureMissing); },
      [this] { finish(); });
}

void CommonResMgr::finish() {
  m_loading.layer->removeFromParent();
  m_loading = {};
  // Set before the event, so that a listener calling start_load() finds the work done and does not
  // begin it again.
  m_state = State::Loaded;
  EventEmitter::getInstance().emit(ge_load_comm_res_ok);
}

}  // namespace plorx
