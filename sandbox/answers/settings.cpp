#include "records/settings.h"
#include "sandbox/answers/answers.h"

namespace sandbox {

// What players have set: how they fight by themselves, what they pick up, when they are told of news.

template <IsCommand Setting> static void KeepAs(const char* property) {  // what it says is one value
  On<Setting>([property](Player& p, Setting setting) { p.Set(property, int(std::get<0>(setting.WireFields()))); });
}

static void Switch(Records record, const std::vector<Switched>& switches) {
  constexpr int most = 200;  // that any screen has
  for (const Switched& each : switches) {
    const int row = record.Find(0, each.id);
    if (row >= 0) record.Set(row, 1, int(each.isOn));
    else if (record.Count() < most) record.Add({each.id, int(each.isOn)});
  }
}

ANSWERS {
  When(NewRole, [](Player& p) {  // he picks up by himself what he has won, whatever it is
    constexpr int kinds[] = {0, 1, 3, 4, 5, 6};
    p.Set("OffLineAutoPickUP", 1);
    for (int kind : kinds) p.Record("offline_pickup_rec").Add({kind, 1});
  });
  On<ShowOthers>([](Player&) {});  // all here are few enough
  KeepAs<DrinkBelowHealth>("OffLineHP");
  KeepAs<DrinkBelowEnergy>("OffLineMP");
  KeepAs<PickUpByItself>("OffLineAutoPickUP");
  KeepAs<BuyByItself>("OffLineAutoBuy");
  KeepAs<SellByItself>("OffLineAutoSell");
  KeepAs<FeedAlliesByItself>("BeautyAutoEatEquip");
  KeepAs<TellNothing>("ClientPushIsClose");
  On<PickUpKinds>([](Player& p, const PickUpKinds& set) { Switch(p.Record("offline_pickup_rec"), set.switches); });
  On<LeaveInPeace>([](Player& p, const LeaveInPeace& rest) {
    p.Set({{"OpenBother", int(rest.isOn)}, {"BotherBegin", rest.begin}, {"BotherEnd", rest.end}});
  });
  On<TellOfActivities>(
      [](Player& p, const TellOfActivities& set) { Switch(p.Record("activity_push_rec"), set.switches); });
  On<TellWhileAway>([](Player& p, const TellWhileAway& set) { Switch(p.Record("offline_push_rec"), set.switches); });

  // whoever fights by himself drinks below these hundredths of his health and energy
  When(NewRole, [](Player& p) { p.Set({{"OffLineHP", 50}, {"OffLineMP", 30}}); });
}

}  // namespace sandbox
