#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/forge/forged.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/errors.h"
#include "tables/equipment.h"
#include "tables/recipes.h"
#include "tables/suits.h"

namespace sandbox {

// Gems in worn pieces, and the suits that they are forged to.

namespace {
Row<EquipMainCfg> ConfigOf(const Ref<Item>& thing) { return thing ? FindPiece(thing->configId) : nullptr; }

std::string NameOf(int groove) { return "Jewel" + std::to_string(groove); }

const CompsiteItemCfg* RecipeFor(int gem) {
  for (auto& [group, recipes] : ConfigManager::Get<CompsiteItemCfgLoader>()->GetData())
    for (const CompsiteItemCfg& recipe : recipes)
      if (std::ranges::find(recipe.NeedItemList, gem, &CompoundItem::id) != recipe.NeedItemList.end()) return &recipe;
  return nullptr;
}
}  // namespace

ANSWERS {
  On(CLIENT_CUSTOMMSG_ENCHASE_EQUIP, [](Player& p, Args a) {  // 1, a place, a groove, and where the gem lies
    const int slot = a.Int(1), groove = a.Int(2);
    Ref<Item> gem = p.Bag().At(a.Int(3));
    auto row = gem ? GameItemUtil::GetItemMainCfg(gem->configId) : nullptr;
    auto piece = ConfigOf(p.Bag(Worn).At(slot));
    if (!row || !piece || row->GemType == 0 || row->GemType != piece->GemType || !IsOpen(p, slot, groove))
      return p.Error(NotPossibleNow);
    Thing* owner = OwnerAt(p, slot);
    const int before = owner->Int(NameOf(groove)), now = row->ID;
    p.Bag().Take(a.Int(3));
    owner->Set(NameOf(groove), now);
    if (before > 0) Give(p, {{before, 1}});
    Grow(p);
  });
  On(CLIENT_CUSTOMMSG_DISASSEMBLE_JEWEL, [](Player& p, Args a) {
    Thing* owner = OwnerAt(p, a.Int(1));
    const int gem = owner && a.Int(2) >= 0 && a.Int(2) <= VipGroove ? owner->Int(NameOf(a.Int(2))) : 0;
    if (gem < 1) return p.Error(NotPossibleNow);
    owner->Set(NameOf(a.Int(2)), 0);
    Give(p, {{gem, 1}});
    Grow(p);
  });
  On(CLIENT_CUSTOMMSG_UPGRADE_JEWEL, [](Player& p, Args a) {  // the set gem counts as one of those that it takes
    Thing* owner = OwnerAt(p, a.Int(1));
    const int gem = owner && a.Int(2) >= 0 && a.Int(2) <= VipGroove ? owner->Int(NameOf(a.Int(2))) : 0;
    const CompsiteItemCfg* recipe = gem > 0 ? RecipeFor(gem) : nullptr;
    if (!recipe) return p.Error(NotPossibleNow);
    Amounts price;
    for (const CompoundItem& need : recipe->NeedItemList) price.emplace_back(need.id, need.count - (need.id == gem));
    if (!Pay(p, price)) return p.Error(NotPossibleNow);
    owner->Set(NameOf(a.Int(2)), recipe->GetItem);
    Grow(p);
  });

  On(CLIENT_CUSTOMMSG_SUIT_EQUIP, [](Player& p, Args a) {  // 1, and a place
    Ref<Item> thing = p.Bag(Worn).At(a.Int(1));
    auto piece = ConfigOf(thing);
    const int level = thing ? thing->Int("SuitLevel") + 1 : 0;
    auto step = piece ? ConfigManager::Get<ForgingCfgLoader>()->GetConfig(piece->ForgingID, level) : nullptr;
    if (!step || IsLent(*thing) || level > piece->SuitMaxLevel || !Pay(p, CostOf(step->ConsumeID)))
      return p.Error(NotPossibleNow);
    thing->Set("SuitLevel", level);
    Grow(p);
  });
  On(CLIENT_CUSTOMMSG_UNSUIT_EQUIP, [](Player& p, Args a) {
    Ref<Item> thing = p.Bag(Worn).At(a.Int(1));
    if (!thing || thing->Int("SuitLevel") < 1) return p.Error(NotPossibleNow);
    GivesAway(p);
    thing->Add("SuitLevel", -1);
    Grow(p);
  });
}

}  // namespace sandbox
