/*
 * Creates, moves and recycles the characters that exist only on this client. Each frame, OnUpdate
 * advances those in npcList_, handles the ones that have ended, and then sets followers to their
 * places around a leader. Fetch takes figures from the pool or creates them, and RecycleNpcObject
 * returns them. The leader of a running parade is in npcList_ as well as in parades_, so code that
 * ends a parade has to handle both. Wedding followers bypass the pool: they are created for a
 * carriage and removed with it.
 */
#include "entity/performances/virtual_manger.h"

#include "core/config/parse_util.h"
#include "core/panels.h"
#include "entity/registry/entity_manager.h"
#include "platform/device/random.h"
#include "tables/lines.h"
#include "tables/login.h"
#include "tables/npcs.h"
#include "tables/scenes.h"

REGISTER(VirtualManger);

static constexpr int walkerNpc = 3003911, weddingRow = 2;
static auto Performances() { return ConfigManager::Get<PerformNpcLineCfgLoader>(); }

void VirtualManger::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &VirtualManger::OnEnterScene});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &VirtualManger::OnExitScene});
  GameEventManager::RegisterEvent(GameEventTypes::EntityCreated, {this, &VirtualManger::OnEntityCreated});
  GameEventManager::RegisterEvent(GameEventTypes::EntityDestroy, {this, &VirtualManger::OnEntityDestroy});
}
int VirtualManger::FigureCount() { return int(Instance()->npcList_.size()); }

// ---- creating and reusing characters

VirtualManger::Figure VirtualManger::Creat(int npc, bool isPlayer) {
  auto row = FindNpc(npc);
  if (!row) return nullptr;
  // The step grows with each character, so the first IDs are 2^32 + 1, 2^32 + 3 and 2^32 + 6. A
  // number is used up even if the entity can't be created.
  lastId_ += ++index_;
  Ref<NetObject> object = New<NetObject>(lastId_, npc);
  object->Set(prop::ModelName, row->ModelName);
  object->Set(prop::Controller, row->Controller);
  object->Set(prop::WingModel, row->WingModel);
  object->Set(prop::EquipModel, row->EquipModel);
  object->Set(prop::MoveSpeed, isPlayer ? 5 : row->MoveSpeed);
  // ModelTopPanel recognizes these characters by this script name and finds their plates by
  // "sightid" instead of the entity ID.
  object->SetPropString("Script", "sightseeingnpc");
  object->SetPropInt("sightid", index_);
  object->SetPropBool(prop::IsPlayer, isPlayer);
  Ref<BaseEntity> entity = EntityManager::CreateEntityFromNetObject(object);
  return entity ? New<NpcObject>(entity, npc, isPlayer) : nullptr;
}

VirtualManger::Figure VirtualManger::Fetch(int npc, bool isPlayer) {
  auto used = std::ranges::find(npcPool_, npc, [](auto& figure) { return figure->NpcID; });
  if (used == npcPool_.end()) return Creat(npc, isPlayer);
  Figure figure = *used;
  npcPool_.erase(used);
  return figure;
}
void VirtualManger::RecycleNpcObject(const Figure& figure) {
  constexpr size_t PoolMax = 10;
  if (!figure->entity) return;
  // Stops the walk and hides the entity, so that a pooled figure neither moves nor shows until
  // Show or Hide is called on it.
  figure->Clear();
  if (npcPool_.size() < PoolMax) npcPool_.push_back(figure);
  else figure->entity->RemoveNow();
}

// ---- starting performances

// Returns the place where players enter the scene. If it has none, returns a place in the old village.
Vec3 VirtualManger::StartPlace() {
  // A location needs at least four parts separated by commas. One with three, such as "1,2,3",
  // leads to the fixed place just like a missing row.
  auto scene = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(NetObjectManager::Scene()->ConfigID());
  auto born = scene ? ConfigManager::Get<LocationCfgLoader>()->GetConfig(scene->Born) : nullptr;
  return born && Split(born->Location, ',').size() >= 4 ? ConfigParseUtil::ParseVec3(born->Location, ',')
                                                        : Vec3(65.32f, 41.16f, 188.17f);
}

void VirtualManger::CreatNpcObject() {
  auto self = Instance();
  Figure walker = self->Fetch(walkerNpc, true);
  if (!walker) return;
  walker->SetPos(StartPlace());
  walker->Show(Random::Game().Int(1, ConfigManager::Get<NpcLineCfgLoader>()->GetLineNum()));
  self->npcList_.push_back(walker);
}

