#pragma once

#include <string_view>

namespace plorx {

// The start-up chain, in its order.
inline constexpr std::string_view ge_start_app = "ge_start_app";
inline constexpr std::string_view ge_getnetcfg_ok = "ge_getnetcfg_ok";
inline constexpr std::string_view ge_init_sdk = "ge_init_sdk";
inline constexpr std::string_view ge_init_sdk_finish = "ge_init_sdk_finish";
inline constexpr std::string_view ge_check_version = "ge_check_version";
inline constexpr std::string_view ge_preloading = "ge_preloading";
inline constexpr std::string_view ge_load_ofuda = "ge_load_ofuda";  // double: done part, up to 1

inline constexpr std::string_view ge_start_load_comm_res = "ge_start_load_comm_res";
inline constexpr std::string_view ge_load_comm_res_ok = "ge_load_comm_res_ok";
inline constexpr std::string_view ge_release_comm_res = "ge_release_comm_res";

// The connection waits for an answer, has one again, gave up.
inline constexpr std::string_view ge_stop_xianmen_red_send = "ge_stop_xianmen_red_send";
inline constexpr std::string_view ge_start_xianmen_red_send = "ge_start_xianmen_red_send";
inline constexpr std::string_view ge_net_error_warnning = "ge_net_error_warnning";
// The player tries again after a login got no answer: it is for who has sent it to do so anew.
inline constexpr std::string_view ge_login_lost = "ge_login_lost";

}  // namespace plorx
