#pragma once  // To play every event of the rules and see what a player gets: EventGuests
#include "properties/role.h"
#include "sandbox/answers/events/course.h"
#include "tables/items.h"
#include "tests/sandbox/players.h"

namespace sandbox {

using Belongings = std::map<std::string, int64_t>;
inline Belongings BelongingsOf(Player& p) {
  Belongings has{{"Level", p.Get(prop::Level)}, {"PlayerExp", p.Get(prop::PlayerExp)}};
  for (auto& [id, currency] : ConfigManager::Get<CapitalCfgLoader>()->GetData())
    if (!currency.CapitalProp.empty()) has[currency.CapitalProp] = p.Long(currency.CapitalProp);
  for (auto& [number, view] : p.Views())
    for (auto& [slot, thing] : view->Items()) has["thing " + std::to_string(thing->configId)] += thing->Amount();
  Records done = p.Record("event_completed_rec"), letters = p.Record("RecvLetterRec");
  for (int row = 0; row < done.Count(); ++row)
    has["entries " + done.Get(row, 0).ToString()] = done.Get(row, 1).GetInt();
  for (int row = 0; row < letters.Count(); ++row) ++has["letter " + letters.Get(row, 5).GetString()];
  return has;
}
inline std::string Change(Belongings before, Belongings now) {  // returns "SilverCoin +200, thing 20210001 +2"
  std::string text;
  for (auto& [name, count] : before) now.try_emplace(name, 0);
  for (auto& [name, count] : now)
    if (const int64_t more = count - before[name]; more != 0)
      text += Format("{0}{1} {2}{3}", {text.empty() ? "" : ", ", name, more > 0 ? "+" : "", more});
  return text;
}

struct EventGuests : PlayersTest {
  std::vector<Ref<RuleCfg>> Events() {
    std::map<int, Ref<RuleCfg>> all;
    server.With([&](World& world) {
      for (auto& [id, scene] : world.tables.scenes)
        if (scene.kind == SceneRow::Instance)
          for (auto& event : ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleEventByScene(id)) all[event->ID] = event;
    });
    std::vector<Ref<RuleCfg>> events;
    for (auto& [id, event] : all) events.push_back(event);
    return events;
  }

  void GoesInto(const std::string& name, const RuleCfg& event) {
    for (const char* words : {"set Level 60", "set PlayerExp 0", "guild Ducks"}) Say(name, words);
    if (const auto& hours = event.Times().FixTimes; !hours.empty()) {
      constexpr int64_t minute = 60'000, hour = 60 * minute;
      const int64_t begins = hours[0].StartTime.milliseconds + minute;
      server.Say(Format("clock {0}:{1:D2}", {begins / hour, begins % hour / minute}));
    }
    EXPECT_EQ(Say(name, Format("event {0}", {event.ID})), "") << event.ID;
    if (SceneOf(name) != event.Int("scene")) {  // the event is on the cross server
      const std::string pass = Ask(name, [](Player& p) { return p.world.accounts.NewPass(p.account); });
      auto& client = clients[name] = std::make_unique<WireClient>(server.CrossPort());
      client->Login(name, "1", pass);
      client->Enter(name);
    }
    Arrives(name, event.Int("scene"));
  }
};

}  // namespace sandbox
