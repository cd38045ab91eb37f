#pragma once  // To show another player as a figure, by what the server says about his looks: FigureOf
#include "net/net_object.h"
#include "tables/roles.h"

struct PlayerLook {
  int style = 0, sex = 0, body = 0, head = 0, weapon = 0, wing = 0;
  bool operator==(const PlayerLook&) const = default;
};
// For a UIModel, which has to load it anew: ui.model->ChangeNetObjModel(FigureOf(look), true).
Ref<NetObject> FigureOf(const PlayerLook& look);
