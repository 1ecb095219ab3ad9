#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "runtime/update/KitList.h"

namespace plorx {

struct HttpAnswer;

// Looks for updates, asks the player when they are large, downloads and installs them, and hands
// over to the preloading. The screen in front of it is somebody else's: this one drives it.
class CheckVersion : public Owner {
 public:
  // Without a screen nothing shows and nobody can press OK.
  class Screen {
   public:
    virtual ~Screen() = default;
    // A text that stays.
    virtual void showHint(const std::string& /*text*/) {}
    // From half a second on, the text with one ending after the other, twice a second, until the
    // next hint.
    virtual void showWaiting(const std::string& /*text*/,
                             const std::vector<std::string>& /*endings*/) {}
    virtual void showOk(bool /*visible*/) {}
    virtual void endGame() {}
    // Whatever was read of the client's files has to be read again. Nothing is shown after this.
    virtual void filesChanged() {}
  };

  explicit CheckVersion(Screen& screen) : m_screen(screen) {}

  // Ends with ge_preloading, unless the player has to get a new package.
  void start();
  void click_ok();

 private:
  enum State { state_info, state_loading, state_error, state_complete };

  void get_version_list();
  void takeList(const HttpAnswer& answer);
  void set_state(State state);
  void judgeUpdate();
  void show_update_info();
  void start_down_loading();
  void ask_zip();
  void fail(std::string_view text);
  // False when the disk is full.
  bool install_kit();
  void goOn();
  double get_M_size() const;
  static std::string updateFolder();

  Screen& m_screen;
  State m_state = state_info;
  std::vector<Kit> m_updatevlist;
  size_t m_versionindex = 0;  // of the kit being downloaded
  bool m_needwholeversion = false;
};

}  // namespace plorx
