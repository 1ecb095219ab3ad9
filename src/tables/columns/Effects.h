#pragma once

namespace plorx {

// What a skill looks like: lists of effects, effects, bullets and the actions they play.

// animeffect_main_conf
enum {
  JNSJID_id,
  JNSJID_id1,   // attack_effect_id_1
  JNSJID_id2,   // attack_effect_id_2
  JNSJID_id3,   // attack_effect_id_3
  JNSJID_id4,   // attack_effect_id_4
  JNSJID_id5,   // attack_effect_id_5
  JNSJID_id6,   // attack_effect_id_6
  JNSJID_id7,   // attack_effect_id_7
  JNSJID_id8,   // attack_effect_id_8
  JNSJID_id9,   // attack_effect_id_9
  JNSJID_id10,  // attack_effect_id_10
  JNSJID_id11,  // attack_effect_id_11
  JNSJID_id12,  // attack_effect_id_12
  JNSJID_id13,  // attack_effect_id_13
  JNSJID_id14,  // attack_effect_id_14
  JNSJID_id15,  // attack_effect_id_15
  JNSJID_LENGTH = JNSJID_id15,
};

// animeffect_shouji_effect_conf
enum {
  JNSJ_Effect_id,                // id
  JNSJ_Effect_ScheduleDelay,     // schedule_delay
  JNSJ_Effect_Target,            // target
  JNSJ_Effect_parts,             // parts
  JNSJ_Effect_RESOURCTYPE,       // resource_type
  JNSJ_Effect_DIRECTIONTYPE,     // direction_type
  JNSJ_Effect_framesCount,       // attack_effect_frames_count
  JNSJ_Effect_framesIndex,       // frames_index
  JNSJ_Effect_name,              // attack_effect_str
  JNSJ_Effect_ARMATUREANIMNAME,  // armature_anim_name
  JNSJ_Effect_BULLETID,          // bullet_id
  JNSJ_Effect_Hue,               // hue
  JNSJ_Effect_Binding_armature,  // binding_armature
  JNSJ_Effect_delay,             // delay
  JNSJ_Effect_Repeat,            // repeat
  JNSJ_Effect_CAN_REMOVE,        // can_remove
  JNSJ_Effect_anchorPoint_X,     // anchor_point_x
  JNSJ_Effect_anchorPoint_Y,     // anchor_point_y
  JNSJ_Effect_zOrder,            // zorder
  JNSJ_Effect_position_X,        // positionx
  JNSJ_Effect_position_Y,        // positiony
  JNSJ_FLIP_FALSE,
  JNSJ_Action_Seq_ID,
  JNSJ_speed_same_with_hero,
};

// animeffect_bullet_conf
enum {
  BULLET_TARGET = 1,
  BULLET_PARTS,
  BULLET_RESOURCTYPE,               // resource_type
  BULLET_RESCOUNT,                  // bullet_resources_count
  BULLET_RESNAME,                   // bullet_resources
  BULLET_ARMATURE_MOVE_ANIMNAME,    // armature_move_anim_name
  BULLET_ARMATURE_ATTACK_ANIMNAME,  // armature_attack_anim_name
  BULLET_DELAY,
  BULLET_REPEAT,
  BULLET_ANCHORPOINT_X,  // anchor_point_x
  BULLET_ANCHORPOINT_Y,  // anchor_point_y
  BULLET_POSITION_X,     // positionx
  BULLET_POSITION_Y,     // positiony
  BULLET_ORIGIN_X,
  BULLET_ORIGIN_Y,
  BULLET_SIZE_WIDTH,
  BULLET_SIZE_HEIGHT,
  BULLET_ROTATE,         // bullet_rotaing
  BULLET_TOUCHTYPE,      // bullet_type
  BULLET_BALLISTICTYPE,  // ballistic_way
  BULLET_SPEED,
  BULLET_ACTION_SEQ_ID,
  BULLET_ATTACK_EFFECT_ID,
  BULLET_BULLET_HURT_EFFECT_ID,
};

// animeffect_res_action_conf
enum {
  JNActionSeq_id,
  JNActionSeq_scale_X,      // begin_scale_x
  JNActionSeq_scale_Y,      // begin_scale_y
  JNActionSeq_fade,         // begin_fade
  JNActionSeq_RotateAngle,  // begin_rotate
  JNActionSeq_id1,          // action_id_1
  JNActionSeq_id2,          // action_id_2
  JNActionSeq_id3,          // action_id_3
  JNActionSeq_id4,          // action_id_4
  JNActionSeq_id5,          // action_id_5
  JNActionSeq_id6,          // action_id_6
};

// animeffect_action_desc_conf
enum {
  JNAction_id,              // action_id
  JNAction_type,            // action_type
  JNAction_begin_time,      // action_begin_time
  JNAction_duration,        // action_duration
  JNAction_end_parameter,   // action_end_parameter
  JNAction_end_parameter2,  // action_end_parameter2
};

}  // namespace plorx
