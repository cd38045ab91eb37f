#pragma once
#include "net/net_object_manager.h"
#include "tables/property_texts.h"
#include "tables/runes.h"

// Runes are in the rune bag. Up to eight are in the rune box, where they make the player stronger. A rune's kind is a
// bit mask; two runes in the box can't share a bit.
constexpr int stampedRune = 2100;  // the type of runes; other types can only be salvaged

inline Row<RuneMainCfg> RuneOf(const Ref<NetObject>& thing) {
  return thing ? ConfigManager::Get<RuneMainCfgLoader>()->GetConfig(thing->ConfigID()) : nullptr;
}
Ref<NetObject> SetRune(int place);  // the rune in that slot of the rune box
int OpenRunePlaces();
// Without gains that follow from other properties.
std::vector<GameItemUtil::Gain> RuneGains(const Ref<NetObject>& rune);
