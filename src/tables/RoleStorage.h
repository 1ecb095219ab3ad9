#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace plorx {

// Settings that the device keeps for each role. What was never set reads 0, false or "".
std::string getRoleUserDataFileName(std::string_view name);

int64_t getRoleUserDataIntByKey(std::string_view name);
void setRoleUserDataIntByKey(std::string_view name, int64_t value);

// Stored as a whole number: above 0 is true.
bool getRoleUserDataBoolByKey(std::string_view name);
void setRoleUserDataBoolByKey(std::string_view name, bool value);

std::string getRoleUserDataStringByKey(std::string_view name);
void setRoleUserDataStringByKey(std::string_view name, std::string_view value);

}  // namespace plorx
