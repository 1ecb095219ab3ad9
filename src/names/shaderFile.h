/*
 * Feeds one list of numbered frames and shader sources into plorx::res, with each shader given as
 * a .fsh and .vsh pair.
 */
#pragma once

#include "names/ResourceName.h"

// Shader sources and the effect frames that lie beside them.
#define RES_SHADER_FILE(F, V) \
  F(fb19_skill1_0) F(fb19_skill1_1) F(fb19_skill1_10) F(fb19_skill1_2) F(fb19_skill1_3) \
  F(fb19_skill1_4) F(fb19_skill1_5) F(fb19_skill1_6) F(fb19_skill1_7) F(fb19_skill1_8) \
  F(fb19_skill1_9) V(hueChange_fsh, "hueChange.fsh") V(hueChange_vsh, "hueChange.vsh") \
  V(MirrorShader_fsh, "MirrorShader.fsh") V(MirrorShader_vsh, "MirrorShader.vsh") \
  V(StoneShader_fsh, "StoneShader.fsh") V(StoneShader_vsh, "StoneShader.vsh") F(ty_fb_sj_huang_0) \
  F(ty_fb_sj_huang_1) F(ty_fb_sj_huang_2) F(ty_fb_sj_huang_3) F(ty_fb_sj_huang_4) \
  F(ty_zhujue_sj_0) F(ty_zhujue_sj_1) F(ty_zhujue_sj_2) F(ty_zhujue_sj_3) F(ty_zhujue_sj_4) \
  F(ty_zhujue_sj_5) F(ty_zhujue_sj_6)

namespace plorx::res {
// The fb19_skill1 frames run from 0 to 10 but stand in text order, so _10 follows _1. Position in
// the list is therefore not the frame number.
RES_SHADER_FILE(RES_FRAME, RES_VALUE)
}