VirtualManger::Figure VirtualManger::StartLeader(const PerformNpcLineCfg& row) {
  Figure figure = Fetch(row.ModelId, false);
  if (!figure) return nullptr;
  // Replaces the speed from the NPC table, or the one a reused figure kept from its last
  // performance.
  figure->entity->netObject->Set(prop::MoveSpeed, float(row.MoveSpeed));
  figure->SetPos(row.BornPoint);
  figure->Show(row.ID);
  npcList_.push_back(figure);
  return figure;
}
void VirtualManger::CreatPerformNpc(int id) {
  auto row = Performances()->GetCfg(id);
  // Rows with 1 in IsheadNpc are left to CreatTeamNpc, which in turn refuses rows with 0.
  if (row && row->IsheadNpc != 1) Instance()->StartLeader(*row);
}
void VirtualManger::CreatTeamNpc(int id) {
  auto self = Instance();
  auto row = Performances()->GetCfg(id);
  if (!row || row->IsheadNpc == 0) return;
  // Has to come first: overwriting the entry would leave the old leader walking in npcList_ and
  // its followers standing with nobody to recycle them. It also puts them into the pool, where the
  // new parade can find them.
  self->EndParade(id);
  if (Figure leader = self->StartLeader(*row)) self->parades_[id] = {leader, self->MakeTeam(*row, true)};
}

VirtualManger::Team VirtualManger::MakeTeam(const PerformNpcLineCfg& row, bool reuses) {
  Team team{.space = row.SpaceProportion};
  const auto cells = Split(row.NpcCoordinate, ';');
  // The shorter list decides: three cells and two team members make two followers. The cell "1,-2"
  // means column 1 and row -2, and a cell with fewer than two parts is skipped.
  for (size_t i = 0; i < std::min(cells.size(), row.Teams.size()); ++i) {
    const auto cell = Split(cells[i], ',');
    Figure figure = cell.size() < 2 ? nullptr : reuses ? Fetch(row.Teams[i], false) : Creat(row.Teams[i], false);
    if (!figure) continue;
    figure->entity->SetOrient(Vec3(0, 0, 1), false);
    figure->Hide();
    team.followers.push_back({ParseNumber<float>(cell[0]), ParseNumber<float>(cell[1]), figure});
  }
  return team;
}

// ---- every frame

Vec3 VirtualManger::GetNpcPos(float x, float y, Vec3 position, Vec3 forward, float space) {
  // The angle from +z.
  const float turned = glm::degrees(std::acos(std::clamp(glm::normalize(forward).z, -1.0f, 1.0f)));
  // Example with x = 1, y = -2 and space = 1: a leader facing +z has the follower at (1, -2) in x
  // and z, one facing -z at (1, 2), one facing +x at (-2, 1) and one facing -x at (2, 1). It is
  // two units behind each time. The angle alone can't tell +x from -x, so the sign of forward.x
  // does.
  Vec2 place(x, -y);
  if (turned < 45) place = {x, y};
  else if (turned > 45 && turned < 135) place = {forward.x < 0 ? -y : y, x};
  return position + space * Vec3(place.x, 0, place.y);
}

// Followers don't walk by themselves. They are set to their cells again in each call, so they keep
// formation at any speed and jump to new cells when the leader turns past a limit of GetNpcPos.
void VirtualManger::Team::Follow(const BaseEntity& leader, bool runs) {
  for (auto& [x, y, figure] : followers) {
    if (!figure->entity) continue;
    figure->PlayRun(runs);
    figure->entity->SetPosition(GetNpcPos(x, y, leader.Position(), leader.Forward(), space));
    figure->entity->SetOrient(leader.Forward(), false);
  }
}

void VirtualManger::OnUpdate() {
  // Loops over a copy, because an update may replace or clear the list.
  for (auto& faction : std::vector(factionList_))
    if (faction) faction->Update();
  // Runs before the followers are placed, since it can end parades and start new ones.
  UpdateFigures();
  for (auto& [id, parade] : parades_)
    if (parade.leader->entity && !parade.leader->IsDestory())
      parade.team.Follow(*parade.leader->entity, parade.leader->entity->IsAutoMoving());
  if (carriage_) marryTeam_.Follow(*carriage_, carriage_->GetAnimationBool("run"));
}

