#include "sandbox/answers/answers.h"

namespace sandbox {

// What players have set: how they fight by themselves, what they pick up, when they are told of news.

template <auto command> static void KeepAs(const char* property) {
  static const char* name = property;
  On(command, [](Player& p, Args a) { p.Set(name, a.Int(0)); });
}

// Rows of an id and whether it is on.
static void Switch(Records record, Args a) {
  constexpr int most = 200;  // that any screen has
  const std::vector<int> values = a.Ints();
  for (size_t i = 0; i + 1 < values.size(); i += 2) {
    const int row = record.Find(0, values[i]);
    if (row >= 0) record.Set(row, 1, values[i + 1]);
    else if (record.Count() < most) record.Add({values[i], values[i + 1]});
  }
}

ANSWERS {
  When(NewRole, [](Player& p) {  // he picks up by himself what he has won, whatever it is
    constexpr int kinds[] = {0, 1, 3, 4, 5, 6};
    p.Set("OffLineAutoPickUP", 1);
    for (int kind : kinds) p.Record("offline_pickup_rec").Add({kind, 1});
  });
  On(CLIENT_CUSTOMMSG_VISUALPLAYER, [](Player&, Args) {});  // how many others he wants to see: all here are few enough
  KeepAs<CLIENT_CUSTOMMSG_OFFLINE_SET_HP>("OffLineHP");
  KeepAs<CLIENT_CUSTOMMSG_OFFLINE_SET_MP>("OffLineMP");
  KeepAs<CLIENT_CUSTOMMSG_OFFLINE_AUTO_PICKUP>("OffLineAutoPickUP");
  KeepAs<CLIENT_CUSTOMMSG_OFFLINE_AUTO_BUY>("OffLineAutoBuy");
  KeepAs<CLIENT_CUSTOMMSG_OFFLINE_AUTO_SELL>("OffLineAutoSell");
  KeepAs<CLIENT_CUSTOMMSG_OFFLINE_AUTO_RELIVE>("OffLineAutoRelive");
  KeepAs<CLIENT_CUSTOMMSG_BEAUTY_AUTO_EAT_EQUIP>("BeautyAutoEatEquip");
  KeepAs<CLIENT_CUSTOMMSG_CLIENT_PUSH_OPEN_OR_CLOSE>("ClientPushIsClose");
  On(CLIENT_CUSTOMMSG_OFFLINE_SET_PICKUP_TYPE, [](Player& p, Args a) { Switch(p.Record("offline_pickup_rec"), a); });
  On(CLIENT_CUSTOMMSG_BOTHER_PUSH, [](Player& p, Args a) {
    p.Set({{"OpenBother", a.Int(0)}, {"BotherBegin", a.Int(1)}, {"BotherEnd", a.Int(2)}});
  });
  On(CLIENT_CUSTOMMSG_ACTIVITY_PUSH, [](Player& p, Args a) { Switch(p.Record("activity_push_rec"), a); });
  On(CLIENT_CUSTOMMSG_OFFLINE_PUSH, [](Player& p, Args a) { Switch(p.Record("offline_push_rec"), a); });

  // whoever fights by himself drinks below these hundredths of his health and energy
  When(NewRole, [](Player& p) { p.Set({{"OffLineHP", 50}, {"OffLineMP", 30}}); });
}

}  // namespace sandbox
