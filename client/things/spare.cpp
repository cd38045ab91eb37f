/*
 * Decides what may go unasked: a thing without marks that no registered use wants. HasUse puts the
 * thing to the UseOfThings classes until one accepts it, and HasPlaceWaiting narrows this to uses
 * with a place. IsAmongBest lets a use limit how many it wants, ranking by grade, then quality,
 * then level.
 */
#include "things/spare.h"

#include <algorithm>
#include <climits>
#include <tuple>

#include "base/registry.h"
#include "net/net_object_manager.h"
#include "net/things_in.h"
#include "tables/homes.h"
#include "things/beside_bag.h"
#include "things/marks.h"

static bool HasUse(const Ref<NetObject>& thing, bool isForPlace) {
  // The list is fetched at the first call and kept, so uses must be registered before that.
  static const std::vector<const ClassInfo*> uses = ClassesOf(typeid(UseOfThings));
  return std::ranges::any_of(uses, [&](const ClassInfo* info) {
    const auto use = info->Make().As<UseOfThings>();
    return (!isForPlace || use->IsForPlace()) && use->Wants(thing);
  });
}
bool IsSpare(const Ref<NetObject>& thing) { return !WouldBeMissed(thing) && !HasUse(thing, false); }
bool HasPlaceWaiting(const Ref<NetObject>& thing) { return HasUse(thing, true); }

std::vector<Ref<NetObject>> SpareThings(
    E_VIEW_ID_DEF bag, const std::function<bool(const Ref<NetObject>&)>& fits) {
  return ThingsIn(bag, [&](auto& thing) { return (!fits || fits(thing)) && IsSpare(thing); });
}

bool IsAmongBest(
    const Ref<NetObject>& thing, int count, const std::function<bool(const Ref<NetObject>& other)>& isAlike) {
  const auto worth = [](const Ref<NetObject>& each) {
    return std::tuple(each->GetPropInt("Grade"), each->GetPropInt("Color"), each->GetPropInt("Level"));
  };
  Ref<NetView> view = NetObjectManager::GetView(E_VIEW_ID_DEF(thing->ID()));
  const bool isOnOffer = !view;  // then it comes behind what he has
  if (isOnOffer) view = NetObjectManager::GetView(HomeOf(thing->ConfigID()));
  // The highest possible place makes an offered thing lose every tie against those in the view.
  const int place = isOnOffer ? INT_MAX : view->IndexOf(thing);
  int before = 0;
  if (isOnOffer)
    for (const Ref<NetObject>& other : BesideBag::All()) before += worth(other) >= worth(thing) && isAlike(other);
  if (view)
    view->EnumerateOcuppied([&](int at, const Ref<NetObject>& other) {
      const bool isFirst = worth(other) > worth(thing) || (worth(other) == worth(thing) && at < place);
      if (other != thing && isFirst && isAlike(other)) ++before;
      // Stops as soon as `count` others are ahead. With a count of 1 and equals at places 4 and 7,
      // only the one at 4 is among the best.
      return before < count;
    });
  return before < count;
}
