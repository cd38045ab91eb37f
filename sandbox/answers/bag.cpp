#include "sandbox/answers/answers.h"

namespace sandbox {

// What lies in the player's containers: using, moving, sorting.

static constexpr int LeftOver = 12;  // the view of what did not fit into the bag
static void TakeLeftOver(Player& p, int slot) {
  const int free = p.Bag().FreeSlot();
  if (free > 0 && p.Bag(LeftOver).At(slot)) p.Bag(LeftOver).Exchange(slot, p.Bag(), free);
}

// Container, place, and how many. What it does stands with the features: When(ThingUsed, ...).
static void Use(Player& p, Args a) {
  const int slot = a.Int(1), count = a.Int(2, 1);
  Ref<Item> thing = p.Bag(a.Int(0)).At(slot);
  if (p.Bag(a.Int(0)).Take(slot, count)) ThingUsed(p, thing->configId, count);
}

ANSWERS {
  On(CLIENT_CUSTOMMSG_USEITEM, Use);
  On(CLIENT_CUSTOMMSG_USEITEM_AMOUNT, Use);

  // From a place of one container to a place of the same or another.
  On(CLIENT_CUSTOMMSG_MOVEITEM, [](Player& p, Args a) { p.Bag(a.Int(0)).Exchange(a.Int(1), p.Bag(a.Int(2)), a.Int(3)); });
  On(CLIENT_CUSTOMMSG_ARANGEITEM, [](Player& p, Args a) { p.Bag(a.Int(0)).Sort(); });

  On(CLIENT_CUSTOMMSG_GET_SURPLUS_BAG, [](Player& p, Args) {
    for (int slot = 1; slot <= p.Bag(LeftOver).capacity; ++slot) TakeLeftOver(p, slot);
  });
  On(CLIENT_CUSTOMMSG_GET_SURPLUS_BAG_ONE_PART, [](Player& p, Args a) { TakeLeftOver(p, a.Int(0)); });

  Word("item CONFIG [COUNT] [VIEW]: a thing for the bag, or for another container", [](Player& p, Args a) {
    if (!p.Bag(a.Int(2, 6)).Put(a.Int(0), a.Int(1, 1))) throw std::runtime_error("there is no room");
  });
  Word("take SLOT [COUNT] [VIEW]: takes it away again", [](Player& p, Args a) {
    if (!p.Bag(a.Int(2, 6)).Take(a.Int(0), a.Int(1, 1))) throw std::runtime_error("there are fewer");
  });
}

}  // namespace sandbox
