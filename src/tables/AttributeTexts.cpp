/*
 * Turns an attribute's id into what a screen shows of it: a name, an icon and an amount with or
 * without a per cent sign. The other two functions go through attributeInfo(), which finds the row
 * by its position in the table, so the order of the rows is the numbering. An id without a row
 * gives no name, and its amount is written as a plain number.
 */
#include "tables/AttributeTexts.h"

#include <iterator>

#include "runtime/Texts.h"
#include "runtime/Values.h"

namespace plorx {
namespace {

// By attribute id, from 1 on.
constexpr AttributeInfo AttrRelationshipFile[] = {
    {false, "txt_qi_xue", 3},
    {true, "txt_qi_xue_hui_fu", 3},
    {false, "txt_gobease_wg", 1},
    {false, "txt_gobease_wf", 2},
    {false, "txt_fa_gong", 1},
    {false, "txt_fa_fang", 2},
    {true, "txt_ming_zhong", 5},
    {true, "txt_shan_bi", 5},
    {true, "txt_critical_hit", 5},
    {true, "txt_bao_kang", 5},
    {true, "txt_gong_su_jia_cheng", 3},
    {true, "txt_pysical_att_add", 1},
    {true, "txt_wufang_jiacheng", 2},
    {true, "txt_fagong_add", 1},
    {true, "txt_fafang_add", 2},
    {true, "txt_wushang_add", 1},
    {true, "txt_fa_shang_jia_cheng", 1},
    {true, "txt_wu_shang_jian_mian", 2},
    {true, "txt_fa_shang_mian_shang", 2},
    {false, "txt_po_jia", 1},
    {false, "txt_chuan_tou", 1},
    {true, "txt_nu_qi_jia_cheng", 3},
    {false, "txt_zhi_liao_xiao_guo", 5},
    {},
    {true, "txt_zhen_shi_shang_hai", 1},
    {true, "txt_mian_shang", 2},
    {true, "txt_jin_shang_jia_cheng", 4},
    {true, "txt_mu_shang_jia_cheng", 4},
    {true, "txt_shui_shang_jia_cheng", 4},
    {true, "txt_huo_shang_jia_cheng", 4},
    {true, "txt_tu_shang_jia_cheng", 4},
    {true, "txt_jin_shang_jian_mian", 4},
    {true, "txt_mu_shang_jian_mian", 4},
    {true, "txt_shui_shang_jian_mian", 4},
    {true, "txt_huo_shang_jian_mian", 4},
    {true, "txt_tu_shang_jian_mian", 4},
    {},
    {false, "txt_xi_xue_deng_ji", 5},
    {true, "txt_yi_dong_su_du", 5},
    {true, "txt_bao_shang", 1},
    {true, "txt_zhi_liao_jia_cheng", 5},
    {false, "txt_fan_shang", 5},
    {true, "txt_nu_qi_hui_fu", 3},
};

}  // namespace

const AttributeInfo* attributeInfo(int attribute) {
  // Id 1 is place 0. For 0 and negative ids the unsigned value wraps to a huge one, so the single
  // comparison below turns down both ends of the range.
  const auto place = static_cast<size_t>(attribute) - 1;
  if (place >= std::size(AttrRelationshipFile)) return nullptr;
  const AttributeInfo& info = AttrRelationshipFile[place];
  // The empty rows, ids 24 and 37, hold their places so that the ids after them still match. They
  // count as unknown.
  return info.name.empty() ? nullptr : &info;
}

std::string attributeName(int attribute) {
  const AttributeInfo* info = attributeInfo(attribute);
  return info ? txt(info->name) : "";
}

std::string amountText(int attribute, int amount) {
  const AttributeInfo* info = attributeInfo(attribute);
  // 100 ten-thousandths are one per cent, so a rate of 200 becomes "2%". Dividing by 100.0 keeps
  // the fraction: 250 reaches numberText() as 2.5.
  return info && info->rate ? numberText(amount / 100.0) + "%" : std::to_string(amount);
}

}  // namespace plorx
