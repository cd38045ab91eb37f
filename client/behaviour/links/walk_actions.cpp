// Links that lead to a place.
#include "behaviour/links/flights.h"
#include "behaviour/links/hyperlink_manager.h"
#include "behaviour/links/task_talk.h"
#include "entity/movement/movement_controller.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "play/input/latest_wish.h"
#include "play/state/scene_data_manager.h"
#include "play/state/travel.h"
#include "records/moving.h"
#include "services/tasks/task_flow.h"
#include "tables/tasks.h"

namespace {
class WalkingLink : public IHEventBase {
 public:
  using IHEventBase::IHEventBase;

 protected:
  void WalkTo(Vec3 point) {
    constexpr float near = 3;
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    HyperlinkManager::ClearData();  // a way to somebody else ends here, with what waits at its end
    LatestWish::Begin(LatestWish::Alone::Ends);
    if (glm::distance(player->Position(), point) <= near) Arrived();
    else walk_->Start(point, {this, &WalkingLink::Arrived});
  }
  virtual void Arrived() { Done(); }
  void End() override { walk_->Stop(); }

 private:
  Ref<WalkThen> walk_ = New<WalkThen>();
};

// x, y, z; or something before them, which only one row uses: whom to fight there.
struct PurePathFinding : WalkingLink {
  PurePathFinding() : WalkingLink(HEventEnum::PURE_PATHFINDING, 3, 4) {}
  void Begin() override {
    constexpr int hunts = 16010014;
    const Vec3 point = Place(args_.size() - 3);
    if (m_cfg->ID == hunts) SceneDataManager::SetNextStageAutoMoveTarget(point, Number(0), true);
    else WalkTo(point);
  }
};
REGISTER(PurePathFinding);

static int SceneOfGiver(int npc) {
  for (auto& [id, task] : ConfigManager::Get<TaskMainCfgLoader>()->GetData())
    if (task.AcceptNPC == npc) return task.AcceptScene;
  return 0;
}

// Somebody who has a task, and where he stands; then the line of tasks that the player comes for, if it matters.
struct TargetPathFinding : WalkingLink {
  TargetPathFinding() : WalkingLink(HEventEnum::TARGET_PATHFINDING, 4) {}
  void Begin() override {
    const int scene = SceneOfGiver(Number(0));
    if (scene == 0 || scene == NetObjectManager::Scene()->ConfigID()) return WalkTo(Place(1));
    HyperlinkManager::ClearData();
    NetworkManager::SendSwitchScene(scene);
    TaskFlow::State().Defer(0, m_cfg->ID);  // it goes on there
  }
  void Arrived() override {
    TaskFlow::State().Speaks();
    if (TalkOfTask(Number(0), "TaskReceivePanel", Number(4))) Done();
  }
};
REGISTER(TargetPathFinding);

// The server carries the player to somebody: whom, and where. It is over when that one is there.
class Transmit : public IHEventBase {
 public:
  Transmit() : IHEventBase(HEventEnum::TRANSMIT, 4) {}

 private:
  void Begin() override {
    constexpr float hintDistance = 10;
    events_.Listen<TravelEnds>({this, &Transmit::OnTravelEnds});
    events_.Listen(GameEventTypes::EntityCreated, {this, &Transmit::OnEntityCreated});
    isSuccess_ = false;
    const Vec3 place = EntityMovementController::SnapTerrain(Place(1), hintDistance);
    if (Flights::IsThere(place)) return Done();
    Flights::Begin(place, place);
  }
  void OnTravelEnds(const TravelEnds& travel) {
    isSuccess_ = travel.isThere;
    if (isSuccess_ && EntityManager::FindEntityByConfigID(Number(0))) Done();
  }
  void OnEntityCreated(GameEventTypes, QuickVarList& args) {
    const auto [entity] = ArgumentsAs<Ref<BaseEntity>>(args);
    if (isSuccess_ && entity && entity->ConfigID() == Number(0)) Done();
  }
  bool isSuccess_ = false;
};
REGISTER(Transmit);
}  // namespace
