/*
 * Shows names, health bars and other plates over entities, with a separate list for each kind.
 * OnStart handles the entities that are already there, and the events for created and destroyed
 * ones add and remove plates after that. AddNpc chooses the plate by script type and running
 * event. Follow ties a plate to a node that AnchorOf places on the model. OnUpdate drops plates
 * whose entities are lost and redraws the timed ones, while changes of the main player's
 * properties redraw players and carts.
 */
#include "entity/plates/model_top_panel.h"

#include "core/managers.h"
#include "entity/companions/mount_entity.h"
#include "entity/npcs/npc_entity.h"
#include "entity/npcs/npc_kind.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_default_prop_manager.h"
#include "entity/registry/entity_manager.h"
#include "records/sides.h"
#include "tables/model_heights.h"
#include "tables/mounts.h"
#include "tables/npcs.h"
#include "tables/scene_kind.h"

REGISTER(ModelTopPanel);

using enum NPC_SCRIPT_TYPE;
using GameItemUtil::GetCloneCommon;

void ModelTopPanel::Init() {
  // Comes first, because the lists below take their pools and parents from `ui`.
  ReadManifest(ui);
  players_.Use(ui.m_playerTopPool, ui.m_imageCellParent);
  // These three share one pool of cells but stay separate lists, as sights_ goes by "sightid" and
  // not by entity ID.
  for (auto* plates : {&people_, &timed_, &sights_}) plates->Use(ui.m_npcNamePool, ui.m_nameCellParent);
  healths_.Use(ui.m_npcHpPool, ui.m_carCellParent);
  carts_.Use(ui.m_carNamePool, ui.m_carCellParent);
  SetActive(ui.m_npcHpSlider, false);
  SetActive(ui.diaCell, false);
  if (ui.diaCell) ui.diaCell->target = ui.diaCell->node->Get<UIFollowTarget>();
}

// Adds plates for entities that already exist. Others follow with EntityCreated.
void ModelTopPanel::OnStart() {
  // Loops over a copy, so that entities may come or go while plates are added.
  for (auto& [id, entity] : std::vector(EntityManager::Entities())) {
    if (!entity || !entity->Ready()) continue;
    if (entity->IsPlayer()) SetPlayerMes(entity);
    else if (entity.As<NpcEntity>()) AddNpc(entity);
  }
  // The listener reports only later changes, so a target chosen before the panel opened is handled
  // here.
  if (const int64_t target = MainPlayer() ? MainPlayer()->Get(prop::Target) : 0; target > 0) TargetChanged(target);
}

void ModelTopPanel::Register() {
  if (MainPlayer()) Listen(MainPlayer(), {this, &ModelTopPanel::PlayerPropChange});
  Listen(GameEventTypes::EntityDestroy, {this, &ModelTopPanel::EntityDestory});
  Listen(GameEventTypes::EntityCreated, {this, &ModelTopPanel::EntityCreated});
}
void ModelTopPanel::Destroy() {
  if (escortRelease_) ::Scene::DestroyNow(escortRelease_);
}

// ---- entities that appear and disappear

void ModelTopPanel::EntityCreated(GameEventTypes, QuickVarList& args) {
  const auto [entity] = ArgumentsAs<Entity>(args);
  if (!entity) return;
  // Tested first, because these characters of VirtualManger can be marked as players and must not
  // get the plate of a real one.
  if (entity->Script() == "sightseeingnpc") return AddSightSeeingNpcName(entity);
  if (EntityManager::CheckClientEntity(entity->ID())) return;
  if (entity->IsPlayer()) return SetPlayerMes(entity);
  if (entity.As<NpcEntity>()) return AddNpc(entity);
  Ref<MountEntity> mount = entity.As<MountEntity>();
  if (!mount || !mount->Owner) return;
  // The plate of a rider is lower.
  if (auto plate = players_.Find(mount->Owner->ID())) Follow(plate->target, mount->Owner);
  else if (Ref<ModelTopImageCell> reserved = players_.Fetch(mount->Owner->ID())) Follow(reserved->target, mount->Owner);
}

