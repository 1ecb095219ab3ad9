/*
 * Packs a head and a body behind their lengths and cuts such packages out of a stream again.
 * take() collects bytes, and next() hands out one package a call until it has no whole one. m_read
 * marks how far they are handed out.
 */
#include "platform/Framing.h"

#include <cstdint>

#include "engine/base/Guard.h"

namespace plorx {
namespace {

constexpr size_t kLengths = 8;

void putLength(std::string& out, size_t length) {
  for (const int shift : {24, 16, 8, 0}) out += static_cast<char>(length >> shift);
}

size_t getLength(std::string_view bytes) {
  uint32_t length = 0;
  // A length of 300 travels as 0, 0, 1, 44 and comes back as 1 * 256 + 44. Without the cast, a
  // byte from 128 up could count as negative and spoil the higher bits.
  for (const char byte : bytes.substr(0, 4)) length = length << 8 | static_cast<uint8_t>(byte);
  return length;
}

}  // namespace

std::string Framing::pack(std::string_view head, std::string_view body) {
  if (head.size() + body.size() > kLargest) throw ScriptError("package is too large to be sent");
  std::string bytes;
  bytes.reserve(kLengths + head.size() + body.size());
  putLength(bytes, head.size());
  putLength(bytes, body.size());
  return bytes.append(head).append(body);
}

void Framing::take(std::string_view bytes) {
  if (m_broken) return;
  // Dropping the used bytes here, not in next(), moves the rest only once for many packages.
  m_bytes.erase(0, m_read);
  m_read = 0;
  m_bytes.append(bytes);
}

std::optional<Package> Framing::next() {
  const std::string_view rest = std::string_view(m_bytes).substr(m_read);
  if (m_broken || rest.size() < kLengths) return std::nullopt;
  const size_t head = getLength(rest), body = getLength(rest.substr(4));
  // Judged by the lengths alone, before the wait for the rest, so an oversized package is not
  // gathered first.
  if (head + body > kLargest) {
    m_broken = true;
    m_bytes.clear();
    m_read = 0;
    return std::nullopt;
  }
  if (rest.size() < kLengths + head + body) return std::nullopt;
  m_read += kLengths + head + body;
  return Package{std::string(rest.substr(kLengths, head)),
                 std::string(rest.substr(kLengths + head, body))};
}

}  // namespace plorx
