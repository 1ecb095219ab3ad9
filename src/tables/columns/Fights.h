/*
 * Names the column positions of three battle settings sheets. Each enum starts at 1, leaving
 * column 0 unnamed, and counts up in column order.
 */
#pragma once

namespace plorx {

// What each kind of battle shows and allows.

// fightconst_fight_conf
enum {
  config_pauseMenu = 1,
  config_changci,
  config_box,
  config_jinqian,
  config_zidongbt,
  config_enable,
  config_zidongdetailValue,
  config_tips,
  config_isCreateEnemy,
  config_quitMenu,
  config_juqing,
  config_fabao,
  config_fulu,
  config_skillicon,
  config_player_info,
  config_checkEnemyCard,
  config_combine_skill,
  config_skip_fight,
};

// fightconst_fight_result_conf
enum {
  result_reward = 1,
  result_star,
  result_back,
  result_replay,
  result_vedio,
  // The prefix differs, but this is still part of the same run, at position 6.
  hurt_count,
  result_addgold,
  result_nextLevel,
  result_showCardExp,
  result_jinqian_exp,
};

// fightconst_ready_fight_conf
enum {
  KRconfig_fabao1 = 1,
  KRconfig_fulu1,
  KRconfig_card1,
  KRconfig_friendCard1,
  // The second group repeats the first four names in the same order, so each is 4 further on:
  // kRconfig_card1 is 3 and KRconfig_card2 is 7.
  KRconfig_fabao2,
  KRconfig_fulu2,
  KRconfig_card2,
  KRconfig_friendCard2,
};

}  // namespace plorx
