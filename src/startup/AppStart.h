#pragma once

#include "engine/scene/Scene.h"
#include "startup/ReadAhead.h"

namespace plorx {

// The first seconds: the publisher's logo, the maker's logo, the health notice. Meanwhile the net
// configuration comes, and the store's SDK gets ready where there is one; then the chain goes on to
// the version check.
class AppStart : public Owner {
 public:
  static constexpr double kLogoSeconds = 1.5, kNoticeSeconds = 1;
  static constexpr double kFixedSeconds = 2 * kLogoSeconds + kNoticeSeconds;

  AppStart();

 private:
  void showLogo(const char* picture);
  void showLogoFinish();
  void connect();
  void get_net_cfg_ok();
  void initSdk();
  void finishSdk();
  void init_sdk_ok();

  Ref<Scene> m_scene;
  Ref<Node> m_logo;
  ReadAhead m_ahead;
  Timer m_reading{0, [this](double) { m_ahead.step(); }};
};

}  // namespace plorx
