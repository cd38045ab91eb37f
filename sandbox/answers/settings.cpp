#include "records/settings.h"
#include "sandbox/answers/answers.h"

namespace sandbox {

// Settings of a player: auto-fight, picking up items, notifications.

template <IsCommand Setting>
static void KeepAs(const char* property) {  // for settings with a single value
  On<Setting>([property](Player& p, Setting setting) { p.Set(property, int(std::get<0>(setting.WireFields()))); });
}

template <class Record>
static void Switch(Player& p, const std::vector<Switched>& switches) {
  constexpr int most = 200;  // more than any screen has
  auto all = Record::Of(p);
  for (const Switched& each : switches) {
    Record row = *all.Find(each.id);
    row.on = each.isOn;
    if (all.Has(each.id) || all.Count() < most) all.Put(row);
  }
}

ANSWERS {
  When(NewRole, [](Player& p) {  // new roles pick up all kinds of items automatically
    constexpr int kinds[] = {0, 1, 3, 4, 5, 6};
    p.Set(prop::OffLineAutoPickUP, 1);
    for (int kind : kinds) PickUpChoices::Of(p).Put({.class_ = kind, .on = 1});
  });
  On<ShowOthers>([](Player&) {});  // this server never has so many players that some must be hidden
  KeepAs<DrinkBelowHealth>("OffLineHP");
  KeepAs<DrinkBelowEnergy>("OffLineMP");
  KeepAs<PickUpByItself>("OffLineAutoPickUP");
  KeepAs<BuyByItself>("OffLineAutoBuy");
  KeepAs<SellByItself>("OffLineAutoSell");
  KeepAs<FeedAlliesByItself>("BeautyAutoEatEquip");
  KeepAs<TellNothing>("ClientPushIsClose");
  On<PickUpKinds>([](Player& p, const PickUpKinds& set) { Switch<PickUpChoices>(p, set.switches); });
  On<LeaveInPeace>([](Player& p, const LeaveInPeace& rest) {
    p.Set({{"OpenBother", int(rest.isOn)}, {"BotherBegin", rest.begin}, {"BotherEnd", rest.end}});
  });
  On<TellOfActivities>([](Player& p, const TellOfActivities& set) { Switch<ActivityNews>(p, set.switches); });
  On<TellWhileAway>([](Player& p, const TellWhileAway& set) { Switch<NewsWhileAway>(p, set.switches); });

  // Auto-fight drinks potions below these percentages of health and energy.
  When(NewRole, [](Player& p) { p.Set({{"OffLineHP", 50}, {"OffLineMP", 30}}); });
}

}  // namespace sandbox
