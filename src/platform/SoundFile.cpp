#include "platform/SoundFile.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <fstream>
#include <string_view>

namespace plorx {
namespace {

constexpr uint32_t kMostChannels = 8;
constexpr uint32_t kLeastRate = 4000;  // of a lower one, seconds grow to gigabytes
// Bytes of a sampler's header, up to the number of its loops, and of each loop.
constexpr std::streamoff kSampler = 36, kLoopCount = 28, kLoop = 24;

using Word = std::array<char, 4>;

std::string_view text(const Word& word) { return {word.data(), word.size()}; }

uint32_t number(const Word& word) {
  uint32_t value = 0;
  for (size_t i = word.size(); i-- > 0;) value = value << 8 | static_cast<uint8_t>(word[i]);
  return value;
}

}  // namespace

bool maySound(const std::string& path) {
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  const std::streamoff length = file.tellg();
  file.seekg(0);
  const auto next = [&] {
    Word word{};
    file.read(word.data(), word.size());
    return word;
  };
  const Word kind = next();
  if (text(kind) == "FORM") return false;  // the like of WAV on another system: nobody needs it
  if (text(kind) != "RIFF") return true;   // compressed: its decoder looks for itself
  next();
  if (text(next()) != "WAVE") return true;
  while (file) {
    const Word name = next();
    const uint32_t size = number(next());
    const auto begin = file.tellg();
    if (text(name) == "fmt ") {
      const uint32_t channels = number(next()) >> 16;  // behind the kind of samples
      const uint32_t rate = number(next());
      if (channels == 0 || channels > kMostChannels || rate < kLeastRate) return false;
    } else if (text(name) == "smpl") {
      file.seekg(kLoopCount, std::ios::cur);
      const std::streamoff room = std::min<std::streamoff>(size, length) - kSampler;
      if (room < 0 || number(next()) > room / kLoop) return false;
    }
    file.seekg(begin + std::streamoff(size + (size & 1)));
  }
  return true;
}

}  // namespace plorx
