/*
 * Ties three panels about roles to a list, a place and an optional name.
 */
#pragma once
#include "core/opening.h"

struct SeeRoles {
  Ref<Object> roles;  // a RoleList
  OPENS("ChooseRolePanel", roles);
};

struct MakeRole {
  int place = 0;
  OPENS("CreateRolePanel", place);
};

struct ConfirmDeletion {
  std::optional<std::string> name;
  OPENS("DeleteRoleUIPanel", name);
};
