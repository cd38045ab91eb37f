#pragma once
#include "tables/roles.h"

// Levels beyond the top level of a role begin anew, with a mark.
struct ShownLevel {
  ShownLevel(int level, Row<RoleKeyCfg> role)
      : isBeyondTop(role && level > role->TopLevel),
        level(isBeyondTop ? level - role->TopLevel : level) {}
  bool isBeyondTop;
  int level;
};
