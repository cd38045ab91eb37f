#pragma once
#include "net/net_object.h"

// An object to show somebody in a panel by: as he stands in the world, or, when he is dressed like a player, put
// together like one. None when nobody knows how he looks.
Ref<NetObject> MakeNpcFigure(int npc);
