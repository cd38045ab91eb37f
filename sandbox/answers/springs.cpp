#include "sandbox/answers/springs.h"

#include <cmath>

#include "records/events.h"
#include "records/scenes.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/shows.h"
#include "sandbox/answers/tasks/quests.h"
#include "tables/rules.h"

// Places that react when a player comes near: the op_spring nodes in the events of a scene. The client reports that its
// player is there, and the server shows what the node contains.
namespace sandbox {
namespace {
struct Springs {
  using EndsWithServer = void;
  bool arePlaced = false;
  // When a place was reported, by login and key: clients may report it twice.
  std::map<std::pair<int64_t, int64_t>, int64_t> heard;
};

void PlaceSprings(Scene& scene) {
  Springs& springs = scene.State<Springs>();
  if (std::exchange(springs.arePlaced, true)) return;
  for (auto& event : ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleEventByScene(scene.row.id))
    for (const char* kind : {"op_spring", "exe_call_machine"})
      for (auto& spring : event->RecursiveFindChildByExecute(kind))
        SpringPlaces::Of(scene).Put({.key = int64_t(event->ID) * 1000 + spring->ID,
            .rule = event->ID,
            .execute = spring->ID,
            .text = spring->GetProp("param")});
}

struct Shows {
  FIELD(std::vector<std::string>, seen);
};  // shows that the player has seen

// Plays a cut-scene or the entrance of a monster, once for each role.
void PlayShow(Player& p, const RuleCfg& show, int rule) {
  const std::string name = show.GetProp("name") + show.GetProp("npc_id");
  std::vector<std::string>& seen = p.State<Shows>().seen;
  if (std::ranges::count(seen, name)) return;
  constexpr double noticed = 8;  // seconds; if the connection is lost before, the show is played again next time
  p.world.After(noticed, {&p, [&p, name, came = p.loginNumber] {
    if (p.client && p.loginNumber == came) p.State<Shows>().seen.push_back(name);
  }});
  Watches(p);
  if (show.NodeName == "exe_play_cut_scene") return p.Send(CutsceneBegins{name});
  auto number = [&](std::string_view attribute) { return float(ParseDouble(show.GetProp(attribute))); };
  const MivoPoint at{number("x"), number("y"), number("z"), number("o")};
  p.Send(RunStep{.rule = rule, .step = show.ID, .values = {show.Int("npc_id"), show.GetProp("npc_action"), at}});
}

void ShowSpring(Player& p, const RuleCfg& spring, int rule) {
  // The spring announces a monster that the player has already driven off.
  if (HasGoneHome(p, spring.Int("foe"))) return;
  for (auto& shown : spring.Childs()) {
    // a node with a quest is only for players who have that quest
    if (const int task = shown->Int("task"); task > 0 && !Quests(p).IsAccepted(task)) continue;
    if (shown->NodeName.starts_with("exe_play_")) PlayShow(p, *shown, rule);
    else if (shown->NodeName == "exe_text") p.Send(TellPlayer{shown->GetProp("text")});
    else p.Send(RunStep{.rule = rule, .step = shown->ID});
  }
}
}  // namespace

ANSWERS {
  When(SceneEntered, [](Player& p) { PlaceSprings(*p.scene.Get()); });
  On<RaiseSpring>([](Player& p, const RaiseSpring& raised) {
    Ref<Scene> here = p.scene.Get();
    if (!here) return;
    const auto place = SpringPlaces::Find(here, raised.key);
    if (!place) return;
    const int rule = place->rule;
    Ref<RuleCfg> spring = ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleExecute(rule, place->execute);
    auto number = [&](std::string_view attribute) { return ParseDouble(spring->GetProp(attribute)); };
    constexpr double Latitude = 3;
    constexpr int64_t Again = 60'000;  // milliseconds; longer than any show, after which clients report the place again
    if (std::hypot(p.at.x - number("x"), p.at.z - number("z")) > number("range") + Latitude) return;
    if (!spring->GetProp("param").empty()) return SpringRaised(p, *spring);
    int64_t& heard = here->State<Springs>().heard[{p.loginNumber, raised.key}];
    if (heard && p.world.Now() - heard < Again) return;
    heard = p.world.Now();
    ShowSpring(p, *spring, rule);
  });
}

}  // namespace sandbox
