#pragma once
#include <string>

#include "net/net_object_manager.h"
#include "tables/souls.h"

// Souls lie in the soul bag, and seven of them in the soul box, where they make the player stronger. A soul's kind is a
// bit mask: the box holds no two that share one.
constexpr int lifeStar = 8192;

struct SoulAt {
  int slot = 0;
  Ref<NetObject> soul;
  Row<SoulMainCfg> config;
};
Row<SoulMainCfg> SoulRow(const Ref<NetObject>& soul);
std::vector<SoulAt> SoulsIn(E_VIEW_ID_DEF view);  // by their slots
Ref<NetObject> WornSoul(int place);
bool IsKindWorn(int kind);
int SoulPlaceOpensAt(int place);  // a level
inline bool IsSoulPlaceOpen(int place) { return MainPlayer()->Get(prop::Level) >= SoulPlaceOpensAt(place); }
