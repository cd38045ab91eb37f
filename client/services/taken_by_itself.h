#pragma once  // To take what a player can spare without asking him, and tell him what it was: TakeByItself
#include "things/bag_choice.h"
#include "things/spare.h"

// What he has allowed once and for all: gear is sold, allies are fed. All that fits and can be spared goes, as the last
// field of the command, and he reads its names once it has gone, in the chat as well. `told` is the text for that; {0}
// are the things. False when there is nothing to take.
//
//   TakeByItself<SellThings>("spare_sold", [](const Ref<NetObject>& thing) { return IsPlain(thing); });
void TellOnceGone(std::string_view told, const std::vector<Ref<NetObject>>& things);

template <IsCommand Command>
bool TakeByItself(
    std::string_view told, const std::function<bool(const Ref<NetObject>&)>& fits, const Command& command = {}) {
  const std::vector<Ref<NetObject>> things = SpareThings(VIEW_ID_EQUIP_BAG, fits);
  if (things.empty()) return false;
  SendWith(things, command);
  TellOnceGone(told, things);
  return true;
}
