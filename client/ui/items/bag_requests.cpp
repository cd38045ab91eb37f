/*
 * Sends requests about things in the bag, which the server knows by their place. Each request
 * looks up the place when it is sent, and place 0 stands for a thing that isn't there, for which
 * nothing is sent. FreePlace remembers its answers for a short while, so that requests in quick
 * succession get different places.
 */
#include "ui/items/bag_requests.h"

#include <map>

#include "base/clock.h"
#include "core/texts/language.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "platform/scene/manager.h"

namespace BagRequests {
constexpr int bagId = VIEW_ID_EQUIP_BAG;

int PlaceOf(const Ref<NetObject>& thing) {
  Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
  // Turns a negative index into 0, so callers have one value to test for.
  return bag && thing ? std::max(0, bag->IndexOf(thing)) : 0;
}

// The places that were asked for a moment ago.
class PlacesAskedFor : public ManagerTemplate<PlacesAskedFor> {
 public:
  int Next(E_VIEW_ID_DEF container) {
    constexpr double wayOfAnswer = 3;  // seconds
    Ref<NetView> view = NetObjectManager::GetView(container);
    int free = -1;
    const double now = FrameClock::Now();
    // The callback returns true to go on to the next place and false to stop. With 4 and 6 empty,
    // visited in that order, the first call gives 4, a second within three seconds 6, and a third
    // 4 again. The result is -1 if there is no view or no empty place.
    if (view) view->EnumerateAll([&](int place, const Ref<NetObject>& thing) {
      if (thing) return true;
      // A place that was not asked for before gets the time 0 here and so counts as free.
      const bool isTaken = until_[{container, place}] > now;
      if (!isTaken || free < 0) free = place;  // the only one may have been left again
      return isTaken;
    });
    if (free > 0) until_[{container, free}] = now + wayOfAnswer;
    return free;
  }

 private:
  std::map<std::pair<int, int>, double> until_;  // by container and place
};
REGISTER(PlacesAskedFor);
int FreePlace(E_VIEW_ID_DEF container) { return PlacesAskedFor::Instance()->Next(container); }

static bool Send(CLIENT_CUSTOM_MESSAGE_ENUM command, const Ref<NetObject>& thing, int count) {
  const int place = PlaceOf(thing);
  if (place > 0) NetworkManager::SendCustom(command, {bagId, place, count});
  return place > 0;
}
bool Use(const Ref<NetObject>& thing) { return Send(CLIENT_CUSTOMMSG_USEITEM, thing, 1); }
bool Use(const Ref<NetObject>& thing, int count) { return Send(CLIENT_CUSTOMMSG_USEITEM_AMOUNT, thing, count); }

static void SellNow(const Ref<NetObject>& thing) {
  if (const int place = PlaceOf(thing)) NetworkManager::SendCustom(CLIENT_CUSTOMMSG_AUTO_SELL, {place});
}
void Sell(const Ref<NetObject>& thing) {
  using GameItemUtil::GetLanguage;
  const int color = thing->GetPropInt("Color");
  // Colours up to 2 are sold at once; above that the player has to confirm.
  if (color <= 2) return SellNow(thing);
  const std::string name = Format("<color={0}>{1}</color>", {GetLanguage("color_" + std::to_string(color)), GetLanguage("name_" + std::to_string(thing->ConfigID()))});
  // The callback holds the thing itself and not its place, since it may have moved or gone by the
  // time the player confirms.
  GameItemUtil::CommonMessage({thing.get(), [thing] { SellNow(thing); }}, {}, GameItemUtil::GetLanguageThenFormat("Sell_2", {name}));
}
}  // namespace BagRequests
