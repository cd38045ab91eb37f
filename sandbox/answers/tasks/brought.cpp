#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/tasks/quests.h"
#include "tables/task_steps.h"

// Somebody whom the player of a task brings to a place: he walks behind him, and not one step while there is a fight.
namespace sandbox {
namespace {
constexpr int BroughtGoal = 31;  // in the table task_define_cfg: the name in npcs.tsv, and where to: "ox,48.5,90"

struct Charge {
  std::string name;
  Vec3 goal{0};
};
std::optional<Charge> ChargeOf(int task) {
  auto row = ConfigManager::Get<TaskDefineCfgLoader>()->GetConfig(task);
  if (!row || row->DefineType != BroughtGoal) return std::nullopt;
  const auto parts = Split(row->Argments, ',');
  if (parts.size() != 3) return LogWarning(Format("task_define_cfg {0}: who, x, z", {task})), std::nullopt;
  return Charge{std::string(parts[0]), Vec3(ParseDouble(parts[1]), 0, ParseDouble(parts[2]))};
}

// Beasts that he comes by go for whoever is with him.
bool IsHunted(SceneObject& who, Player& player) {
  constexpr float smells = 9;
  bool isHunted = false;
  for (auto& [id, monster] : FightsIn(*who.scene.Get()).monsters) {
    if (monster.who->Int("Dead") || !monster.who->scene) continue;
    if (!monster.IsFighting() && !monster.goesHome && glm::distance(monster.who->at, who.at) < smells) {
      if (!isHunted) player.Send(SERVER_CUSTOMMSG_SERVER_MESSAGE, {"charge_stops"});
      Anger(*monster.who, player, 1);
    }
    isHunted |= monster.anger.contains(player.id);
  }
  return isHunted;
}

void Bring(const Ref<SceneObject>& who, const Charge& charge, int task, const Ref<Player>& player) {
  constexpr double stays = 30;
  constexpr float there = 7, beside = 2, lost = 25;
  Ref<Scene> here = who->scene.Get();
  if (!here) return;
  if (player->scene.Get() != here || !Quests(*player).IsAccepted(task)) return here->Remove(who);
  const Vec3 way = (charge.goal - who->at) * Vec3(1, 0, 1);
  if (glm::length(way) < there) {
    Quests(*player).SetProgress(task, 1);
    return here->After(stays, [who](Scene& later) { later.Remove(who); });
  }
  if (!IsHunted(*who, *player)) {
    const float distance = glm::distance(player->at, who->at);
    if (distance > lost) who->Relocate(here->FreePlace(player->at), player->orient);
    else if (distance > beside + 1) Step(*who, player->at, beside);
  }
  here->After(Beat, [=](Scene&) { Bring(who, charge, task, player); });
}
}  // namespace

void BringAlong(Player& p, int task) {
  const std::optional<Charge> charge = ChargeOf(task);
  Ref<Scene> here = p.scene.Get();
  if (!charge || !here || Quests(p).IsDone(task)) return;
  if (Ref<SceneObject> who = here->Add(charge->name, here->FreePlace(p.at), p.orient, {{"Master", p.name}, {"MoveSpeed", 5.5f}, {"CantBeAttack", 1}}))
    Bring(who, *charge, task, &p);
}

ANSWERS {
  When(SceneEntered, [](Player& p) {
    Records steps = p.Record("TaskRecord");
    std::vector<int> tasks;
    for (int row = 0; row < steps.Count(); ++row) tasks.push_back(steps.Get(row, 0).GetInt());
    for (int task : tasks)
      if (auto row = ConfigManager::Get<TaskMainCfgLoader>()->GetValue(task); row && row->SubmitScene == p.scene->row.id) BringAlong(p, task);
  });
}

}  // namespace sandbox
