#include <map>

#include "core/config/system_cfg.h"
#include "records/events.h"
#include "records/screens.h"
#include "records/spying.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/fight/buffs.h"
#include "sandbox/answers/role/growth.h"
#include "tables/npcs.h"

namespace sandbox {

// The spy event: each player buys a disguise, then all go from one person to the next. Friends tell them something.
// Between the friends stand listeners, who must be defeated.

namespace {
constexpr int errand = 24003;
struct Halt {
  int who;
  Vec3 at;
  float turn;
};
constexpr int doorman = 24051, seller = 24052, sweeper = 24053, painter = 24054, listener = 6025;
constexpr Halt route[] = {
    {doorman, {41, 1.21f, 58}, 1.6f},
    {listener, {53, 1.2f, 50}, 0},
    {seller, {53.5f, 1.17f, 40}, 3.1f},
    {listener, {46, 1.2f, 30}, 0},
    {sweeper, {42, 1.2f, 40}, 0},
    {listener, {50, 1.2f, 58}, 3.1f},
    {painter, {51, 1.2f, 74}, 3.1f},
};

struct Errand {  // of a scene
  using EndsWithServer = void;
  size_t step = 0;
  int64_t target = 0;
  std::map<int64_t, int> chosen;  // the buff of each player who has bought a disguise
};

void Lead(Scene& scene) {
  Errand& it = scene.State<Errand>();
  if (it.step >= std::size(route)) return EndEvent(scene, true);
  const Halt& stop = route[it.step++];
  int level = 1;
  for (auto& player : scene.Players()) level = std::max(level, player->Get(prop::Level));
  Ref<SceneObject> who = scene.Add(stop.who, stop.at, stop.turn,
      stop.who == listener ? PropertyList{{"Level", level}, {"HPRatio", 100}, {"MoveSpeed", 1.6f}} : PropertyList());
  it.target = who->id;
  SpyTargets::Of(scene).Add({.object = who->id});
}
// Shows the progress: "Temp0" of "Temp1" friends heard, "Temp2" of "Temp3" listeners defeated.
void ShowAims(Scene& scene) {
  const Errand& it = scene.State<Errand>();
  int heard = 0, friends = 0, stopped = 0, listeners = 0;
  for (size_t step = 0; step < std::size(route); ++step) {
    const bool isListener = route[step].who == listener, isDone = step < it.step;
    (isListener ? listeners : friends) += 1;
    (isListener ? stopped : heard) += isDone;
  }
  scene.Set({{"Temp0", heard}, {"Temp1", friends}, {"Temp2", stopped}, {"Temp3", listeners}});
}
void GoOn(Scene& scene) {
  ShowAims(scene);
  scene.State<Errand>().target = 0;
  Lead(scene);
  SpyTargets::Of(scene).Remove(0);  // the next target was added before
}

// Removes the disguise outside its event, also after a restart of the server.
void EndHelp(Player& p) {
  if (p.scene->Get(prop::EventID) == errand && p.scene->State<Errand>().chosen.contains(p.guid)) return;
  const std::string camps = SystemValue("Camp", "ChooseCamp");
  for (std::string_view choice : Split(camps, ';'))
    if (const auto parts = Split(choice, ','); parts.size() > 1) EndBuff(p, ParseInt(parts[1]));
}

// Called again when the player has left by a tap on the map and comes back.
void PutOn(Player& p) {
  constexpr double whole = 1800;  // seconds; for the whole event
  const auto& chosen = p.scene->State<Errand>().chosen;
  if (const auto own = chosen.find(p.guid); own != chosen.end()) AddBuff(p, own->second, whole);
}

// Reads effects and prices from the tables. The client only says which disguise it is.
void Choose(Player& p, const std::string& wanted) {
  if (!p.scene || p.scene->Get(prop::EventID) != errand || IsOver(*p.scene.Get())) return p.Error(NotPossibleNow);
  Errand& it = p.scene->State<Errand>();
  if (it.chosen.contains(p.guid)) return;
  const std::string camps = SystemValue("Camp", "ChooseCamp"), spend = PriceNamed("Camp", "ChooseSpend");
  const auto choices = Split(camps, ';'), prices = Split(spend, ';');
  for (size_t i = 1; i < std::min(choices.size(), prices.size()); ++i) {
    const auto choice = Split(choices[i], ','), price = Split(prices[i], ',');
    if (choice.size() < 2 || price.size() < 2 || choice[1] != Split(wanted, ',')[0]) continue;
    const int type = ParseInt(price[0]);
    const CapitalType currency = type == 1 ? Gold : type == 2 ? BoundGold : Silver;
    if (!SellForFight(p, {{currency, ParseInt(price[1])}}, "a disguise")) return;
    it.chosen[p.guid] = ParseInt(choice[1]);
    PutOn(p);
    if (it.step == 0) Lead(*p.scene.Get());
    return;
  }
  p.Error(NotPossibleNow);
}
void Hear(Player& p, int64_t from) {
  constexpr float near = 6;
  if (!p.scene || from == 0 || p.scene->State<Errand>().target != from) return;
  Ref<SceneObject> who = p.scene->Find(from);
  if (who && who->configId != listener && glm::distance(who->at, p.at) < near) GoOn(*p.scene.Get());
}
}  // namespace

ANSWERS {
  Event(errand, {.began = [](Scene& scene, const RuleCfg&) {
    ShowAims(scene);
  }, .came = [](Player& p, const RuleCfg&) {  // also after a lost connection
    PutOn(p);
    p.Send(ShowScreen{"SpyWarGamePanel"});
  }});
  On<ChooseDisguise>([](Player& p, const ChooseDisguise& wish) { Choose(p, wish.disguise); });
  On<HeardOut>([](Player& p, const HeardOut& heard) { Hear(p, heard.who); });
  When(SceneEntered, EndHelp);
  When(Killed, [](SceneObject& who, SceneObject*) {
    if (Ref<Scene> here = who.scene.Get();
        here && here->Get(prop::EventID) == errand && here->State<Errand>().target == who.id)
      GoOn(*here);
  });
}

}  // namespace sandbox
