#pragma once
#include "net/net_object.h"

// Makes an object to show an NPC in a panel. It looks like the NPC in the world. NPCs that are dressed like players are
// put together like a player. Returns none if the NPC's look is unknown.
Ref<NetObject> MakeNpcFigure(int npc);
