#pragma once
#include "base/enum_names.h"
#include "net/net_object.h"

ENUM(PromitType, BackPack = 0, Equip, Activity, ItemUse, Boss, Medicine);
ENUM(Equip_Type, Wear = 0, See);  // whether the player may put it on

// One of the small suggestions of the main screen, put this on, use that.
struct IetmPrompt {
  PromitType promitType = PromitType::BackPack;
  int ID = 0;               // of the thing, the activity or the boss's rule
  Ref<NetObject> equip;     // the piece, for Equip
  Equip_Type equipType = Equip_Type::Wear;
};
using IetmPrompts = Box<std::vector<IetmPrompt>>;  // as an argument
