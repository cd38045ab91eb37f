/*
 * Runs the rule tree of an event inside a scene and settles the result for each guest. BeginCourse
 * stores the rule in the scene's Course and calls Do on its root; timers and listeners for fallen
 * monsters later call Do on their own nodes. A finish node, the time limit, falls or a departure
 * lead to EndEvent, which takes effect once per course, settles the remaining guests, shows the
 * result and schedules SendHome. Delayed steps of the rule check IsOver first, because the event
 * may end while they wait. Guests who leave early are settled by OnLeft, and isSettled prevents a
 * second settlement.
 */
#include "properties/trials.h"
#include "sandbox/answers/events/course.h"

#include "core/config/system_cfg.h"
#include "records/events.h"
#include "records/instances.h"
#include "records/scenes.h"
#include "sandbox/answers/bag/boxes.h"
#include "sandbox/answers/bag/drops.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/tasks/quests.h"
#include "sandbox/world/coins.h"
#include "sandbox/world/fallen.h"
#include "tables/drops.h"
#include "tables/event_prizes.h"
#include "tables/event_rules.h"
#include "tables/npcs.h"

// What happens during an event: the server runs the nodes of its rule, and sends everybody home at the end.
namespace sandbox {
namespace {

struct Victories_ {
  // TellVictories passes on only events with a count above 0.
  FIELD(ById<int>, won);    // number of victories, by event
  // Holds the key of a message. Settle fills it, and the next entry into a scene takes it out, so
  // it is used only once.
  FIELD(std::string, news);  // the result of an event that ended while the player was offline
};

void TellVictories(Player& p) {  // events that the player has won can be completed without a fight
  for (auto& [event, times] : p.State<Victories_>().won)
    if (times > 0) WonEvents::Of(p).Put({.event = event});
}

// ---- the nodes of a rule

// `create` has an ID such as "6101", or names a property of the scene, such as "Scene.Temp0".
int WhomItMeans(const Scene& scene, const RuleCfg& create) {
  const RuleList objects = create.RecursiveFindChildByExecute("object_define_configid");
  const std::string config = objects.empty() ? "" : objects.front()->GetProp("config");
  const size_t point = config.find('.');
  // "Scene.Temp0" becomes "Temp0" and is read from the scene at the moment of creation, so one
  // node can bring a different monster in each round.
  return point == config.npos ? ParseInt(config) : scene.Int(config.substr(point + 1));
}
// Returns the monster's own level. If the players are much stronger, it is raised to `below` levels under theirs.
int LevelOf(Scene& scene, const RuleCfg& create, int otherwise) {
  // With an own level of 40, a strongest player of 70 and `below` 5, the monster gets level 65.
  // With a strongest player of 42 it stays at 40. Without `below`, the players don't matter.
  const int own = create.Int("Level", otherwise), below = create.Int("below", -1);
  return below < 0 ? own : std::max(own, scene.State<Course>().strongest - below);
}
enum class Mood { Calm, Angry };  // Angry: the monster attacks as soon as it appears
void BringBeast(Scene& scene, const RuleCfg& create, Mood mood = Mood::Calm) {
  auto kind = FindNpc(WhomItMeans(scene, create));
  if (!kind)
    return LogWarning(
        Format("event {0}: nobody has the number {1}", {scene.Get(prop::EventID), WhomItMeans(scene, create)}));
  PropertyList more{{"Level", LevelOf(scene, create, kind->Level)}, {"HPRatio", 100}, {"MoveSpeed", 1.6f}};
  if (const int camp = create.Int("Camp")) more.emplace_back("Camp", camp);
  const Ref<SceneObject> beast =
      scene.Add(kind->ID, RuleUtils::PlaceOf(create), float(ParseDouble(create.GetProp("o"))), more);
  if (mood == Mood::Calm) return;
  for (auto& player : scene.Players())
    if (!player->Get(prop::Dead)) Anger(*beast, *player, 1);
}

// Declared early because Do and BeginTimer call each other.
void Do(Scene& scene, const RuleCfg& parent);

// Raises the walls of a timer, or removes them when it ends.
void RaiseWalls(Scene& scene, const RuleCfg& timer, bool stand) {
  for (auto& create : timer.RecursiveFindChildByExecute("exe_create_air_wall"))
    for (int wall : create->GetPropInts("walls", ','))
      if (stand) AirWalls::Of(scene).Put({.wall = wall});
      else AirWalls::Of(scene).RemoveOf(wall);
}
void BeginTimer(Scene& scene, const Ref<RuleCfg>& timer) {
  // During the countdown before the event, the timer runs from StartTime and not from now. If that
  // is 5 seconds away and the interval is 60000 milliseconds, the callback below comes after 65
  // seconds.
  const int64_t start = std::max(scene.world.Now(), scene.Get(prop::StartTime));
  RaiseWalls(scene, *timer, true);
  // A timer that finishes the event makes its end known, so that EndsTooSoon can refuse late
  // purchases.
  if (!timer->RecursiveFindChildByExecute("exe_finish").empty())
    scene.State<Course>().ends = start + timer->Int("interval");
  // Only timers with a "raise" child get a row in the Timers record.
  if (!timer->FindChildByExecute("raise").empty())
    Timers::Of(scene).Add({.execute = timer->ID, .start = start, .key = timer->GetProp("key")});
  scene.After(double(start - scene.world.Now() + timer->Int("interval")) / 1000, {&scene, [timer](Scene& later) {
    // The walls go even if the event is over, but the nodes under "finish" no longer run then.
    RaiseWalls(later, *timer, false);
    if (!IsOver(later))
      for (auto& then : timer->FindChildByExecute("finish")) Do(later, *then);
  }});
}

// Starts the countdown to the next lower grade. `seconds` has the time for each grade.
void BeginGrades(Scene& scene, const std::vector<int>& seconds, size_t grade) {
  // With seconds {60, 120}, grade 0 lasts one minute and grade 1 two minutes; then grade 2 stays.
  // Each step schedules the next one, and the chain stops when the event is over.
  if (IsOver(scene)) return;
  if (grade >= seconds.size()) return scene.Set(prop::LCScoreLevel, int(grade));  // the lowest grade stays
  const int64_t start = std::max(scene.world.Now(), scene.Get(prop::StartTime));
  scene.Set({{"LCScoreLevel", int(grade)}, {"LCFinishTime", start + seconds[grade] * 1000}});
  scene.After(double(start - scene.world.Now()) / 1000 + seconds[grade],
      {&scene, [=](Scene& later) { BeginGrades(later, seconds, grade + 1); }});
}

void Do(Scene& scene, const RuleCfg& parent) {
  // Monsters are angry only if their parent also has an exe_round and isn't the root of the rule,
  // so those present from the beginning stay calm.
  const bool isNextRound =
      &parent != scene.State<Course>().event.get() && !parent.FindChildByExecute("exe_round").empty();
  const Mood mood = isNextRound ? Mood::Angry : Mood::Calm;
  for (auto& node : parent.Childs()) {
    const std::string& what = node->NodeName;
    if (what == "exe_create_npc") {
      // The delay is in seconds, unlike the interval of a timer. The callback keeps its own
      // reference to the node and brings nothing once the event is over.
      if (const int wait = node->Int("delay"))
        scene.After(wait, {&scene, [=](Scene& later) {
          if (!IsOver(later)) BringBeast(later, *node, mood);
        }});
      else BringBeast(scene, *node, mood);
    } else if (what == "exe_clone_text") {
      // A text under the root is set only if there is none yet, so the first one stays. Texts of
      // later steps replace it.
      if (scene.Get(prop::CloneTextExeID) == 0 || &parent != scene.State<Course>().event.get())
        scene.Set(prop::CloneTextExeID, node->ID);
    } else if (what == "exe_level_counter") {
      BeginGrades(scene, node->GetPropInts("levels", ';'), 0);
    } else if (what == "exe_round") {
      // Takes effect at once, so nodes after this one already see the new round in Temp0. The
      // order of the children therefore matters.
      scene.Set({{"Temp0", scene.Get(prop::Temp0) + 1}, {"Difficulty", scene.Get(prop::Difficulty) + 1}});
    } else if (what == "op_timer") {
      BeginTimer(scene, node);
    } else if (what == "op_class_listener") {
      const int count = node->Int("count", 1);
      // The listener stays in the list with the number of falls still missing; OnFallen counts it
      // down.
      scene.State<Course>().awaited.emplace_back(node, count);
      if (const std::string& shown = node->GetProp("shows"); !shown.empty()) scene.Set({{shown, 0}, {"Temp4", count}});
    } else if (what == "exe_addexp") {
      for (auto& player : scene.Players())
        if (!player->IsLed())
          GainExperience(*player, Experience(*player, node->Int("config")), player->Real(prop::MonsterExpRateAdd));
    } else if (what == "exe_finish") {
      // Children after a finish node are not run. A node without "success" counts as a victory;
      // only "0" is a defeat.
      return EndEvent(scene, node->GetProp("success") != "0");
    }
  }
}

void OnFallen(Scene& scene, const SceneObject& who) {
  Course& course = scene.State<Course>();
  // Listeners that are complete are collected first and run afterwards, because Do can add to
  // `awaited`, which must not happen while the loop goes through it.
  std::vector<Ref<RuleCfg>> happened;
  for (auto& [listener, left] : course.awaited) {
    if (left <= 0 || listener->Int("config") != who.configId) continue;
    --left;
    // Shows how many have fallen: with a count of 10 and 7 left, the scene gets 3.
    if (const std::string& shown = listener->GetProp("shows"); !shown.empty())
      scene.Set(shown, listener->Int("count", 1) - left);
    if (left > 0) continue;
    happened.push_back(listener);
    // A repeating listener starts again with its full count. Others stay at 0 and are skipped from
    // then on.
    if (listener->Int("again")) left = listener->Int("count", 1);
  }
  // Checked before each one, as an earlier listener may have ended the event.
  for (auto& listener : happened)
    if (!course.isOver) Do(scene, *listener);
}

// ---- the end

// Gives the experience for a victory. All participants get some for fighting, too.
void Teach(Player& p, const RuleCfg& event) {
  for (auto& ready : event.FindChildByExecute("ready"))
    for (auto& lesson : ready->FindChildByExecute("exe_addexp"))
      GainExperience(p, Experience(p, lesson->Int("config")));
}

// True for events whose result lists the items that were found. In the tower it would interrupt the climb.
bool ListsFinds(const RuleCfg& event) {
  using enum EventDefine;
  constexpr EventDefine kinds[] = {PaoXiao, HeroChallenge, Ruin, Faction_Clone, RuneTower, HuanYe, Trial};
  return std::ranges::find(kinds, EventDefine(event.Int("EventDefine"))) != std::end(kinds);
}

// True if the trial has waited for an offline player in vain. A visit to the training grounds is for experience, so it
// counts once the player has gained some.
bool CanBeginAgain(Scene& scene, const Player& p) {
  const bool isForExperience = EventDefine(EventOf(scene)->Int("EventDefine")) == EventDefine::NanTian;
  return p.IsAway() && !(isForExperience && CloneProps::Find(scene, p.guid)->exp > 0);
}

enum class Stays { ToTheEnd, No };  // No: the player has left; a lost connection alone doesn't count
void Settle(Scene& scene, Guest& guest, Player& p, bool won, Stays stays = Stays::ToTheEnd) {
  const Ref<RuleCfg> event = scene.State<Course>().event;
  const EventKind& kind = KindOfEvent(*event);
  // Set before anything else, so that whatever the following calls trigger finds the guest
  // settled. A guest who is still on the way gets nothing more than this mark.
  guest.isSettled = true;
  if (guest.isOnHisWay) return;
  guest.hasWon = won;
  // Uses up the paid entry together with its list of purchased help, unless CanBeginAgain lets an
  // absent player keep both for another attempt.
  if (guest.isPaid && !(stays == Stays::No && CanBeginAgain(scene, p))) {
    --p.State<PaidTrials>().events[event->ID];
    p.State<PaidTrials>().help.erase(event->ID);
  }
  Amounts prizes;
  // Whoever leaves early gets no prizes, except in a duel, where leaving is one way to lose it.
  // The kind's own function is also asked after a defeat; the prizes of the rule need a victory.
  if (stays == Stays::ToTheEnd || kind.way == Way::Duel)
    prizes = kind.prizes ? kind.prizes(scene, p, *event, won) : won ? PrizesOf(p, *event) : Amounts();
  if (won && stays == Stays::ToTheEnd && ListsFinds(*event)) prizes.Add(TakeUp(p, scene));
  Guarded([&] { Give(p, prizes); });  // the victory counts all the same
  // Kept as text because TellResult may run much later, when an absent player returns.
  guest.prizes = AsThings(prizes).Text();
  if (won) Teach(p, *event);
  if (won) {
    ++p.State<Victories_>().won[event->ID];
    TellVictories(p);
  }
  if (won && kind.countsVictories) CountEntry(p, *event);
  if (kind.ended) kind.ended(scene, p, *event, won);
  // Without a client nobody can see the result, so a message waits for the next entry into a
  // scene.
  if (!p.client) p.State<Victories_>().news = won ? "event_won_away" : "event_lost_away";
  if (stays == Stays::ToTheEnd || kind.way == Way::Duel) EventEnded(p, event->ID, won);
}
// Sends the result to guests, and nothing to those who have left. Others in the scene only learn
// when it closes.
void TellResult(Scene& scene, Player& p) {
  const Course& course = scene.State<Course>();
  if (const Guest* guest = GuestOf(scene, p)) {
    if (guest->hasLeft) return;
    if (const EventKind& kind = KindOfEvent(*course.event); kind.told)
      kind.told(scene, p, *course.event, guest->hasWon);
    p.Send(EventOver{.event = course.event->ID,
        .isWon = guest->hasWon,
        .finishTime = scene.Get(prop::FinishTime),
        .prizes = guest->prizes});
  }
  p.Send(PlaceCloses{scene.Get(prop::FinishTime)});
}

void SendHome(Scene& scene) {
  Ref<Scene> kept = &scene;  // keeps the scene alive, because it ends with its last player
  // Each player is handled under Guarded, so one failure doesn't keep the others in the scene.
  // Fighters led by the server just leave, since they have no place to go back to.
  for (auto& player : scene.Players())
    Guarded([&] {
      if (player->IsLed()) return kept->Leave(player);
      StandUp(*player, 0.5);
      player->Back();
    });
  scene.world.EndInstance(kept);
}

bool IsDuel(const Course& course) { return course.event && KindOfEvent(*course.event).way == Way::Duel; }

void OnLeft(Player& p, Scene& scene) {
  Course& course = scene.State<Course>();
  Guest* guest = GuestOf(scene, p);
  if (!guest || guest->isSettled) return;
  // The guest is expected again, so nothing is settled yet and the scene waits.
  if (guest->comesBack) return scene.AwaitReturn();
  guest->hasLeft = true;
  Settle(scene, *guest, p, false, Stays::No);
  // In a duel, leaving decides it at once: everybody but the one who left wins.
  if (IsDuel(course) && !course.isOver) return EndEvent(scene, [&](Player& other) { return &other != &p; });
  const auto players = scene.Players();
  // Leaves out the player who is going, who may still be in the list. Fighters led by the server
  // don't count as company.
  const bool isAlone = std::ranges::none_of(players, [&](auto& other) { return other.get() != &p && !other->IsLed(); });
  // A guest who isn't settled may still return, and then needs the fighters.
  const bool isAwaited = std::ranges::any_of(course.guests, [](auto& other) { return !other.isSettled; });
  // the last player has left, so the server's fighters leave, too
  if (isAlone && !isAwaited && !scene.goesOn)
    for (auto& other : players)
      if (other->IsLed()) scene.Leave(other);
}

template <class Record>
void AddFind(Player& p, int thing, int count) {
  Record found = *Record::Find(p, thing);
  found.count += count;
  Record::Of(p).Put(found);
}

constexpr double Longest = 900;  // seconds, if the rule sets no limit
// Only a timer with a finish node somewhere below it counts. Rules that end through a fallen
// monster still get a limit, because that may never happen.
bool EndsByItself(const RuleCfg& event) {
  for (auto& timer : event.RecursiveFindChildByExecute("op_timer"))
    if (!timer->RecursiveFindChildByExecute("exe_finish").empty()) return true;
  return false;
}
// Warns players before the end, because no clock on the screen shows this limit.
void LimitTime(Scene& scene, double seconds) {
  constexpr int minute = 60;
  EndsBy(scene, scene.world.Now() + int64_t(seconds * 1000));
  // A warning is given only if it falls into the second half of the time. For 900 seconds both are
  // sent; for 300 seconds only the one at 60, since 300 is not below 150.
  for (int left : {5, 1})
    if (left * minute < seconds / 2)
      scene.After(seconds - left * minute, {&scene, [left](Scene& later) {
        // The second of tolerance allows for a callback that runs slightly late: the warning for 5
        // minutes needs at least 299 seconds to be left.
        const int64_t really = later.State<Course>().ends - later.world.Now();  // the event may end sooner
        if (IsOver(later) || really < (left * minute - 1) * 1000) return;
        for (auto& p : later.Players())
          if (p->client) p->Notice("event_minutes_left", {left});
      }});
  scene.After(seconds, [](Scene& later) { EndEvent(later, false); });
}
}  // namespace

Ref<RuleCfg> EventOf(Scene& scene) { return scene.State<Course>().event; }
bool IsOver(Scene& scene) { return scene.State<Course>().isOver; }
int Victories(Player& p, int event) { return p.State<Victories_>().won[event]; }

// Returns null for somebody who isn't a guest of the event.
Guest* GuestOf(Scene& scene, const Player& p) {
  auto& guests = scene.State<Course>().guests;
  auto guest = std::ranges::find(guests, p.guid, &Guest::guid);
  return guest == guests.end() ? nullptr : &*guest;
}
Guest& AddGuest(Scene& scene, Player& p) {
  Guest* known = GuestOf(scene, p);  // the player enters again
  // Assigning a fresh guest resets the other fields, so isSettled, hasLeft or old prizes don't
  // carry over from an earlier visit.
  return (known ? *known : scene.State<Course>().guests.emplace_back()) = {p.guid};
}

// 0 means that no end is known yet. A known end can only move closer here.
void EndsBy(Scene& scene, int64_t when) {
  int64_t& ends = scene.State<Course>().ends;
  ends = ends == 0 ? when : std::min(ends, when);
}
// Without a known end nothing is refused. If the event ends in 20 seconds and `seconds` is 30, the
// player gets a notice and the result is true.
bool EndsTooSoon(Player& p, int seconds) {
  const int64_t ends = p.scene ? p.scene->State<Course>().ends : 0;
  if (ends == 0 || ends > p.world.Now() + seconds * 1000) return false;
  p.Notice("event_ends_too_soon");
  return true;
}
// The time is checked before the payment, so a refused purchase costs nothing.
bool SellForFight(Player& p, const Amounts& price, std::string_view what, int seconds) {
  if (EndsTooSoon(p, seconds)) return false;
  if (!Pay(p, price)) return No(p, "system_91000049");
  Gets(p, what);
  // For a paid entry, the price is also noted under the event, one after the other with ";"
  // between them. Settle erases the note when the entry is used up.
  if (const Guest* guest = p.scene ? GuestOf(*p.scene.Get(), p) : nullptr; guest && guest->isPaid)
    p.State<PaidTrials>().help[EventOf(*p.scene.Get())->ID] += AsThings(price).Text() + ";";
  return true;
}

void BeginCourse(Scene& scene, const Ref<RuleCfg>& event) {
  // The event and StartTime must be set before Do runs: Do compares its parent with the event to
  // recognize the root, and timers and grades count from StartTime.
  scene.State<Course>().event = event;
  scene.awaits = KindOfEvent(*event).way == Way::Own;
  const int wait = event->Int("CountDownTime");  // milliseconds
  scene.Set({{"EventID", event->ID}, {"StartTime", scene.world.Now() + wait}});
  constexpr int onlyPeace = 2;  // a mode in which players can't attack each other
  if (!IsContest(*event)) scene.Set(prop::PKMode, onlyPeace);
  Fights& fights = FightsIn(scene);
  fights.comeBack = false;
  fights.powers = event->GetPropInts("Power", ';');
  // A percentage: the default of 100 becomes a factor of 1.
  fights.blows = event->Int("Blows", 100) / 100.0;
  Do(scene, *event);
  if (!EndsByItself(*event)) LimitTime(scene, event->Int("Longest", Longest));
  if (wait > 0) {
    // With a countdown of 5000 milliseconds, EventBegins goes out after 2 seconds and the truce
    // ends after 5. For countdowns under 3 seconds the message is sent without delay.
    constexpr int threeTwoOne = 3000;
    fights.isTruce = true;
    scene.After(wait / 1000.0, [](Scene& later) {
      if (!IsOver(later)) FightsIn(later).isTruce = false;
    });
    scene.After(std::max(0, wait - threeTwoOne) / 1000.0, [](Scene& later) { later.Send(EventBegins{}); });
  }
  if (const EventKind& kind = KindOfEvent(*event); kind.began) kind.began(scene, *event);
}

Amounts PrizesOf(Player& p, const RuleCfg& event) {
  // Adds up the same thing from several drops, so that it appears once in the result. Currencies
  // have negative numbers as keys.
  std::map<int, int64_t> won;
  auto add = [&](const Amounts& things) {
    for (auto [thing, count] : things) won[thing] += count;
  };
  auto pairs = [&](const std::vector<std::string>& texts, int sign) {
    // The texts alternate between number and count: {"3", "500"} with the sign -1 adds 500 to the
    // key -3. A last text without a partner is ignored.
    for (size_t i = 0; i + 1 < texts.size(); i += 2) won[sign * ParseInt(texts[i])] += ParseInt(texts[i + 1]);
  };
  const RuleCfg* prizes = RuleUtils::PrizesOf(event);
  if (!prizes) return {};
  for (auto& drop : prizes->RecursiveFindChildByExecute("exe_common_drop")) {
    auto row = ConfigManager::Get<CommonEventDropCfgLoader>()->GetConfig(drop->Int("common_id"));
    // A missing row costs only its own drop; the other prizes are still given.
    if (!row) {
      LogWarning(Format("event {0}: common_eventdrop_cfg has no {1}", {event.ID, drop->GetProp("common_id")}));
      continue;
    }
    if (row->DropID > 0) add(OpenBox(p, row->DropID));
    pairs(row->dropItemList, 1);
    pairs(row->dropHuoBiList, -1);
  }
  for (auto& drop : prizes->RecursiveFindChildByExecute("exe_drop_list")) add(OpenBox(p, drop->Int("config")));
  return {won.begin(), won.end()};
}

void EndEvent(Scene& scene, const std::function<bool(Player&)>& hasWon) {
  Course& course = scene.State<Course>();
  if (!course.event) course.event = FindRule(scene.Get(prop::EventID));  // events of quests begin without BeginCourse
  // The flag is set and tested in one step, so a second call, even from within a settlement, does
  // nothing.
  if (!course.event || std::exchange(course.isOver, true)) return;
  scene.awaits = false;
  const int stay = ParseInt(SystemValue("clonescene", "finish_wait_time"));
  scene.Set(prop::FinishTime, scene.world.Now() + stay * 1000);
  FightsIn(scene).isTruce = true;  // the remaining monsters don't disturb players who read the result
  // Players who were never added as guests, as in events of quests, become guests now so that they
  // are settled like the others.
  for (auto& player : scene.Players())
    if (!player->IsLed() && !GuestOf(scene, *player)) AddGuest(scene, *player);
  // Looks guests up among the accounts, not in the scene, so that absent ones are settled too.
  // Guarded lets the rest go on if one settlement fails.
  for (size_t i = 0; i < course.guests.size(); ++i)
    if (Ref<Player> p = scene.world.accounts.WithGuid(course.guests[i].guid); p && !course.guests[i].isSettled)
      Guarded([&] { Settle(scene, course.guests[i], *p, hasWon(*p)); });
  // A separate pass after the settlements, because TellResult reads the prizes and the victory
  // that Settle has stored.
  for (auto& player : scene.Players())
    if (!player->IsLed())
      Guarded([&] {
        if (LetsStandUp(scene)) StandUp(*player, 1);  // so that the player can try again at once
        TellResult(scene, *player);
      });
  scene.After(stay, SendHome);
}
// Settles a single player while the event goes on for the others. It does nothing outside events
// or for a guest who is already settled.
void EndEventFor(Player& p, bool won) {
  Ref<Scene> here = p.scene.Get();
  if (!here || !EventOf(*here)) return;
  if (Guest* guest = GuestOf(*here, p); guest && !guest->isSettled) Settle(*here, *guest, p, won);
}
void EndEvent(Scene& scene, bool won) {
  EndEvent(scene, [won](Player&) { return won; });
}

ANSWERS {
  // Brings the bosses of hunting grounds; other monsters of the rule live there already.
  When(SceneMade, [](Scene& scene) {
    if (scene.row.kind != SceneRow::Ground) return;
    for (auto& event : ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleEventByScene(scene.row.id))
      if (event->Int("EventDefine") > 0)
        for (auto& create : event->FindChildByExecute("exe_create_npc")) BringBeast(scene, *create);
  });
  When(SceneEntered, TellVictories);
  When(SceneEntered, [](Player& p) {
    const std::string news = std::exchange(p.State<Victories_>().news, "");
    Scene& here = *p.scene.Get();
    const Ref<RuleCfg> event = EventOf(here);
    if (!news.empty() && !(event && IsOver(here))) p.Notice(news);  // otherwise the result screen says it
    if (!event) return;
    if (const EventKind& kind = KindOfEvent(*event); kind.came) kind.came(p, *event);
    if (IsOver(here)) TellResult(here, p);  // the player was away when the event ended
  });
  When(SceneLeft, OnLeft);
  When(ExperienceGained, [](Player& p, int64_t amount) {
    // Sums up the experience gained in the event. CanBeginAgain reads it to decide whether a visit
    // for experience has counted.
    Ref<Scene> here = p.scene.Get();
    if (!here || !EventOf(*here)) return;
    CloneProps own = *CloneProps::Find(*here, p.guid);
    own.exp += amount;
    CloneProps::Of(*here).Put(own);
  });
  When(ThingPickedUp, [](Player& p, int thing, int count) {
    const Ref<RuleCfg> event = EventOf(*p.scene.Get());
    if (!event) return;
    if (EventDefine(event->Int("EventDefine")) == EventDefine::Ruin) {
      AddFind<PickedUpInRuin>(p, thing, count);
    } else {
      AddFind<PickedUp>(p, thing, count);
    }
  });
  When(SceneWokeUp, [](Scene& scene, int64_t missed) {
    // All moments move on by the time that the scene has slept, so the players lose none of it. An
    // end of 0 stays 0, since it means that none is known.
    if (int64_t& ends = scene.State<Course>().ends) ends += missed;
    for (const char* moment : {"StartTime", "FinishTime", "LCFinishTime"})
      if (const int64_t before = scene.Long(moment)) scene.Set(moment, before + missed);
    auto timers = Timers::Of(scene);
    for (int row = 0; row < timers.Count(); ++row) timers.Set(row, &Timers::start, timers[row].start + missed);
  });
  When(SceneEnded, [](Scene& scene) {
    Course& course = scene.State<Course>();
    if (!course.event || course.isWaiting) return;
    for (Guest& guest : course.guests)
      // the scene ends because nobody has come back
      if (Ref<Player> p = scene.world.accounts.WithGuid(guest.guid); p && !guest.isSettled) {
        // The mark is removed before settling but remembered, because TellKept is meant only for
        // guests who were expected back.
        const bool isKept = std::exchange(guest.comesBack, false);
        Guarded([&] { Settle(scene, guest, *p, false, Stays::No); });
        if (isKept) TellKept(*p);
      }
  });
  When(HasFallen, [](SceneObject& who, SceneObject*) {
    Ref<Scene> here = who.scene.Get();
    if (!here || !EventOf(*here) || IsOver(*here)) return;
    // Monsters have a number and go to the listeners of the rule. From here on, `who` is a player.
    if (who.configId != 0) return OnFallen(*here, who);
    Course& course = here->State<Course>();
    if (IsDuel(course)) {
      const EventKind& kind = KindOfEvent(*course.event);
      // The kind can decide that a fall doesn't end the duel yet. Without such a function the
      // first fall does, and everybody else wins.
      if (!kind.fallen || kind.fallen(*here, dynamic_cast<Player&>(who)))
        EndEvent(*here, [&](Player& other) { return &other != &who; });
      return;
    }
    if (dynamic_cast<Player&>(who).IsLed()) return;
    const int most = course.event->Int("Falls");
    const auto players = here->Players();
    auto stands = [](const Ref<Player>& p) { return !p->IsLed() && !p->Get(prop::Dead); };
    // With Falls 1 the event goes on while any player still stands. With 3, the third fall ends
    // it, as 2 + 1 is not below 3. With 0, falls never end it.
    const bool goesOn = most == 1 ? std::ranges::any_of(players, stands) : course.fallen + 1 < most;
    ++course.fallen;
    if (most > 0 && !goesOn) EndEvent(*here, false);
  });
}

}  // namespace sandbox
