/*
 * Holds fixed tables of how a currency looks and which ones a bar shows, and a map of functions
 * that tell the amounts. The constructor fills in what the role itself keeps; features add theirs
 * through provide(). A bar layer takes its slots from currenciesOf() and the looks from
 * get_barInfo(), then asks for amounts again and again. No amount is stored here: a call runs the
 * source anew, and a currency without a count is 0 with no cap.
 */
#include "widgets/bar/CommonBar.h"

#include "engine/scene/Node.h"
#include "player/GameRole.h"
#include "runtime/ScriptMgr.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "widgets/bar/CommonBarLayer.h"

namespace plorx {

namespace {

// Seconds for one point: 360 is one in 6 minutes, 1800 one in half an hour.
constexpr int kStaminaSeconds = 360, kEnergySeconds = 1800;
constexpr std::string_view kUses = "txt_xiaohaotujingmaohao", kSources = "txt_huoqutuijingmh";
constexpr std::string_view kOnePoint = "txt_huifushijian_fmt", kAllPoints = "txt_huimanshijian_fmt",
                           kBought = "txt_goumaicishu_fmt";

// The values stand in the order of BarInfo: type, buys, picture, rest_time, then four Use_way and
// three Get_way. The type is the log's number and not the enum's: BAR_TILI is 4 in the enum and 10
// here. A currency missing from this table has its slot hidden, whatever source it has.
const std::map<int, BarInfo> kInfos{
    {BAR_XIANYU,
     {8, true, "ui/icon/itemIcon/ty_xianyutubiao75.png", 0, "txt_current_xianyu", kUses,
      "txt_main_city_tjyc", "txt_main_city_xldp", "", "", ""}},
    {BAR_JINQIAN,
     {7, true, "ui/icon/itemIcon/ty_jinqian.png", 0, "txt_dangqianjinqian", kUses, "txt_rgx_jnsj",
      "txt_zhuangbeizhulian", "", "", ""}},
    {BAR_LINGLI,
     {9, true, "ui/icon/itemIcon/ty_linglitubiao.png", 0, "txt_current_lingli", kUses,
      "txt_kapaishengjie", "txt_magickey_levelup", "", "", ""}},
    {BAR_TILI,
     {10, true, "ui/icon/itemIcon/ty_tilitubiao.png", kStaminaSeconds, "txt_dangqiantili",
      kOnePoint, kAllPoints, kBought, "", "", ""}},
    {BAR_ENERGY,
     {13, true, "ui/icon/itemIcon/ty_jinglitubiao75.png", kEnergySeconds, "txt_dangqianjingli",
      kOnePoint, kAllPoints, kBought, "", "", ""}},
    {BAR_XINGDONGLI,
     {18, true, "ui/icon/itemIcon/ts_baozi.png", kEnergySeconds, "txt_dangqianxingdongli_fmt",
      kOnePoint, kAllPoints, kBought, "", "", ""}},
    {BAR_LINGBAOLING,
     {14, false, "ui/icon/itemIcon/img_lingbaoling.png", 0, "txt_dangqianlingbaoling_fmt", kUses,
      "txt_lueduoziyuan", "txt_shuaxinduishou", kSources, "txt_meirichongzhi",
      "txt_lueduobuchang"}},
    {BAR_HONOR,
     {12, false, "ui/icon/itemIcon/ty_jingjichangtubiao75.png", 0, "txt_dangqianrongyubi_fmt",
      kUses, "txt_goumaidaoju", "txt_shuaxianshangdian", kSources, "txt_ripaimingjiangli",
      "txt_zhoupaimingjiangli"}},
    {BAR_FABAOBI,
     {11, false, "ui/icon/itemIcon/img_db_jifen.png", 0, "txt_dangqianduobaobi_fmt", kUses,
      "txt_goumaidaoju", "txt_shuaxianshangdian", kSources, "txt_paimingjiangli",
      "txt_zhanyingjiangli"}},
    {BAR_PIAOMIAOBI,
     {16, false, "ui/icon/itemIcon/ty_piaomiaobi75.png", 0, "txt_dangqianpiaomianbi_fmt", kUses,
      "txt_goumaidaoju", "txt_shuaxianshangdian", kSources, "txt_baoxiangjiangli", ""}},
    {BAR_GONGXIAN,
     {17, false, "ui/icon/itemIcon/xm_gonxian.png", 0, "txt_dangqiangongxianbi_fmt", kUses,
      "txt_goumaidaoju", "txt_shuaxianshangdian", kSources, "txt_shenshouweiyang",
      "txt_renwujiangli"}},
    {BAR_WANWUTU,
     {19, true, "ui/icon/itemIcon/ty_wanwutu75.png", 0, "txt_dangqianwanwutu_fmt", kUses,
      "txt_zhuangbeizhulian", "txt_fabaopeiyang", kSources, "txt_zhuangbeifenjie",
      "txt_main_city_dtfd"}},
};

// currenciesOf() reads this with at(), which throws for a bar without a row, so a new Bar needs
// one here. The layer writes a cap only in the last slot: BAR_TILI shows its maximum there in
// Bar::City, but would show the bare amount in another place.
const std::map<Bar, CommonBar::Slots> kBars{
    {Bar::City, {BAR_JINQIAN, BAR_XIANYU, BAR_LINGLI, BAR_TILI}},
    {Bar::Forge, {BAR_NONE, BAR_XIANYU, BAR_JINQIAN, BAR_WANWUTU}},
    {Bar::Treasures, {BAR_NONE, BAR_XIANYU, BAR_LINGLI, BAR_WANWUTU}},
    {Bar::Plunder, {BAR_NONE, BAR_XIANYU, BAR_FABAOBI, BAR_ENERGY}},
    {Bar::Arena, {BAR_NONE, BAR_XIANYU, BAR_HONOR, BAR_ENERGY}},
    {Bar::Cave, {BAR_JINQIAN, BAR_XIANYU, BAR_LINGLI, BAR_LINGBAOLING}},
    {Bar::Exploration, {BAR_NONE, BAR_XIANYU, BAR_JINQIAN, BAR_XINGDONGLI}},
    {Bar::Mountain, {BAR_NONE, BAR_XIANYU, BAR_PIAOMIAOBI, BAR_JINQIAN}},
    {Bar::Guild, {BAR_NONE, BAR_XIANYU, BAR_GONGXIAN, BAR_TILI}},
    {Bar::Shops, {BAR_NONE, BAR_XIANYU, BAR_JINQIAN, BAR_TILI}},
};

// Keeps the pointer to the member and not the amount, so a call reads the role as it then is. It
// gives no cap, so the number keeps its colour and, in the last slot, stands centred.
CommonBar::Source ofRole(int GameRole::* amount) {
  return {.count = [amount] { return BarCount{GameRole::getRole().*amount, {}}; },
          .value = {},
          .purchases = {},
          .open = {}};
}

}  // namespace

CommonBar::CommonBar() {
  m_sources[BAR_XIANYU] = ofRole(&GameRole::xianyu);
  m_sources[BAR_JINQIAN] = ofRole(&GameRole::jinqian);
  m_sources[BAR_LINGLI] = ofRole(&GameRole::lingli);
  m_sources[BAR_HONOR] = ofRole(&GameRole::honor);
  m_sources[BAR_WANWUTU] = ofRole(&GameRole::world_earth_count);
  m_sources[BAR_WANWUTU].open = [](CommonBarLayer& bar) {
    ModulesManager::getInstance().excuteModuleByID(MODULE_ZL_FJ,
                                                   {.parent = &bar, .varg1 = {}, .varg2 = {}});
  };
  // Giving the cap as well makes the bar colour the number and, in the last slot, write the
  // maximum.
  m_sources[BAR_TILI].count = [] {
    const GameRole& role = GameRole::getRole();
    return BarCount{role.tili, role.maxTili};
  };
  m_sources[BAR_ENERGY].count = [] {
    const GameRole& role = GameRole::getRole();
    return BarCount{role.energy, role.energyLimit};
  };
}

CommonBar& CommonBar::getInstance() { return ScriptMgr::current().get<CommonBar>(); }

// Parts left empty keep what was known: giving only `open` for BAR_XIANYU leaves its count in
// place. So an empty function cannot take a part away.
void CommonBar::provide(BarCurrency currency, Source source) {
  Source& known = m_sources[currency];
  if (source.count) known.count = std::move(source.count);
  if (source.value) known.value = std::move(source.value);
  if (source.purchases) known.purchases = std::move(source.purchases);
  if (source.open) known.open = std::move(source.open);
}

const CommonBar::Source& CommonBar::source(int currency) const {
  // A static, as the method returns a reference that must outlive the call. Looking up with find()
  // adds no entry for a currency nobody has provided.
  static const Source none;
  const auto found = m_sources.find(currency);
  return found == m_sources.end() ? none : found->second;
}

const CommonBar::Slots& CommonBar::currenciesOf(Bar bar) { return kBars.at(bar); }

const BarInfo* CommonBar::get_barInfo(int currency) {
  const auto found = kInfos.find(currency);
  return found == kInfos.end() ? nullptr : &found->second;
}

BarCount CommonBar::getIconCountById(int currency) const {
  const Source& from = source(currency);
  return from.count ? from.count() : BarCount();
}

BarCount CommonBar::valueOf(int currency) const {
  const Source& from = source(currency);
  return from.value ? from.value() : getIconCountById(currency);
}

}  // namespace plorx
