/*
 * Carries an entity through a climb, a forward flight and a landing, all driven by Update. The
 * climb and the second jump set only the height, while the steps of the animation move the entity
 * forward; Descend then sets the whole position. The constructor changes the entity's state and,
 * for the main player, listens for obstacles. OverDes takes this back once, at the latest from the
 * destructor.
 */
#include "entity/movement/dodge_flight.h"

#include <cmath>

#include "core/config/system_cfg.h"
#include "core/helpers/layer.h"
#include "core/managers.h"
#include "core/texts/language.h"
#include "entity/base/base_entity.h"
#include "entity/relations/rule_utils.h"
#include "platform/physics/physics.h"
#include "ui/panels/main_panels.h"

static float Flat(Vec3 a, Vec3 b) { return std::hypot(a.x - b.x, a.z - b.z); }

// Members are initialised in the order of their declaration, so born_ and destination_ must stay
// declared before the distances computed from them.
DodgeFlight::DodgeFlight(BaseEntity& owner, EntityMovementBase& mode, Vec3 destination, const MivoPoint& point)
    : owner_(owner),
      mode_(mode),
      isMainPlayer_(owner.IsMainPlayer()),
      born_(owner.Position()),
      goal_(destination),
      destination_(destination),
      wholeWay_(Flat(born_, destination)),
      takeOffHeight_(HeightOfScene()),
      upTime_(owner.GetAnimationClipLength("gong_up")),
      downTime_(owner.GetAnimationClipLength("gong_down")),
      jumpTime_(owner.GetAnimationClipLength("twojump_1")),
      isLong_(glm::distance(born_, destination) >= 62),
      glidesLater_(glm::distance(born_, destination) >= 56 && glm::distance(born_, destination) <= 123) {
  owner_.SetOrient(Vec3(destination.x - born_.x, 0, destination.z - born_.z), true);
  owner_.ShadowMode(EntityShadowMode::None);
  // DISTANCE_CUS_FIX leaves the steps of the clip unstretched.
  owner_.StartActionMove("", DISTANCE_TYPE::DISTANCE_CUS_FIX, 1, point, true, false);
  owner_.PlaySkillActionFlyBegin();
  // While this is set, Teleport places the node directly instead of holding it to the navigation
  // mesh and the ground.
  owner_.DodgeFly = true;
  owner_.SetWeaponState(false);
  effects_.Play("3100080;3100081", ';', &owner_, Ref<Node>(owner_.node), EffectSet::Keep::All);
  if (!isMainPlayer_) return;
  GameItemUtil::FlyPanelState(true);
  GameEventManager::RegisterEvent(GameEventTypes::FlyHitEvent, {this, &DodgeFlight::OnFlyHitEvent});
}

// The setting is a list of scenes with the height of flights there: "1001,20;1002,30".
float DodgeFlight::HeightOfScene() const {
  // With the example above, scene 1002 gives 30. A scene that isn't listed gets 20, and entries
  // without exactly two parts are skipped.
  const std::string heights = SystemValue("Scene", "Height");
  for (std::string_view entry : Split(heights, ';'))
    if (auto parts = Split(entry, ',');
        parts.size() == 2 && ParseInt(parts[0]) == NetObjectManager::Scene()->ConfigID())
      return float(ParseDouble(parts[1]));
  return 20;
}

bool DodgeFlight::Update(float elapsed) {
  elapsed_ = elapsed;
  const Vec3 position = owner_.Position();
  // Starting at height 5 with 20 to climb in 2 seconds, the entity is at 10 after half a second.
  // An upTime_ of 0 skips the climb, so nothing is divided by it.
  if (elapsed < upTime_) owner_.SetActionHeight(born_.y + elapsed / upTime_ * takeOffHeight_);
  else if (isMainPlayer_) view_->WatchForObstacles(true);

  if (!isFlying_) {
    Descend(elapsed);
    return glm::distance(owner_.Position(), destination_) >= 0.1f;
  }
  if (jump_.over) Jump(elapsed);
  const float way = Flat(born_, position), left = Flat(position, destination_);
  if (way > 56 && !isLong_ && std::exchange(glidesLater_, false)) owner_.PlaySkillActionFlyIdle();
  // A long flight of 100 starts down when less than 60 is left, others at about 5.2, the root of
  // 27. The first test also ends a flight that passes its destination without coming that near.
  if (way >= wholeWay_ || (left < 60 && isLong_) || left * left <= 27) DownDeal(elapsed);
  return true;
}

// ---- landing

