#pragma once
#include "base/enum_names.h"
#include "platform/anim/clip_player.h"

// How a button of the icon bar comes and goes with its row.
ENUM(FunctionIconShowType,
    AlwaysShow = 0,          // whether its function is open or not
    AnimShow = 1,            // only while the rows are unfolded
    AlwaysShowByUnlock = 2,  // folded too
    AnimShowByUnlock = 3,    // as AnimShow
    AlwaysHide = 4);

// On each button that stands in a row of the icon bar: it moves to its place and away again.
class FunctionIcon : public Component {
 public:
  FIELD(FunctionIconShowType, showType);
  FIELD(int, row);
  FIELD(int, col);

  void ChangeShowType(FunctionIconShowType type) { showType = type; }
  bool StaysFolded() const {
    return showType == FunctionIconShowType::AlwaysShow || showType == FunctionIconShowType::AlwaysShowByUnlock;
  }
  // Once the clip has ended, or the icon is hidden, `onFinish` comes; another clip takes its place.
  void PlaceAt(Vec3 place);  // without a movement
  void PlayAnmation(const Ref<AnimationClip>& clip, const Callback<void()>& onFinish);

 protected:
  void OnDisable() override;

 private:
  Routine AnimPlay();
  void Finish();
  Callback<void()> onAction_;
};
