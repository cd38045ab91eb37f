#pragma once
#include "core/opening.h"
#include "net/net_object.h"

struct SeeAllies {
  std::string page, further;  // `further` opens above the page
  OPENS("BeautySelectPanel", page, further);
};

struct EquipAlly {
  Ref<NetObject> ally;
  std::optional<int> place;
  OPENS("BeautyEquipPanel", ally, place);
};

struct TeachAlly {
  Ref<NetObject> ally;
  OPENS("BeautySkillUIPanel", ally);
};

struct FeedAllyGear {
  std::optional<Ref<NetObject>> ally;
  OPENS("BeautyPrimordialUIPanel", ally);
};

struct SeeKeepsakes {
  Ref<NetObject> ally;
  OPENS("BeautyFurnishPanel", ally);
};

struct ChooseKeepsake {
  Ref<NetObject> ally;
  int place = 0;
  OPENS("CommonModeEquipPanel", ally, place);
};

struct SeeFood {
  int bag = 0;  // an E_VIEW_ID_DEF: the companion's bag
  std::optional<int> slot;
  OPENS("PerfusionMainPanel", bag, slot);
};

struct RaiseCompanionSkill {
  int bag = 0;  // an E_VIEW_ID_DEF: the companion's bag
  int slot = 0, skill = 0;
  OPENS("SkillLevelPanel", bag, slot, skill);
};

struct ExtendPet {
  int thing = 0;  // the item that extends the pet's time
  OPENS("PetRenewPanel", thing);
};

struct EquipGodBeast {
  int place = 0;
  OPENS("GodBeastEquipPanel", place);
};
