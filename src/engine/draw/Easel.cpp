#include "engine/draw/Easel.h"

#include <algorithm>
#include <ctime>
#include <limits>

#include "engine/base/Guard.h"

namespace plorx {
namespace {

constexpr auto kTimeInAFrame = std::chrono::milliseconds(4);
// Texts and skins are painted on the spot, in what else the frame has left of its time: displays
// show up to 120 frames a second. Where a whole screen of them is new, the topmost ones come a few
// frames later.
constexpr auto kWholeFrame = std::chrono::microseconds(6500);
constexpr auto kLeastForQuickOnes = std::chrono::milliseconds(3);
constexpr int kLeastQuickOnes = 6;
// Up to so many pixels a picture is painted on the spot while there is time: the icons of a row
// that scrolls into sight come with it.
constexpr float kSmall = 160 * 160;

constexpr double kLongestHold = 0.3;  // seconds

constexpr float kWindowsInHand = 3.5f;
constexpr size_t kCountsInABudget = 100;

// A battle's pictures fill the window some fourteen times; the rest keeps the city and the screens
// around it.
size_t budgetFor(float scale) {
  constexpr float kLeast = 150e6, kWindows = 18;
  const float window = sizeof(Color) * kWorldSize.width * kWorldSize.height * scale * scale;
  return static_cast<size_t>(std::max(kLeast, kWindows * window));
}

// What this thread has worked: sleep does not count.
std::chrono::nanoseconds workTime() {
  timespec time{};
  ::clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
}

Bitmap inGrey(Bitmap bitmap, bool grey) {
  if (grey) std::ranges::transform(bitmap.pixels, bitmap.pixels.begin(), &Color::grey);
  return bitmap;
}

}  // namespace

Easel::Easel(Renderer& renderer)
    : m_renderer(renderer),
      m_workers(std::clamp(std::thread::hardware_concurrency() / 2, 1u, 4u)) {}

Easel::~Easel() {
  const auto giveUp = [](const Order& order) {
    order.texture->m_colored.ordered = order.texture->m_grey.ordered = false;
  };
  std::ranges::for_each(m_waiting, giveUp);
  std::ranges::for_each(m_painting, giveUp);
  tellWaiters();
}

template <class Work>
bool Easel::inTime(Work&& work) {
  if (m_spent >= kTimeInAFrame) return false;
  const Clock::time_point begun = Clock::now();
  work();
  m_spent += Clock::now() - begun;
  return true;
}

Texture::Copy& Easel::copyOf(const Texture& texture, bool grey) const {
  if (texture.m_renderer.get() != &m_renderer) {
    texture.m_colored = {};
    texture.m_grey = {};
    texture.m_renderer = &m_renderer;
  }
  texture.m_lastUse = m_frame;
  return grey ? texture.m_grey : texture.m_colored;
}

const DeviceTexture* Easel::show(const Texture& texture, bool grey) {
  Texture::Copy& copy = copyOf(texture, grey);
  const float scale = m_renderer.pixelsPerPoint();
  if (copy.scale == scale) return copy.device.get();
  if (!texture.m_sketcher) {
    if (texture.m_painter) {
      paintQuick(texture, grey);
    } else if (copy.scale == 0) {
      paintNow(texture, grey);
    }
    return copy.device.get();
  }
  // One order at a time: a window that is being dragged has another scale in every frame.
  if (!copy.ordered) {
    const bool small = texture.size().width * texture.size().height * scale * scale <= kSmall;
    if (!(small || hasRoomFor(texture)) ||
        !inTime([&] { small ? paintNow(texture, grey) : start({&texture, grey}); })) {
      copy.ordered = true;
      m_waiting.push_front({&texture, grey});
    }
  }
  m_lacking |= copy.ordered;
  return (copy.device ? copy : texture.m_colored).device.get();
}

float Easel::scaleOf(const Texture& texture, bool grey) const {
  const Texture::Copy& copy = copyOf(texture, grey);
  return (copy.device ? copy : texture.m_colored).scale;
}

void Easel::prepare(const Texture& texture, std::function<void()> done) {
  Texture::Copy& copy = copyOf(texture, false);
  if (texture.m_sketcher && !copy.ordered && copy.scale != m_renderer.pixelsPerPoint()) {
    copy.ordered = true;
    m_waiting.push_back({&texture});
  }
  if (!done) return;
  if (!copy.ordered) return done();
  m_waiters.emplace_back(&texture, std::move(done));
}

bool Easel::isReady(const Texture& texture) const {
  return !texture.m_sketcher || copyOf(texture, false).scale > 0;
}

void Easel::paintNow(const Texture& texture, bool grey) {
  Texture::Copy& copy = copyOf(texture, grey);
  copy.scale = m_renderer.pixelsPerPoint();
  upload(texture, copy, inGrey(texture.pixels(copy.scale), grey));
}

void Easel::paintQuick(const Texture& texture, bool grey) {
  if (++m_quickOnes > kLeastQuickOnes && m_spent >= m_timeForQuickOnes &&
      m_frame != m_patientFrame) {
    m_putOff = true;
    return;
  }
  const Clock::time_point begun = Clock::now();
  paintNow(texture, grey);
  m_spent += Clock::now() - begun;
}

void Easel::upload(const Texture& texture, Texture::Copy& copy, const Bitmap& bitmap) {
  if (bytesOf(texture) == 0 && !bitmap.pixels.empty()) m_onDevice.emplace_back(&texture);
  copy.device = bitmap.pixels.empty() ? nullptr : m_renderer.upload(bitmap);
  m_uploaded += sizeof(Color) * bitmap.pixels.size();
}

size_t Easel::bytesOf(const Texture& texture) {
  size_t pixels = 0;
  for (const Texture::Copy* copy : {&texture.m_colored, &texture.m_grey}) {
    if (copy->device) pixels += static_cast<size_t>(copy->device->width * copy->device->height);
  }
  return sizeof(Color) * pixels;
}

void Easel::keepToBudget() {
  const size_t budget = m_budget.value_or(budgetFor(m_renderer.pixelsPerPoint()));
  if (m_uploaded < budget / kCountsInABudget) return;
  m_uploaded = 0;
  const auto isGone = [](const auto& texture) { return !texture || bytesOf(*texture.get()) == 0; };
  std::erase_if(m_onDevice, isGone);
  size_t bytes = 0;
  std::vector<const Texture*> spare;
  for (const Weak<const Texture>& texture : m_onDevice) {
    bytes += bytesOf(*texture.get());
    // A second holder is a sprite or a series, which may show it at any moment.
    if (texture->holders() == 1 && texture->lastUse() + 1 < m_frame) spare.push_back(texture.get());
  }
  std::ranges::stable_sort(spare, {}, &Texture::lastUse);
  for (const Texture* texture : spare) {
    if (bytes <= budget) break;
    bytes -= bytesOf(*texture);
    texture->m_colored = {};
    texture->m_grey = {};
  }
  std::erase_if(m_onDevice, isGone);
}

// The heap keeps room for the most that the painters have ever held at once.
bool Easel::hasRoomFor(const Texture& texture) const {
  const auto area = [](Size size) { return size.width * size.height; };
  float held = area(texture.size());
  for (const Order& order : m_painting) held += area(order.texture->size());
  return m_painting.empty() || held <= kWindowsInHand * area(kWorldSize);
}

void Easel::start(Order order) {
  copyOf(*order.texture, order.grey).ordered = true;
  order.scale = m_renderer.pixelsPerPoint();
  Texture::Job job = [] { return Bitmap(); };
  guarded([&] { job = order.texture->job(order.scale); });
  const auto task = std::make_shared<std::packaged_task<Bitmap()>>(
      [job = std::move(job), grey = order.grey] { return inGrey(job(), grey); });
  order.pixels = task->get_future();
  m_workers.add([task] { (*task)(); });
  m_painting.push_back(std::move(order));
}

void Easel::deliver(Order& order) {
  Texture::Copy& copy = copyOf(*order.texture, order.grey);
  copy.ordered = false;
  copy.scale = order.scale;
  guarded([&] { upload(*order.texture, copy, order.pixels.get()); });
}

void Easel::tellWaiters() {
  std::erase_if(m_waiters, [](const auto& waiter) {
    if (waiter.first->m_colored.ordered) return false;
    guarded(waiter.second);
    return true;
  });
}

void Easel::beginFrame() {
  ++m_frame;
  m_spent = {};
  m_timeForQuickOnes =
      std::max<Clock::duration>(kLeastForQuickOnes, kWholeFrame - (workTime() - m_lastWork));
  m_quickOnes = 0;
  m_putOff = m_lacking = false;
  m_painting.remove_if([this](Order& order) {
    return order.pixels.wait_for(Clock::duration::zero()) == std::future_status::ready &&
           inTime([&] { deliver(order); });
  });
  while (!m_waiting.empty() && hasRoomFor(*m_waiting.front().texture) &&
         inTime([this] { start(std::move(m_waiting.front())); })) {
    m_waiting.pop_front();
  }
  keepToBudget();
  tellWaiters();
}

void Easel::endFrame(double now) {
  m_lastWork = workTime();
  const bool wasHeld = isHeldBack();
  m_now = now;
  m_heldUntil = isComplete() ? 0 : std::min(m_heldUntil, now + kLongestHold);
  m_appears = wasHeld && !isHeldBack();
}

void Easel::beginScreen() {
  // One that opens over another that is still awaited does not prolong this.
  if (!isHeldBack()) m_heldUntil = std::numeric_limits<double>::max();
}

bool Easel::finish() {
  if (!busy()) return false;
  m_putOff = false;
  m_patientFrame = m_frame + 1;
  for (Order& order : std::exchange(m_waiting, {})) {
    for (; !hasRoomFor(*order.texture); m_painting.pop_front()) deliver(m_painting.front());
    start(std::move(order));
  }
  for (Order& order : std::exchange(m_painting, {})) deliver(order);
  tellWaiters();
  return true;
}

}  // namespace plorx
