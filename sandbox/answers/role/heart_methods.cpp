/*
 * Keeps two lists per player: the methods known, and those in use, for which FactionCombinationNum
 * sets the number of places. FindMethods fills both from the table, UseHeartMethod puts methods in
 * use or takes them out, and UseMoreHeartMethods buys a further place. FromMethods adds up the
 * bonuses of the list in use at each call, so changes count at once.
 */
#include "properties/role.h"
#include "sandbox/answers/role/heart_methods.h"

#include "records/skills.h"
#include "sandbox/answers/answers.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "tables/heart_methods.h"
#include "tables/skills.h"
#include "tables/transfers.h"

namespace sandbox {

// The stages below the player's own count too, so a skipped one is made up for later.
static bool ComesWithStage(Player& p, int method) {
  return std::ranges::any_of(ConfigManager::Get<TransferProfessionCfgLoader>()->GetData(),
      [&](auto& stage) { return stage.key <= p.Get(prop::TransferProfessionLevel) && stage.row.GivenSkill == method; });
}
// Can be called again at any time: known methods are passed over, so one that the player took out
// of use isn't put back.
void FindMethods(Player& p) {
  auto known = KnownHeartMethods::Of(p);
  auto inUse = HeartMethodsInUse::Of(p);
  inUse.RemoveIf([](const HeartMethodsInUse& its) {  // an update has removed it
    return !ConfigManager::Get<HeartMethodCfgLoader>()->GetConfig(its.method);
  });
  for (auto& [id, method] : ConfigManager::Get<HeartMethodCfgLoader>()->GetData()) {
    // Entries of 0 or less in TrickList are blanks: 12, 0, 15 asks for styles 12 and 15. If all
    // are blank, the method comes with a stage instead. This needs its own test, since all_of
    // would be true for such a list.
    const bool isOfStyles = std::ranges::any_of(method.TrickList, [](int style) { return style > 0; });
    const bool knowsStyles =
        std::ranges::all_of(method.TrickList, [&](int style) { return style <= 0 || KnownStyles::Has(p, style); });
    if (known.Has(id) || !(isOfStyles ? knowsStyles : ComesWithStage(p, id))) continue;
    known.Put({.method = id});
    // the first methods are used at once
    if (inUse.Count() < p.Get(prop::FactionCombinationNum)) inUse.Put({.method = id});
  }
}

double FromMethods(SceneObject& who, std::string_view gain) {
  auto* player = dynamic_cast<Player*>(&who);
  if (!player) return 0;
  double sum = 0;
  // Reads the row of level 1 for each method and compares its first property only. Two methods
  // with 0.05 and 0.03 give 0.08.
  for (const HeartMethodsInUse& its : HeartMethodsInUse::Of(*player))
    if (auto gives = ConfigManager::Get<SkillUpdateCfgLoader>()->GetSkillUpdateCfg(its.method, 1);
        gives && gives->SkillProperty1 == gain)
      sum += gives->SkillValue1;
  return sum;
}

ANSWERS {
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    // `may` is the number of places the player would have after using up all of these items in his
    // bag.
    const int own = p.Get(prop::FactionCombinationNum), may = own + p.Bag().Count(thing),
              known = KnownHeartMethods::Of(p).Count();
    for (auto& [places, price] : ConfigManager::Get<HeartUpCfgLoader>()->GetData())
      if (price.ItemID == thing) {
        // A row is the price of the step away from that number of places. With 3 places, rows 1
        // and 2 are done and take 0, while row 3 and later ones take 1.
        need.Takes(0, places < own ? 0 : 1);
        // With 2 places, 1 item and 3 known methods, all of them will fit, so a further item has
        // no use yet.
        if (places >= own && known <= may) need.notYet = "heart_no_other";
      }
  });
  On<UseHeartMethod>([](Player& p, const UseHeartMethod& wish) {
    auto inUse = HeartMethodsInUse::Of(p);
    if (!wish.isUsed) return inUse.RemoveOf(wish.method);
    // Refuses methods in use or unknown first, so the notice about full places appears only for a
    // valid wish.
    if (inUse.Has(wish.method) || !KnownHeartMethods::Has(p, wish.method)) return p.Error(NotPossibleNow);
    if (inUse.Count() >= p.Get(prop::FactionCombinationNum)) return p.Notice("heart_full");
    inUse.Put({.method = wish.method});
  });
  On<UseMoreHeartMethods>([](Player& p) {
    // Looked up by the current number of places. No row means that no further place is for sale.
    auto price = ConfigManager::Get<HeartUpCfgLoader>()->GetConfig(p.Get(prop::FactionCombinationNum));
    if (!price || !Pay(p, {{price->ItemID, 1}})) return p.Error(NotPossibleNow);
    p.Add(prop::FactionCombinationNum, 1);
  });
}

}  // namespace sandbox
