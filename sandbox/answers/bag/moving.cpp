#include "sandbox/answers/bag/moving.h"

#include "records/things.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/full_bags.h"
#include "tables/equipment.h"
#include "tables/homes.h"

namespace sandbox {

// Moving items between containers, wearing them, and sorting.

// Moves an item into a free place. If there is none, adds as much as possible to stacks of the same kind. Returns false
// if something is left.
static bool MoveInto(View& to, View& from, int slot) {
  Ref<Item> thing = from.At(slot);
  if (!thing) return true;
  if (const int free = to.FreeSlot()) {
    from.Exchange(slot, to, free);
    return true;
  }
  if (const int joined = to.PutSome(thing->configId, thing->Amount())) from.Take(slot, joined);
  return !from.At(slot);
}
static void MoveSomewhere(Player& p, View& from, const Item& thing, View& to) {
  const int config = thing.configId;
  if (&from != &to && MoveInto(to, from, thing.slot)) return;
  if (to.id == Store) p.Notice("store_full");
  else TellFull(p, config);
}

static void Move(Player& p, const MoveThing& wish) {
  constexpr int hand = 1;
  const int from = wish.from, slot = wish.thing;
  int to = wish.to, place = wish.place;
  Ref<Item> thing = p.Bag(from).SeenAt(slot);
  if (!thing) return;
  if (from == GreatBeasts || from == WornByBeasts) return p.Error(NotPossibleNow);
  if (to == Weapons) {  // the weapon in hand is replaced only by one of its own kind
    Ref<Item> inHand = p.Bag(Worn).At(hand);
    if (!inHand || WeaponTypeOf(*inHand) == place) {
      to = Worn;
      place = hand;
    }
  }
  if (to == Store && from != Store && IsForATask(p, *thing)) return;
  const int beyond = p.Bag(to).capacity + 1;  // clients ask for the place after the last one if they find no free one
  if (place < 1 && (to == Store || to == Bag)) place = beyond;
  if (place < 1 || !Fits(p, *thing, to, place)) return p.Error(NotPossibleNow);
  const auto isWorn = [](int view) { return view != Bag && view != Store; };
  if (place >= beyond) {
    MoveSomewhere(p, p.Bag(from), *thing, p.Bag(to));
    if (isWorn(from)) Grow(p);
    return;
  }
  // The client took the place for a free one, so any other free place will do. Players choose the places of runes.
  if (p.Bag(to).At(place) && !p.Bag(to).SeenAt(place) && to != RuneBox)
    for (int free = 1, meant = place; free < beyond && place == meant; ++free)
      if (!p.Bag(to).At(free) && Fits(p, *thing, to, free)) place = free;
  Ref<Item> other = p.Bag(to).At(place);
  // A piece that an update has removed makes room, too.
  if (other && IsThing(other->configId) && !Fits(p, *other, from, slot)) return p.Error(NotPossibleNow);
  p.Bag(from).Exchange(slot, p.Bag(to), place);
  for (auto& piece : {thing, other})  // nobody can put these pieces on again
    if (piece && piece->view->id == Bag && HasRunOut(p, *piece)) TakeGemsOut(p, *piece);
  // There is only one kept weapon of each kind.
  if (to == Worn && place == hand) BringHome(p, p.Bag(Weapons), WeaponTypeOf(*thing));
  if (isWorn(from) || isWorn(to)) Grow(p);
}

bool BringHome(Player& p, View& from, int slot) {
  Ref<Item> thing = from.At(slot);
  return !thing || MoveInto(p.HomeOf(thing->configId), from, slot);
}

void BringAllHome(Player& p, View& from) {
  std::map<int, int> left;  // an item for each container that is full
  for (int slot = 1; slot <= from.capacity; ++slot)
    if (!BringHome(p, from, slot)) left[p.HomeOf(from.At(slot)->configId).id] = from.At(slot)->configId;
  for (auto [home, thing] : left) TellFull(p, thing);
}

// Brings home what the player has won on the cross server, because no screen shows that bag at home.
static void BringFromCross(Player& p) {
  if (p.scene->row.isCross) return;
  View &gained = p.Bag(OfCrossServer), &beside = p.Bag(LeftOver);
  bool waits = false;
  for (int slot = 1; slot <= gained.capacity && !gained.Items().empty(); ++slot) {
    if (BringHome(p, gained, slot) || beside.FreeSlot() == 0) continue;
    gained.Exchange(slot, beside, beside.FreeSlot());
    waits = true;
  }
  if (waits) p.Error(WaitsBeside);
}

static int ThingIn(Args words) {
  if (!IsThing(words.Int(0))) throw std::runtime_error("there is no thing " + words.Text(0));
  return words.Int(0);
}

ANSWERS {
  On<MoveThing>(Move);
  On<TidyBag>([](Player& p, const TidyBag& wish) {
    // elsewhere, such as among worn gear, the place of an item has a meaning
    if (std::ranges::count(std::array{Bag, Store, LeftOver, OfCrossServer, Shed}, wish.bag)) p.Bag(wish.bag).Sort();
  });

  constexpr int onBag = 18, onLeftOver = 19;
  LightFor(
      {onBag, onLeftOver}, 0, [](Player& p) { return p.Bag(LeftOver).Items().empty() ? Parts() : Parts{LeftOver}; });
  On<TakeAllLeftOver>([](Player& p) { BringAllHome(p, p.Bag(LeftOver)); });
  On<TakeLeftOver>([](Player& p, const TakeLeftOver& wish) {
    if (!BringHome(p, p.Bag(LeftOver), wish.thing)) TellFull(p, p.Bag(LeftOver).At(wish.thing)->configId);
  });

  On<DestroyGain>([](Player& p, const DestroyGain& wish) {
    GivesAway(p);
    p.Bag(OfCrossServer).TakeSeen(wish.thing);
  });
  When(SceneEntered, BringFromCross);

  Word("item CONFIG [COUNT] [VIEW]: puts an item into the container for its kind, or into another one",
      [](Player& p, Args a) {
    const int thing = ThingIn(a);
    if (!p.Bag(a.Int(2, p.HomeOf(thing).id)).Put(thing, a.Int(1, 1))) throw std::runtime_error("there is no room");
  });
  Word("wear CONFIG: puts the gear on the player, whatever its conditions", [](Player& p, Args a) {
    auto piece = FindPiece(a.Int(0));
    auto place = piece ? ConfigManager::Get<EquipBoxLoader>()->GetConfigInfo(piece->EquipType) : nullptr;
    if (!place) throw std::runtime_error("nobody wears " + a.Text(0));
    Ref<Item> thing = p.Bag().Put(piece->ID);
    if (!thing) throw std::runtime_error("there is no room");
    p.Bag().Exchange(thing->slot, p.Bag(Worn), place->Pos);
    Grow(p);
  });
  Word("give CONFIG [COUNT]: gives an item as a reward: if the bag is full, it waits next to it",
      [](Player& p, Args a) { Give(p, {{a.Int(0) < 0 ? a.Int(0) : ThingIn(a), a.Int(1, 1)}}); });
  Word("fill CONFIG: fills the container with that item", [](Player& p, Args a) {
    const int thing = ThingIn(a);
    View& home = p.HomeOf(thing);
    home.PutSome(thing, home.Room(thing));
  });
  Word("empty VIEW: removes everything from a container", [](Player& p, Args a) {
    View& view = p.Bag(a.Int(0));
    for (int slot = 1; slot <= view.capacity; ++slot)
      if (view.At(slot)) view.Remove(slot);
  });
  Word("take SLOT [COUNT] [VIEW]: removes an item; a count of 0 removes all of it", [](Player& p, Args a) {
    const Ref<Item> there = p.Bag(a.Int(2, Bag)).At(a.Int(0));
    const int all = there ? there->Amount() : 0, count = a.Int(1, 1);
    if (!p.Bag(a.Int(2, Bag)).Take(a.Int(0), count == 0 ? all : count)) throw std::runtime_error("there are fewer");
  });
}

}  // namespace sandbox
