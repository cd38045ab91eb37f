#pragma once  // To know whether a pet or ally is active, its rank, or the cost of its next step: Companion
#include "net/net_object.h"
#include "tables/companions.h"
#include "tables/growth.h"
#include "tables/items.h"

// A pet, an ally or growing wings, with all their data from the tables. It needn't belong to the player: any object
// with a config ID will do.
//
//   Companion pet(view->GetViewObject(slot));
//   SetText(ui.stage, pet.RankText());
struct Companion {
  explicit Companion(Ref<NetObject> object);

  Ref<NetObject> object;
  Row<CommonModelCfg> model;  // none if the tables lack it
  Row<CommonGrowthUpgradeCfg> level;  // an empty row if there is none

  enum Kind { Ally = 1, Pet = 2, Wings = 3 };  // the values of NPCType

  explicit operator bool() const { return bool(model); }
  bool Is(Kind kind) const { return model && model->NPCType == kind; }
  bool IsTimed() const { return !Is(Wings) && model->IsAddTime == 1; }  // the player gets it for some days only
  bool IsActive() const;  // the player has unlocked it
  bool IsHighest() const { return level->MaxLevel == 1; }
  std::string Name() const;
  std::string RankText() const;
  ItemInfo StepItem() const;  // the cost of the next step; item 0 if it is free
  Row<CommonGrowthPropCfg> Promise() const;  // the properties that its level gives; none if the tables lack them
  std::vector<int64_t> Gains() const;  // the same, as packed values
  int UnlockedSkills() const;  // how many entries of its skillBagArray are unlocked

  int View() const { return std::max(0, int(object->ID())); }
  int Slot() const;  // -1: the player doesn't have it
};
