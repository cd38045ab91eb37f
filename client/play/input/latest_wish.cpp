#include "play/input/latest_wish.h"

#include <cmath>
#include <numbers>

#include "combat/requests/behavior_buffer_manager.h"
#include "core/panels.h"
#include "entity/movement/movement_observer.h"
#include "entity/players/own_fight.h"
#include "entity/registry/entity_manager.h"
#include "platform/widgets/tap_under_way.h"
#include "play/input/input_manager.h"
#include "play/input/led_way.h"
#include "play/input/npc_talk.h"
#include "records/player_records.h"
#include "records/weddings.h"
#include "services/tasks/task_flow.h"
#include "services/wish.h"
#include "tables/event_rules.h"

// Where the player has brought him by hand he stays for a moment, before he goes on with what he does by himself.
class StaysThere : public ManagerTemplate<StaysThere> {
 public:
  static void Begin(Wish wish) {
    constexpr double moment = 3;  // seconds
    Instance()->wish_ = wish;
    Instance()->until_ = FrameClock::Now() + moment;
  }
  static bool BeginsToSteer() {  // of all frames in which he does
    constexpr double rest = 0.2;  // seconds
    return FrameClock::Now() - std::exchange(Instance()->steeredAt_, FrameClock::Now()) > rest;
  }
  static bool Lasts() { return Instance()->wish_.StillMeant() && FrameClock::Now() < Instance()->until_; }

 private:
  Wish wish_;
  double until_ = 0, steeredAt_ = -1;
};
REGISTER(StaysThere);

void LatestWish::Begin(Alone alone) {
  Wish::Begin();
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  BehaviorBufferManager::ClearCurrentBehavior();
  InputManager::IsMoveByClickScreen = false;
  player->StopMove();
  if (alone == Alone::Rests) return;
  player->StopSmart();
  if (TapUnderWay() == 0) return;
  OwnFight::Forget();  // whoever he fights where he is led is another one
  if (IsOnWeddingRoad(player->netObject)) TakeHere(TakePose::Stands);  // nobody walks while he sits in the carriage
}

static bool LeadsAWay(Vec3 from, Vec3 to) {
  NavPath way;
  return Navigation::FindPath(from, to, way) && way.status == NavPath::Status::Complete;
}
// Nobody stays where no way leads to anybody, such as among rocks: he is put onto the nearest ground from which one
// leads to where he wants to go.
static void GetOut(PlayerEntity& player, Vec3 place) {
  constexpr float nearest = 4, farthest = 40;  // metres
  constexpr int sides = 16;
  const Vec3 from = player.Position();
  const auto others = GameItemUtil::FindNpcPos(GameItemUtil::GetSceneId());
  if (others.empty() || std::ranges::any_of(others, [&](auto& who) { return LeadsAWay(from, who.position); })) return;
  for (float far = nearest; far <= farthest; far += 2)
    for (int side = 0; side < sides; ++side) {
      const float angle = 2 * std::numbers::pi_v<float> * float(side) / sides;
      const auto ground = Navigation::Nearest(from + far * Vec3(std::cos(angle), 0, std::sin(angle)), nearest);
      if (ground && LeadsAWay(*ground, place)) return player.SetPosition(*ground);
    }
}

static void Walk(Vec3 place, LatestWish::Alone alone, EntityMovement::WalkCallback callback) {
  LatestWish::Begin(alone);
  const Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  if (!player->DodgeFly && !LeadsAWay(player->Position(), place)) GetOut(*player, place);
  player->WalkAsWished(place, std::move(callback));
}
void LatestWish::WalkTo(Vec3 place, Alone alone, EntityMovement::WalkCallback callback) {
  if (alone == Alone::Rests) {
    auto ended = [wish = Wish::Begin(), callback = std::move(callback)](Ref<BaseEntity> self, bool arrived) {
      StaysThere::Begin(wish);
      if (callback) callback(self, arrived);
    };
    return Walk(place, alone, {StaysThere::Instance().get(), ended});
  }
  auto setOut = [place](LedWay::Ended walked) { Walk(place, Alone::Ends, std::move(walked)); };
  LedWay::Begin({LedWay::Instance().get(), setOut}, std::move(callback));
}

void LatestWish::Steer() {
  Wish::Change();
  StaysThere::Begin(Wish::Begin());
  TaskFlow::State().WalksOff();
  BehaviorBufferManager::GiveWay();
  const Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (StaysThere::BeginsToSteer() && player && player->DodgeFly) player->StopMove();  // he lands first
}

bool LatestWish::KeepsHimBusy() {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  return (player && player->WalksAsWished()) || NpcTalk::IsSpeaking() || StaysThere::Lasts();
}
