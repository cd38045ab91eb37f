#include "sandbox/answers/answers.h"
#include "sandbox/answers/companions/companions.h"

namespace sandbox {

// The ally who fights with a player walks beside him.

namespace {
Ref<Player> MasterIn(Scene& scene, int64_t guid) {
  for (auto& player : scene.Players()) if (player->guid == guid) return player;
  return nullptr;
}
void Follow(const Ref<SceneObject>& ally, int64_t master) {
  constexpr double stepTime = 0.5;
  constexpr float near = 3, beside = 1.6f, faster = 1.2f;
  Ref<Scene> here = ally->scene.Get();
  if (!here) return;
  Ref<Player> player = MasterIn(*here, master);
  if (!player || player->Int("FightPet") != ally->configId) return here->Remove(ally);
  const Vec3 way = player->at - ally->at;
  const float distance = glm::length(way), reach = float(player->Real("MoveSpeed") * stepTime) * faster;
  if (distance > 25) ally->Relocate(here->FreePlace(player->at), player->orient);
  else if (distance > near) ally->Walk(ally->at + way * (std::min(reach, distance - beside) / distance), distance - reach <= near);
  here->After(stepTime, [ally, master](Scene&) { Follow(ally, master); });
}
}  // namespace

void BringAlly(Player& p) {
  Ref<Scene> here = p.scene.Get();
  const int id = p.Int("FightPet");
  if (!here || id == 0) return;
  for (auto& other : here->Objects()) if (other->configId == id && other->Text("Master") == p.name) return;
  Ref<SceneObject> ally = here->Add(id, here->FreePlace(p.at), p.orient, {{"Master", p.name}, {"MoveSpeed", 5.5f}, {"Camp", p.Int("Camp")}, {"CantBeAttack", 1}});
  if (ally) Follow(ally, p.guid);
}

ANSWERS {
  When(SceneEntered, BringAlly);
}

}  // namespace sandbox
