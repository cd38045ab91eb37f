/*
 * Runs the events of a scene, both shared and personal. Entering a scene rebuilds the player's own
 * steps and begins shared events that aren't running; kills then lower what is left of a shared
 * event until it finishes, rewards its helpers and rests. Shared progress is kept twice, in the
 * rows of the scene and in a record of the world from which Begin restores those rows, so both
 * must change together.
 */
#include "records/events.h"
#include "records/scenes.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/tasks/quests.h"
#include "tables/rules.h"

// Events with an EventTypeShow in the rules of a scene. Some are shared: all players there defeat monsters together.
// Others belong to one player and end at a place or person. Finished events begin again after a while.
namespace sandbox {
namespace {
constexpr int KillTarget = 604, OnSpring = 610;

bool IsShared(const RuleCfg& event) { return event.Int("HostType") != 0; }
RuleList EventsOf(int scene) {
  RuleList events = ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleEventByScene(scene);
  std::erase_if(events, [](auto& event) { return event->Int("EventTypeShow") == 0; });
  return events;
}

struct SharedWork {  // what players have done for a shared event so far
  FIELD(int, felled);
  FIELD(std::vector<int64_t>, helpers);  // who has defeated a monster for it
};
struct SharedWorks {  // of the world, because scenes end with the server: by line of the scene, and event
  FIELD(ById<ById<SharedWork>>, lines);
};
ById<SharedWork>& WorksIn(Scene& scene) { return scene.world.State<SharedWorks>().lines[scene.Get(prop::SceneID)]; }

// Does nothing while the event is running, so entering players and the timer in Finish can both
// call it. Recorded kills count: with a count of 10 and 4 felled, 6 are left. At least 1 stays,
// because an event finishes only through a kill.
void Begin(Scene& scene, const RuleCfg& event) {
  if (SceneEvents::Has(scene, event.ID)) return;
  const int felled = WorksIn(scene)[event.ID].felled;
  SceneEvents::Of(scene).Put({.rule = event.ID, .schedule = felled});
  for (auto& step : event.Childs())
    EventSteps::Of(scene).Add({.command = KillTarget,
        .execute = step->ID,
        .left = std::max(1, step->Int("count") - felled),
        .rule = event.ID});
  for (auto& player : scene.Players()) ToldEvents::Of(player).Put({.rule = event.ID});
}
void Finish(Scene& scene, const RuleCfg& event) {
  constexpr int someWork = 2;
  // Emptied before the event can begin again, so that the next round counts from 0. The helpers
  // are read from this copy.
  const SharedWork work = std::exchange(WorksIn(scene)[event.ID], {});
  for (auto& player : scene.Players())
    Guarded([&] {
      // Helpers gain experience only if they are in the scene at the end; everyone there reads the
      // notice.
      if (std::ranges::count(work.helpers, player->guid)) GainExperience(*player, Experience(*player, someWork));
      ToldEvents::Of(player).RemoveOf(event.ID);
      player->Notice("event_seen_to", {event.GetProp("Text")});
    });
  SceneEvents::Of(scene).RemoveOf(event.ID);
  constexpr double Rest = 300;
  // The rule is looked up again by its ID after the rest, and nothing begins if it isn't found.
  scene.After(Rest, {&scene, [id = event.ID](Scene& again) {
    if (Ref<RuleCfg> rule = FindRule(id)) Begin(again, *rule);
  }});
}

void CountKill(Scene& scene, int victim, const Player* killer) {
  auto steps = EventSteps::Of(scene);
  auto events = SceneEvents::Of(scene);
  for (auto& event : EventsOf(scene.row.id))
    for (auto& step : event->Childs()) {
      if (!IsShared(*event) || step->Int("config") != victim) continue;
      const int row = steps.IndexOf(&EventSteps::rule, event->ID), progress = events.IndexOf(event->ID);
      // An event that rests has no rows, so kills during that time aren't recorded.
      if (row < 0 || progress < 0) continue;
      SharedWork& work = WorksIn(scene)[event->ID];
      ++work.felled;
      // A helper is listed once, however many monsters he defeats. Without a known killer the kill
      // still counts.
      if (killer && !std::ranges::count(work.helpers, killer->guid)) work.helpers.push_back(killer->guid);
      const int left = steps[row].left - 1;
      events.Set(progress, &SceneEvents::schedule, events[progress].schedule + 1);
      if (left > 0) steps.Set(row, &EventSteps::left, left);
      else {
        steps.Remove(row);
        Finish(scene, *event);
      }
    }
}
}  // namespace

ANSWERS {
  When(TaskFinished, [](Player& p, int) {
    // Uses the same test that keeps a step out when the player enters the scene. A step whose rule
    // isn't found stays.
    OwnSteps::Of(p).RemoveIf([&](const OwnSteps& own) {
      const Ref<RuleCfg> event = FindRule(own.rule);
      const Ref<RuleCfg> step = event ? event->RecursiveFindChildByExecute(own.execute) : nullptr;
      return step && HasGoneHome(p, step->Int("config"));
    });
  });
  When(SceneEntered, [](Player& p) {
    OwnSteps::Of(p).Clear();
    ToldEvents::Of(p).Clear();
    Ref<Scene> here = p.scene.Get();
    for (auto& event : EventsOf(here->row.id)) {
      if (!IsShared(*event)) {
        for (auto& step : event->Childs())
          if (!HasGoneHome(p, step->Int("config")))
            OwnSteps::Of(p).Add(
                {.rule = event->ID, .execute = step->ID, .command = OnSpring, .left = step->Int("count")});
      } else {
        Begin(*here, *event);
        // Begin tells the players only when it starts the event; this also reaches those who enter
        // while it is running.
        if (SceneEvents::Has(here, event->ID)) ToldEvents::Of(p).Put({.rule = event->ID});
      }
    }
  });
  When(Killed, [](SceneObject& who, SceneObject* by) {
    if (Ref<Scene> here = who.scene.Get()) CountKill(*here, who.configId, WhoseBlow(who, by));
  });
  On<RaiseEvent>(502104, [](Player& p, const RaiseEvent& raised) {
    OwnSteps::Of(p).RemoveIf(
        [&](const OwnSteps& own) { return own.rule == raised.event && own.execute == raised.step; });
  });
}

}  // namespace sandbox
