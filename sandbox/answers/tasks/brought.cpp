/*
 * Gives the player a companion for quests that bring somebody to a goal, and moves it until the
 * player leaves the scene. When the player enters a scene, each current quest step is checked, and
 * a companion is added either beside the player or at its waiting place, depending on whether this
 * quest or the one after it is the bringing one. From then on a repeated check asks the quest's
 * state on each beat: before acceptance the companion stands still, while accepted it follows and
 * draws monsters, and once done it walks to the goal.
 */
#include "records/events.h"
#include "records/scenes.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/tasks/quests.h"
#include "tables/task_steps.h"

// Quests to bring a person or animal to a place. It waits somewhere during the quest before, then walks beside the
// player at the same speed, and stays at the goal until the player leaves.
namespace sandbox {
namespace {
// Goal in the table task_define_cfg. The row has the name in npcs.tsv, the goal, and where it waits:
// "ox,48.5,90,46,113".
constexpr int BroughtGoal = 31;

struct Charge {
  int task = 0;
  std::string name;
  Vec3 goal{0}, waits{0};
};
// Gives nothing for a quest of another kind, and for a row without exactly five parts, which is
// also logged.
std::optional<Charge> ChargeOf(int task) {
  auto row = ConfigManager::Get<TaskDefineCfgLoader>()->GetConfig(task);
  if (!row || row->DefineType != BroughtGoal) return std::nullopt;
  const auto parts = Split(row->Argments, ',');
  if (parts.size() != 5)
    return LogWarning(Format("task_define_cfg {0}: who, x, z, and where he waits", {task})), std::nullopt;
  // The height stays 0, so distances to the goal must be measured without it. In
  // "ox,48.5,90,46,113", place(1) is x 48.5, z 90 and place(3) is x 46, z 113.
  auto place = [&](size_t at) { return Vec3(ParseDouble(parts[at]), 0, ParseDouble(parts[at + 1])); };
  return Charge{task, std::string(parts[0]), place(1), place(3)};
}

// Holds one companion per player, so a second quest of this kind gets none while the first
// companion is in the scene.
struct Company {  // who is with the player, or waits
  using EndsWithServer = void;
  Ref<SceneObject> who;
  int64_t warnedAt = 0;
};

void Warn(Player& player) {  // at most once a minute
  constexpr int64_t pause = 60'000;
  int64_t& last = player.State<Company>().warnedAt;
  // Zero means that no warning was given yet, so the first one is never held back.
  if (last > 0 && player.world.Now() - last < pause) return;
  last = player.world.Now();
  player.Send(TellPlayer{"charge_stops"});
}

// Monsters nearby attack the player because of the companion.
void DrawBeasts(SceneObject& who, Player& player) {
  constexpr float smells = 9;
  auto& monsters = FightsIn(*who.scene.Get()).monsters;
  auto isAfterHim = [&](auto& entry) { return entry.second.anger.contains(player.id); };
  // Looks at the monsters' anger before the loop adds to it. The exchange below then warns once
  // when a hunt begins, and not again for each further monster.
  bool isHunted = std::ranges::any_of(monsters, isAfterHim);
  for (auto& [id, monster] : monsters) {
    if (monster.who->Get(prop::Dead) || !monster.who->scene || monster.IsFighting() || monster.goesHome ||
        glm::distance(monster.who->at, who.at) >= smells)
      continue;
    if (!std::exchange(isHunted, true)) Warn(player);
    Anger(*monster.who, player, 1);
  }
}

constexpr float beside = 4;  // metres, to leave room for the player and the mount
// 1.6 radians is about a quarter turn, so this points sideways from where the player faces.
Vec3 SideOf(const Player& player) { return {std::cos(player.orient + 1.6f), 0, std::sin(player.orient + 1.6f)}; }
Vec3 PlaceBeside(const Player& player) {
  const Vec3 at = player.at + SideOf(player) * beside;
  return player.scene->place.OnGround(at.x, at.z, player.at);
}
Vec3 Aside(const Player& player, const SceneObject& who) {
  // Directly on top of the player there is no direction to normalize, so the player's side is
  // taken instead.
  const Vec3 way = (who.at - player.at) * Vec3(1, 0, 1);
  return glm::length(way) > 0.1f ? glm::normalize(way) : SideOf(player);
}
// Between 3.5 and 4.5 metres the companion stands still, so that it doesn't shuffle at each small
// move. At 5 metres it walks up, at 10 it runs, at 50 it is set down beside the player, and at 2
// it makes room.
void GoWith(SceneObject& who, const Player& player) {
  constexpr float near = 3.5f, behind = 6, lost = 40;  // metres
  constexpr double walks = 5.5, runs = 14;
  const float distance = glm::distance(player.at, who.at);
  const double pace = distance > behind ? runs : walks;
  if (who.Real(prop::MoveSpeed) != pace) who.Set(prop::MoveSpeed, pace);
  if (distance > lost) who.Relocate(PlaceBeside(player), player.orient);
  else if (distance > beside + 0.5f) Step(who, player.at, beside);
  else if (distance < near) Step(who, player.at + Aside(player, who) * beside, 0);
}

// Returns false to end the repetition, when the companion has no scene or the player is in another
// one. In the second case the companion is removed first.
bool Accompany(const Ref<SceneObject>& who, const Charge& charge, const Ref<Player>& player) {
  constexpr float there = 9;
  Ref<Scene> here = who->scene.Get();
  if (!here) return false;
  if (player->scene.Get() != here) return here->Remove(who), false;
  Quests quests(*player);
  const float left = glm::length((charge.goal - who->at) * Vec3(1, 0, 1));
  // This comes before the accepted case, so that a companion whose quest is done stops following
  // and drawing monsters.
  if (quests.IsCompleted(charge.task) || quests.IsDone(charge.task)) {
    if (left > 0.5f) Step(*who, charge.goal, 0);
  } else if (quests.IsAccepted(charge.task)) {
    DrawBeasts(*who, *player);
    GoWith(*who, *player);
    if (left < there) quests.SetProgress(charge.task, 1);
  }
  return true;
}
}  // namespace

void BringAlong(Player& p, int task) {
  auto row = FindTask(task);
  Ref<Scene> here = p.scene.Get();
  // If this quest isn't a bringing one, the next quest is tried, so that the companion can already
  // be seen waiting.
  const std::optional<Charge> own = ChargeOf(task), charge = own || !row ? own : ChargeOf(row->NectTask);
  Company& company = p.State<Company>();
  // The companion appears only in the scene where this quest is handed in, and not again while it
  // is still there.
  if (!charge || !here || row->SubmitScene != here->row.id || Quests(p).IsDone(charge->task) ||
      (company.who && company.who->scene.Get() == here))
    return;
  const Vec3 at = own ? PlaceBeside(p) : here->place.OnGround(charge->waits.x, charge->waits.z);
  company.who =
      here->Add(charge->name, at, p.orient, {{"Master", p.name}, {"Camp", p.Get(prop::Camp)}, {"CantBeAttack", 1}});
  if (company.who)
    here->Every(Beat, {company.who.get(), [who = company.who, charge = *charge, player = Ref<Player>(&p)](Scene&) {
      return Accompany(who, charge, player);
    }});
}

ANSWERS {
  When(SceneEntered, [](Player& p) {
    std::vector<int> tasks;
    for (const TaskSteps& step : TaskSteps::Of(p)) tasks.push_back(step.task);
    for (int task : tasks) BringAlong(p, task);
  });
}

}  // namespace sandbox
