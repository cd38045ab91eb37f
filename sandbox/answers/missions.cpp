#include "records/events.h"
#include "records/scenes.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/fights.h"
#include "tables/rules.h"

// Events of the scenes' rules with an EventTypeShow: some for everybody there, who drive something off together,
// and some of the player's own, which end where he has to go. What is over begins anew after a while.
namespace sandbox {
namespace {
enum CommandColumn { Exe = 2, Left, EventRule };
constexpr int Schedule = 2, KillTarget = 604, OnSpring = 610;

int Number(const RuleCfg& node, std::string_view attribute) { return ParseInt(node.GetProp(attribute)); }
bool IsShared(const RuleCfg& event) { return Number(event, "HostType") != 0; }
RuleList EventsOf(int scene) {
  RuleList events = ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleEventByScene(scene);
  std::erase_if(events, [](auto& event) { return Number(*event, "EventTypeShow") == 0; });
  return events;
}

void Begin(Scene& scene, const RuleCfg& event) {
  if (scene.Record("scene_event_rec").Find(0, event.ID) >= 0) return;
  scene.Record("scene_event_rec").Add({event.ID, 0, 0});
  for (auto& step : event.Childs())
    scene.Record("scene_command_rec").Add({KillTarget, 0, step->ID, Number(*step, "count"), event.ID});
  for (auto& player : scene.Players()) player->Record("event_push_rec").Add({event.ID});
}
void Finish(Scene& scene, const RuleCfg& event) {
  for (auto& player : scene.Players()) {
    Records pushed = player->Record("event_push_rec");
    if (const int row = pushed.Find(0, event.ID); row >= 0) pushed.Remove(row);
    player->Notice("event_seen_to", {event.GetProp("Text")});
  }
  scene.Record("scene_event_rec").Remove(scene.Record("scene_event_rec").Find(0, event.ID));
  constexpr double Rest = 300;
  scene.After(Rest, {&scene, [id = event.ID](Scene& again) {
    if (Ref<RuleCfg> rule = FindRule(id)) Begin(again, *rule);
  }});
}

void CountKill(Scene& scene, int victim) {
  Records commands = scene.Record("scene_command_rec"), events = scene.Record("scene_event_rec");
  for (auto& event : EventsOf(scene.row.id))
    for (auto& step : event->Childs()) {
      if (!IsShared(*event) || Number(*step, "config") != victim) continue;
      const int row = commands.Find(EventRule, event->ID), progress = events.Find(0, event->ID);
      if (row < 0 || progress < 0) continue;
      const int left = commands.Get(row, Left).GetInt() - 1;
      events.Set(progress, Schedule, events.Get(progress, Schedule).GetInt() + 1);
      if (left > 0) commands.Set(row, Left, left);
      else {
        commands.Remove(row);
        Finish(scene, *event);
      }
    }
}
}  // namespace

ANSWERS {
  When(TaskFinished, [](Player& p, int) {
    Records own = p.Record("event_record_rec");
    for (int row = own.Count() - 1; row >= 0; --row) {
      const Ref<RuleCfg> event = FindRule(own.Get(row, 0).GetInt());
      const Ref<RuleCfg> step = event ? event->RecursiveFindChildByExecute(own.Get(row, 1).GetInt()) : nullptr;
      if (step && HasGoneHome(p, Number(*step, "config"))) own.Remove(row);
    }
  });
  When(SceneEntered, [](Player& p) {
    Records own = p.Record("event_record_rec"), pushed = p.Record("event_push_rec");
    own.Clear();
    pushed.Clear();
    Ref<Scene> here = p.scene.Get();
    for (auto& event : EventsOf(here->row.id)) {
      if (!IsShared(*event)) {
        for (auto& step : event->Childs())
          if (!HasGoneHome(p, Number(*step, "config")))
            own.Add({event->ID, step->ID, OnSpring, Number(*step, "count")});
      } else {
        Begin(*here, *event);
        if (here->Record("scene_event_rec").Find(0, event->ID) >= 0 && pushed.Find(0, event->ID) < 0)
          pushed.Add({event->ID});
      }
    }
  });
  When(Killed, [](SceneObject& who, SceneObject*) {
    if (Ref<Scene> here = who.scene.Get()) CountKill(*here, who.configId);
  });
  On<RaiseEvent>(502104, [](Player& p, const RaiseEvent& raised) {
    Records own = p.Record("event_record_rec");
    const int row = own.Find(0, raised.event);
    if (row >= 0 && own.Get(row, 1).GetInt() == raised.step) own.Remove(row);
  });
}

}  // namespace sandbox
