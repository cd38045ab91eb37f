#include "devtools/areas/debug_show_skill_sphere.h"

#include "base/text.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "platform/effects/lines.h"
#include "tables/rules.h"
#include "tables/skills.h"

REGISTER(DebugShowSkillSphere);

namespace {
constexpr const char* line = "skill";
void Draw(std::vector<Vec3> points) { LineRenderer::Draw(line, std::move(points), Color(0, 1, 0, 1)); }

struct Area {
  SPHERE_CENTER centre;
  int shape;
  float x, z;
};
std::optional<Area> AreaOf(const RuleCfg& rule) {
  const RuleList written = rule.RecursiveFindChildByExecute("object_set_sphere");
  if (written.size() != 1) return {};
  const auto number = [&](std::string_view attribute) { return float(ParseDouble(written[0]->GetProp(attribute))); };
  return Area{SPHERE_CENTER(int(number("center"))), int(number("shape")), number("shape_x"), number("shape_z")};
}
}  // namespace

void DebugShowSkillSphere::InitManager() {
  GameEventManager::RegisterEvent(
      GameEventTypes::ExitScene, {this, [](GameEventTypes, QuickVarList&) { EndSkillSphere(); }});
}
void DebugShowSkillSphere::Follow() {
  follows_ = !follows_;
  const Callback<void(GameEventTypes, QuickVarList&)> own{this, &DebugShowSkillSphere::OnSkill};
  if (follows_) GameEventManager::RegisterEvent(GameEventTypes::BeginSkill, own);
  else {
    GameEventManager::UnregisterEvent(GameEventTypes::BeginSkill, own);
    EndSkillSphere();
  }
}
void DebugShowSkillSphere::OnSkill(GameEventTypes, QuickVarList& args) {
  const Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  const Vec3 at = player->Position();
  const auto [skill] = ArgumentsAs<int>(args);
  SetSkillDesPos(
      *player, skill, glm::radians(player->node->Euler().y), at, player->Target() ? player->Target()->Position() : at);
  ShowSkillSphere(skill, *player);
}

void DebugShowSkillSphere::SetSkillDesPos(const BaseEntity& entity, int skill, float orient, Vec3 at, Vec3 aimed) {
  if (entity.IsMainPlayer()) Instance()->posList_[skill] = {orient, at.x, at.y, at.z, aimed.x, aimed.y, aimed.z};
}
const DebugShowSkillSphere::DebugSkillDesPos* DebugShowSkillSphere::GetSkillDesPos(int skill) {
  const auto& all = Instance()->posList_;
  const auto found = all.find(skill);
  return found == all.end() ? nullptr : &found->second;
}

float DebugShowSkillSphere::AddSelfCollideRadius(float value) {
  const Ref<NetObject> player = MainPlayer();
  const float radius = player ? player->Get(prop::CollideRadius) : 0;
  return value + (radius > 0 ? radius : 0.5f);
}
Vec3 DebugShowSkillSphere::GetSrcPoint(const BaseEntity& entity, int skill, SPHERE_CENTER centre) {
  switch (centre) {
    case SPHERE_CENTER::SPHERE_CENTER_SELF: return entity.Position();
    case SPHERE_CENTER::SPHERE_CENTER_TARGET: return entity.Target() ? entity.Target()->Position() : Vec3(0);
    case SPHERE_CENTER::SPHERE_CENTER_AREA: {
      const DebugSkillDesPos* aimed = GetSkillDesPos(skill);
      return aimed ? Vec3(aimed->dx, aimed->dy, aimed->dz) : Vec3(0);
    }
    default: return Vec3(0);
  }
}

void DebugShowSkillSphere::EndSkillSphere() { LineRenderer::Remove(line); }
void DebugShowSkillSphere::ShowSkillSphere(int skill, const BaseEntity& entity) {
  EndSkillSphere();
  const Ref<RuleCfg> rule = FindRule(skill);
  const auto area = rule ? AreaOf(*rule) : std::nullopt;
  if (!area) return;
  const Vec3 forward = entity.node->Forward(), right = entity.node->Right();
  const Vec3 centre = GetSrcPoint(entity, skill, area->centre) + Vec3(0, 0.1f, 0);
  const float x = AddSelfCollideRadius(area->x), z = AddSelfCollideRadius(area->z);
  std::vector<Vec3> points;
  switch (SPHERE_SHAPE(area->shape)) {
    case SPHERE_SHAPE::SPHERE_SHAPE_BALL:
    case SPHERE_SHAPE::SPHERE_SHAPE_CYLINDER:
      for (int i = 0; i < 100; ++i) {
        const float angle = glm::radians(360.0f * float(i) / 99);
        points.push_back(centre + Vec3(std::cos(angle), 0, std::sin(angle)) * x);
      }
      return Draw(points);
    case SPHERE_SHAPE::SPHERE_SHAPE_FAN:
      points.push_back(centre);
      for (int i = 0; i < int(z); ++i)
        points.push_back(centre + FromEuler(entity.node->Euler() + Vec3(0, float(i) - z / 2, 0)) * Vec3(0, 0, x));
      points.push_back(centre);
      return Draw(points);
    case SPHERE_SHAPE::SPHERE_SHAPE_BOX: {
      const Vec3 side = right * (x / 2), ahead = forward * z;
      return Draw({centre - side, centre + side, centre + side + ahead, centre - side + ahead, centre - side});
    }
    case SPHERE_SHAPE::SPHERE_SHAPE_NONE:
    case SPHERE_SHAPE::SPHERE_SHAPE_SINGLE: return LogInfo("no shpere");
  }
}