void DodgeFlight::DownDeal(float elapsed) {
  // Ends the forward move first, because from now on Descend alone sets the position.
  owner_.StopActionMove();
  owner_.PlaySkillActionFlyEnd();
  isFlying_ = false;
  landingBegan_ = elapsed;
  landingFrom_ = owner_.Position();
}
void DodgeFlight::Descend(float elapsed) {
  static const Curve steep({{0, 1, 0, 0}, {1, 0, -3.5f, -3.5f}});
  // Without a landing clip the share is 1 at once, which avoids a division by zero.
  const float share = downTime_ > 0 ? std::min(1.0f, (elapsed - landingBegan_) / downTime_) : 1;
  Vec3 point = glm::mix(landingFrom_, destination_, share);
  // Only the height follows the curve, which stays high at first and drops late; x and z remain
  // linear.
  if (isLong_) point.y = destination_.y + (landingFrom_.y - destination_.y) * steep.At(share);
  owner_.SetPosition(point);
}

// Lands here if a path leads on from the ground below. On rocks or roofs the player would be trapped.
void DodgeFlight::StopFly() {
  if (!isFlying_) return;
  const Vec3 at = owner_.Position(), ground(at.x, RuleUtils::GetTerrainY(at, 100), at.z);
  const auto land = Navigation::Nearest(ground, 2);
  NavPath way;
  if (!land || !Navigation::FindPath(*land, goal_, way) || way.status != NavPath::Status::Complete)
    return GameItemUtil::ShowSystemMessageByLanguage("system_92002146");
  // The landing itself starts in Update, which now finds almost no way left over the ground. goal_
  // keeps the first destination, so the path is always checked against the real goal.
  destination_ = ground;
  landsEarly_ = true;
}

// ---- obstacles: the event's value is 1 for an obstacle ahead, and -1 when it is gone

void DodgeFlight::OnFlyHitEvent(GameEventTypes, QuickVarList& args) {
  // During the climb Update sets the height from the elapsed time, and a jump would compete with
  // it.
  if (elapsed_ < upTime_ || !isFlying_) return;
  const auto [obstacle] = ArgumentsAs<float>(args);
  const bool isAhead = obstacle == 1;
  if (!jump_.over) {
    jump_.began = elapsed_;
    owner_.PlaySkillActionFlyTwoDown();
  }
  jump_.from = owner_.Position().y;
  jump_.over = isAhead;
  if (isAhead) owner_.SetAnimationTrigger("down");
  else owner_.PlaySkillActionFlyIdle();
}

void DodgeFlight::Jump(float elapsed) {
  static const Curve climb({{0, 0, 2.53f, 2.53f}, {1.2f, 0.94f, 0.27f, 0.27f}, {1.36f, 1, 0.94f, 0.94f}});
  constexpr float hop = 8, rise = 15;
  // The jump has two parts: a linear hop of 8, then a curve that adds up to 15. Started at height
  // 30, it reaches 38 after jumpTime_ and approaches 53.
  if (elapsed < jump_.began + jumpTime_)
    return owner_.SetActionHeight(jump_.from + (elapsed - jump_.began) / jumpTime_ * hop);
  jump_.climbs += FrameClock::FrameTime();
  const float share = climb.At(jump_.climbs);
  owner_.SetActionHeight(jump_.from + hop + share * rise);
  if (share * rise <= rise - 0.01f || !mode_.OnPathBack) return;
  jump_.climbs = 0;
  // The callback is taken out before it is called, because OnPathMode accepts a new one only while
  // none is waiting.
  std::exchange(mode_.OnPathBack, {})();  // the camera then looks for obstacles again
}

void DodgeFlight::OverDes(bool hasArrived) {
  // The destructor calls this again with hasArrived = true. Without the flag, a flight that was
  // replaced would then resume the automatic walk.
  if (std::exchange(isOver_, true)) return;
  effects_.Stop();
  owner_.DodgeFly = false;
  owner_.StopActionMove();
  owner_.ResetAvatarLocalTransform();
  owner_.StopSkillAction();
  owner_.SetWeaponState(true);
  if (!isMainPlayer_) return;
  // The handler refers to this object, so it must be unregistered before the flight is destroyed.
  GameEventManager::UnregisterEvent(GameEventTypes::FlyHitEvent, {this, &DodgeFlight::OnFlyHitEvent});
  view_->WatchForObstacles(false);
  GameItemUtil::FlyPanelState(false);
  if (hasArrived && !landsEarly_ && owner_.Ready())
    CallManager("HyperlinkManager", "OnPathBack");  // the flight was part of an automatic walk
}
