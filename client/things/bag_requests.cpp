#include "things/bag_requests.h"

#include <map>

#include "core/texts/language.h"
#include "core/texts/markup.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/patience.h"
#include "net/thing_commands.h"
#include "platform/scene/manager.h"
#include "records/things.h"
#include "things/things.h"

namespace BagRequests {
constexpr int bagId = VIEW_ID_EQUIP_BAG;

int PlaceOf(const Ref<NetObject>& thing) {
  Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
  return bag && thing ? std::max(0, bag->IndexOf(thing)) : 0;
}

struct Move : Patience {  // of an item to another container, until the server's answer must have come
  Move() : Patience(3) {}
};

// The places to which items have just been moved. The server hasn't confirmed them yet.
class PlacesAskedFor : public ManagerTemplate<PlacesAskedFor> {
 public:
  int Next(E_VIEW_ID_DEF container) {
    Ref<NetView> view = NetObjectManager::GetView(container);
    int free = -1;
    const bool isTidied = ThingCommands::IsTidied(container);  // a tidied container only has free places at its end
    if (view)
      view->EnumerateAll([&](int place, const Ref<NetObject>& thing) {
        if (thing) return true;
        const auto move = moves_.find({container, place});
        const bool isTaken = move != moves_.end() && move->second.Lasts();
        // If all free places are taken, use the last one again: it may be free by now.
        if (!isTaken || free < 0) free = place;
        return isTaken || isTidied;
      });
    if (free > 0) moves_[{container, free}].Begin();
    return free;
  }

 private:
  std::map<std::pair<int, int>, Move> moves_;  // by container and place
};
REGISTER(PlacesAskedFor);
int FreePlace(E_VIEW_ID_DEF container) { return PlacesAskedFor::Instance()->Next(container); }

void Use(const Ref<NetObject>& thing) {
  if (PlaceOf(thing) > 0) Send(UseThing{.bag = bagId, .thing = thing, .count = 1});
}
void Use(const Ref<NetObject>& thing, int count) {
  if (PlaceOf(thing) > 0) Send(UseThings{.bag = bagId, .thing = thing, .count = count});
}

static void SellNow(const Ref<NetObject>& thing);

// Shops only buy from the common bag. So an item of another container is moved there first, and sold when it has
// arrived.
class SalesOnTheWay : public ManagerTemplate<SalesOnTheWay> {
 public:
  static void Begin(const Ref<NetObject>& thing) {
    const int free = FreePlace(VIEW_ID_EQUIP_BAG);
    if (free < 0) return GameItemUtil::ShowSystemMessageByLanguage("error_21");
    if (NetObjectManager::GetViewObjectIndex(thing) < 1) return;
    Send(MoveThing{.from = int(thing->ID()), .thing = thing, .to = bagId, .place = free});
    Instance()->sales_.push_back({thing, free, New<Move>()});
    Instance()->sales_.back().move->Begin();
  }

 private:
  struct Sale {
    Ref<NetObject> thing;
    int place;
    Ref<Move> move;
  };
  void OnUpdate() override {
    std::erase_if(sales_, [](const Sale& sale) {
      const Ref<NetObject> there = NetObjectManager::GetNetObject(VIEW_ID_EQUIP_BAG, sale.place);
      // until then, it may be another item of the same kind
      const bool hasLeft = NetObjectManager::GetViewObjectIndex(sale.thing) < 1;
      const bool hasCome = hasLeft && there && there->ConfigID() == sale.thing->ConfigID();
      if (hasCome) SellNow(there);
      return hasCome || !sale.move->Lasts();
    });
  }
  std::vector<Sale> sales_;
};
REGISTER(SalesOnTheWay);

static void SellNow(const Ref<NetObject>& thing) {
  if (thing->ID() != bagId) return SalesOnTheWay::Begin(thing);
  if (PlaceOf(thing) > 0) Send(SellThings{.things = {thing}});
}
void Sell(const Ref<NetObject>& thing) {
  constexpr int good = 3;
  const int color = thing->Get(prop::Color);
  if (color < good) return SellNow(thing);
  const std::string name = Format("<color={0}>{1}</color>",
      {GameItemUtil::GetLanguage(Format("color_{0}", {color})),
          GameItemUtil::GetLanguage(Format("name_{0}", {thing->ConfigID()}))});
  GameItemUtil::CommonMessage(
      {thing.get(), [thing] { SellNow(thing); }}, {}, GameItemUtil::GetLanguageThenFormat("Sell_2", {name}));
}
}  // namespace BagRequests
