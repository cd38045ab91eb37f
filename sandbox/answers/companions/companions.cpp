/*
 * Turns what the player's companions have into strength for the player, and tells which gear and
 * food are still useful. AddCompanions answers the Growing event by adding up the companions' own
 * gains, their skills, gear, accessories, permanent food and mount skins. Feeding such food raises
 * a stored count and then calls Grow, so that the new count is included. The answers to
 * ThingOffered read the same bags and counts to report how many of a thing the player could use.
 */
#include "sandbox/answers/companions/companions.h"

#include "records/companions.h"
#include "records/mounts.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/containers.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "tables/companion_gear.h"
#include "tables/equipment.h"
#include "tables/growth.h"
#include "tables/items.h"
#include "tables/mounts.h"
#include "tables/properties.h"
#include "tables/skills.h"

namespace sandbox {

// Feeding companions, and what they give the player.

// ---- skills

// Adds the skills of the pet, the ally and the grown wings that are in use, and those that allies have learned.
static void AddSkills(Player& p, Gains& gains) {
  std::vector<int> skills;
  // The lookups may find nothing, as when no pet is chosen, so each result is checked before its
  // skills are copied.
  for (const Ref<Item>& companion : {p.Bag(Pets).Find(p.Get(prop::CutePet)), p.Bag(Pets).Find(GrownWingsOf(p)),
           p.Bag(Fighting).Find(p.Get(prop::FightPet))})
    if (companion) std::ranges::copy(SkillsOf(*companion), std::back_inserter(skills));
  for (auto& [slot, learned] : p.Bag(OfLore).Items()) skills.push_back(learned->configId);
  for (int skill : skills) {
    auto main = FindSkill(skill);
    // The gains depend on the skill and its level together. Skills without a row in either table
    // are skipped and give nothing.
    auto gives = main ? ConfigManager::Get<SkillUpdateCfgLoader>()->GetSkillUpdateCfg(skill, main->Level) : nullptr;
    if (!gives) continue;
    gains.Add(gives->SkillProperty1, gives->SkillValue1);
    gains.Add(gives->SkillProperty2, gives->SkillValue2);
  }
}

// Adds the strength of all mounts, pets and allies to the player's own.
static void AddCompanions(Player& p, Gains& gains) {
  for (int view : {15, 16, 17, 18})
    for (auto& [slot, companion] : p.Bag(view).Items()) {
      // companions whose time is over add nothing
      if (const int64_t until = companion->Get(prop::EnableTime); until > 0 && until <= p.world.Now()) continue;
      // A lore share of 0.2 multiplies the companion's own gains by 1.2. Skills, gear and
      // accessories are added separately below and don't get this factor.
      const float lore = 1 + LoreGains::Of(companion)[0].share;
      gains.Add(GainsOf(*companion), lore);
    }
  AddSkills(p, gains);
  for (int view : {OfMount, OfAllies})
    for (auto& [slot, worn] : p.Bag(view).Items())
      if (auto piece = FindPiece(worn->configId)) gains.Add({piece->AddProp0, piece->AddProp1, piece->AddProp2});
  for (int view : {16, 17})
    for (auto& [slot, ally] : p.Bag(view).Items()) {
      for (const Keepsakes& worn : Keepsakes::Of(ally))
        if (auto keepsake = GameItemUtil::GetItemMainCfg(worn.item)) gains.Add(Unpack({keepsake->AddProp0}));
    }
  // Permanent food counts once for each time it was fed: after 12 feedings its property is added
  // twelvefold.
  for (const FosterCounts& its : FosterCounts::Of(p))
    if (auto food = ConfigManager::Get<CommonGrowthFosterCfgLoader>()->GetConfig(its.foster))
      gains.Add(food->propLong, float(its.fed));
  for (const MountSkins& known : MountSkins::Of(p))
    if (auto look = ConfigManager::Get<MountSkinCfgLoader>()->GetConfig(known.skin))
      gains.Add({look->AddProp0, look->AddProp1, look->AddProp2});
  // The skin in use gives its fourth property on top of the three that the loop above adds for
  // each known skin.
  if (auto worn = ConfigManager::Get<MountSkinCfgLoader>()->GetConfig(p.Get(prop::MountFacadeCfgId)))
    gains.Add(Unpack({worn->AddProp3}));
}

// ---- gear: one piece for each place

static int64_t IsWanted(Player& p, int view, int place, const EquipMainCfg& piece) {
  // Gives 1 if the place is empty or holds a piece with a lower score, otherwise 0. A piece of
  // equal score isn't wanted.
  Ref<Item> worn = p.Bag(view).At(place);
  auto its = worn ? FindPiece(worn->configId) : nullptr;
  return !its || its->EquipScore < piece.EquipScore;
}
static void TellGear(Player& p, int thing, Need& need) {
  if (auto piece = FindPiece(thing)) {
    if (const int place = GetEquipPos<BeautyEquipType>(thing))
      need.Takes(AlliesOpen, IsWanted(p, OfAllies, place, *piece));
    if (const int place = GetEquipPos<MountEquipType>(thing))
      need.Takes(MountsOpen, IsWanted(p, OfMount, place, *piece));
  }
  if (auto keepsake = GameItemUtil::GetItemMainCfg(thing); keepsake && keepsake->Script == "GrowthEquip") {
    // Each ally without the accessory can take one, whether she is at the player's side or at
    // rest. With five allies, two of whom wear it, the answer is 3.
    int64_t without = 0;  // allies without this accessory
    for (int view : {16, 17})
      for (auto& [slot, ally] : p.Bag(view).Items()) without += !Keepsakes::Has(ally, &Keepsakes::item, thing);
    need.Takes(AlliesOpen, without);
  }
}

ANSWERS {
  When(Growing, AddCompanions);
  When(ThingOffered, TellGear);
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    for (auto& [id, food] : ConfigManager::Get<CommonGrowthFosterCfgLoader>()->GetData())
      if (food.ConsumeItem == thing) {
        // The food's growth type selects the function it belongs to: 2 gives PetsOpen. Types
        // outside 0 to 3 are moved to the nearer end, which keeps the index within the array.
        constexpr int opens[] = {0, AlliesOpen, PetsOpen, MountsOpen};
        need.Takes(
            opens[std::clamp(food.GrowthType, 0, 3)], std::max(0, food.MaxCount - FosterCounts::Find(p, id)->fed));
      }
  });
  On<FosterCompanions>([](Player& p, const FosterCompanions& wish) {
    auto food = ConfigManager::Get<CommonGrowthFosterCfgLoader>()->GetConfig(wish.food);
    FosterCounts his = *FosterCounts::Find(p, wish.food);
    // Pay stands last because the conditions are tried from left to right: an unknown food or a
    // full count is refused before an item is taken.
    if (!food || his.fed >= food->MaxCount || !Pay(p, {{food->ConsumeItem, 1}})) return p.Error(NotPossibleNow);
    ++his.fed;
    FosterCounts::Of(p).Put(his);
    Grow(p);
  });
}

}  // namespace sandbox
