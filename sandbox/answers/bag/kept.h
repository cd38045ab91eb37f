#pragma once  // To keep an item outside of all bags for a while, and give it to its owner or somebody else: KeptThing
#include "sandbox/world/player.h"

namespace sandbox {

// An item that isn't in a bag now, such as in a guild's store or on the market. All properties of a piece of gear are
// kept.
//
//   if (KeptThing kept = Keep(p.Bag(), slot, 3)) ...
//   if (!GiveKept(buyer, kept)) buyer.Error(BagFull);  // all of it or nothing
struct KeptThing {
  FIELD(int, config);
  FIELD(int, amount);
  FIELD(std::string, piece);  // the properties of a piece of gear
  FIELD(std::string, tips);  // the same as text for clients
  explicit operator bool() const { return config != 0; }
};
KeptThing Keep(View& bag, int slot, int amount);  // none if there are fewer
KeptThing KeepNew(Player& maker, int config);  // a new item
bool GiveKept(Player& p, const KeptThing& kept);
bool GiveKeptOrBeside(Player& p, const KeptThing& kept);  // if the bag is full, it waits next to it
std::string TipsOf(Item& item);  // the random properties of a piece, and its grade, as clients read them

}  // namespace sandbox