void ModelTopPanel::AddNpc(const Entity& npc) {
  const EventDefine scene = GetCloneCommon();
  // Bosses end in the default branch and get no plate from this switch. The two checks after it
  // apply to NPCs of whatever kind.
  switch (BaseEntityUtil::GetNpcScriptType(npc)) {
    case ATTACK_NPC_COMMON:
      if (scene == EventDefine::MakinoBattle) AddAlwaysNpcHp(npc);
      if (scene == EventDefine::GrardEntrance && npc->netObject->Get(prop::Camp) == 1) {
        // The same guard can appear more than once, but its ID must be listed only once.
        if (std::ranges::count(guards_, npc->ID()) == 0) guards_.push_back(npc->ID());
        TellGuardHealth(npc);
      }
      break;
    case ESCORT_NPC: AddCarNpcName(npc); break;
    case FUNCTION_NPC:
      AddFunctionNpcName(npc);
      if (scene == EventDefine::GangsLeague) SetFlag(npc);
      break;
    default: break;
  }
  if (scene == EventDefine::FairyMagicBattlefield) SetFlag(npc);  // shows the event's own text instead of its name
  if (scene == EventDefine::FourCityWar) SetStrongHoldCampEffect(npc);
}

void ModelTopPanel::EntityDestory(GameEventTypes, QuickVarList& args) {
  const auto [entity] = ArgumentsAs<Entity>(args);
  if (!entity) return;
  if (entity->Script() == "sightseeingnpc") {
    sights_.Remove(entity->netObject->GetPropInt("sightid"));
    return;
  }
  if (entity->IsPlayer()) {
    players_.Remove(entity->ID());
    return;
  }
  if (entity.As<NpcEntity>()) return RemoveNpc(entity);
  Ref<MountEntity> mount = entity.As<MountEntity>();
  // The rider stays when the mount goes, so its plate is tied again to get the height for walking.
  auto plate = mount && mount->Owner ? players_.Find(mount->Owner->ID()) : nullptr;
  if (plate) Follow(plate->target, mount->Owner);
}

void ModelTopPanel::RemoveNpc(const Entity& npc) {
  const int64_t id = npc->ID();
  // An NPC with a timed plate is finished here, and none of the steps below run for it.
  if (timed_.Remove(id)) return;
  // The carts are searched only if there was no name under this ID. When the player's own cart
  // goes, ownCart_ must be cleared too, or OnUpdate would go on moving escortRelease_ to it.
  if (!people_.Remove(id) && carts_.Remove(id)) {
    if (npc == ownCart_) {
      HideMode();
      ownCart_ = nullptr;
    }
  }
  // Health bars have their own list, so one can exist beside a name or a cart plate.
  healths_.Remove(id);
  if (GetCloneCommon() == EventDefine::FourCityWar) StopStrongHoldEffects(npc->ConfigID());
}

void ModelTopPanel::OnUpdate() {
  timed_.RemoveLost();
  buriedBosses_.clear();
  timed_.ForEach([&](int64_t id, const Ref<ModelTopNameCell>& cell) {
    if (Entity npc = EntityManager::GetEntity(id)) DrawTimed(*cell, npc);
  });
  people_.RemoveLost();
  sights_.RemoveLost();
  players_.RemoveLost();
  carts_.RemoveLost();
  healths_.RemoveLost();
  // The slider shows only while the target it belongs to is active.
  SetActive(ui.m_npcHpSlider, ui.m_sliderUITarget && ui.m_sliderUITarget->Active());
  if (escortRelease_ && ownCart_) escortRelease_->SetPosition(ownCart_->Position());
  pointer.Step();
}

// ---- the nodes that plates follow

static Ref<Node> Anchor(const Ref<Node>& above, const char* name, Vec3 place) {
  // An existing anchor is moved rather than added again, so plates that already follow it get the
  // new height as well.
  Ref<Node> anchor = above->FindChild(name);
  if (!anchor) anchor = ::Scene::Add(name, above);
  anchor->SetLocalPosition(place);
  return anchor;
}

static float PlateHeight(const std::string& model, float size = 1) {
  auto row = ConfigManager::Get<ModelHeightLoader>()->GetConfig(model);
  // The margin of 0.3 isn't scaled: a height of 1.8 at size 2 gives 3.9. A model without a row
  // gets the common height of entities.
  return (row ? row->Height : BaseEntity::Height) * size + 0.3f;
}

