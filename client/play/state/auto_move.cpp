// Where the player shall walk by himself, also after a change of the scene.
#include <limits>

#include "entity/movement/wire_point.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/net_object_manager.h"
#include "play/input/input_manager.h"
#include "play/input/latest_wish.h"
#include "play/state/scene_data_manager.h"
#include "records/player_records.h"
#include "services/tasks/task_flow.h"
#include "tables/event_rules.h"
#include "tables/ladder.h"
#include "tables/npcs.h"

// Whoever steers or points elsewhere on his way has given it up; one who only strikes goes on a moment later.
class SettingOut : public ManagerTemplate<SettingOut> {
 public:
  static void Begin() { Instance()->wishes_ = Wishes(); }
  static bool IsStillMeant() { return Instance()->wishes_ == Wishes(); }
  static bool Strikes(const PlayerEntity& player) {
    constexpr double moment = 1;  // seconds
    double& until = Instance()->strikesUntil_;
    if (player.IsUsingSkillAction) until = FrameClock::Now() + moment;
    return FrameClock::Now() < until;
  }

 private:
  static int Wishes() { return LatestWish::Count() + TaskFlow::State().takeovers; }
  int wishes_ = 0;
  double strikesUntil_ = 0;
};
REGISTER(SettingOut);

void SceneDataManager::SetNextStageAutoMoveTarget(Vec3 position, int configID, bool immediate, int scene) {
  AutoMoveTarget& target = Instance()->autoMove_;
  target = {};  // he may still be on his way to somebody here
  if (!immediate) BreakAutoMove();
  target.point = position;
  target.id = configID;
  target.scene = immediate ? GameItemUtil::GetSceneId() : scene;  // what belongs to a scene ends with it
  if (immediate) InitAutoMove();
}

void SceneDataManager::SetNextStageAutoMoveTarget(Vec3 position, bool immediate) {
  Instance()->autoMove_->point = position;
  if (!immediate) return;
  Instance()->autoMove_->scene = GameItemUtil::GetSceneId();
  Ref<NetObject> scene = NetObjectManager::Scene();
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  const bool isLadder = ConfigManager::Get<LadderPublicCfgLoader>()->GetCfgValue("EventID") ==
      std::to_string(scene->GetPropInt("EventID"));
  if (isLadder && player) player->RunningSmart(AutoBattle);
  if (!IsFBScene(scene)) InitAutoMove();
}

void SceneDataManager::SetNextStageAutoMoveTargetFB(Vec3 position) {
  if (!IsFBScene(NetObjectManager::Scene())) return;
  Instance()->autoMove_->point = position;
  Instance()->autoMove_->scene = GameItemUtil::GetSceneId();
  InitAutoMove();
}

void SceneDataManager::SetNextStageAutoMoveTarget(QuickVarList& args) {
  SetNextStageAutoMoveTarget(WirePoint(args.GetPoint(0), 0), args.GetInt(1), args.GetBool(2), args.GetInt(3));
}
void SceneDataManager::SetNextStageAutoMoveTargetFB(QuickVarList& args) {
  SetNextStageAutoMoveTargetFB(WirePoint(args.GetPoint(0), 0));
}

// ---- on the way

void SceneDataManager::InitAutoMove() {
  SettingOut::Begin();
  AutoMoveTarget& target = Instance()->autoMove_;
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (target.id > 0) {
    target.entity = EntityManager::FindEntityByConfigID(target.id);
    if (target.entity && player)
      return player->StartAutoMove(target.entity->Position(), {Instance().get(), &SceneDataManager::OnReached});
  }
  if (target.point != Vec3(0)) StartAutoMove();
}

void SceneDataManager::OnReached(Ref<BaseEntity>, bool arrived) {
  if (!arrived) return;
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer(); player && autoMove_->entity)
    player->RequestSelectTarget(autoMove_->entity->ID(), false);
  Reset();
}

void SceneDataManager::StartAutoMove() {
  const Vec3 point = std::exchange(Instance()->autoMove_->point, Vec3(0));
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  InputManager::IsMoveByClickScreen = false;
  player->StartAutoMove(point, {Instance().get(), [](Ref<BaseEntity>, bool arrived) { if (arrived) Reset(); }});
}

void SceneDataManager::BreakAutoMove() {
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopAutoMove();
}

void SceneDataManager::UpdateAutoMove() {
  constexpr float Margin = 2;
  const Ref<BaseEntity> entity = Instance()->autoMove_->entity;
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!entity || !player) return;
  const float reach =
      entity->netObject->GetPropFloat("CollideRadius") + player->netObject->GetPropFloat("CollideRadius") + Margin;
  const bool isThere = glm::distance(entity->Position(), player->Position()) <= reach;
  if (player->IsAutoMoving()) {
    if (!isThere) return;
    player->StopAutoMove();
    player->RequestSelectTarget(entity->ID(), false);
  } else if (!isThere) {  // something has broken it off
    if (!SettingOut::IsStillMeant()) {
      *Instance()->autoMove_ = {};
      return;
    }
    if (player->IsDead() || SettingOut::Strikes(*player)) return;
    player->StartAutoMove(entity->Position(), {Instance().get(), &SceneDataManager::OnReached});
    if (player->IsAutoMoving()) return;
  }
  Reset();
}

