/*
 * Start gives the walk to LatestWish and keeps the callback, OnPathFindingCallBack hears how the
 * walk ended, and Arrive uses the callback up. A filled arrived_ means a walk is pending, and at
 * most one WalkThen has one, because Start first stops the one in present.
 */
#include "behaviour/links/walk_then.h"

#include "core/texts/language.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "play/input/latest_wish.h"
#include "play/input/led_way.h"

static Weak<WalkThen> present;
void WalkThen::StopAny() { if (Ref<WalkThen> walk = present.Get()) walk->Stop(); }

void WalkThen::Start(Vec3 point, Callback<void()> arrived) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  StopAny();
  present = this;
  LatestWish::WalkTo(point, LatestWish::Alone::Ends, {this, &WalkThen::OnPathFindingCallBack});
  // arrived_ is still empty here, so a walk that could not begin leaves nothing pending.
  if (!player->IsAutoMoving()) return GameItemUtil::ShowSystemMessageByLanguage("led_walk_no_way");
  arrived_ = std::move(arrived);
  isThere_ = false;
}

void WalkThen::Stop() {
  if (std::exchange(arrived_, {}) && !isThere_) LedWay::End();
}

void WalkThen::OnPathFindingCallBack(Ref<BaseEntity>, bool isComplete) {
  if (!arrived_) return;
  if (isComplete) {
    isThere_ = true;
    wish_ = Wish::Begin();
    return Arrive();
  }
  arrived_ = {};
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (player && player->HasGivenUp()) GameItemUtil::ShowSystemMessageByLanguage("led_walk_held_up");
}

void WalkThen::Arrive() {
  if (!isThere_) return;  // he is on another way by now
  const bool isStillThere = wish_.StillMeant();
  isThere_ = false;
  // Emptied before the call, because arrived may call Start again and its new callback must stay.
  const Callback<void()> arrived = std::exchange(arrived_, {});
  if (isStillThere) arrived();
}
