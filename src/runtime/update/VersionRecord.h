#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace plorx {

// res/versioninfo.json: which resources and which package this is. Each kit brings a newer one.
struct VersionRecord {
  static constexpr std::string_view kFile = "res/versioninfo.json";

  int64_t version = 1;
  int64_t build = 1;
  int64_t svn = 0;
  int64_t data = 0;
  std::string des = "岫衡科技";

  // Missing keys keep their defaults. Nothing for a text that is no record.
  static std::optional<VersionRecord> parse(std::string_view json);
};

}  // namespace plorx
