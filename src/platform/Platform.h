#pragma once

#include <memory>
#include <string>

namespace plorx {

class Analytics;
class Clocks;
class Device;
class Files;
class FrameQueue;
class Http;
class ShareKit;
class Socket;
class Sound;
class Storage;
class StoreChannel;

// All that the game needs of the device, besides drawing. A program, a tool or a test makes one,
// and the code above reaches the newest living one through current(). Each part can be replaced.
struct Platform {
  struct Setup {
    std::string installed;  // the folder that holds res/
    std::string writable;   // the client's own files; created when it is missing
    std::string platform = "linux";
    std::string channel = "LINUX";
  };

  // Without loudspeaker and message boxes: for tests and tools. The client adds those of the
  // desktop. Workers hand over what they have finished through `finished`, which is the director's
  // queue; a test without a director runs it by hand.
  explicit Platform(const Setup& setup, std::shared_ptr<FrameQueue> finished = nullptr);
  ~Platform();
  Platform(const Platform&) = delete;
  Platform& operator=(const Platform&) = delete;

  static Platform& current();

  // For a player who sits in front of it.
  void addDesktop();

  std::shared_ptr<FrameQueue> finished;
  std::unique_ptr<Clocks> clocks;
  std::unique_ptr<Files> files;
  std::unique_ptr<Storage> storage;
  std::unique_ptr<Http> http;
  std::unique_ptr<Socket> socket;
  std::unique_ptr<Sound> sound;
  std::unique_ptr<Device> device;
  std::unique_ptr<StoreChannel> store;
  std::unique_ptr<Analytics> analytics;
  std::unique_ptr<ShareKit> shareKit;

 private:
  static Platform* s_current;
  Platform* m_outer;
};

}  // namespace plorx
