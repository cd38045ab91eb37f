#pragma once
#include "base/enum_names.h"
#include "net/net_object.h"

ENUM(PromitType, BackPack = 0, Equip, Activity, ItemUse, Boss, Medicine);
ENUM(Equip_Type, Wear = 0, See);  // whether the player can wear it

// A small suggestion on the main screen, such as to put on a piece of gear or to use an item.
struct IetmPrompt {
  PromitType promitType = PromitType::BackPack;
  int ID = 0;            // the ID of the item, the activity or the boss's rule
  Ref<NetObject> equip;  // the piece of gear, for PromitType::Equip
  Equip_Type equipType = Equip_Type::Wear;
  int64_t returns = 0;  // when the boss appears, for PromitType::Boss; 0: unknown
};
using IetmPrompts = Box<std::vector<IetmPrompt>>;  // for use as an argument
