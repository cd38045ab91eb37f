/*
 * Turns items into silver or into parts, and frees gems from gear. Sell and Salvage go through the
 * requested slots one by one: they look up the item's row, skip what can't be sold or has no parts
 * or is needed for a quest, take the item and then give the gain. A slot that is skipped doesn't
 * stop the others.
 */
#include "records/things.h"
#include "sandbox/answers/activities/conditions.h"
#include "sandbox/answers/bag/moving.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/forge/forged.h"
#include "sandbox/answers/tasks/quests.h"
#include "tables/equipment.h"

namespace sandbox {

// Selling items, and dismantling them.

void TakeGemsOut(Player& p, Item& piece) {
  // Read before the grooves are emptied, because afterwards the piece no longer tells which gems
  // it had.
  const Amounts gems = GemsIn(piece);
  for (const char* groove : {"Jewel0", "Jewel1", "Jewel2", "Jewel3"}) piece.Set(groove, 0);
  Give(p, gems);
}

bool IsForATask(Player& p, const Item& thing) {
  if (!IsToBeWorn(p, thing.configId)) return false;
  p.Notice("worn_for_a_task", {"name_" + std::to_string(thing.configId)});
  return true;
}

static void Sell(Player& p, const std::vector<ThingPlace>& slots) {
  int sold = 0;
  int64_t gained = 0;
  for (int slot : slots) {
    Ref<Item> thing = p.Bag().SeenAt(slot);
    if (!thing) continue;
    auto item = GameItemUtil::GetItemMainCfg(thing->configId);
    auto piece = FindPiece(thing->configId);
    // The item table goes before the gear table; a thing in neither isn't sold. IsForATask comes
    // last because it sends a notice, which should appear only for things that could be sold
    // otherwise.
    if (!(item ? item->CanSell : piece ? piece->CanSell : 0) || IsForATask(p, *thing)) continue;
    const int64_t price = item ? item->SellValue : piece->SellValue;
    // The price is for one: a stack of 20 at 15 brings 300 silver.
    const int count = p.Bag().TakeSeen(slot);
    Give(p, {{Silver, price * count}});
    sold += count;
    gained += price * count;
  }
  if (sold < 1) return;
  Count(p, Condition::Sold, sold);
  p.Notice("things_sold", {sold, gained});
}

static void Salvage(Player& p, View& bag, const std::vector<ThingPlace>& slots) {
  for (int slot : slots) {
    Ref<Item> thing = bag.SeenAt(slot);
    if (!thing) continue;
    auto item = GameItemUtil::GetItemMainCfg(thing->configId);
    auto piece = FindPiece(thing->configId);
    const std::vector<CompoundItem> parts = item ? item->DecomposeItems
        : piece                                  ? piece->DecomposeItems
                                                 : std::vector<CompoundItem>();
    // Without parts the item stays in the bag, instead of vanishing for nothing.
    if (parts.empty() || IsForATask(p, *thing)) continue;
    const int64_t count = bag.TakeSeen(slot);
    // Parts count for each item taken: 2 of a part from a stack of 3 give 6.
    for (const CompoundItem& part : parts) Give(p, {{part.id, part.count * count}});
  }
}

ANSWERS {
  On<SellThings>([](Player& p, const SellThings& wish) { Sell(p, wish.things); });
  On<SalvagePiece>([](Player& p, const SalvagePiece& wish) { Salvage(p, p.Bag(), {wish.piece}); });
  On<SalvagePieces>([](Player& p, const SalvagePieces& wish) { Salvage(p, p.Bag(), wish.things); });
  On<SalvageThings>([](Player& p, const SalvageThings& wish) {
    if (wish.bag != Bag && wish.bag != Pictures) return p.Error(NotPossibleNow);  // worn gear can't be dismantled
    Salvage(p, p.Bag(wish.bag), wish.things);
  });
}

}  // namespace sandbox
