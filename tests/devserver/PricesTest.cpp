// What is sold for jade, beside what the same things cost elsewhere: a bargain has to be one.
#include "msgincome.pb.h"
#include "msgknapsack.pb.h"
#include "msgshop.pb.h"
#include "Session.h"
#include "tables/columns/ActivitiesTwo.h"
#include "tables/columns/Items.h"
#include "tables/columns/Vip.h"

namespace plorx::devserver {
namespace {

// The herbs' range includes both ends. With 24 draws six hours apart, the shops are watched over
// six days.
constexpr int kRankHerb = 23101, kLastRankHerb = 23512, kDraws = 24;
// A pack sold for 100 jade has to hold things worth at least 125.
constexpr double kBargain = 1.25;

struct Good {
  ItemCount item, price;
};

// Works out, before each test, what a single piece costs in jade, from the rates for silver and
// wakan, the shops and the sale. The tests then compare packs and offers by worthOf().
class Prices : public testing::Test {
 protected:
  Prices() {
    const auto income = me.ask<MsgAnsIncome>(msgType_Income, "opt: 1").income_info();
    const MsgSilverUnit& shake = income.silver_info().silver_list(0);
    const MsgWakanUnit& brew = income.wakan_info().wakan_list(0);
    m_jade[kGold] = 1;
    m_jade[kSilver] = 1.0 * shake.gold() / shake.silver();
    m_jade[kWakan] = 1.0 * brew.gold() / brew.wakan();
    const MsgIncomeVitality& stamina = income.vitality_info();
    // A run takes 6 stamina and one jade for the sweep: if 120 stamina cost 100 jade, it comes to
    // 6 * 100 / 120 + 1 = 6.
    m_run = 6.0 * stamina.gold() / stamina.vitality() + 1;  // of a stage, with its sweep

    for (int i = 0; i < kDraws; ++i, me.now += 6 * kHour) {
      const auto fairy = me.ask<MsgAnsShop>(msgType_Shop, "opt: 1").fairy_info();
      for (const auto& good : fairy.fairy_list()) add(good);
      const auto vip = me.ask<MsgAnsShop>(msgType_Shop, "opt: 8").vip_shop_info();
      for (const auto& good : vip.shop_list()) add(good);
    }
    me.with([this](Visit& visit) {
      for (const Row& row : rowsOf(visit.tables().getact_discoutshop_conf_CSVFile())) {
        sale.push_back({row.items(DISCOUNT_SHOP_CONF_item_id, 1)[0],
                        {kGold, row.whole(DISCOUNT_SHOP_CONF_discount_item_num)}});
      }
      // Qualities and packs have to be known before the prices are worked out below, because
      // keyOf() throws for a soul without a quality and isPack() would let packs through.
      for (const Row& row : rowsOf(visit.tables().getDaoJuCSVFile())) {
        m_quality[row.whole(0)] = row.whole(DAOJU_PinZhi);
        if (row.whole(DAOJU_LeiBie) == ITEM_TYPE_GIFT) m_packs.push_back(row.whole(0));
      }
    });
    for (const auto& goods : {shops, sale}) {
      for (const auto& [item, price] : goods) {
        if (isPack(item.id)) continue;
        const double each = price.count * m_jade[price.id] / item.count;
        // Keeps the lowest price per piece: 5 for 20 jade sets 4, and a later offer of 10 for 30
        // lowers it to 3.
        double& known = m_jade.try_emplace(keyOf(item.id), each).first->second;
        known = std::min(known, each);
      }
    }
  }

  // The units of the two shops are different types with the same getters, hence the template.
  template <class Unit>
  void add(const Unit& unit) {
    const auto& [item, price] = std::pair(unit.shop_item(), unit.consume_item());
    shops.push_back({{item.item_id(), item.item_num()}, {price.item_id(), price.item_num()}});
  }

  // Souls are worth what others of their colour are.
  int keyOf(int item) const { return item / 1000 == 20 ? -1000 - m_quality.at(item) : item; }
  bool isPack(int item) const { return contains(m_packs, item); }
  const std::vector<int>& packs() const { return m_packs; }

  // In jade, at the lowest price that is asked anywhere. What nobody sells counts nothing.
  double worthOf(const Items& items) {
    double sum = 0;
    for (const auto& [item, count] : items) {
      // A herb is priced by the run that yields it, whatever a shop may ask.
      const bool herb = item >= kRankHerb && item <= kLastRankHerb;
      const auto known = m_jade.find(keyOf(item));
      sum += count * (herb ? m_run : known == m_jade.end() ? 0 : known->second);
    }
    return sum;
  }