void SceneDataManager::Reset() {
  *Instance()->autoMove_ = {};
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->RunningSmart(AutoBattle);
}

// ---- what happens meanwhile

// A target in another scene is forgotten: the player was not let in there.
void SceneDataManager::OnAutoMove() {
  if (autoMove_->scene != 0 && autoMove_->scene != GameItemUtil::GetSceneId()) *autoMove_ = {};
  if (!IsFBScene(NetObjectManager::Scene())) InitAutoMove();
}

// The player whose boss it is, if he is here; otherwise his name is remembered.
Ref<BaseEntity> SceneDataManager::OwnerOf(const Ref<BaseEntity>& boss) {
  NetObject& object = *boss->netObject;
  if (object.GetPropLong("OwnerPlayerRGuid") < 1 || object.GetRecordRowNum("be_damage_rec") < 1) return nullptr;
  const std::string name = object.GetRecordValue("be_damage_rec", 0, 1).GetString();
  Ref<BaseEntity> owner = EntityManager::FindEntity<BaseEntity>(
      [&](BaseEntity& entity) { return entity.netObject->GetPropString("Name") == name; });
  if (!owner) autoMove_->ownerName = name;
  return owner;
}

void SceneDataManager::OnTargetCreated(GameEventTypes, Args& args) {
  Ref<BaseEntity> entity = args.GetObject<BaseEntity>(0);
  if (!entity) return;
  if (autoMove_->id > 0 && autoMove_->ownerName.empty()) {
    if (autoMove_->entity || entity->ConfigID() != autoMove_->id) return;
    autoMove_->entity = entity;
    entity = OwnerOf(entity);
    if (!entity) return;  // the player goes on to the point, and UpdateAutoMove ends it beside the boss
  } else if (autoMove_->ownerName.empty() || !entity->IsPlayer() ||
      entity->netObject->GetPropString("Name") != autoMove_->ownerName) {
    return;
  }
  autoMove_->entity = entity;
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StartAutoMove(entity->Position());
}

void SceneDataManager::OnStartSmart(GameEventTypes, Args&) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (player && !player->Target() && !IsCreateRole()) SetNextStageAutoMoveTargetFB(player->CurrentTargetPosition());
}

// ---- the buttons of instances

bool SceneDataManager::CanAutoBattle() {
  constexpr int FightsAlone = 2014001;
  return NetObjectManager::Scene()->GetPropInt("EventID") != FightsAlone;
}

void SceneDataManager::WalkTo(Vec3 position, int npc) {
  if (FindNpc(npc)) SetNextStageAutoMoveTarget(position, npc, true);
  else SetNextStageAutoMoveTarget(position, true);
}

void SceneDataManager::CloneAutoBattle() {
  if (!CanAutoBattle() || !CloneRule()) return;
  int npc = 0;
  const Vec3 position =
      RuleUtils::GetRandomClonePos(*CloneRule(), npc, NetObjectManager::MainPlayer()->GetPropInt("Camp"));
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (npc == 0 && position == Vec3(0) && player) {  // its beasts belong to the place
    player->RunningSmart(AutoBattle);
    return;
  }
  WalkTo(position, npc);
}

void SceneDataManager::CloneFourCityWarAutoBattle() {
  if (!CanAutoBattle() || !CloneRule()) return;
  int npc = 0;
  const Vec3 position = GetNearestTower(*CloneRule(), npc);
  WalkTo(position, npc);
}

static bool IsTower(const RuleCfg& create) {
  return std::ranges::any_of(create.RecursiveFindChildByExecute("exe_modify_property"),
      [](auto& change) { return change->GetProp("value").find("Tower") != std::string::npos; });
}

Vec3 SceneDataManager::GetNearestTower(const RuleCfg& rule, int& npc_id) {
  npc_id = 0;
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  Ref<RuleCfg> nearest;
  float least = std::numeric_limits<float>::max();
  for (auto& create : rule.RecursiveFindChildByExecute("exe_create_npc")) {
    if (!player || !IsTower(*create)) continue;
    const Vec3 way = RuleUtils::PlaceOf(*create) - player->Position();
    if (const float distance = std::hypot(way.x, way.z); distance < least) {
      least = distance;
      nearest = create;
    }
  }
  if (!nearest || nearest->RecursiveFindChildByExecute("object_define_configid").empty()) return Vec3(0);
  npc_id = RuleUtils::ConfigOf(*nearest);
  return RuleUtils::PlaceOf(*nearest);
}
