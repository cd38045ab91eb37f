#pragma once  // To lead the player somewhere, so that a blow on the way only holds him up: LedWay::Begin, or LatestWish::WalkTo
#include "entity/base/base_entity.h"
#include "services/wish.h"

// The way on which the player is led: to a task, by a link, to a place of a map, to a great beast. A blow of his own
// only holds him up: he goes on when he has struck, or a little later while his foe still stands. It ends when he
// steers, points elsewhere, falls or fights by himself, and with the next way.
class LedWay : public ManagerTemplate<LedWay> {
 public:
  using Ended = EntityMovement::WalkCallback;
  // `setOut` makes him walk, now and after each blow, and hands on the callback that it is given. `ended` is called
  // once, unless there is no way: true on arrival.
  static void Begin(Callback<void(Ended walked)> setOut, Ended ended = {});
  static void End();  // he stays where he is
  static bool IsHeldUp() { return Instance()->way_.isHeldUp; }

 private:
  void OnUpdate() override;
  bool Walk();  // false: he can't
  void OnWalked(bool arrived);
  void Finish(bool arrived);
  bool HasOtherPlans() const;

  struct Way {
    Callback<void(Ended)> setOut;
    Ended ended;
    Wish wish;      // with which he set out,
    int scene = 0;  // and where
    bool isHeldUp = false;
    double struckAt = 0;
  } way_;
  int walks_ = 0;  // he is on the latest one
};
