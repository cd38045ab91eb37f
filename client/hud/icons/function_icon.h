#pragma once
#include "base/enum_names.h"
#include "platform/anim/clip_player.h"

// How a button of the icon bar appears and disappears with its row.
ENUM(FunctionIconShowType,
    AlwaysShow = 0,          // even if its function is locked
    AnimShow = 1,            // only while the rows are unfolded
    AlwaysShowByUnlock = 2,  // even while they are folded
    AnimShowByUnlock = 3,    // like AnimShow
    AlwaysHide = 4);

// Slides one button of the icon bar to its place and away again.
class FunctionIcon : public Component {
 public:
  FIELD(FunctionIconShowType, showType);
  FIELD(int, row);
  FIELD(int, col);

  void ChangeShowType(FunctionIconShowType type) { showType = type; }
  bool StaysFolded() const {
    return showType == FunctionIconShowType::AlwaysShow || showType == FunctionIconShowType::AlwaysShowByUnlock;
  }
  // `onFinish` is called when the clip has ended or the icon is hidden. A new clip replaces the current one.
  void PlaceAt(Vec3 place);  // without an animation
  void PlayAnmation(const Ref<AnimationClip>& clip, const Callback<void()>& onFinish);

 protected:
  void OnDisable() override;

 private:
  Routine AnimPlay();
  void Finish();
  Callback<void()> onAction_;
};