Ref<Node> ModelTopPanel::AnchorOf(const Entity& entity) {
  constexpr float overWalker = 2.2f, overRider = 1.1f, overFlyingRider = 1.6f;
  if (entity->IsPlayer()) {
    Ref<Node> root = entity->FindBindPointTransform("Root");
    if (!root) return nullptr;
    // a falling rider loses the mount first
    const bool rides = entity->netObject->Get(prop::MountFacadeState) >= 1 && !entity->IsDead();
    const int mount = entity->netObject->Get(prop::MountFacadeCfgId);
    const bool flies = rides && EntityDefaultPropManager::GetDefaultIntProperty(mount, "RidingType") >= 1;
    // The world's up direction as the root bone sees it. An unturned root gives (0, 1, 0), so the
    // height goes into y. One turned by -90 degrees about x gives (0, 0, 1), so it goes into z.
    const Vec3 up = glm::inverse(root->Rotation()) * Vec3(0, 1, 0);
    const float height = !rides ? overWalker : flies ? overFlyingRider : overRider;
    return Anchor(root, "Piovt", std::abs(up.z) > std::abs(up.y) ? Vec3(0, 0, height) : Vec3(0, height, 0));
  }
  const Ref<Node> model = entity->AvatarModel();
  if (!model) return nullptr;
  if (auto row = FindNpc(entity->ConfigID())) {
    // A scale of 0 counts as 1, or the plate would sink to 0.3 above the model's origin. If the
    // row lists several models, the first sets the height.
    const float size = entity->netObject->Get(prop::SelfScale);
    return Anchor(
        model, "Pivot", {0, PlateHeight(std::string(Split(row->ModelName, ',').front()), size == 0 ? 1 : size), 0});
  }
  // The ID of a mount is looked up among the mounts first and then among their skins, both at
  // normal size. An ID in neither table gets no anchor.
  if (auto row = ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(entity->ConfigID()))
    return Anchor(model, "Pivot", {0, PlateHeight(row->ModelName), 0});
  if (auto row = ConfigManager::Get<MountSkinCfgLoader>()->GetConfig(entity->ConfigID()))
    return Anchor(model, "Pivot", {0, PlateHeight(row->ModelName), 0});
  return nullptr;
}

// The height is worked out anew in each call, so calling this again is how a plate adapts after
// mounting or dismounting.
void ModelTopPanel::Follow(const Ref<UIFollowTarget>& plate, const Entity& entity) {
  if (!plate) return;
  plate->range = ui.m_range;
  plate->FollowTransform(AnchorOf(entity));
}

// ---- the main player

void ModelTopPanel::PlayerPropChange(
    Ref<NetObject> player, const std::string& name, const Variant&, const Variant& now) {
  auto is = [&](auto... names) { return ((name == names) || ...); };
  // PK mode, PK area and level always redraw the plates. Guild, team, ITRO and camp do so only in
  // a PK mode that spares some players.
  if (is("Target")) TargetChanged(now.GetInt64());
  else if (is("PKMode", "PKArea", "Level")) RedrawPlayers();
  else if (is("GuildGuid", "TeamID", "ITRO", "Camp") && SparesSome(player->Get(prop::PKMode))) RedrawPlayers();
}

void ModelTopPanel::RedrawPlayers() {
  players_.ForEach([&](int64_t id, const Ref<ModelTopImageCell>&) {
    if (Entity player = EntityManager::GetEntity(id)) PlayerChangeGuild(player);
  });
  carts_.ForEach([&](int64_t id, const Ref<ModelCarCell>&) {
    if (Entity cart = EntityManager::GetEntity(id)) ChangeCarState(cart);
  });
}

void ModelTopPanel::AddMainPlayerDialogue(std::string text, bool isShow) {
  if (!ui.diaCell) return;
  SetActive(ui.diaCell, isShow);
  SetText(ui.diaCell->content, text);
  // Tied again in each call, since the player may have mounted or dismounted since the last
  // dialogue.
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) Follow(ui.diaCell->target, player);
}
