#include "net/server_talk.h"
#include "records/scenes.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/marriage/weddings.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"

namespace sandbox {

// True for instances that must be entered through their event, at its price. Instances of quests are open like any
// other place.
static bool HasDoor(const SceneRow& row) {
  if (row.kind != SceneRow::Instance) return false;
  return std::ranges::any_of(ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleEventByScene(row.id), [](auto& event) {
    const int kind = event->Int("EventDefine");
    return kind > 0 && kind != int(EventDefine::TREASURE);
  });
}

struct Arrival {
  using EndsWithServer = void;
  int64_t time = 0;
};

// Clients use this ID for the garden, and for the way out if they don't know what is outside.
constexpr int GardenOfClients = 10;

static void Switch(Player& p, int scene) {
  constexpr int64_t again = 2000;  // milliseconds; a second tap comes just after the player has arrived
  if (scene == GardenOfClients && p.scene && !p.scene->row.IsVisited() && !p.scene->row.isCross) scene = Garden;
  if (p.scene && scene == p.scene->row.id && p.world.Now() - p.State<Arrival>().time < again) return;
  if (p.scene && p.scene->row.IsVisited() && (scene == GardenOfClients || scene == p.scene->row.id)) return p.Back();
  if (p.scene && p.scene->row.isCross && scene == p.scene->row.id) return p.Back();
  const SceneRow& there = p.world.Row(scene);
  if (HasDoor(there)) return p.Error(NotPossibleNow);
  if (there.kind != SceneRow::Ground) return GoElsewhere(p, [&] { p.Enter(there.id); });
  const RuleList events = ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleEventByScene(there.id);
  // checks who may come in, and takes the price
  if (events.empty()) {
    p.Error(NotPossibleNow);
  } else {
    EnterEvent(p, events.front()->ID);
  }
}

// The starting map has two copies, to hold more players. The first has the map's ID, the second ID × 100 + 2.
static std::vector<int> LinesOf(World& world, int land) {
  if (land != world.FirstScene(false)) return {land};
  return {land, land * 100 + 2};
}
static bool EnterLine(Player& p, int land, int line) {
  const std::vector<int> lines = LinesOf(p.world, land);
  if (lines.size() < 2 || std::ranges::count(lines, line) == 0) return false;
  const bool isHere = p.scene && p.scene->row.id == land;
  if (isHere && p.scene->Get(prop::SceneID) == line) return false;
  Ref<Scene> there = p.world.SceneFor(land, line);
  const Place::Spot& door = there->place.Spawn(there->row.spawn);
  if (isHere) p.Enter(*there, p.at, p.orient);
  else GoElsewhere(p, [&] { p.Enter(*there, there->FreePlace(door.at), ToOrient(door.turn)); });
  return true;
}

// ---- changing the scene
ANSWERS {
  When(SceneEntered, [](Player& p) { p.State<Arrival>().time = p.world.Now(); });
  When(SceneMade, [](Scene& scene) {
    if (scene.row.IsVisited()) return;
    for (int line : LinesOf(scene.world, scene.row.id)) SceneLines::Of(scene).Add({.scene = line, .count = 1});
  });
  On<SwitchLine>([](Player& p, const SwitchLine& wish) {
    if (p.scene) EnterLine(p, p.scene->row.id, wish.line);
  });
  On<SwitchScene>([](Player& p, const SwitchScene& wish) {
    if (!EnterLine(p, wish.scene, wish.line.value_or(0))) Switch(p, wish.scene);
  });
  On<FollowLinkOut>([](Player& p, const FollowLinkOut& link) { Switch(p, link.scene); });
  On<GoToSceneBefore>([](Player& p) { p.Back(); });
  On<LeaveInstance>([](Player& p, const LeaveInstance& wish) {
    // After a second tap the player is outside already. While the next scene loads, the request means the one before.
    if (!p.IsShown() || (!p.scene->row.IsVisited() && !p.scene->row.isCross)) return;
    StandUp(p, 0.5);
    if (wish.event) p.Enter(GardenOfClients);  // from there the client leads the player back to the tower
    else p.Back();
  });

  Word("scene ID [SPAWN]: moves the player to another scene of content/sandbox/scenes.tsv",
      [](Player& p, Args a) { p.Enter(a.Int(0), a.Text(1)); });
  Word("wall ID: raises an invisible wall of the client's table air_wall_cfg, or removes it", [](Player& p, Args a) {
    auto walls = AirWalls::Of(p.scene.Get());
    if (walls.Has(a.Int(0))) walls.RemoveOf(a.Int(0));
    else walls.Add({.wall = a.Int(0)});
  });
  Word("back: leaves an instance, or returns from the cross server", [](Player& p, Args) { p.Back(); });
}

}  // namespace sandbox
