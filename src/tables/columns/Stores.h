#pragma once

namespace plorx {

// The two stores that the server's answers fill. Where a name stands for a run of columns, the
// comment says how many; attribute k is the k-th column of its block.
inline constexpr int kAttributeColumns = 43;
inline constexpr int kTreasureSkills = 3;  // of each of the two kinds

// Cards.
enum {
  KPB_Id,
  KPB_Status,
  KPB_KaPaiShiFouHuoDe,
  KPB_YuanShenSuiPianNum,
  KPB_Fighting,
  KPB_Stage_Fight,
  KPB_Level_Fight,
  KPB_DengJi,
  KPB_DangQianJingYan,
  KPB_XianJieDengJi,
  KPB_Level_Exp,
  KPB_Gid,
  KPB_SUMMONER_ID,
  KPB_OwnerName,
  KPB_ELEMENT_LV,
  KPB_ELEMENT_SUB_LV,
  KPB_LUCKY_VALUE,
  KPB_LUCKY_LIMIT,
  KPB_SORT1,                            // 4 absorbed materials
  KPB_JNPGId = KPB_SORT1 + 4,           // 5 skills
  KPB_JNPGDengJi = KPB_JNPGId + 5,      // 5 levels
  KPB_ZhuangBei1 = KPB_JNPGDengJi + 5,  // 6 pieces of equipment
  KPB_ATTR_HP = KPB_ZhuangBei1 + 6,
  KPB_ATTR_ANGRY_RECOVER = KPB_ATTR_HP + kAttributeColumns - 1,
  KPB_ATTR_XIANJIE_HP,
  KPB_ATTR_XIANJIE_ANGRY_RECOVER = KPB_ATTR_XIANJIE_HP + kAttributeColumns - 1,
  KPB_NEXT_XIANJIE_HP,
  KPB_NEXT_XIANJIE_ANGRY_RECOVER = KPB_NEXT_XIANJIE_HP + kAttributeColumns - 1,
  KPB_Total
};

// Treasures.
enum {
  FBB_BaoId,
  FBB_FaBaoId,
  FBB_DengJi,
  FBB_JiHuoZhuangTai,
  FBB_IS_FIGHT,
  FBB_DangQianChengZhang,
  FBB_SuiPianShuLiang,
  FBB_ZhanDouLi,
  FBB_JN_Id_1,
  FBB_JN_Id_2,
  FBB_JN_Id_3,
  FBB_JN_1_DengJi,
  FBB_JN_2_DengJi,
  FBB_JN_3_DengJi,
  FBB_attr_JN_Id_1,
  FBB_attr_JN_Id_2,
  FBB_attr_JN_Id_3,
  FBB_attr_JN_1_DengJi,
  FBB_attr_JN_2_DengJi,
  FBB_attr_JN_3_DengJi,
  FBB_attr_Id_1,  // as many as there are attributes, in the server's order
  FBB_attr_Id_2,
  FBB_attr_Id_3,
  FBB_attr_1_Value = FBB_attr_Id_1 + kAttributeColumns,
  FBB_ATTR_HP = FBB_attr_1_Value + kAttributeColumns,
  FBB_ATTR_PHY_ATK = FBB_ATTR_HP + 2,
  FBB_ATTR_MAG_ATK = FBB_ATTR_HP + 4,
  FBB_ATTR_HIT = FBB_ATTR_HP + 6,
  FBB_ATTR_DOUBLE = FBB_ATTR_HP + 8,
  FBB_ATTR_ANGRY_RECOVER = FBB_ATTR_HP + kAttributeColumns - 1,
  FBB_NEXT_ATTR_HP,
  FBB_NEXT_ATTR_PHY_ATK = FBB_NEXT_ATTR_HP + 2,
  FBB_NEXT_ATTR_MAG_ATK = FBB_NEXT_ATTR_HP + 4,
  FBB_NEXT_ATTR_HIT = FBB_NEXT_ATTR_HP + 6,
  FBB_NEXT_ATTR_DOUBLE = FBB_NEXT_ATTR_HP + 8,
  FBB_NEXT_ATTR_ANGRY_RECOVER = FBB_NEXT_ATTR_HP + kAttributeColumns - 1,
  FBB_ALL_Length
};

}  // namespace plorx
