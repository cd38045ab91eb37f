/*
 * Turns an item of a bag into a KeptThing value and back into an item. Keep and KeepNew make the
 * value, with the saved properties and a text for clients if it is a piece of gear. GiveKept and
 * GiveKeptOrBeside put it into a container again, and tell gear from stacks by whether the piece
 * string is filled. They leave the value unchanged, so the caller has to drop it after a success.
 */
#include "sandbox/answers/bag/kept.h"

#include "records/equipment.h"
#include "records/piece_work.h"
#include "sandbox/world/bag_moments.h"
#include "sandbox/world/containers.h"
#include "sandbox/world/full_bags.h"
#include "sandbox/world/saves.h"
#include "tables/equipment.h"
#include "tables/homes.h"

namespace sandbox {

// Work that is 0 is left out. Each random property gets a row of its own: a PieceLuck with quality
// 3 and property 12 has the value 3,12, while a WingLuck writes its property first.
std::string TipsOf(Item& item) {
  std::string rows = Format("<Row ID=\"2\" Grade=\"{0}\"", {item.Get(prop::Grade)});
  for (const char* work : PieceWork)
    if (item.Real(work) > 0) rows += Format(" {0}=\"{1}\"", {work, item.Real(work)});
  rows += "/>";
  const auto add = [&](const char* record, int first, int64_t second) {
    rows += Format("<Row ID=\"1\" Rec=\"{0}\" Value=\"{1},{2}\"/>", {record, first, second});
  };
  for (const PieceLuck& luck : PieceLuck::Of(item)) add(PieceLuck::Record, luck.quality, luck.property);
  for (const WingLuck& luck : WingLuck::Of(item)) add(WingLuck::Record, luck.property, luck.value);
  return "<Table>" + rows + "</Table>";
}

static bool IsPiece(int config) { return bool(FindPiece(config)); }

static KeptThing AsItIs(Item& item, int amount) {
  KeptThing kept;
  if (IsPiece(item.configId)) {
    kept.piece = SavedThing(item);
    kept.tips = TipsOf(item);
  }
  kept.config = item.configId;
  kept.amount = amount;
  return kept;
}
KeptThing Keep(View& bag, int slot, int amount) {
  Ref<Item> item = bag.At(slot);
  if (!item || amount < 1 || item->Amount() < amount) return {};
  // Copied before the removal, while the item still has its properties.
  const KeptThing kept = AsItIs(*item, amount);
  if (kept.piece.empty()) bag.Take(slot, amount);
  else bag.Remove(slot);
  return kept;
}
KeptThing KeepNew(Player& maker, int config) {
  Ref<Item> item = New<Item>(maker.world, config);
  item->Join(1);
  // Listeners may set properties of the new item, so this comes before the copy.
  ThingMade(maker, *item);
  return AsItIs(*item, 1);
}
static bool PutPiece(View& bag, const KeptThing& kept) {
  const int place = bag.FreeSlot();
  if (place > 0) RestoreThing(*bag.PutAt(place, kept.config), kept.piece);
  return place > 0;
}
bool GiveKept(Player& p, const KeptThing& kept) {
  View& home = p.HomeOf(kept.config);
  if (!kept.piece.empty()) return PutPiece(home, kept);
  // An update has removed this item, so its kind has no size of stacks. All pieces stay in one place.
  if (!IsThing(kept.config)) return bool(home.PutAt(home.FreeSlot(), kept.config, kept.amount));
  // Some items are used up as soon as they come, so there may be none afterwards.
  return home.Room(kept.config) >= kept.amount && home.PutSome(kept.config, kept.amount) > 0;
}
bool GiveKeptOrBeside(Player& p, const KeptThing& kept) {
  if (GiveKept(p, kept)) return true;
  // Only gear waits elsewhere, first in LeftOver and then in Store. With stacks, the caller still
  // holds everything.
  if (kept.piece.empty()) return false;
  if (PutPiece(p.Bag(LeftOver), kept)) return TellWaiting(p, kept.config), true;
  return PutPiece(p.Bag(Store), kept) && (p.Notice("waits_in_store"), true);
}

}  // namespace sandbox
