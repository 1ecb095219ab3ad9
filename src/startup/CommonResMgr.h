#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "startup/LoadingLayer.h"
#include "startup/LoadingLists.h"

namespace plorx {

class Texture;

// Loads the pictures that stay for as long as the player is logged in: the shared sheets, then the
// icons, then the others. A logout lets go of them.
class CommonResMgr : public Owner {
 public:
  CommonResMgr();
  ~CommonResMgr() override;
  static CommonResMgr& getInstance();

  // Ends in ge_load_comm_res_ok: in the next frame when all is there already, once for any number
  // of calls while it loads.
  void start_load();

 private:
  enum class State { Idle, Loading, Loaded };

  // Calls `arrived` for each picture and `then` after the last one.
  void loadAll(const std::vector<std::string>& pictures,
               std::function<void(Ref<Texture>, const std::string&)> arrived,
               std::function<void()> then);
  void keep(Ref<Texture> texture, const std::string& missing);
  void loadSheets();
  void loadIcons();
  void loadOthers();
  void finish();

  LoadingLists m_lists = LoadingLists::read();
  State m_state = State::Idle;
  std::vector<std::string> m_sheets;  // held
  std::vector<Ref<Texture>> m_png_textures;
  LoadingLayer m_loading;
};

}  // namespace plorx
