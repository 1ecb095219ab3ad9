#pragma once

namespace plorx {

// Equipment: values and costs, refining, extra strengthening and recipes.

// equip_equip_create
enum {
  EQUIP_ID,
  EQUIP_WuLiGongJi,   // atk_ph
  EQUIP_FaShuGongJi,  // atk_fa
  EQUIP_WuLiFangYu,   // def_ph
  EQUIP_FaShuFangYu,  // def_fa
  EQUIP_HP,
  EQUIP_GongJiLeiXing,  // atk_type
  EQUIP_EX_ADD_COUNT,
  EQUIP_EX_LEVEL_LIMIT,
  EQUIP_NEXT_COLOR_ID,
  EQUIP_Material1,    // material_1
  EQUIP_Material2,    // material_2
  EQUIP_Material3,    // material_3
  EQUIP_Material4,    // material_4
  EQUIP_Material5,    // material_5
  EQUIP_Material6,    // material_6
  EQUIP_Material7,    // material_7
  EQUIP_Material8,    // material_8
  EQUIP_Material9,    // material_9
  EQUIP_Material10,   // material_10
  EQUIP_Material11,   // material_11
  EQUIP_Material12,   // material_12
  EQUIP_Material13,   // material_13
  EQUIP_Material14,   // material_14
  EQUIP_Material15,   // material_15
  EQUIP_MaterialAdv,  // material_adv
  EQUIP_LENGTH,
};

// equip_equip_jilian_rule
enum {
  EQUIP_JILIAN_CONSUME_1 = 2,  // consume_1
  EQUIP_JILIAN_CONSUME_2,      // consume_2
  EQUIP_JILIAN_CONSUME_3,      // consume_3
  EQUIP_JILIAN_CONSUME_4,      // consume_4
};

// equip_ex_strength_conf
enum {
  EX_WG = 1,
  EX_WF,
  EX_FG,
  EX_FF,
  EX_HP,
  EX_EXP,
};

// equip_equip_compose_method
enum {
  ZBHC_Id,
  ZBHC_HeChengCaiLiao1Id,        // hccl_id1
  ZBHC_HeChengCaiLiao1ShuLiang,  // hccl_num1
  ZBHC_HeChengCaiLiao2Id,        // hccl_id2
  ZBHC_HeChengCaiLiao2ShuLiang,  // hccl_num2
  ZBHC_HeChengCaiLiao3Id,        // hccl_id3
  ZBHC_HeChengCaiLiao3ShuLiang,  // hccl_num3
  ZBHC_HeChengXiaoHao,           // hc_xiaohao
  ZBHC_WanWuTu,                  // world_earth
  ZBHC_CL_Interval = 2,
  ZBHC_CL_Length = (ZBHC_HeChengCaiLiao3ShuLiang - ZBHC_HeChengCaiLiao1Id + 1) / ZBHC_CL_Interval,
};

}  // namespace plorx
