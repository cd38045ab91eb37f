#pragma once
#include "net/net_object_manager.h"
#include "tables/property_texts.h"
#include "tables/runes.h"

// Runes lie in the rune bag, and eight of them in the rune box, where they make the player stronger. A rune's kind is
// a bit mask: the box holds no two that share one.
constexpr int stampedRune = 2100;  // others are chips, which only resolve

inline Row<RuneMainCfg> RuneOf(const Ref<NetObject>& thing) {
  return thing ? ConfigManager::Get<RuneMainCfgLoader>()->GetConfig(thing->ConfigID()) : nullptr;
}
Ref<NetObject> SetRune(int place);  // the one that is set there
int OpenRunePlaces();
std::vector<GameItemUtil::Gain> RuneGains(const Ref<NetObject>& rune);  // without what follows from others
