#pragma once

#include <chrono>
#include <deque>
#include <functional>
#include <future>
#include <list>
#include <vector>

#include "engine/base/Worker.h"
#include "engine/draw/Texture.h"

namespace plorx {

// Brings pictures to a renderer. Slow ones are painted by workers, and the game's thread gives them
// only a few milliseconds of each frame. Beyond a budget of the device's memory, the pictures,
// skins and figures that have been out of sight longest lose their pixels.
class Easel {
 public:
  explicit Easel(Renderer& renderer);
  ~Easel();

  // What to draw for the picture now; null for an empty one. While a slow one is being painted:
  // what it was at another scale or in colour, else null.
  const DeviceTexture* show(const Texture& texture, bool grey);
  // At which the picture that show() gives was painted: for a moment the window's former one.
  float scaleOf(const Texture& texture, bool grey) const;
  // Paints a slow picture before it is drawn. `done` is called when that is over, or given up.
  void prepare(const Texture& texture, std::function<void()> done = {});
  // Whether it would be seen in the frame that first draws it.
  bool isReady(const Texture& texture) const;

  // Takes over what the workers have finished, and hands them more.
  void beginFrame();
  // Work from here on belongs to the next frame. `now`: in seconds, by the player's own time.
  void endFrame(double now);
  bool busy() const { return !m_waiting.empty() || !m_painting.empty() || m_putOff; }
  // The last frame has lacked no picture.
  bool isComplete() const { return !m_lacking && !m_putOff; }
  // A new screen is not to be seen half painted: until a frame is complete, but for a moment at
  // most, the window keeps what it shows.
  void beginScreen();
  bool isHeldBack() const { return m_now < m_heldUntil; }
  // Whether a finger that has come down since the last frame means the screen before.
  bool isUnseen() const { return isHeldBack() || m_appears; }
  // Waits for all that is ordered, and lets the next frame put nothing off. False when there was
  // nothing.
  bool finish();

  void setBudget(size_t bytes) { m_budget = bytes; }

 private:
  using Clock = std::chrono::steady_clock;
  struct Order {
    Ref<const Texture> texture;
    bool grey = false;
    float scale = 0;
    std::future<Bitmap> pixels;
  };

  Texture::Copy& copyOf(const Texture& texture, bool grey) const;
  void paintNow(const Texture& texture, bool grey);
  void paintQuick(const Texture& texture, bool grey);
  void upload(const Texture& texture, Texture::Copy& copy, const Bitmap& bitmap);
  static size_t bytesOf(const Texture& texture);
  void keepToBudget();
  bool hasRoomFor(const Texture& texture) const;
  void start(Order order);
  void deliver(Order& order);
  void tellWaiters();
  // Does the work if this frame has time left.
  template <class Work>
  bool inTime(Work&& work);

  Renderer& m_renderer;
  uint64_t m_frame = 1;
  Clock::duration m_spent{}, m_timeForQuickOnes{};
  std::chrono::nanoseconds m_lastWork{};
  int m_quickOnes = 0;  // painted in this frame
  bool m_putOff = false, m_lacking = false;
  uint64_t m_patientFrame = 0;
  double m_now = 0, m_heldUntil = 0;
  bool m_appears = false;          // with the last frame
  std::optional<size_t> m_budget;  // without one, by the size of the window
  size_t m_uploaded = 0;           // bytes since they were last counted
  std::vector<Weak<const Texture>> m_onDevice;
  std::deque<Order> m_waiting;
  std::list<Order> m_painting;
  std::vector<std::pair<Ref<const Texture>, std::function<void()>>> m_waiters;
  Worker m_workers;
};

}  // namespace plorx
