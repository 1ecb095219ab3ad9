#include "platform/SoundFile.h"

#include <array>
#include <cstdint>
#include <fstream>
#include <string_view>

namespace plorx {
namespace {

using Word = std::array<char, 4>;

std::string_view text(const Word& word) { return {word.data(), word.size()}; }

uint32_t number(const Word& word) {
  uint32_t value = 0;
  for (size_t i = word.size(); i-- > 0;) value = value << 8 | static_cast<uint8_t>(word[i]);
  return value;
}

}  // namespace

bool maySound(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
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
    // The kind of samples, then the number of channels.
    if (text(name) == "fmt ") return number(next()) >> 16 > 0;
    file.seekg(begin + std::streamoff(size + (size & 1)));
  }
  return true;
}

}  // namespace plorx
