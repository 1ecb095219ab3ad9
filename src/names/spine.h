/*
 * Gives four skeletons three paths each in plorx::res, the picture taking the bare name and the
 * others an _atlas or _json ending.
 */
#pragma once

#include "names/ResourceName.h"

// Skeleton animations: data, atlas and atlas picture.
#define RES_SPINE(F, V) \
  V(jiangziya_atlas, "spine/jiangziya.atlas") V(jiangziya_json, "spine/jiangziya.json") \
  V(jiangziya, "spine/jiangziya.png") V(yingdao_atlas, "spine/yingdao.atlas") \
  V(yingdao_json, "spine/yingdao.json") V(yingdao, "spine/yingdao.png") \
  V(zjm_phb_atlas, "spine/zjm_phb_.atlas") V(zjm_phb_json, "spine/zjm_phb_.json") \
  V(zjm_phb, "spine/zjm_phb_.png") V(login_wait_atlas, "spine/wait.atlas") \
  V(login_wait_json, "spine/wait.json") V(login_wait, "spine/wait.png")

namespace plorx::res {
RES_SPINE(RES_FRAME, RES_VALUE)
}
