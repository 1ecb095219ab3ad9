#include "platform/Limiter.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace plorx {
namespace {

constexpr float kRise = 0.03f;  // of the gain, a block: it is back within a fifth of a second

}  // namespace

void Limiter::limit(std::span<float> samples) {
  for (; samples.size() >= kBlock; samples = samples.subspan(kBlock)) {
    limitBlock(samples.first<kBlock>());
  }
}

void Limiter::limitBlock(std::span<float, kBlock> block) {
  float peak = kLoudest;
  for (const float sample : block) peak = std::max(peak, std::abs(sample));
  const float allowed = kLoudest / peak;
  // Both ends of the late block keep to what it allows, and so does all between them.
  const float end = std::min({m_allowed, allowed, m_gain + kRise});
  const float step = (end - m_gain) / kBlock;
  for (size_t i = 0; i < kBlock; ++i) {
    const float late = std::exchange(m_late[i], block[i]);
    block[i] = late * (m_gain + step * static_cast<float>(i));
  }
  m_allowed = allowed;
  m_gain = end;
}

}  // namespace plorx