void VirtualManger::UpdateFigures() {
  // The copy lets the loop erase from npcList_ and append to it. It also keeps `figure` valid
  // after the erase. Characters started in here get their first update in the next frame.
  for (const Figure& figure : std::vector(npcList_)) {
    if (figure->entity) figure->Update();
    else figure->End();
    if (!figure->IsDestory()) continue;
    // Must precede EndParade, which recycles a leader only if it is still in npcList_. Otherwise
    // the same figure would get into the pool twice and could be handed out for two roles.
    std::erase(npcList_, figure);
    RecycleNpcObject(figure);
    auto parade = std::ranges::find_if(parades_, [&](auto& entry) { return entry.second.leader == figure; });
    if (parade == parades_.end()) {
      if (figure->GetLoop() == NpcObject::BeginsAnew) {
        if (figure->IsPlayer) {
          CreatNpcObject();
        } else {
          CreatPerformNpc(0);
        }
      }
      continue;
    }
    // Copied, because EndParade removes the entry that `parade` points to.
    const int id = parade->first;
    EndParade(id);
    // The callback is taken out before it runs, so it may set another one for the next parade. A
    // parade that begins anew leaves it waiting.
    if (figure->GetLoop() == NpcObject::BeginsAnew) CreatTeamNpc(id);
    else if (auto complete = std::exchange(paradeComplete_, {})) complete();
  }
}

void VirtualManger::EndParade(int id) {
  // Takes the entry out of the map before anything is recycled. An unknown ID yields an empty
  // handle, and nothing happens.
  auto parade = parades_.extract(id);
  if (!parade) return;
  for (auto& follower : parade.mapped().team.followers) RecycleNpcObject(follower.figure);
  if (std::erase(npcList_, parade.mapped().leader) > 0) RecycleNpcObject(parade.mapped().leader);
}

// ---- the wedding: its carriage belongs to the server, the followers to this client

static bool LeadsWedding(const BaseEntity& entity) {
  auto row = Performances()->GetCfg(weddingRow);
  // Zero means that the row names no leader, so it must not match an entity whose config ID is 0.
  return row && row->LeadNpc != 0 && row->LeadNpc == entity.ConfigID();
}
void VirtualManger::OnEntityCreated(GameEventTypes, QuickVarList& args) {
  const auto [entity] = ArgumentsAs<Ref<BaseEntity>>(args);
  if (!entity || !LeadsWedding(*entity)) return;
  // Removes the followers of an earlier carriage, which would be left standing once marryTeam_ is
  // overwritten.
  MarryTeamClear();
  carriage_ = entity;
  marryTeam_ = MakeTeam(*Performances()->GetCfg(weddingRow), false);
}
void VirtualManger::OnEntityDestroy(GameEventTypes, QuickVarList& args) {
  const auto [entity] = ArgumentsAs<Ref<BaseEntity>>(args);
  if (entity && entity == carriage_) MarryTeamClear();
}
void VirtualManger::MarryTeamClear() {
  carriage_ = nullptr;
  for (auto& follower : std::exchange(marryTeam_.followers, {}))
    if (follower.figure->entity) follower.figure->entity->RemoveNow();
}

// ---- scenes

void VirtualManger::OnEnterScene(GameEventTypes, QuickVarList& args) {
  constexpr int login = 0, towerScene = 10;
  if (args.GetInt(0) == login) isContinueFuwen_ = false;  // the next character may be another one
  if (isContinueFuwen_ && NetObjectManager::Scene()->ConfigID() == towerScene) OpenPanel("FuwentaPanel", UILAYER::HIGH);
}
void VirtualManger::OnExitScene(GameEventTypes, QuickVarList&) {
  auto remove = [](const Figure& figure) {
    if (figure->entity) figure->entity->RemoveNow();
  };
  // Only followers are removed here. The leaders are in npcList_ and go with the loop below.
  for (auto& [id, parade] : std::exchange(parades_, {}))
    for (auto& follower : parade.team.followers) remove(follower.figure);
  for (auto* list : {&npcList_, &npcPool_})
    for (auto& figure : std::exchange(*list, {})) remove(figure);
  MarryTeamClear();
}

void VirtualManger::SetListFactionStruct(const std::vector<Ref<FactionStruct>>& more) {
  auto& list = Instance()->factionList_;
  // Adds to the list, while the overload for a single one replaces it.
  list.insert(list.end(), more.begin(), more.end());
}
