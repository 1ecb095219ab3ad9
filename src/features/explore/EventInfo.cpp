/*
 * Combines the two sources of an event's appearance: name and description come from the event
 * table, icon and picture from kLooks. Both are reached by the type, so a new type needs a table
 * row and an entry at the matching place in kLooks.
 */
#include "features/explore/EventInfo.h"

#include "names/ui_explore.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

constexpr int kDescriptionColumn = 1, kNameColumn = 3;

// From type 1 on.
constexpr struct {
  // An empty picture marks an event that has none to announce it.
  std::string_view icon, picture;
} kLooks[] = {
    {res::ts_dizhuanwuhun, res::ts_shijianwuhunjuexing},
    {res::ts_dizhuanxianjie, res::ts_shijianshenjiequshi},
    {res::ts_dizhuanyunyou, res::ts_shijianyunyoushangren},
    {res::ts_dizhuanxianren, res::ts_shijianxianrenzhidian},
    {res::ts_dizhuanxunhuo, res::ts_shijianxunhuobaowu},
    {res::ts_dizhuanluyu, res::ts_shijianluyuqixi},
    {res::ts_dizhuanxialu, res::ts_shijianxialuxiangfeng},
    {res::ts_dizhuantianguan, res::ts_shijiantianguancifu},
    {res::ts_dizhuanvendaris, res::ts_shijianvendarispintu},
    {res::img_dizhuanyibu, {}},
    {res::img_dizhuanweizhi, {}},
    {res::img_dizhuanshuaishen, res::ts_event_shuaishen},
    {res::img_dizhuanfushen, res::ts_event_fushen},
    {res::img_dizhuanshunyi, res::ts_event_shunyi},
    {res::img_dizhuanputi, res::ts_event_putixianshu},
    {res::img_dizhuanyiji, res::ts_event_yiji},
    {res::img_dizhuansuiji, {}},
    {res::img_dizhuanyima, res::ts_event_yima},
    {res::img_dizhuanniren, res::ts_event_niren},
    {res::img_dizhuanzhanshan, res::ts_event_zhanshan},
};

}  // namespace

EventInfo EventInfo::of(int type) {
  // Guards the index below: types 1 to 20 use entries 0 to 19, while 0 or 21 gets the plain tile
  // and the table is not asked.
  if (type < 1 || type > std::ssize(kLooks)) return {"", "", res::ts_diban, {}};
  const Row row = GameData::getInstance().getEventDescCSVFile().getRowDataByKey(type);
  const auto& look = kLooks[type - 1];
  return {row.text(kNameColumn), row.text(kDescriptionColumn), look.icon, look.picture};
}

}  // namespace plorx
