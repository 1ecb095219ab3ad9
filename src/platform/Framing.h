#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace plorx {

// What client and server say to each other: a head and a body, both serialised.
struct Package {
  std::string head, body;
};

// Packages in a stream of bytes: the length of the head and that of the body, four bytes each with
// the highest first, then both.
class Framing {
 public:
  static constexpr size_t kLargest = 16 << 20;  // head and body together

  static std::string pack(std::string_view head, std::string_view body);

  // Bytes as they come, in pieces of any size.
  void take(std::string_view bytes);
  // The next package, once it is whole.
  std::optional<Package> next();
  // A package was announced that is too large. Where the next one begins is unknown then, so the
  // stream is of no more use.
  bool isBroken() const { return m_broken; }

 private:
  std::string m_bytes;
  size_t m_read = 0;
  bool m_broken = false;
};

}  // namespace plorx
