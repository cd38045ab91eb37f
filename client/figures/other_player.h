#pragma once  // To show another player as a figure, from the data that the server sends: FigureOf
#include "net/net_object.h"
#include "tables/roles.h"

struct PlayerLook {
  int style = 0, sex = 0, body = 0, head = 0, weapon = 0, wing = 0;
  bool operator==(const PlayerLook&) const = default;
};
// Use it with a UIModel, which must reload the figure: ui.model->ChangeNetObjModel(FigureOf(look), true).
Ref<NetObject> FigureOf(const PlayerLook& look);
