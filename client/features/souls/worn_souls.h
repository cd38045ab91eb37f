#pragma once
#include <string>

#include "net/net_object_manager.h"
#include "tables/souls.h"

// Souls are in the soul bag. Up to seven are in the soul box, where they make the player stronger. A soul's kind is a
// bit mask; two souls in the box can't share a bit.
constexpr int lifeStar = 8192;

struct SoulAt {
  int slot = 0;
  Ref<NetObject> soul;
  Row<SoulMainCfg> config;
};
Row<SoulMainCfg> SoulRow(const Ref<NetObject>& soul);
std::vector<SoulAt> SoulsIn(E_VIEW_ID_DEF view);  // in the order of their slots
Ref<NetObject> WornSoul(int place);
bool IsKindWorn(int kind);
int SoulPlaceOpensAt(int place);  // the player's level that unlocks the slot
inline bool IsSoulPlaceOpen(int place) { return MainPlayer()->Get(prop::Level) >= SoulPlaceOpensAt(place); }
