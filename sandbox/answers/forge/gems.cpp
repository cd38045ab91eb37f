/*
 * Answers the requests to put gems into worn gear, take them out or raise them, and to forge suit
 * levels or undo them. Gems are kept as ids in numbered properties of the object from OwnerAt,
 * which for weapons is their box, while the suit level stays on the piece itself. Checks come
 * first, and each successful change ends with Grow, so that the new state counts.
 */
#include "records/forge.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/forge/forged.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/errors.h"
#include "tables/equipment.h"
#include "tables/homes.h"
#include "tables/recipes.h"
#include "tables/suits.h"

namespace sandbox {

// Gems in worn pieces, and forging pieces to suits.

namespace {
Row<EquipMainCfg> ConfigOf(const Ref<Item>& thing) { return thing ? FindPiece(thing->configId) : nullptr; }

std::string NameOf(int groove) { return "Jewel" + std::to_string(groove); }

// Finds a recipe by its ingredients, not by its result. If several use the gem, the first in the
// table wins.
const CompsiteItemCfg* RecipeFor(int gem) {
  for (auto& [group, recipes] : ConfigManager::Get<CompsiteItemCfgLoader>()->GetData())
    for (const CompsiteItemCfg& recipe : recipes)
      if (std::ranges::find(recipe.NeedItemList, gem, &CompoundItem::id) != recipe.NeedItemList.end()) return &recipe;
  return nullptr;
}
}  // namespace

ANSWERS {
  On<PutGemIn>([](Player& p, const PutGemIn& wish) {
    const int slot = wish.place, groove = wish.groove;
    Ref<Item> gem = p.Bag().SeenAt(wish.gem);
    auto row = gem ? GameItemUtil::GetItemMainCfg(gem->configId) : nullptr;
    auto piece = ConfigOf(p.Bag(Worn).At(slot));
    // A GemType of 0 is refused on its own, or else a thing that is no gem would match a piece
    // that takes none.
    if (!row || !piece || row->GemType == 0 || row->GemType != piece->GemType) return p.Error(NotPossibleNow);
    if (!IsOpen(p, slot, groove)) return p.Notice("gem_place_closed");
    ServerObject* owner = OwnerAt(p, slot);
    // Read before the groove is overwritten, because the old gem goes back to the player below.
    const int before = owner->Int(NameOf(groove)), now = row->ID;
    p.Bag().Take(wish.gem);
    owner->Set(NameOf(groove), now);
    if (IsThing(before)) Give(p, {{before, 1}});
    Grow(p);
  });
  On<TakeGemOut>([](Player& p, const TakeGemOut& wish) {
    ServerObject* owner = OwnerAt(p, wish.place);
    // The range check keeps a wrong groove number from naming another property. IsOpen isn't
    // asked, so a gem can still be taken out of a groove that has closed.
    const int gem = owner && wish.groove >= 0 && wish.groove <= VipGroove ? owner->Int(NameOf(wish.groove)) : 0;
    if (gem < 1) return p.Error(NotPossibleNow);
    owner->Set(NameOf(wish.groove), 0);
    if (IsThing(gem)) Give(p, {{gem, 1}});
    else GivesAway(p);  // an update has removed it
    Grow(p);
  });
  On<RaiseGem>([](Player& p, const RaiseGem& wish) {
    ServerObject* owner = OwnerAt(p, wish.place);
    const int gem = owner && wish.groove >= 0 && wish.groove <= VipGroove ? owner->Int(NameOf(wish.groove)) : 0;
    const CompsiteItemCfg* recipe = gem > 0 ? RecipeFor(gem) : nullptr;
    if (!recipe) return p.Error(NotPossibleNow);
    // Closed for players who aren't VIPs.
    if (wish.groove == VipGroove && !IsOpen(p, wish.place, VipGroove)) return p.Notice("question_void");
    Amounts price;
    // The gem in the groove counts as one of those needed: a recipe for 3 takes 2 from the player.
    // Other ingredients are paid in full.
    for (const CompoundItem& need : recipe->NeedItemList) price.emplace_back(need.id, need.count - (need.id == gem));
    if (!Pay(p, price)) return p.Error(NotPossibleNow);
    owner->Set(NameOf(wish.groove), recipe->GetItem);
    Grow(p);
  });

  On<ForgeToSuit>([](Player& p, const ForgeToSuit& wish) {
    Ref<Item> thing = p.Bag(Worn).SeenAt(wish.place);
    auto piece = ConfigOf(thing);
    const int level = thing ? thing->Get(prop::SuitLevel) + 1 : 0;
    // An empty price stands for a level that doesn't exist. HandOver comes last in the condition
    // below, so nothing is taken if an earlier check fails.
    const Amounts price = piece ? SuitPrice(*thing, level) : Amounts();
    // given back when the player undoes this level, so it doesn't count as spent
    if (price.empty() || IsLent(*thing) || level > piece->SuitMaxLevel || !HandOver(p, price))
      return p.Error(NotPossibleNow);
    thing->Set(prop::SuitLevel, level);
    Grow(p);
  });
  On<ForgeBack>([](Player& p, const ForgeBack& wish) {
    Ref<Item> thing = p.Bag(Worn).SeenAt(wish.place);
    const int level = thing ? thing->Get(prop::SuitLevel) : 0;
    if (level < 1) return p.Error(NotPossibleNow);
    thing->Set(prop::SuitLevel, level - 1);
    // Returns the price of the level just undone: going from 2 to 1 gives back what level 2 costs.
    Give(p, SuitPrice(*thing, level));
    Grow(p);
  });
}

}  // namespace sandbox
