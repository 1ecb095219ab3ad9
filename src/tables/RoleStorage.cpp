/*
 * Keeps settings apart by role: the role's gid is appended to the setting's name, and the result
 * is the key in the platform's storage. The gid is read anew at each call, so it has to be set
 * before a role's settings are used; until then the keys end in "_0".
 */
#include "tables/RoleStorage.h"

#include "platform/Platform.h"
#include "platform/Storage.h"
#include "runtime/ScriptMgr.h"
#include "tables/RoleState.h"

namespace plorx {

namespace {
Storage& storage() { return *Platform::current().storage; }
}  // namespace

RoleState& RoleState::getInstance() { return ScriptMgr::current().get<RoleState>(); }

std::string getRoleUserDataFileName(std::string_view name) {
  // "sound" for the gid 42 becomes "sound_42".
  return std::string(name) + "_" + std::to_string(RoleState::getInstance().gid);
}

int64_t getRoleUserDataIntByKey(std::string_view name) {
  return storage().getInteger(getRoleUserDataFileName(name));
}

void setRoleUserDataIntByKey(std::string_view name, int64_t value) {
  storage().setInteger(getRoleUserDataFileName(name), value);
}

bool getRoleUserDataBoolByKey(std::string_view name) { return getRoleUserDataIntByKey(name) > 0; }

void setRoleUserDataBoolByKey(std::string_view name, bool value) {
  // The bool converts to 1 or 0, which fits the test for above 0 on reading.
  setRoleUserDataIntByKey(name, value);
}

std::string getRoleUserDataStringByKey(std::string_view name) {
  return storage().getString(getRoleUserDataFileName(name));
}

void setRoleUserDataStringByKey(std::string_view name, std::string_view value) {
  storage().setString(getRoleUserDataFileName(name), value);
}

}  // namespace plorx
