#pragma once  // To keep a thing of a player somewhere else for a while, as it is, and give it to him or somebody else: KeptThing
#include "sandbox/world/player.h"

namespace sandbox {

// Out of a bag for a while: into a store, onto the market. A piece of equipment stays this very one.
//
//   if (KeptThing kept = Keep(p.Bag(), slot, 3)) ...
//   if (!GiveKept(buyer, kept)) buyer.Error(BagFull);  // he has it, or nothing has happened
struct KeptThing {
  FIELD(int, config);
  FIELD(int, amount);
  FIELD(std::string, piece);  // all that is special about it
  FIELD(std::string, tips);  // the same for players who look at it
  explicit operator bool() const { return config != 0; }
};
KeptThing Keep(View& bag, int slot, int amount);  // none when there are fewer
KeptThing KeepNew(Player& maker, int config);  // one that has never been in a bag
bool GiveKept(Player& p, const KeptThing& kept);
bool GiveKeptOrBeside(Player& p, const KeptThing& kept);  // a piece also waits beside a full bag
std::string TipsOf(Item& item);  // as tips read it: what the piece has by luck, and how good it is

}  // namespace sandbox
