/*
 * Builds the parts through which the game reaches the device, and links living Platforms into a
 * stack: s_current is the newest, m_outer the one beneath. addDesktop() later swaps the first
 * sound and device for the desktop's.
 */
#include "platform/Platform.h"

#include <utility>

#include "engine/base/FrameQueue.h"
#include "engine/base/Guard.h"
#include "platform/Analytics.h"
#include "platform/AsioSocket.h"
#include "platform/Clocks.h"
#include "platform/CurlHttp.h"
#include "platform/DesktopDevice.h"
#include "platform/Files.h"
#include "platform/MixerSound.h"
#include "platform/ShareKit.h"
#include "platform/Storage.h"
#include "platform/StoreChannel.h"

namespace plorx {

Platform* Platform::s_current = nullptr;

// Members are made in the order of their declaration, as storage needs files, and http and socket
// need the queue. s_current changes last, so a part that throws leaves it as it was.
Platform::Platform(const Setup& setup, std::shared_ptr<FrameQueue> queue)
    : finished(queue ? std::move(queue) : std::make_shared<FrameQueue>()),
      clocks(std::make_unique<Clocks>()),
      files(std::make_unique<Files>(setup.installed, setup.writable)),
      storage(std::make_unique<Storage>(files->writablePath("storage.db"))),
      http(std::make_unique<CurlHttp>(finished)),
      socket(std::make_unique<AsioSocket>(finished)),
      sound(std::make_unique<Sound>()),
      device(std::make_unique<Device>(setup.platform, setup.channel)),
      store(std::make_unique<StoreChannel>()),
      analytics(std::make_unique<Analytics>()),
      shareKit(std::make_unique<ShareKit>()),
      m_outer(std::exchange(s_current, this)) {}

// Nested ones must end in reverse order, or s_current would point to one that is gone.
Platform::~Platform() { s_current = m_outer; }

void Platform::addDesktop() {
  sound = std::make_unique<MixerSound>(*files, *clocks);
  device = std::make_unique<DesktopDevice>(device->platform(), device->channel());
}

Platform& Platform::current() {
  if (!s_current) throw ScriptError("no Platform is alive");
  return *s_current;
}

}  // namespace plorx
