#pragma once  // To know whether a pet or an ally is active, its rank, what its next step takes: Companion
#include "net/net_object.h"
#include "tables/companions.h"
#include "tables/growth.h"
#include "tables/items.h"

// A pet, an ally or growing wings with all that the tables say about it. It need not be the player's: an object with a
// config id will do.
//
//   Companion pet(view->GetViewObject(slot));
//   SetText(ui.stage, pet.RankText());
struct Companion {
  explicit Companion(Ref<NetObject> object);

  Ref<NetObject> object;
  Row<CommonModelCfg> model;  // none where the tables don't have it
  Row<CommonGrowthUpgradeCfg> level;  // an empty row where there is none

  enum Kind { Ally = 1, Pet = 2, Wings = 3 };  // of NPCType

  explicit operator bool() const { return bool(model); }
  bool Is(Kind kind) const { return model && model->NPCType == kind; }
  bool IsTimed() const { return !Is(Wings) && model->IsAddTime == 1; }  // it comes for some days
  bool IsActive() const;  // it goes with him; before that it has to be won over
  bool IsHighest() const { return level->MaxLevel == 1; }
  std::string Name() const;
  std::string RankText() const;
  ItemInfo StepItem() const;  // what its next step takes; item 0 where it takes none
  Row<CommonGrowthPropCfg> Promise() const;  // what its level gives; none: the tables don't say
  std::vector<int64_t> Gains() const;  // the same, packed
  int UnlockedSkills() const;  // so many of its skillBagArray

  int View() const { return std::max(0, int(object->ID())); }
  int Slot() const;  // -1: he doesn't have it
};
