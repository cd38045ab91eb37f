// Links that lead to a place.
#include "behaviour/links/hyperlink_manager.h"
#include "behaviour/links/task_talk.h"
#include "combat/requests/behavior_buffer_manager.h"
#include "entity/movement/movement_controller.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "play/input/input_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/moving.h"

namespace {
class WalkingLink : public IHEventBase {
 public:
  using IHEventBase::IHEventBase;

 protected:
  void WalkTo(Vec3 point) {
    constexpr float near = 3;
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    BehaviorBufferManager::ClearCurrentBehavior();  // a waiting attack would end the walk
    player->StopSmart();
    if (glm::distance(player->Position(), point) <= near) return Arrived();
    InputManager::IsMoveByClickScreen = false;
    player->StartAutoMove(point, {this, &WalkingLink::OnPathFindingCallBack});
  }
  virtual void Arrived() { Done(); }
  void End() override {
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer(); player && player->IsAutoMoving()) player->StopMove();
  }

 private:
  void OnPathFindingCallBack(Ref<BaseEntity>, bool isComplete) {
    if (isComplete && cfg_) Arrived();
  }
};

// Arguments: x, y, z. A single row has a monster to fight before them.
struct PurePathFinding : WalkingLink {
  PurePathFinding() : WalkingLink(HEventEnum::PURE_PATHFINDING, 3, 4) {}
  void Begin() override {
    constexpr int hunts = 16010014;
    const Vec3 point = Place(args_.size() - 3);
    if (cfg_->ID == hunts) SceneDataManager::SetNextStageAutoMoveTarget(point, Number(0), true);
    else WalkTo(point);
  }
};
REGISTER(PurePathFinding);

// Arguments: a person with a quest, and the position.
struct TargetPathFinding : WalkingLink {
  TargetPathFinding() : WalkingLink(HEventEnum::TARGET_PATHFINDING, 4) {}
  void Begin() override { WalkTo(Place(1)); }
  void Arrived() override {
    if (TalkOfTask(Number(0), "TaskReceivePanel")) Done();
  }
};
REGISTER(TargetPathFinding);

// The server transports the player to a person. Arguments: the person and the position. Ends when the person has
// appeared.
class Transmit : public IHEventBase {
 public:
  Transmit() : IHEventBase(HEventEnum::TRANSMIT, 4) {}

 private:
  void Begin() override {
    constexpr float hintDistance = 10;
    HyperlinkManager::ClearData();  // otherwise the player would leave for an earlier target after the transport
    events_.Listen<TravelEnds>({this, &Transmit::OnTaskTransmitResult});
    events_.Listen(GameEventTypes::EntityCreated, {this, &Transmit::OnEntityCreated});
    const Vec3 place = EntityMovementController::SnapTerrain(Place(1), hintDistance);
    const float orient = EntityManager::MainPlayer()->Orient();
    Send(TravelAtOnce{.x = place.x, .y = place.y, .z = place.z, .orient = orient});
  }
  void OnTaskTransmitResult(const TravelEnds& travel) {
    isSuccess_ = travel.isThere;
    if (isSuccess_ && EntityManager::FindEntityByConfigID(Number(0))) Done();
  }
  void OnEntityCreated(GameEventTypes, QuickVarList& args) {
    const auto [entity] = ArgumentsAs<Ref<BaseEntity>>(args);
    if (!isSuccess_ || !entity || entity->ConfigID() != Number(0)) return;
    isSuccess_ = false;
    Done();
  }
  bool isSuccess_ = false;
};
REGISTER(Transmit);
}  // namespace
