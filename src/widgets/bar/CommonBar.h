#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string_view>

namespace plorx {

class CommonBarLayer;

// The currencies that a resource bar can show; 0 leaves a slot empty.
enum BarCurrency {
  BAR_NONE,
  BAR_XIANYU,       // premium
  BAR_JINQIAN,      // silver
  BAR_LINGLI,       // spirit power
  BAR_TILI,         // stamina
  BAR_ENERGY,       // energy
  BAR_XINGDONGLI,   // action points of the exploration
  BAR_LINGBAOLING,  // cave tokens
  BAR_HONOR,        // honour coins of the arena
  BAR_FABAOBI,      // coins of the treasure plunder
  BAR_PIAOMIAOBI,   // coins of the misty mountain
  BAR_GONGXIAN,     // guild contribution
  BAR_WANWUTU       // world earth
};

// The screens' bars; CommonBar.cpp says which currencies each one shows.
enum class Bar {
  City,
  Forge,
  Treasures,
  Plunder,
  Arena,
  Cave,
  Exploration,
  Mountain,
  Guild,
  Shops
};

// How a currency looks in the bar. Texts are names of texts; empty ones have none.
struct BarInfo {
  int type;   // of its slot, as the operation log names it
  bool buys;  // its button leads to more of it ("+"); else it tells where it comes from ("?")
  std::string_view img;
  int rest_time;  // seconds to restore one point; 0: it does not grow by itself
  std::string_view Use_way1, Use_way2, Use_way3, Use_way4;
  std::string_view Get_way1, Get_way2, Get_way3;
};

struct BarCount {
  int64_t amount = 0;
  std::optional<int64_t> cap;
};

// What the resource bars of the screens show. The role's own currencies are known here; the other
// ones belong to features, which tell where they keep them and what a "+" opens.
class CommonBar {
 public:
  using Slots = std::array<int, 4>;

  struct Source {
    std::function<BarCount()> count;
    // For a slot that is being built and for the note on it; count() when it is missing.
    std::function<BarCount()> value;
    // Purchases used and allowed today.
    std::function<std::pair<int, int>()> purchases;
    std::function<void(CommonBarLayer& bar)> open;
  };

  CommonBar();
  static CommonBar& getInstance();

  // Replaces those parts of a currency's source that are given.
  void provide(BarCurrency currency, Source source);
  const Source& source(int currency) const;

  // From the left.
  static const Slots& currenciesOf(Bar bar);
  // Null for an unknown currency.
  static const BarInfo* get_barInfo(int currency);
  BarCount getIconCountById(int currency) const;
  BarCount valueOf(int currency) const;

 private:
  std::map<int, Source> m_sources;
};

}  // namespace plorx
