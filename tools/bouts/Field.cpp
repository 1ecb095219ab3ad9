/*
 * Sets up the surroundings that a battle runs in and takes them down again. Construction first
 * makes the members in the order of their declaration, then gives the art its files, loads the
 * texts, reads the level tables and ends on an empty scene. Fonts and picture decoding come only
 * with a drawn field.
 */
#include "bouts/Field.h"

#include <fmt/format.h>
#include <unistd.h>

#include <filesystem>

#include "battle/driver/FightLogicManager.h"
#include "engine/art/Art.h"
#include "engine/draw/SoftRenderer.h"
#include "engine/scene/Scene.h"
#include "platform/Files.h"
#include "platform/SdlFonts.h"
#include "platform/SdlImages.h"
#include "runtime/AppConfig.h"
#include "runtime/Texts.h"
#include "tables/GameData.h"
#include "tables/PictureNames.h"

namespace plorx::bouts {

struct Field::Screen {
  explicit Screen(Files& files) : fonts(files) {}

  SdlFonts fonts;
  SoftRenderer renderer{1};
};

// The platform is built from the scratch folder and the director, so both must be declared before
// it.
Field::Field(const std::string& installed, bool drawn)
    : m_trap([this](const std::string& message) { errors.push_back(message); }),
      m_scratch(std::filesystem::temp_directory_path() / fmt::format("plorx-battle-{}", getpid())),
      m_platform({.installed = installed, .writable = m_scratch}, m_director.finishedWork()) {
  m_platform.files->searchFirst(installed + "/res");
  Art::get().setFiles(m_platform.files.get());
  m_scripts.keep<Texts>().load({installed + "/res/text"});
  m_scripts.keep<AppConfig>();
  GameData::getInstance().readlevel();
  if (drawn) {
    m_screen = std::make_unique<Screen>(*m_platform.files);
    m_director.setFonts(&m_screen->fonts);
    Art::get().setDecoder(std::make_shared<SdlImages>());
    captionStandIns();
  }
  m_director.replaceScene(make<Scene>());
}

Field::~Field() {
  FightLogicManager::releaseFightLogicManager();
  m_director.clearStage();
  // The director gives up the fonts before m_screen, which owns them, is destroyed.
  m_director.setFonts(nullptr);
  std::error_code ignored;
  std::filesystem::remove_all(m_scratch, ignored);
}

// Frames between two pictures are not worth drawing.
void Field::takePicture(const std::string& file) {
  // Needs m_screen, which is null unless the field is drawn.
  m_director.setRenderer(&m_screen->renderer);
  SdlImages::savePng(m_director.screenshot(), file);
  m_director.setRenderer(nullptr);
}

}  // namespace plorx::bouts