  // Really gives and opens one pack, so the session's bag grows with each call.
  Items contentsOf(int pack) {
    EXPECT_EQ(me.order(27, fmt::format("{},1", pack)), 0);
    const auto opened = me.ask<MsgAnsKnapsack>(msgType_Napsack,
                                               fmt::format("opt: 5 item_id: {} item_num: 1", pack));
    Items contents;
    for (const auto& entry : opened.gift_item()) {
      contents.push_back({entry.item_info().item_id(), entry.item_info().item_num()});
    }
    EXPECT_FALSE(contents.empty()) << pack;
    return contents;
  }

  Session me{kVeteransZone};
  std::vector<Good> shops, sale;

 private:
  // The key is an item id or, for souls, a negative number that no id can meet: quality 4 is kept
  // under -1004.
  std::map<int, double> m_jade;
  std::map<int, int> m_quality;
  std::vector<int> m_packs;
  double m_run = 0;
};

TEST_F(Prices, APackIsWorthMoreThanItsParts) {
  std::vector<Row> levels;
  me.with([&](Visit& visit) { levels = rowsOf(visit.tables().getVipCSVFile()); });
  // The rows have to come in rising order of level, since each week's pack is measured against the
  // one before.
  double last = 0;
  for (const Row& level : levels) {
    if (level.whole(VIP_ID) < 4) continue;  // the first three are as they are
    const double worth = worthOf(level.items(VIP_week_item_id_1, 5));
    EXPECT_GE(worth, kBargain * level.whole(VIP_week_gold)) << "VIP " << level.whole(VIP_ID);
    EXPECT_GE(worth, last) << "VIP " << level.whole(VIP_ID);
    last = worth;
  }
  std::map<int, double> sold;  // packs, at the price of one
  for (const auto& [item, price] : shops) {
    // Where a pack is sold at several prices, the dearest counts: 2 for 100 and 1 for 60 give 60,
    // so its contents have to reach 75.
    if (isPack(item.id)) sold[item.id] = std::max(sold[item.id], worthOf({price}) / item.count);
  }
  EXPECT_GE(sold.size(), 4u);
  for (const auto& [pack, price] : sold) {
    EXPECT_GE(worthOf(contentsOf(pack)), kBargain * price) << pack;
  }
}

TEST_F(Prices, TheSaleIsCheaperThanTheShops) {
  for (const auto& [item, price] : sale) {
    for (const Good& good : shops) {
      // Only offers for jade are compared; other currencies would first need a rate.
      if (good.item.id != item.id || good.price.id != kGold) continue;
      EXPECT_GE(1.0 * good.price.count / good.item.count, 1.0 * price.count / item.count)
          << item.id;
    }
  }
}

TEST_F(Prices, TheLastShakeOfADayIsStillWorthItsJade) {
  me.order(101, "18,100000");
  const char* request = "opt: 1";
  MsgIncomeSilver tree;
  // The first request only looks, and each later one shakes once, until a single shake is left.
  // Its offer is then read without being bought.
  do {
    tree = me.ask<MsgAnsIncome>(msgType_Income, request).income_info().silver_info();
    request = "opt: 2 times: 1";
  } while (tree.less_times() > 1);
  const MsgSilverUnit& last = tree.silver_list(0);
  // A stage asks for stamina and a sweep, some seven jade.
  me.order(101, "20,6");
  // Read just before the stage, so that the difference is the stage's silver alone. If it brings
  // 2100, a jade is worth 300 there, and a last shake for 50 jade has to give 15000.
  const int had = me.amount(kSilver);
  EXPECT_EQ(me.send(msgType_Instance, "opt: 4 section_id: 1501"), 0);
  EXPECT_GE(last.silver() / last.gold(), (me.amount(kSilver) - had) / 7);
}

// Compares the description with what opening the pack really gives, and looks for the counts only,
// not for the names of the items.
TEST_F(Prices, APackSaysWhatItHolds) {
  for (const int pack : packs()) {
    std::string words;
    me.with([&](Visit& visit) {
      words = visit.tables().getDaoJuCSVFile().getRowDataByKey(pack).text(DAOJU_XiaoGuoShuoMing);
    });
    for (const auto& [item, count] : contentsOf(pack)) {
      EXPECT_THAT(words, testing::HasSubstr(std::to_string(count))) << pack << ", item " << item;
    }
  }
}

}  // namespace
}  // namespace plorx::devserver
