/*
 * Uses up ingredients to make tickets, gems, gear, souls and wings. The first three share Make,
 * which checks everything, takes the price and the ingredients and only then rolls the dice, so a
 * failed roll still costs them. Souls and wings keep the same order with rules of their own: souls
 * pass on experience and money, and feathers raise the chance of wings. For all but wings, Outcome
 * turns the result into the reply. TellParts stands apart and tells from which level an ingredient
 * is of use.
 */
#include "tables/recipes.h"

#include <ranges>

#include "records/recipes.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/companions/companions.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/treasures/treasures.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/full_bags.h"
#include "sandbox/world/needs.h"
#include "tables/equipment.h"
#include "tables/property_texts.h"
#include "tables/souls.h"
#include "tables/wing_making.h"

namespace sandbox {

// Crafting items from others.

namespace {
constexpr int Debris = 28;

// Counts the ingredients. Pieces with a gem are kept.
int CountParts(View& view, int thing) {
  int count = 0;
  for (auto& [slot, item] : view.Items())
    if (item->configId == thing && !item->HasGem()) count += std::max(1, item->Amount());
  return count;
}

// Makes the product and takes its price. Returns NONE on success.
E_COMPOUND_FAILD_ENUM Make(Player& p, View& view, int product, int level, int rate,
    const std::vector<CompoundItem>& needs, const Amounts& price = {}) {
  if (p.Get(prop::Level) < level) return E_COMPOUND_FAILD_ENUM_LEVEL;
  // A recipe may list the same item twice. The counts are added up first, so that entries of 2 and
  // 3 ask for 5 pieces and don't both pass with the same 3.
  std::map<int, int> sums;
  for (const CompoundItem& need : needs) sums[need.id] += need.count;
  for (auto [thing, count] : sums)
    if (CountParts(view, thing) < count) return E_COMPOUND_FAILD_ENUM_ITEM;
  // The player would lose the ingredients, because a useless product is replaced by something cheaper.
  if (const Need need = StillOfUse(p, product); need.most < 1) {
    p.Notice(need.why, need.about);
    return E_COMPOUND_FAILD_ENUM_UNKNOW;
  }
  // The last check that can refuse. Once it has passed, the price and the ingredients are gone,
  // whatever the dice say.
  if (!Pay(p, price)) return E_COMPOUND_FAILD_ENUM_MONEY;
  for (auto [thing, count] : sums) TakePlainest(view, thing, count);
  if (!Succeeds(p, rate / 100.0)) return E_COMPOUND_FAILD_ENUM_RANDOM;
  Give(p, {{product, 1}});
  return E_COMPOUND_FAILD_ENUM_NONE;
}
// On failure the group field carries the reason, with a result of 0 and no recipe.
MakeOutcome Outcome(E_COMPOUND_FAILD_ENUM failure, int group, std::optional<int> recipe = {}) {
  if (failure != E_COMPOUND_FAILD_ENUM_NONE) return {.result = 0, .group = failure, .recipe = {}};
  return {.result = MakeOutcome::Made, .group = group, .recipe = recipe};
}

Ref<Item> PlainestSoul(Player& p, int id) {  // worn ones last
  // SoulBag is searched first, and SoulBox only if nothing is found there. Within a bag the soul
  // with the least experience is chosen.
  for (int view : {SoulBag, SoulBox}) {
    Ref<Item> found;
    for (auto& [slot, soul] : p.Bag(view).Items())
      if (soul->configId == id && (!found || soul->Get(prop::Exp) < found->Get(prop::Exp))) found = soul;
    if (found) return found;
  }
  return nullptr;
}
void JoinSouls(Player& p, const MakeSoul& wish) {
  auto row = ConfigManager::Get<CompositeSoulCfgLoader>()->Find(wish.group, wish.recipe);
  // Runs at once. Each return in it becomes the code for the single reply at the end, so the
  // client gets an answer in every case.
  auto failure = [&] {
    auto made = row ? ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(row->GetItem) : nullptr;
    if (!made) return E_COMPOUND_FAILD_ENUM_UNKNOW;
    if (p.Get(prop::Level) < row->NeedLevel) return E_COMPOUND_FAILD_ENUM_LEVEL;
    const std::array chosen{wish.first, wish.second};
    for (const ChosenSoul& soul : chosen)  // other souls don't replace a chosen one
      if ((soul.bag == SoulBox || soul.bag == SoulBag) && !p.Bag(int(soul.bag)).SeenAt(soul.soul))
        return E_COMPOUND_FAILD_ENUM_ITEM;
    std::map<int, int> sums;
    for (const CompoundItem& need : row->NeedSoulList) sums[need.id] += need.count;
    for (auto [soul, count] : sums)
      if (CountParts(p.Bag(SoulBox), soul) + CountParts(p.Bag(SoulBag), soul) < count)
        return E_COMPOUND_FAILD_ENUM_ITEM;
    // Checked before anything is taken, as the new soul needs a free slot in one of these two
    // bags.
    if (!p.Bag(SoulBag).FreeSlot() && !p.Bag(LeftOver).FreeSlot()) {
      TellFull(p, row->GetItem);
      return E_COMPOUND_FAILD_ENUM_UNKNOW;
    }
    if (!Pay(p, {{CapitalType(row->NeedCapital), row->NeedNum}})) return E_COMPOUND_FAILD_ENUM_MONEY;
    int64_t experience = 0;
    std::map<int, int> money;  // currencies that were spent to raise them
    auto use = [&](const Ref<Item>& soul) {
      auto kind = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(soul->configId);
      // Experience passes on only if both souls are raised with the same currency; otherwise it is
      // lost. The money is counted for each currency apart.
      if (kind->UpCapitalType == made->UpCapitalType) experience += soul->Get(prop::Exp);
      money[kind->UpCapitalType] += soul->Get(prop::UpgradeCoin);
      // Also ends the loop over the remaining souls below, whose count is a reference into this
      // map.
      --sums[soul->configId];
      soul->view->Remove(soul->slot);
    };
    for (const auto& [bag, place] : chosen) {
      if (bag != SoulBox && bag != SoulBag) continue;
      // A chosen soul is used only while the recipe still needs its kind. PlainestSoul fills up
      // the rest.
      if (Ref<Item> soul = p.Bag(int(bag)).At(place); soul && sums[soul->configId] > 0) use(soul);
    }
    for (auto& [soul, count] : sums)
      while (count > 0) use(PlainestSoul(p, soul));
    Grow(p);  // without the souls that the player was wearing
    const bool succeeds = Succeeds(p, row->Rate / 100.0);
    // On success the money in the new soul's own currency goes into that soul, and its entry
    // becomes 0 so that the loop below doesn't pay it out as well. With 300 in that currency and
    // 50 in another, success returns 50 and failure returns both.
    const int kept = succeeds ? std::exchange(money[made->UpCapitalType], 0) : 0;
    // gives back money that doesn't fit the new soul
    for (auto [currency, amount] : money)
      if (amount > 0) Give(p, {{CapitalType(currency), amount}});
    if (!succeeds) return E_COMPOUND_FAILD_ENUM_RANDOM;
    JoinSoul(p, row->GetItem, experience, kept);
    return E_COMPOUND_FAILD_ENUM_NONE;
  }();
  p.Send(SoulMade{Outcome(failure, wish.group, wish.recipe)});
}

void JoinFeathers(Player& p, const MakeWings& wish) {
  auto recipe = ConfigManager::Get<WingCompoundCfgLoader>()->GetConfig(wish.rank, wish.profession);
  if (!recipe) return p.Error(NotPossibleNow);
  if (const int from = recipe->WornFrom(); p.Get(prop::Level) < from) return p.Notice("recipe_level", {from});
  View& bag = p.Bag();
  auto pieceAt = [&](int slot) {
    Ref<Item> thing = bag.SeenAt(slot);
    return thing ? FindPiece(thing->configId) : nullptr;
  };
  // The slots to be used up. Being a set, it stops a feather from counting twice and the wings
  // from counting as a feather.
  std::set<int> slots;
  if (!recipe->NeedWing.empty()) {
    auto wing = pieceAt(wish.wings);
    if (!wing || wing->EquipType != "Wing" || wing->Rank != ParseInt(Split(recipe->NeedWing, ',')[0]))
      return p.Error(NotPossibleNow);
    slots.insert(wish.wings);
  }
  if (!std::ranges::all_of(wish.feathers, [&](int feather) { return bool(bag.SeenAt(feather)); }))
    return p.Error(NotPossibleNow);
  constexpr int most = 5;
  float luck = recipe->BaseRate;
  // A feather enters the set last, only if it adds to the chance, so those beyond the limit stay
  // in the bag. From a base of 0.1 with a limit of 0.5, feathers of 0.15 give 0.25, 0.4 and 0.55;
  // a fourth is kept, and the chance is cut to 0.5 below. The small margin stops a rounding error
  // from using up one more.
  for (int feather : wish.feathers | std::views::take(most))
    if (auto piece = pieceAt(feather);
        luck < recipe->MaxLimitRate - 0.001f && piece && piece->AddWingCompoundRate > 0 && slots.insert(feather).second)
      luck += piece->AddWingCompoundRate;
  if (!Pay(p, GameItemUtil::AnalyseItemString(recipe->NeedItem))) return p.Error(NotPossibleNow);
  for (int slot : slots) bag.Take(slot);
  const bool succeeds = Succeeds(p, std::min(luck, recipe->MaxLimitRate));
  const auto wings = Split(recipe->GetItem, ',');
  if (succeeds) Give(p, {{ParseInt(OneOf(wings)), 1}});
  p.Notice(succeeds ? "Composite_1" : "Composite_6");
  p.Send(WingsMade{succeeds});
}

// Ingredients for gear and wings are sold once the player can use them.
void TellParts(Player& p, int thing, Need& need) {
  if (auto piece = FindPiece(thing); piece && piece->EquipType == "WingMaterial") need.Takes(WingsOpen, Need::Always);
  std::optional<int> from;
  // Finds the lowest level among the gear recipes that use the thing: recipes for levels 40 and 60
  // give 40.
  for (auto& [family, recipes] : ConfigManager::Get<CompositeEquipCfgLoader>()->GetData())
    for (const CompsiteEquipCfg& recipe : recipes)
      if (std::ranges::count(recipe.NeedItemList, thing, &CompoundItem::id))
        from = std::min(from.value_or(recipe.NeedLevel), int(recipe.NeedLevel));
  if (!from || p.Get(prop::Level) >= *from || FindPiece(thing)) return;  // gear can also be worn
  need.notYet = "gear_made_later";
  need.about = {*from};
}
}  // namespace

ANSWERS {
  On<MakeTicket>([](Player& p, const MakeTicket& wish) {
    auto table = ConfigManager::Get<CompositeTicketCfgLoader>();
    for (int i = 0; i < table->GetCount(); ++i)
      if (auto row = table->GetValue(i); row->FunctionID == wish.recipe) {
        const auto failure = Make(p, p.Bag(), row->GetItem, row->NeedLevel, row->Rate, row->NeedItemList,
            {{CapitalType(row->UpCapitalType), row->UpgradeCapitalValue}});
        return p.Send(TicketMade{Outcome(failure, row->FunctionID)});
      }
    p.Send(TicketMade{Outcome(E_COMPOUND_FAILD_ENUM_UNKNOW, wish.recipe)});
  });
  On<MakeGem>([](Player& p, const MakeGem& wish) {
    auto row = ConfigManager::Get<CompsiteItemCfgLoader>()->Find(wish.group, wish.recipe);
    // Groups above this number take their ingredients from the Debris bag.
    constexpr int lastGems = 1000;
    const auto failure = row ? Make(p, p.Bag(wish.group > lastGems ? Debris : Bag), row->GetItem, row->NeedLevel,
                                   row->Rate, row->NeedItemList)
                             : E_COMPOUND_FAILD_ENUM_UNKNOW;
    p.Send(GemMade{Outcome(failure, wish.group, wish.recipe)});
  });
  On<MakeEquipment>([](Player& p, const MakeEquipment& wish) {
    auto row = ConfigManager::Get<CompositeEquipCfgLoader>()->Find(wish.group, wish.rank, wish.part);
    const auto failure = row ? Make(p, p.Bag(), row->GetItem, row->NeedLevel, row->Rate, row->NeedItemList)
                             : E_COMPOUND_FAILD_ENUM_UNKNOW;
    p.Send(EquipmentMade{Outcome(failure, wish.group, wish.rank)});
  });
  When(ThingOffered, TellParts);
  On<MakeSoul>(JoinSouls);
  On<MakeWings>(JoinFeathers);
}

}  // namespace sandbox
