#pragma once
#include "base/enum_names.h"
#include "net/net_object.h"

ENUM(PromitType, BackPack = 0, Equip, Activity, ItemUse, Boss, Medicine, Chest);
ENUM(Equip_Type, Wear = 0, See);  // whether the player may put it on

// One of the small suggestions of the main screen, put this on, use that, as it is told from scene to scene. What each
// kind does stands in hud/prompts: Boss in BossOffer.
struct IetmPrompt {
  PromitType promitType = PromitType::BackPack;
  int ID = 0;               // of the thing, the activity or the boss's rule; for Chest the boss
  Ref<NetObject> equip;     // the piece, for Equip
  Equip_Type equipType = Equip_Type::Wear;
  std::string kind;         // the class, of those that have no number above
  bool operator==(const IetmPrompt&) const = default;
  void Clear() { *this = {.promitType = PromitType::Activity, .equipType = Equip_Type::See}; }
};
using IetmPrompts = Box<std::vector<IetmPrompt>>;  // as an argument
